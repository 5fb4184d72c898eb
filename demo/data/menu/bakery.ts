/*
 * Builds the breakfast, sandwich and pastry sections of a menu from nested calls: a section holds
 * dishes, a dish can hold groups of options, and a group holds choices with their own prices.
 * Everything is created once, when the module loads. Texts come as Greek, English and German, in
 * this order. Ids are also used outside the menu: a reward of `mirandel` in groups.ts has the
 * `product_id` `croissant`, so renaming that dish would break the link.
 */
import { checkbox, choice, dish, section } from './format';

/**
 * The serving hours appear twice, as the numbers 7 and 13 and as text in `note`, and must be
 * changed together. The same goes for the yoghurt: its description promises one free topping,
 * which `freeChoices` sets. That limit and `maxChoices` are strings, not numbers. Honey is the
 * only topping without a price, which matters for `freeChoicesbyPriceSkipZeros`; the others cost
 * between 0.6 and 1.1, so it makes a difference to the total which one is free.
 */
export const breakfast = section(
  'breakfast',
  ['Πρωινό', 'Breakfast', 'Frühstück'],
  { icon: 'egg', servingTimes: { from: 7, to: 13, note: ['07:00 – 13:00', '07:00 – 13:00', '07:00 – 13:00'] } },
  [
    dish('omelette', 5.8, ['Ομελέτα με τυριά', 'Cheese omelette', 'Käseomelett'], {
      description: [
        'Τρία αυγά ελευθέρας βοσκής, γραβιέρα και φρέσκο ψωμί.',
        'Three free-range eggs, graviera and fresh bread.',
        'Drei Freilandeier, Graviera und frisches Brot.',
      ],
      tags: ['veg'],
    }),
    dish('pancakes', 6.4, ['Πανκέικς με φράουλες', 'Strawberry pancakes', 'Pancakes mit Erdbeeren'], {
      description: [
        'Πύργος από πέντε, με σιρόπι σφενδάμου.',
        'A tower of five, with maple syrup.',
        'Ein Turm aus fünf, mit Ahornsirup.',
      ],
      tags: ['veg', 'popular'],
    }),
    dish('yoghurt-bowl', 4.9, ['Γιαούρτι με ό,τι θες', 'Yoghurt your way', 'Joghurt nach Wunsch'], {
      description: [
        'Πρόβειο γιαούρτι· το πρώτο υλικό δώρο.',
        'Sheep’s yoghurt; the first topping is free.',
        'Schafsjoghurt; das erste Topping ist gratis.',
      ],
      options: [
        checkbox(
          'toppings',
          ['Υλικά', 'Toppings', 'Toppings'],
          { freeChoices: '1', freeChoicesByPosition: true, freeChoicesbyPriceSkipZeros: true, maxChoices: '3' },
          [
            choice('honey', ['Μέλι', 'Honey', 'Honig']),
            choice('walnuts', ['Καρύδια', 'Walnuts', 'Walnüsse'], 0.7),
            choice('granola', ['Γκρανόλα', 'Granola', 'Granola'], 0.6),
            choice('berries', ['Μούρα', 'Berries', 'Beeren'], 1.1),
          ],
        ),
      ],
      tags: ['veg', 'gloutenfree'],
    }),
  ],
);

/**
 * No dish here has options, so the price in each call is the whole price. There are no
 * `servingTimes` either, unlike in `breakfast`.
 */
export const sandwiches = section('sandwiches', ['Σάντουιτς', 'Sandwiches', 'Sandwiches'], { icon: 'sandwich' }, [
  dish('toast-classic', 2.9, ['Τοστ ζαμπόν-τυρί', 'Ham and cheese toastie', 'Schinken-Käse-Toast'], {
    description: ['Τραγανό έξω, λιωμένο μέσα.', 'Crisp outside, molten inside.', 'Außen knusprig, innen geschmolzen.'],
    tags: ['popular'],
  }),
  dish('sandwich-turkey', 4.6, ['Σάντουιτς γαλοπούλα', 'Turkey sandwich', 'Putensandwich'], {
    description: [
      'Καπνιστή γαλοπούλα, κρέμα τυριού και σπανάκι σε προζυμένιο ψωμί.',
      'Smoked turkey, cream cheese and spinach on sourdough.',
      'Geräucherte Pute, Frischkäse und Spinat auf Sauerteigbrot.',
    ],
  }),
  dish('sandwich-avocado', 5.2, ['Ψωμί με αβοκάντο', 'Avocado toast', 'Avocadobrot'], {
    description: [
      'Λάιμ, τσίλι και ηλιόσπορος.',
      'Lime, chilli and sunflower seeds.',
      'Limette, Chili und Sonnenblumenkerne.',
    ],
    tags: ['vegan', 'spicy'],
  }),
]);

/**
 * The box of doughnuts has a base price of 0, so its price comes entirely from the doughnuts
 * inside: two sugared and one chocolate make 2 × 1.8 + 2 = 5.6. `textWithoutPrice` therefore names
 * the cheapest one, 1.80€, and must follow when that price changes. An empty box would cost
 * nothing, which is why a selection is demanded both on the dish, by `must_select_something`, and
 * on the group, by `is_require`. The six in the description must match `maxChoices`.
 */
export const pastries = section(
  'pastries',
  ['Από τον φούρνο', 'From the oven', 'Aus dem Ofen'],
  { icon: 'croissant' },
  [
    dish('cheese-pie', 2.4, ['Τυρόπιτα', 'Cheese pie', 'Käsepita'], {
      description: [
        'Χωριάτικο φύλλο, φέτα, λίγο βούτυρο.',
        'Country pastry, feta, a little butter.',
        'Landteig, Feta, etwas Butter.',
      ],
      tags: ['veg', 'popular'],
    }),
    dish('spinach-pie', 2.6, ['Σπανακόπιτα', 'Spinach pie', 'Spinatpita'], {
      description: ['Με άνηθο και φρέσκο κρεμμυδάκι.', 'With dill and spring onion.', 'Mit Dill und Frühlingszwiebel.'],
      tags: ['vegan', 'fasting'],
    }),
    dish('croissant', 2.1, ['Κρουασάν βουτύρου', 'Butter croissant', 'Buttercroissant'], {
      description: ['Με τρεις μέρες υπομονή.', 'Three days in the making.', 'Drei Tage in der Mache.'],
      tags: ['veg'],
    }),
    dish('doughnut-box', 0, ['Κουτί ντόνατς', 'Box of doughnuts', 'Donut-Box'], {
      description: [
        'Γέμισέ το όπως θες, ως έξι.',
        'Fill it as you like, up to six.',
        'Füll sie, wie du magst, bis zu sechs.',
      ],
      textWithoutPrice: ['από 1.80€', 'from 1.80€', 'ab 1.80€'],
      must_select_something: true,
      options: [
        checkbox(
          'doughnuts',
          ['Ντόνατς', 'Doughnuts', 'Donuts'],
          {
            is_require: true,
            maxChoices: '6',
            always_open: true,
            quantityInChoices: true,
            alwaysShowChoicesQuantity: true,
          },
          [
            choice('sugar', ['Ζάχαρη', 'Sugared', 'Gezuckert'], 1.8, { picture: 'doughnut' }),
            choice('chocolate', ['Σοκολάτα', 'Chocolate', 'Schokolade'], 2, { picture: 'chocolate' }),
            choice('strawberry', ['Φράουλα', 'Strawberry', 'Erdbeere'], 2, { picture: 'strawberry' }),
          ],
        ),
      ],
    }),
  ],
);
