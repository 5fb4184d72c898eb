/*
 * Builds the burger section from four groups of options that the burgers share. `burger` hands
 * them to `dish` in a fixed order, bun first and sauces last, and then spreads the burger's own
 * fields over them. A burger that passes `options` thus replaces the whole list instead of adding
 * to it. A change to a shared group affects each burger that uses it.
 */
import { checkbox, choice, type Dish, dish, type DishFields, radio, section, type Translations } from './format';

/**
 * A bun is required, and the preselected brioche meets this from the start. Its price of 0 is
 * written out only because the fields come after the price in `choice`. The gluten-free bun raises
 * the classic burger from 7.5 to 8.5.
 */
const bun = radio('bun', ['Ψωμάκι', 'Bun', 'Brötchen'], { is_require: true }, [
  choice('brioche', ['Μπριός', 'Brioche', 'Brioche'], 0, { is_preselected: true }),
  choice('sesame', ['Με σουσάμι', 'Sesame', 'Sesam']),
  choice('glutenfree', ['Χωρίς γλουτένη', 'Gluten free', 'Glutenfrei'], 1, { tags: ['gloutenfree'] }),
]);

/**
 * Used by the classic, smash and fig burgers; the chicken and lentil burgers leave it out. The
 * preselected choice is the second one, so the default doesn't depend on the order.
 */
const doneness = radio('cooked', ['Ψήσιμο', 'How done', 'Gargrad'], { is_require: true }, [
  choice('medium', ['Ροζ στη μέση', 'Pink in the middle', 'Innen rosa']),
  choice('well', ['Καλοψημένο', 'Well done', 'Durchgebraten'], 0, { is_preselected: true }),
]);

/**
 * Optional, since `is_require` is missing. With at most three of the four choices, the extras add
 * up to 3.00 at the most: bacon at 1.2, cheddar and egg at 0.9 each.
 */
const extras = checkbox('extras', ['Κάτι παραπάνω', 'Something more', 'Etwas mehr'], { maxChoices: '3' }, [
  choice('cheddar', ['Τσένταρ', 'Cheddar', 'Cheddar'], 0.9, { picture: 'cheese' }),
  choice('bacon', ['Τραγανό μπέικον', 'Crisp bacon', 'Knuspriger Speck'], 1.2, { picture: 'bacon' }),
  choice('egg', ['Αυγό μάτι', 'Fried egg', 'Spiegelei'], 0.9, { picture: 'egg' }),
  choice('onions', ['Καραμελωμένα κρεμμύδια', 'Caramelised onions', 'Karamellisierte Zwiebeln'], 0.7),
]);

/**
 * The group's name promises two free sauces in all three languages, so it must change along with
 * `freeChoices`. Which two are free affects the total, because truffle costs 1.2 and the others
 * 0.5: with truffle and two others, the customer pays 0.5 if truffle is free, but 1.2 if it isn't.
 */
const sauces = checkbox(
  'sauces',
  ['Σος, οι δύο δώρο', 'Sauces, two are free', 'Saucen, zwei gratis'],
  { freeChoices: '2', freeChoicesBySelectionOrder: true },
  [
    choice('smoky', ['Καπνιστή μπάρμπεκιου', 'Smoky barbecue', 'Rauchiges Barbecue'], 0.5),
    choice('garlic', ['Μαγιονέζα σκόρδου', 'Garlic mayonnaise', 'Knoblauchmayonnaise'], 0.5),
    choice('mustard', ['Μουστάρδα μελιού', 'Honey mustard', 'Honigsenf'], 0.5),
    choice('truffle', ['Τρούφα', 'Truffle', 'Trüffel'], 1.2),
  ],
);

/** Creates a burger. Because of `option_stepper`, customers choose its options step by step on phones. */
const burger = (id: string, price: number, name: Translations, fields: DishFields): Dish =>
  dish(id, price, name, { option_stepper: true, options: [bun, doneness, extras, sauces], ...fields });

/**
 * The Tuesday offer is only a text; no price in this section depends on it. Chicken and lentil
 * list their options themselves to drop `doneness`, so a new shared group must be added there as
 * well as in `burger`. The chicken burger names its picture because that differs from its id.
 */
export const burgers = section(
  'burgers',
  ['Μπέργκερ', 'Burgers', 'Burger'],
  {
    icon: 'burger',
    cardsDesign: true,
    catalogCategoryAnimationImages: [
      { position: 'browserLeft', fileName: 'fries.png' },
      { position: 'browserRight', fileName: 'burger.png' },
    ],
    offers: [
      [
        'Κάθε Τρίτη το δεύτερο μπέργκερ στη μισή τιμή.',
        'Every Tuesday the second burger is half price.',
        'Jeden Dienstag kostet der zweite Burger die Hälfte.',
      ],
    ],
  },
  [
    burger('burger-classic', 7.5, ['Κλασικό μπέργκερ', 'Classic burger', 'Klassischer Burger'], {
      description: [
        '160 γρ. μοσχάρι, τσένταρ, πίκλες και η σος του σπιτιού.',
        '160 g of beef, cheddar, pickles and our own sauce.',
        '160 g Rind, Cheddar, Gurken und unsere Haussauce.',
      ],
      tags: ['popular'],
    }),
    burger('burger-smash', 9.2, ['Διπλό σμας', 'Double smash', 'Doppelter Smash'], {
      description: [
        'Δύο λεπτά μπιφτέκια με καραμελωμένες άκρες και πολύ τυρί.',
        'Two thin patties with caramelised edges and plenty of cheese.',
        'Zwei dünne Patties mit karamellisierten Rändern und viel Käse.',
      ],
      tags: ['new'],
    }),
    burger('burger-chicken', 8.4, ['Τραγανό κοτόπουλο', 'Crispy chicken', 'Knuspriges Hähnchen'], {
      description: [
        'Κοτόπουλο σε ξινόγαλο, κολσλό και πίκλες αγγουριού.',
        'Buttermilk chicken, coleslaw and cucumber pickles.',
        'Buttermilch-Hähnchen, Krautsalat und eingelegte Gurken.',
      ],
      options: [bun, extras, sauces],
      picture: 'burger-crispy',
    }),
    burger('burger-fig', 9.6, ['Μπέργκερ με σύκο', 'Fig burger', 'Feigenburger'], {
      description: [
        'Μοσχάρι, γραβιέρα, μαρμελάδα σύκου και ρόκα.',
        'Beef, graviera, fig jam and rocket.',
        'Rind, Graviera, Feigenmarmelade und Rucola.',
      ],
    }),
    burger('burger-lentil', 7.9, ['Μπέργκερ φακής', 'Lentil burger', 'Linsenburger'], {
      description: [
        'Μαύρη φακή, καρύδια, αβοκάντο και ντομάτα.',
        'Black lentils, walnuts, avocado and tomato.',
        'Schwarze Linsen, Walnüsse, Avocado und Tomate.',
      ],
      options: [bun, extras, sauces],
      tags: ['vegan', 'fasting'],
    }),
  ],
);
