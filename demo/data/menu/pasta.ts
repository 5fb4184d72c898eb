/*
 * Builds the pasta section from two reusable options and four dishes. Three dishes share the pasta
 * shape and two of those also share the parmesan, while the last one defines its own options
 * inline.
 */
import { checkbox, choice, dish, radio, section } from './format';

/**
 * Required, but spaghetti is preselected at no extra cost, so the customer starts with a valid
 * answer. The same object goes into three dishes, so a change here reaches them all.
 */
const shape = radio('shape', ['Ζυμαρικό', 'Pasta', 'Nudeln'], { is_require: true }, [
  choice('spaghetti', ['Σπαγγέτι', 'Spaghetti', 'Spaghetti'], 0, { is_preselected: true }),
  choice('penne', ['Πένες', 'Penne', 'Penne']),
  choice('fresh', ['Φρέσκες ταλιατέλες', 'Fresh tagliatelle', 'Frische Tagliatelle'], 1.5),
]);

/**
 * A checkbox with a single choice works as a yes or no question. The shrimp dish leaves it out on
 * purpose of its options list, so only carbonara and Bolognese offer it.
 */
const parmesan = checkbox('parmesan', ['Παρμεζάνα', 'Parmesan', 'Parmesan'], { always_open: true }, [
  choice('grated', ['Τριμμένη στο πιάτο', 'Grated on top', 'Frisch gerieben'], 0.8, { promo: true }),
]);

/**
 * The shrimp dish has two separate stocks, 5 for normal orders and 2 for preorders, and is
 * excluded from delivery. In pasta-your-way, the description promises the cheaper of sauce and
 * topping for free: pesto at 2 with chicken at 1.80 should make 6.50 + 2 = 8.50. The nuts option
 * starts hidden, and the cheese sauce reveals it through showsOptions, which must repeat the
 * option's id exactly; the compiler may not catch a mismatch.
 */
export const pasta = section('pasta', ['Ζυμαρικά', 'Pasta', 'Pasta'], { icon: 'pasta' }, [
  dish('pasta-carbonara', 8, ['Καρμπονάρα', 'Carbonara', 'Carbonara'], {
    description: [
      'Γκουαντσιάλε, κρόκος αυγού, πεκορίνο και μαύρο πιπέρι. Χωρίς κρέμα, όπως πρέπει.',
      'Guanciale, egg yolk, pecorino and black pepper. No cream, as it should be.',
      'Guanciale, Eigelb, Pecorino und schwarzer Pfeffer. Ohne Sahne, wie es sich gehört.',
    ],
    options: [shape, parmesan],
    tags: ['popular'],
  }),
  dish('pasta-bolognese', 8.6, ['Μπολονέζ αργοψημένη', 'Slow-cooked Bolognese', 'Langsam gekochte Bolognese'], {
    description: [
      'Έξι ώρες στη χαμηλή φωτιά, με κόκκινο κρασί και δάφνη.',
      'Six hours over a low flame, with red wine and bay leaf.',
      'Sechs Stunden auf kleiner Flamme, mit Rotwein und Lorbeer.',
    ],
    options: [shape, parmesan],
  }),
  dish('pasta-shrimp', 12.4, ['Γαριδομακαρονάδα', 'Shrimp spaghetti', 'Spaghetti mit Garnelen'], {
    description: [
      'Γαρίδες, φρέσκια ντομάτα, ούζο και μαϊντανός. Μυρίζει νησί.',
      'Shrimps, fresh tomato, ouzo and parsley. It smells of an island.',
      'Garnelen, frische Tomaten, Ouzo und Petersilie. Es duftet nach Insel.',
    ],
    options: [shape],
    delivery: false,
    availability_stock_enabled: true,
    availability_stock: 5,
    preorder_availability_stock_enabled: true,
    preorder_availability_stock: 2,
  }),
  dish('pasta-your-way', 6.5, ['Μακαρονάδα όπως τη θες', 'Pasta your way', 'Pasta nach Wunsch'], {
    description: [
      'Διάλεξε σάλτσα και υλικό· το πιο φθηνό από τα δύο είναι δώρο.',
      'Choose a sauce and a topping; the cheaper of the two is on us.',
      'Wähle Sauce und Zutat; das Günstigere von beiden geht auf uns.',
    ],
    free_parent_option: true,
    options: [
      radio('sauce', ['Σάλτσα', 'Sauce', 'Sauce'], { is_require: true, always_open: true }, [
        choice('tomato', ['Ντομάτα & βασιλικός', 'Tomato & basil', 'Tomate & Basilikum'], 1.5),
        choice('pesto', ['Πέστο ρόκας', 'Rocket pesto', 'Rucola-Pesto'], 2),
        choice('cheese', ['Τρία τυριά', 'Three cheeses', 'Drei Käse'], 2.2, { showsOptions: ['nuts'] }),
      ]),
      checkbox('topping', ['Υλικό', 'Topping', 'Zutat'], { always_open: true, maxChoices: '1' }, [
        choice('courgette', ['Κολοκυθάκια', 'Courgettes', 'Zucchini'], 0.8),
        choice('chicken', ['Κοτόπουλο', 'Chicken', 'Hähnchen'], 1.8),
      ]),
      checkbox('nuts', ['Από πάνω', 'On top', 'Obendrauf'], { always_open: true, dependentHidden: true }, [
        choice('walnuts', ['Καρύδια', 'Walnuts', 'Walnüsse'], 0.6),
      ]),
    ],
  }),
]);
