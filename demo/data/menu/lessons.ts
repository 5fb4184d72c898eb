import { dish, section } from './format';

/** Booked by the hour. */
export const lessons = section(
  'lessons',
  ['Μαθήματα & γευσιγνωσίες', 'Lessons & tastings', 'Kurse & Verkostungen'],
  {},
  [
    dish('barista-lesson', 35, ['Μάθημα μπαρίστα', 'Barista lesson', 'Barista-Kurs'], {
      text: [
        'Από τον κόκκο στο φλιτζάνι, με τα χέρια σου.',
        'From bean to cup, with your own hands.',
        'Von der Bohne bis zur Tasse, mit eigenen Händen.',
      ],
      service_duration_min: 90,
      picture: 'coffee',
    }),
    dish('bread-lesson', 30, ['Προζύμι για αρχάριους', 'Sourdough for beginners', 'Sauerteig für Einsteiger'], {
      text: [
        'Φεύγεις με ένα καρβέλι και το προζύμι σου.',
        'You leave with a loaf and your own starter.',
        'Du gehst mit Brot und eigenem Ansatz.',
      ],
      service_duration_min: 120,
      picture: 'bread',
    }),
    dish('wine-tasting', 22, ['Πέντε κρασιά', 'Five wines', 'Fünf Weine'], {
      text: ['Με τυριά που τους πάνε.', 'With the cheeses they like.', 'Mit Käse, der dazu passt.'],
      service_duration_min: 60,
      picture: 'wine',
    }),
  ],
);
