import { checkbox, choice, dish, section, type Translations } from './format';

const subcategories: Record<string, Translations> = {
  dips: ['Αλοιφές', 'Dips', 'Dips'],
  warm: ['Ζεστά', 'Warm', 'Warm'],
};

/** Section with subcategories. The app lists dishes without a subcategory first, without a heading. */
export const starters = section(
  'starters',
  ['Σαλάτες & ορεκτικά', 'Salads & starters', 'Salate & Vorspeisen'],
  { icon: 'salad', subCategoriesActive: true, subcategories },
  [
    dish('salad-greek', 7.2, ['Χωριάτικη σαλάτα', 'Greek salad', 'Bauernsalat'], {
      description: [
        'Ντομάτες που μυρίζουν καλοκαίρι, μια πλάκα φέτα, κάπαρη και παξιμάδι.',
        'Tomatoes that smell of summer, a slab of feta, capers and barley rusk.',
        'Tomaten, die nach Sommer duften, ein Stück Feta, Kapern und Gerstenzwieback.',
      ],
      options: [
        checkbox(
          'inside',
          ['Υλικά', 'Ingredients', 'Zutaten'],
          { allIncludedLabel: ['Όπως είναι', 'As it comes', 'Wie sie ist'], always_open: true },
          [
            choice('feta', ['Φέτα', 'Feta', 'Feta'], 0, { is_preselected: true }),
            choice('onion', ['Κρεμμύδι', 'Onion', 'Zwiebel'], 0, { is_preselected: true }),
            choice('olives', ['Ελιές', 'Olives', 'Oliven'], 0, { is_preselected: true }),
            choice('pepper', ['Πιπεριά', 'Green pepper', 'Paprika'], 0, { is_preselected: true }),
            choice('avocado', ['Αβοκάντο', 'Avocado', 'Avocado'], 1.5),
          ],
        ),
      ],
      tags: ['veg', 'gloutenfree', 'popular'],
    }),
    dish('salad-caesar', 8.3, ['Σαλάτα του Καίσαρα', 'Caesar salad', 'Caesar Salad'], {
      description: [
        'Κοτόπουλο σχάρας, τραγανό μαρούλι, παρμεζάνα και ζεστά κρουτόν.',
        'Grilled chicken, crisp lettuce, parmesan and warm croutons.',
        'Gegrilltes Hähnchen, knackiger Salat, Parmesan und warme Croutons.',
      ],
    }),
    dish('tzatziki', 4.2, ['Τζατζίκι', 'Tzatziki', 'Zaziki'], {
      description: ['Στραγγιστό γιαούρτι και σκόρδο.', 'Strained yoghurt and garlic.', 'Joghurt und Knoblauch.'],
      subCategoryId: 'dips',
      tags: ['veg'],
    }),
    dish('fava', 4.9, ['Φάβα Σαντορίνης', 'Santorini fava', 'Fava aus Santorin'], {
      description: [
        'Βελούδινη, με καραμελωμένο κρεμμύδι και κάπαρη.',
        'Velvety, with caramelised onion and capers.',
        'Samtig, mit karamellisierten Zwiebeln und Kapern.',
      ],
      subCategoryId: 'dips',
      tags: ['vegan', 'fasting', 'gloutenfree'],
    }),
    dish('taramas', 5.1, ['Λευκός ταραμάς', 'White taramas', 'Weißer Taramas'], {
      description: ['Αφράτος, με λεμόνι.', 'Whipped, with lemon.', 'Luftig, mit Zitrone.'],
      subCategoryId: 'dips',
      available: false,
    }),
    dish('fries', 3.6, ['Πατάτες τηγανητές', 'Hand-cut fries', 'Hausgemachte Pommes'], {
      description: [
        'Κομμένες στο χέρι, με ρίγανη και χοντρό αλάτι.',
        'Cut by hand, with oregano and coarse salt.',
        'Von Hand geschnitten, mit Oregano und grobem Salz.',
      ],
      subCategoryId: 'warm',
      tags: ['vegan'],
    }),
    dish('saganaki', 5.8, ['Σαγανάκι με μέλι', 'Saganaki with honey', 'Saganaki mit Honig'], {
      description: [
        'Κεφαλοτύρι που τσιρίζει στο τηγάνι, με σουσάμι.',
        'Kefalotyri still sizzling from the pan, with sesame.',
        'Kefalotyri, noch brutzelnd aus der Pfanne, mit Sesam.',
      ],
      subCategoryId: 'warm',
      tags: ['veg'],
    }),
  ],
);

/** Section in which two of the five dishes are sold out. */
export const soups = section('soups', ['Σούπες', 'Soups', 'Suppen'], { icon: 'soup' }, [
  dish('soup-chicken', 5.5, ['Κοτόσουπα αυγολέμονο', 'Chicken soup, egg and lemon', 'Hühnersuppe mit Ei und Zitrone'], {
    description: ['Γιατρεύει τα πάντα.', 'It cures everything.', 'Hilft gegen alles.'],
  }),
  dish('soup-lentil', 4.8, ['Φακές', 'Lentil soup', 'Linsensuppe'], {
    description: [
      'Με δάφνη και μια σταγόνα ξύδι.',
      'With bay leaf and a drop of vinegar.',
      'Mit Lorbeer und einem Tropfen Essig.',
    ],
    tags: ['vegan', 'fasting'],
  }),
  dish('soup-fish', 8.9, ['Κακαβιά', 'Fisherman’s soup', 'Fischersuppe'], {
    description: ['Ό,τι έφερε η βάρκα.', 'Whatever the boat brought in.', 'Was das Boot mitgebracht hat.'],
    available: false,
  }),
  dish('soup-tomato', 4.6, ['Ντοματόσουπα', 'Tomato soup', 'Tomatensuppe'], {
    description: ['Με κρουτόν βασιλικού.', 'With basil croutons.', 'Mit Basilikum-Croutons.'],
    tags: ['vegan'],
  }),
  dish('soup-pumpkin', 5.2, ['Βελουτέ κολοκύθας', 'Pumpkin soup', 'Kürbissuppe'], {
    description: ['Με τζίντζερ και κρέμα.', 'With ginger and cream.', 'Mit Ingwer und Sahne.'],
    available: false,
    tags: ['veg'],
  }),
]);
