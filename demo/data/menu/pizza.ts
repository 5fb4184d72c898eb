/*
 * Builds the pizza section, in which all seven pizzas offer the same five options. Crust, filling,
 * halves and toppings are created once and shared, while the size option is made anew for each
 * pizza because its prices depend on the pizza's own price. Two choices open a further option by
 * naming its id: the stuffed crust leads to the filling, and the half-and-half size leads to the
 * halves. The helper that assembles a pizza puts these options together with the common tax and
 * bag fields.
 */
import { checkbox, choice, type Dish, dish, type DishFields, radio, section, type Translations } from './format';

/**
 * Thin is preselected at 0, so the crust adds nothing until the customer changes it. The stuffed
 * crust names the filling option by its id in showsOptions, so the two strings have to change
 * together.
 */
const crust = radio('crust', ['Ζυμάρι', 'Crust', 'Teig'], { always_open: true }, [
  choice('thin', ['Λεπτό & τραγανό', 'Thin & crisp', 'Dünn & knusprig'], 0, { is_preselected: true }),
  choice('airy', ['Αφράτο, ναπολιτάνικο', 'Airy, Neapolitan style', 'Luftig, neapolitanisch'], 0.5),
  choice('stuffed', ['Γεμιστό στεφάνι', 'Stuffed crust', 'Gefüllter Rand'], 1.8, { showsOptions: ['filling'] }),
]);

/**
 * Hidden until the stuffed crust is chosen. It is required, yet mozzarella is preselected at 0, so
 * revealing it doesn't leave the customer with an unanswered question. Gouda comes on top of the
 * price of the stuffed crust: 1.80 + 0.70 = 2.50 extra.
 */
const filling = radio(
  'filling',
  ['Γέμιση στεφανιού', 'Crust filling', 'Füllung des Rands'],
  { is_require: true, dependentHidden: true, always_open: true },
  [
    choice('mozzarella', ['Μοτσαρέλα', 'Mozzarella', 'Mozzarella'], 0, { is_preselected: true }),
    choice('gouda', ['Καπνιστό γκούντα', 'Smoked gouda', 'Geräucherter Gouda'], 0.7),
  ],
);

/** Pizzas to combine. The option is disabled until the customer selects the size "half and half". */
const halves = checkbox(
  'halves',
  ['Ποιες δύο;', 'Which two?', 'Welche zwei?'],
  { is_require: true, minChoices: '2', maxChoices: '2', always_open: true },
  [
    choice('margherita', ['Μαργαρίτα', 'Margherita', 'Margherita']),
    choice('special', ['Σπέσιαλ', 'Special', 'Spezial']),
    choice('greek', ['Χωριάτικη', 'Greek', 'Griechisch'], 0.8),
    choice('diavola', ['Ντιάβολα', 'Diavola', 'Diavola'], 0.8),
  ],
);

/**
 * The limit of choices is a string, as in halves, whereas max_quantity is a number. With
 * quantityInChoices, a topping can be taken more than once: mozzarella and bacon set a limit of 3,
 * so triple mozzarella adds 4.50, and the others set no limit of their own. The id mozzarella also
 * occurs in the filling option, so a choice id identifies a choice only together with its option.
 * Truffle oil stays in the list but is marked unavailable.
 */
const toppings = checkbox(
  'toppings',
  ['Έξτρα υλικά', 'Extra toppings', 'Extra Belag'],
  { maxChoices: '6', quantityInChoices: true },
  [
    choice('mozzarella', ['Μοτσαρέλα', 'Mozzarella', 'Mozzarella'], 1.5, { picture: 'cheese', max_quantity: 3 }),
    choice('bacon', ['Μπέικον', 'Bacon', 'Speck'], 1.3, { picture: 'bacon', max_quantity: 3 }),
    choice('mushrooms', ['Μανιτάρια', 'Mushrooms', 'Champignons'], 1, { picture: 'mushrooms' }),
    choice('olives', ['Ελιές Καλαμών', 'Kalamata olives', 'Kalamata-Oliven'], 0.8, { picture: 'olives' }),
    choice('peppers', ['Πιπεριές Φλωρίνης', 'Florina peppers', 'Florina-Paprika'], 1),
    choice('rocket', ['Ρόκα', 'Rocket', 'Rucola'], 0.8, { tags: ['vegan'] }),
    choice('truffle', ['Λάδι τρούφας', 'Truffle oil', 'Trüffelöl'], 1.6, { availableTotal: false }),
  ],
);

/** Returns the option for the size. The price of the selected size replaces the price of the pizza. */
const size = (price: number) =>
  radio(
    'size',
    ['Μέγεθος', 'Size', 'Größe'],
    { is_require: true, always_open: true, changesBasePrice: true, preview: true },
    [
      choice('regular', ['Κανονική, 36 εκ.', 'Regular, 36 cm', 'Normal, 36 cm'], price, { is_preselected: true }),
      choice('family', ['Οικογενειακή, 50 εκ.', 'Family, 50 cm', 'Familie, 50 cm'], price + 6),
      choice('shared', ['Οικογενειακή, μισή-μισή', 'Family, half and half', 'Familie, halb und halb'], price + 7, {
        showsOptions: ['halves'],
      }),
    ],
  );

