import { burgers } from './burgers';
import { desserts } from './desserts';
import { soda, water } from './drinks';
import { checkbox, choice, dish, bundlePart, radio, section } from './format';
import { wraps } from './grill';
import { starters } from './salads';

const fries = starters.dishes.find(({ id }) => id === 'fries')!;
const iceCream = desserts.dishes.find(({ id }) => id === 'ice-cream')!;

/** Fields for set menus with a fixed price: the prices of their parts are ignored. */
const fixedPrice = { bundle: true, bundle_options: { ignore_only_bundled_products_prices: true } };

const menuForOne = dish('menu-for-one', 9.9, ['Μενού για έναν', 'Menu for one', 'Menü für eine Person'], {
  description: [
    'Τυλιχτό ή μπέργκερ, πατάτες που τραγουδάνε και κάτι παγωμένο.',
    'A wrap or a burger, singing hot fries and something ice cold.',
    'Ein Wrap oder Burger, knisternde Pommes und etwas Eiskaltes.',
  ],
  ...fixedPrice,
  initial_price: 11.8,
  tags: ['deal', 'popular'],
  options: [
    radio(
      'main',
      ['Το κυρίως', 'The main', 'Das Hauptgericht'],
      { bundle: true, is_require: true },
      [...wraps.dishes, ...burgers.dishes].map(main => bundlePart(main)),
    ),
    radio(
      'drink',
      ['Το ποτό', 'The drink', 'Das Getränk'],
      {
        bundle: true,
        is_require: true,
        bundle_options: {
          load_category_choice_products: true,
          choiceCategoriesProducts: [{ category_id: 'drinks', productsExceptions: ['fresh-lemonade'] }],
        },
      },
      [],
    ),
    radio(
      'fries',
      ['Έξτρα πατάτες', 'Extra fries', 'Extra Pommes'],
      { bundle: true, bundle_options: { preselectedQuantityZero: true } },
      [
        bundlePart(fries, {
          is_preselected: true,
          bundle_options: { enable_bundle_product_quantity: true, override_product_prices: { price: 2.5 } },
        }),
      ],
    ),
  ],
});

/** Set menu that contains `menuForOne` twice and, if selected, a dessert with its own options. */
const menuForTwo = dish('menu-for-two', 18.9, ['Μενού για δύο', 'Menu for two', 'Menü für zwei'], {
  description: [
    'Δύο μενού για έναν, και κάτι γλυκό στη μέση του τραπεζιού.',
    'Two menus for one, and something sweet in the middle of the table.',
    'Zwei Menüs für eine Person und etwas Süßes in der Mitte des Tisches.',
  ],
  ...fixedPrice,
  tags: ['deal'],
  options: [
    radio('first', ['Το πρώτο μενού', 'The first menu', 'Das erste Menü'], { bundle: true, is_require: true }, [
      bundlePart(menuForOne),
    ]),
    radio('second', ['Το δεύτερο μενού', 'The second menu', 'Das zweite Menü'], { bundle: true, is_require: true }, [
      bundlePart(menuForOne),
    ]),
    checkbox('end', ['Το τέλος', 'The end', 'Der Abschluss'], { always_open: true }, [
      choice('sweet', ['Με γλυκό', 'With a dessert', 'Mit Dessert'], 3, { showsOptions: ['dessert'] }),
    ]),
    radio('dessert', ['Το γλυκό', 'The dessert', 'Das Dessert'], { bundle: true, dependentHidden: true }, [
      bundlePart(iceCream, { is_preselected: true }),
    ]),
  ],
});

export const deals = section(
  'deals',
  ['Μενού & προσφορές', 'Set menus & deals', 'Menüs & Angebote'],
  { icon: 'menu', promo: true, cardsDesign: true, tags: ['deal'] },
  [
    menuForOne,
    menuForTwo,
    dish('menu-family', 29.9, ['Οικογενειακό βράδυ', 'Family night', 'Familienabend'], {
      description: [
        'Οικογενειακή πίτσα, χωριάτικη και αναψυκτικό για όλους.',
        'A family pizza, a Greek salad and soft drinks for everybody.',
        'Eine Familienpizza, ein Bauernsalat und Getränke für alle.',
      ],
      delivery: true,
      pickup: false,
      dinein: false,
      options: [
        radio('pizza', ['Η πίτσα', 'The pizza', 'Die Pizza'], { is_require: true }, [
          choice('margherita', ['Μαργαρίτα', 'Margherita', 'Margherita']),
          choice('special', ['Σπέσιαλ', 'Special', 'Spezial'], 1.5),
          choice('diavola', ['Ντιάβολα', 'Diavola', 'Diavola'], 2, { tags: ['spicy'] }),
        ]),
        checkbox(
          'drinks',
          ['Τέσσερα αναψυκτικά', 'Four soft drinks', 'Vier Getränke'],
          { is_require: true, minChoices: '4', maxChoices: '4', quantityInChoices: true },
          [choice('cola', soda.name), choice('water', water.name)],
        ),
      ],
      tags: ['deal'],
    }),
    dish('euro-skewer', 1, ['Καλαμάκι του ευρώ', 'One-euro skewer', 'Ein-Euro-Spieß'], {
      description: [
        'Χοιρινό με ρίγανη, μέχρι πέντε σε κάθε παραγγελία.',
        'Pork with oregano, up to five in an order.',
        'Schwein mit Oregano, bis zu fünf pro Bestellung.',
      ],
      picture: 'skewers',
      initial_price: 2.3,
      maxQuantityInCart: 5,
      tags: ['deal'],
    }),
  ],
);

const takeawayOnly = { hideOtherDeliveryMethods: true, pickup: true, delivery: false, dinein: false };

export const lunchbox = section(
  'lunchbox',
  ['Κουτί για το γραφείο', 'Office lunch box', 'Lunchbox fürs Büro'],
  { icon: 'bento-box' },
  [
    dish('box-chicken', 6.9, ['Κουτί κοτόπουλο', 'Chicken box', 'Box mit Hähnchen'], {
      ...takeawayOnly,
      description: [
        'Κοτόπουλο, ρύζι και σαλάτα. Έτοιμο σε δέκα λεπτά.',
        'Chicken, rice and salad. Ready in ten minutes.',
        'Hähnchen, Reis und Salat. In zehn Minuten fertig.',
      ],
    }),
    dish('box-falafel', 6.5, ['Κουτί φαλάφελ', 'Falafel box', 'Box mit Falafel'], {
      ...takeawayOnly,
      description: [
        'Φαλάφελ, χούμους και ταμπουλέ με πολύ μαϊντανό.',
        'Falafel, hummus and tabbouleh with plenty of parsley.',
        'Falafel, Hummus und Taboulé mit viel Petersilie.',
      ],
      tags: ['vegan'],
    }),
  ],
);
