import { checkbox, choice, type Dish, dish, type DishFields, radio, section, type Translations } from './format';

/** Ingredients of a wrap. The preselected ingredients are free, the others cost extra. */
const ingredients = checkbox(
  'inside',
  ['Μέσα στο τυλιχτό', 'What goes in', 'Was hineinkommt'],
  { allIncludedLabel: ['Απ’ όλα', 'With everything', 'Mit allem'], always_open: true, always_split_columns: true },
  [
    choice('tzatziki', ['Τζατζίκι', 'Tzatziki', 'Zaziki'], 0, { is_preselected: true }),
    choice('tomato', ['Ντομάτα', 'Tomato', 'Tomate'], 0, { is_preselected: true }),
    choice('onion', ['Κρεμμύδι', 'Onion', 'Zwiebel'], 0, { is_preselected: true }),
    choice('fries', ['Πατάτες', 'Fries', 'Pommes'], 0, { is_preselected: true }),
    choice('feta', ['Φέτα', 'Feta', 'Feta'], 0.7),
    choice('bacon', ['Μπέικον', 'Bacon', 'Speck'], 0.8),
    choice('chilli', ['Καυτερή σος', 'Hot sauce', 'Scharfe Sauce'], 0.3, { tags: ['spicy'] }),
  ],
);

const wrap = (id: string, price: number, name: Translations, fields: DishFields): Dish =>
  dish(id, price, name, {
    plasticWrapperTax: true,
    plasticWrapperTaxWeight: 1,
    plasticBugTax: true,
    plasticBugTaxWeight: 0.2,
    ...fields,
    options: [ingredients],
  });

export const wraps = section('wraps', ['Τυλιχτά', 'Wraps', 'Pitas'], { icon: 'wrap' }, [
  wrap('wrap-pork-gyros', 4.2, ['Πίτα γύρο χοιρινό', 'Pork gyros pitta', 'Pita mit Schweinegyros'], {
    description: [
      'Ζουμερός γύρος κομμένος λεπτά, σε ζεστή πίτα με τζατζίκι, ντομάτα, κρεμμύδι και πατάτες.',
      'Juicy gyros, thinly carved, in a warm pitta with tzatziki, tomato, onion and fries.',
      'Saftiges Gyros, dünn geschnitten, in warmer Pita mit Zaziki, Tomate, Zwiebel und Pommes.',
    ],
    price_dinein: 4.5,
    price_alt_dinein: 4.9,
    tags: ['popular'],
  }),
  wrap('wrap-chicken-gyros', 4.3, ['Πίτα γύρο κοτόπουλο', 'Chicken gyros pitta', 'Pita mit Hähnchengyros'], {
    description: [
      'Μαριναρισμένο μπούτι κοτόπουλο με σος μουστάρδας και τραγανό μαρούλι.',
      'Marinated chicken thigh with mustard sauce and crisp lettuce.',
      'Marinierte Hähnchenkeule mit Senfsauce und knackigem Salat.',
    ],
    price_dinein: 4.6,
  }),
  wrap('wrap-kebab', 4.6, ['Πίτα κεμπάπ', 'Kebab pitta', 'Pita mit Kebab'], {
    description: [
      'Χειροποίητο κεμπάπ με κύμινο, ψητή ντομάτα και γιαούρτι.',
      'Hand-made kebab with cumin, grilled tomato and yoghurt.',
      'Handgemachter Kebab mit Kreuzkümmel, gegrillter Tomate und Joghurt.',
    ],
    tags: ['spicy'],
  }),
  wrap('wrap-halloumi', 4.4, ['Πίτα χαλούμι', 'Halloumi pitta', 'Pita mit Halloumi'], {
    description: [
      'Χαλούμι στα κάρβουνα, ψητές πιπεριές και σος δυόσμου.',
      'Charcoal-grilled halloumi, roasted peppers and mint sauce.',
      'Halloumi vom Holzkohlegrill, geröstete Paprika und Minzsauce.',
    ],
    tags: ['veg'],
  }),
  wrap('wrap-mushroom', 4.1, ['Πίτα πλευρώτους', 'Oyster mushroom pitta', 'Pita mit Austernpilzen'], {
    description: [
      'Πλευρώτους στη σχάρα με ρίγανη, ταχίνι και λεμόνι.',
      'Grilled oyster mushrooms with oregano, tahini and lemon.',
      'Gegrillte Austernpilze mit Oregano, Tahini und Zitrone.',
    ],
    tags: ['vegan', 'fasting'],
  }),
]);

const side = radio('side', ['Συνοδευτικό', 'Side', 'Beilage'], { is_require: true, always_open: true }, [
  choice('fries', ['Πατάτες τηγανητές', 'Hand-cut fries', 'Hausgemachte Pommes'], 0, { is_preselected: true }),
  choice('rice', ['Ρύζι με λαχανικά', 'Vegetable rice', 'Gemüsereis']),
  choice('greens', ['Χόρτα εποχής', 'Seasonal greens', 'Wildgemüse der Saison'], 0.8, { tags: ['vegan'] }),
]);

const soldByKilo = { enable_quantity_step: true, quantity_step: 0.5, quantity_step_kind: 'kg' } satisfies DishFields;