/**
 * Passes the same price to dish and to size, so the base price and the regular size can't drift
 * apart. For 10.50, the sizes cost 10.50, 16.50 and 17.50. The caller's fields are spread first,
 * so the tax fields, the bag field and the options set here win over any that a caller passes. In
 * the options list, halves comes right after size and filling right after crust, so a dependent
 * option follows the one that reveals it.
 */
const pizza = (id: string, price: number, name: Translations, fields: DishFields): Dish =>
  dish(id, price, name, {
    ...fields,
    plasticBugTax: true,
    plasticBugTaxWeight: 1,
    separatePlasticBag: true,
    options: [size(price), halves, crust, filling, toppings],
  });

/**
 * The prices are those of the regular size; the larger ones follow from them. A family Diavola
 * costs 12.90 + 6 = 18.90, and a stuffed crust with gouda brings it to 21.40. Fields that only one
 * pizza needs, such as pointsSystemWeight, pass through the helper unchanged. The choices in
 * halves are a separate list, so a pizza added here doesn't become available as a half by itself.
 */
export const pizzas = section('pizzas', ['Πίτσες', 'Pizzas', 'Pizza'], { icon: 'pizza' }, [
  pizza('pizza-margherita', 10.5, ['Πίτσα Μαργαρίτα', 'Pizza Margherita', 'Pizza Margherita'], {
    description: [
      'Σάλτσα από ώριμες ντομάτες, φρέσκια μοτσαρέλα που λιώνει και βασιλικός την τελευταία στιγμή.',
      'Ripe tomato sauce, melting fresh mozzarella and basil at the very last moment.',
      'Sauce aus reifen Tomaten, schmelzender frischer Mozzarella und Basilikum im letzten Moment.',
    ],
    tags: ['veg', 'popular'],
  }),
  pizza('pizza-special', 12.5, ['Πίτσα Σπέσιαλ', 'Pizza Special', 'Pizza Spezial'], {
    description: [
      'Ζαμπόν, μπέικον, μανιτάρια, πράσινη πιπεριά και διπλό τυρί. Η πίτσα της παρέας.',
      'Ham, bacon, mushrooms, green pepper and double cheese. The one that everybody agrees on.',
      'Schinken, Speck, Champignons, grüne Paprika und doppelt Käse. Auf die können sich alle einigen.',
    ],
    tags: ['popular'],
  }),
  pizza('pizza-greek', 12.8, ['Πίτσα Χωριάτικη', 'Greek Village Pizza', 'Griechische Pizza'], {
    description: [
      'Φέτα, ντοματίνια, κρεμμύδι, ελιές Καλαμών, κάπαρη και ρίγανη από τον Ταΰγετο.',
      'Feta, cherry tomatoes, onion, Kalamata olives, capers and mountain oregano.',
      'Feta, Kirschtomaten, Zwiebeln, Kalamata-Oliven, Kapern und Bergoregano.',
    ],
    tags: ['veg', 'custom_tag_1'],
  }),
  pizza('pizza-diavola', 12.9, ['Πίτσα Ντιάβολα', 'Pizza Diavola', 'Pizza Diavola'], {
    description: [
      'Πικάντικο σαλάμι, καυτερή πιπεριά, μέλι και μοτσαρέλα. Καίει όσο πρέπει.',
      'Spicy salami, chilli, a thread of honey and mozzarella. Just hot enough.',
      'Scharfe Salami, Chili, ein Faden Honig und Mozzarella. Genau richtig scharf.',
    ],
    tags: ['spicy'],
    pointsSystemWeight: 2,
  }),
  pizza('pizza-four-cheese', 13.2, ['Πίτσα Τέσσερα Τυριά', 'Four Cheese Pizza', 'Pizza Vier Käse'], {
    description: [
      'Μοτσαρέλα, γραβιέρα Κρήτης, καπνιστό Μετσόβου και κατσικίσιο, με θυμαρίσιο μέλι.',
      'Mozzarella, Cretan graviera, smoked Metsovo cheese and goat cheese, with thyme honey.',
      'Mozzarella, kretischer Graviera, geräucherter Metsovo und Ziegenkäse, mit Thymianhonig.',
    ],
    tags: ['veg', 'new'],
  }),
  pizza('pizza-prosciutto', 14.5, ['Πίτσα Προσούτο & Ρόκα', 'Prosciutto & Rocket Pizza', 'Pizza Prosciutto & Rucola'], {
    description: [
      'Προσούτο 18 μηνών, φρέσκια ρόκα, φλούδες παρμεζάνας και λίγο ξύδι βαλσάμικο.',
      'Prosciutto aged 18 months, fresh rocket, parmesan shavings and a little balsamic.',
      '18 Monate gereifter Prosciutto, frischer Rucola, Parmesanspäne und etwas Balsamico.',
    ],
  }),
  pizza('pizza-garden', 11.8, ['Πίτσα Κήπος', 'Garden Pizza', 'Gartenpizza'], {
    description: [
      'Ψητά κολοκυθάκια, μελιτζάνα, πιπεριές και βίγκαν τυρί καρύδας.',
      'Grilled courgette, aubergine, peppers and vegan coconut cheese.',
      'Gegrillte Zucchini, Aubergine, Paprika und veganer Kokoskäse.',
    ],
    tags: ['vegan', 'fasting', 'lactosefree'],
  }),
]);
