/*
 * Builds three catalog sections of bookable products whose length is given in minutes by
 * service_duration_min. Two of them carry a hyper_category_id, adults or children, and the
 * tastings carry none. The calls run once, when the module loads, and the results are exported as
 * constants.
 */
import { choice, dish, radio, section } from './format';

/** Services that customers book. */
export const lessons = section('lessons', ['Μαθήματα', 'Lessons', 'Kurse'], { hyper_category_id: 'adults' }, [
  dish('barista-lesson', 35, ['Μάθημα μπαρίστα', 'Barista lesson', 'Barista-Kurs'], {
    description: [
      'Από τον κόκκο στο φλιτζάνι, με τα χέρια σου.',
      'From bean to cup, with your own hands.',
      'Von der Bohne bis zur Tasse, mit eigenen Händen.',
    ],
    service_duration_min: 90,
    picture: 'coffee',
  }),
  dish('bread-lesson', 30, ['Προζύμι για αρχάριους', 'Sourdough for beginners', 'Sauerteig für Einsteiger'], {
    description: [
      'Φεύγεις με ένα καρβέλι και το προζύμι σου.',
      'You leave with a loaf and your own starter.',
      'Du gehst mit Brot und eigenem Ansatz.',
    ],
    initial_price: 38,
    service_duration_min: 120,
    picture: 'bread',
  }),
  dish('roasting-lesson', 50, ['Καβούρδισμα', 'Roasting', 'Rösten'], {
    description: ['Ο καβουρδιστής ξεκουράζεται.', 'The roaster is having a rest.', 'Der Röster macht Pause.'],
    available: false,
    service_duration_min: 180,
    picture: 'coffee',
  }),
]);

/**
 * Kept apart from the adult lessons because hyper_category_id is set per section, not per dish.
 * The shape option is required and has no preselected choice, so the customer has to pick one;
 * animals carries a price of 2, while stars gives none.
 */
export const lessonsForChildren = section(
  'baking',
  ['Ζαχαροπλαστική', 'Baking', 'Backen'],
  { hyper_category_id: 'children' },
  [
    dish('cookie-lesson', 15, ['Μπισκότα', 'Cookies', 'Kekse'], {
      service_duration_min: 60,
      picture: 'cookie',
      options: [
        radio('shape', ['Σχήμα', 'Shape', 'Form'], { is_require: true, always_open: true }, [
          choice('stars', ['Αστέρια', 'Stars', 'Sterne']),
          choice('animals', ['Ζωάκια', 'Animals', 'Tiere'], 2),
        ]),
      ],
    }),
  ],
);

/**
 * The empty object fills the settings position, since the dishes come after it in the argument
 * list.
 */
export const tastings = section('tastings', ['Γευσιγνωσίες', 'Tastings', 'Verkostungen'], {}, [
  dish('wine-tasting', 22, ['Πέντε κρασιά', 'Five wines', 'Fünf Weine'], {
    description: ['Με τυριά που τους πάνε.', 'With the cheeses they like.', 'Mit Käse, der dazu passt.'],
    service_duration_min: 60,
    picture: 'wine',
  }),
]);
