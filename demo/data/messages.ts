import type { InfoMessage } from '../../src/core/records/group';
import { allDay, openingHours, week } from './hours';
import { texts } from './words';

const alwaysVisible = { active: true, activePeriod: 'permanent', schedule: week(allDay) } as const;

export const groupMessages: InfoMessage[] = [
  {
    ...alwaysVisible,
    id: 'new-oven',
    page: ['home'],
    view_type: ['inline'],
    title: texts('Νέος φούρνος!', 'A new oven!', 'Ein neuer Ofen!'),
    description: texts(
      'Οι πίτσες ψήνονται πια στα 430 βαθμούς.',
      'Our pizzas now bake at 430 degrees.',
      'Unsere Pizzen backen jetzt bei 430 Grad.',
    ),
    image: 'pizza.png',
  },
  {
    ...alwaysVisible,
    id: 'thank-you',
    page: ['completeOrderModal'],
    view_type: ['inline'],
    title: texts(
      'Μόλις τη στείλετε, ανάβουμε τα κάρβουνα.',
      'Send it, and we light the charcoal.',
      'Abschicken, und wir heizen die Kohlen an.',
    ),
    image: 'fire-16x9.png',
  },
  {
    ...alwaysVisible,
    id: 'late-kitchen',
    page: ['catalog', 'cart'],
    schedule: week(openingHours('01:00-05:00')),
    view_type: ['inline'],
    title: texts('Νυχτερινή κουζίνα', 'Night kitchen', 'Nachtküche'),
    description: texts('Τώρα αργούμε λίγο παραπάνω.', 'We take a little longer now.', 'Jetzt dauert es etwas länger.'),
  },
  {
    ...alwaysVisible,
    id: 'opening-week',
    page: ['home'],
    activePeriod: 'discrete',
    activeDateFrom: Date.parse('2024-05-01T00:00:00+03:00'),
    activeDateTo: Date.parse('2024-05-08T00:00:00+03:00'),
    view_type: ['inline'],
    title: texts('Εβδομάδα εγκαινίων', 'Opening week', 'Eröffnungswoche'),
  },
];

/** Notice that disappears after eight seconds. */
export const gardenNotice: InfoMessage = {
  ...alwaysVisible,
  id: 'garden-open',
  page: ['catalog', 'storeSchedule'],
  view_type: ['inline'],
  auto_dismiss: true,
  auto_dismiss_seconds: 8,
  title: texts('Η αυλή άνοιξε.', 'The garden is open.', 'Der Garten ist offen.'),
};

/** Notice beside the store's address and opening hours. */
export const backDoorNotice: InfoMessage = {
  ...alwaysVisible,
  id: 'back-door',
  page: ['storeSchedule'],
  view_type: ['alert', 'inline'],
  title: texts('Η είσοδος είναι από την αυλή.', 'Come in through the yard.', 'Der Eingang ist im Hof.'),
};

export const tastingNotice: InfoMessage = {
  ...alwaysVisible,
  id: 'wine-tasting',
  page: ['catalog'],
  view_type: ['modal'],
  title: texts('Γευσιγνωσία την Πέμπτη', 'Tasting on Thursday', 'Verkostung am Donnerstag'),
  description: texts(
    'Πέντε κρασιά, <b>έξι τυριά</b>, καμία βιασύνη.',
    'Five wines, <b>six cheeses</b>, no hurry.',
    'Fünf Weine, <b>sechs Käse</b>, keine Eile.',
  ),
  image: 'wine.png',
  link: 'https://pondic.example/tasting',
  link_title: texts('Κράτησε θέση', 'Save a seat', 'Platz sichern'),
};