export const charcoal = section(
  'charcoal',
  ['Στα κάρβουνα', 'From the charcoal grill', 'Vom Holzkohlegrill'],
  {
    icon: 'meat',
    description: [
      'Κρέας από ελληνικές φάρμες, ψημένο τη στιγμή που το ζητάς.',
      'Meat from Greek farms, grilled the moment you ask for it.',
      'Fleisch von griechischen Höfen, gegrillt, sobald du bestellst.',
    ],
  },
  [
    dish('grilled-chicken', 9.8, ['Κοτόπουλο σχάρας', 'Grilled chicken', 'Gegrilltes Hähnchen'], {
      description: [
        'Φιλέτο μπούτι με λεμόνι, θυμάρι και ελαιόλαδο.',
        'Boned thigh with lemon, thyme and olive oil.',
        'Entbeinte Keule mit Zitrone, Thymian und Olivenöl.',
      ],
      price_takeaway: 8.9,
      options: [side],
      tags: ['gloutenfree'],
    }),
    dish('beef-patties', 10.9, ['Μπιφτέκια της γιαγιάς', 'Grandma’s beef patties', 'Omas Frikadellen vom Grill'], {
      description: [
        'Μοσχαρίσιος κιμάς, φρέσκος δυόσμος και λίγη γραβιέρα που λιώνει μέσα.',
        'Minced beef, fresh mint and a little graviera that melts inside.',
        'Rinderhack, frische Minze und etwas Graviera, der innen schmilzt.',
      ],
      initial_price: 12.5,
      options: [side],
      tags: ['custom_tag_1'],
    }),
    dish('lamb-chops', 26, ['Παϊδάκια αρνίσια, το κιλό', 'Lamb chops, per kilo', 'Lammkoteletts, pro Kilo'], {
      description: [
        'Λεπτά, τραγανά, με χοντρό αλάτι και ρίγανη. Τρώγονται με τα χέρια.',
        'Thin and crisp, with coarse salt and oregano. Best eaten with your hands.',
        'Dünn und knusprig, mit grobem Salz und Oregano. Am besten mit den Händen.',
      ],
      ...soldByKilo,
      min_quantity: 0.5,
      max_quantity: 5,
      tags: ['gloutenfree'],
    }),
    dish('skewers', 2.3, ['Καλαμάκια, το τεμάχιο', 'Skewers, each', 'Spieße, das Stück'], {
      description: [
        'Διάλεξε πόσα και τι· ο λογαριασμός βγαίνει μόνος του.',
        'Choose how many of what; the sum works itself out.',
        'Wähle, wie viele wovon; die Summe ergibt sich von selbst.',
      ],
      quantityOnlyFromChoices: true,
      disable_qty: true,
      options: [
        checkbox(
          'kind',
          ['Πόσα καλαμάκια;', 'How many skewers?', 'Wie viele Spieße?'],
          { is_require: true, always_open: true, quantityInChoices: true, productQuantityChangeChoices: true },
          [
            choice('pork', ['Χοιρινό', 'Pork', 'Schwein']),
            choice('chicken', ['Κοτόπουλο', 'Chicken', 'Hähnchen']),
            choice('ten', ['Δεκάδα ανάμεικτη', 'Mixed set of ten', 'Gemischtes Zehnerset'], 0, {
              productQuantityMultiplier: 10,
            }),
          ],
        ),
      ],
    }),
    dish('mixed-grill', 0, ['Ποικιλία με το κιλό', 'Mixed grill by weight', 'Grillplatte nach Gewicht'], {
      description: [
        'Φτιάξε τη δική σου πιατέλα: όσο θέλεις από το καθένα.',
        'Build your own platter: as much of each as you like.',
        'Stell dir deine Platte zusammen: von allem so viel du magst.',
      ],
      textWithoutPrice: ['από 16.00€ το κιλό', 'from 16.00€ a kilo', 'ab 16.00€ pro Kilo'],
      must_select_something: true,
      options: [
        checkbox(
          'cuts',
          ['Κομμάτια', 'Cuts', 'Stücke'],
          { is_require: true, always_open: true, quantityInChoices: true, showSumChoicesWeight: true },
          [
            choice('belly', ['Πανσέτα χοιρινή', 'Pork belly', 'Schweinebauch'], 16, {
              stepInKilos: 0.25,
              picture: 'bacon',
            }),
            choice('sausage', ['Λουκάνικο με πράσο', 'Leek sausage', 'Lauchwurst'], 17, { stepInKilos: 0.25 }),
            choice('lamb', ['Παϊδάκια', 'Lamb chops', 'Lammkoteletts'], 26, { stepInKilos: 0.25, picture: 'meat' }),
            choice('chicken', ['Φτερούγες', 'Chicken wings', 'Hähnchenflügel'], 16, { stepInKilos: 0.25 }),
          ],
        ),
      ],
    }),
    dish('party-platter', 19, ['Πιατέλα για παρέα', 'Party platter', 'Partyplatte'], {
      description: [
        'Πίτες, πατάτες, τζατζίκι και όσα μπιφτεκάκια γράψεις.',
        'Pittas, fries, tzatziki and as many little patties as you type.',
        'Pitas, Pommes, Zaziki und so viele kleine Frikadellen, wie du eintippst.',
      ],
      price_dinein: 21,
      options: [
        checkbox(
          'pieces',
          ['Πόσα τεμάχια;', 'How many pieces?', 'Wie viele Stück?'],
          { always_open: true, always_split_columns: true, quantityInChoices: true, inputQuantityInChoices: true },
          [
            choice('patties', ['Μπιφτεκάκια', 'Little patties', 'Kleine Frikadellen'], 1.2),
            choice('sausages', ['Λουκανικάκια', 'Little sausages', 'Würstchen'], 0.9, { max_quantity: 5 }),
            choice('wings', ['Φτερούγες', 'Wings', 'Flügel'], 1, { max_quantity: 4, picture: 'chicken' }),
            choice('falafel', ['Φαλάφελ', 'Falafel', 'Falafel'], 0.6, { picture: 'falafel' }),
          ],
        ),
      ],
    }),
  ],
);
