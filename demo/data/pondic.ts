import type { GroupApp, InfoMessage } from '../../src/core/records/group';
import type { Reward } from '../../src/core/records/loyalty';
import { allDay, open, week } from './hours';
import { texts } from './words';

const always = { active: true, activePeriod: 'permanent', schedule: week(allDay) } as const;

const messages: InfoMessage[] = [
  {
    ...always,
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
    ...always,
    id: 'thank-you',
    page: ['completeOrderModal'],
    view_type: ['inline'],
    title: texts(
      'Ανάβουμε ήδη τα κάρβουνα.',
      'We are lighting the charcoal already.',
      'Wir heizen schon die Kohlen an.',
    ),
    image: 'fire.png',
  },
  {
    ...always,
    id: 'late-kitchen',
    page: ['catalog', 'cart'],
    schedule: week(open('01:00-05:00')),
    view_type: ['inline'],
    title: texts('Νυχτερινή κουζίνα', 'Night kitchen', 'Nachtküche'),
    description: texts('Τώρα αργούμε λίγο παραπάνω.', 'We take a little longer now.', 'Jetzt dauert es etwas länger.'),
  },
  {
    ...always,
    id: 'opening-week',
    page: ['home'],
    activePeriod: 'discrete',
    activeDateFrom: Date.parse('2024-05-01T00:00:00+03:00'),
    activeDateTo: Date.parse('2024-05-08T00:00:00+03:00'),
    view_type: ['inline'],
    title: texts('Εβδομάδα εγκαινίων', 'Opening week', 'Eröffnungswoche'),
  },
];

const reward = (points: number, title: string, rules: Reward = {}): Reward => ({
  active: true,
  points,
  title,
  ...rules,
});

export const pondic: GroupApp = {
  group: 'pondic',
  app_name: 'Pondic',
  domain: 'pondic.example',
  branch_link: 'get.pondic.example',
  androidNativeUrl: 'https://pondic.example/android',
  iOSNativeUrl: 'https://pondic.example/ios',
  languages: [
    { code: 'el', qv_base: true, status: true },
    { code: 'en', status: true },
    { code: 'de', status: true },
  ],
  termsOfUse: texts(
    '<p>Πίσω από αυτή την εφαρμογή δεν υπάρχει κουζίνα: τίποτα δεν μαγειρεύεται και τίποτα δεν χρεώνεται.</p>',
    '<p>There is no kitchen behind this app: nothing is cooked and nothing is charged.</p>',
    '<p>Hinter dieser App steht keine Küche: Nichts wird gekocht, nichts wird berechnet.</p>',
  ),
  quenvo_info_messages: messages,

  iconImage: 'pondic.png',
  headerLogo: 'pondic.png',
  headerLogoDark: 'pondic-dark.png',
  logosImages: [{ fileName: 'pondic.png', selected: true }],
  homeImages: [],
  cardIcons: { visa: true, mastercard: true, maestro: true, paypal: true },
  design_settings: { menuFooterTabs: true },

  store_change_catalog_buttons: true,
  storeServices: true,
  groupMapCenterLat: 37.9755,
  groupMapCenterLng: 23.7348,
  groupMapZoom: 13,
  googleMapsCountryCode: 'gr',

  pointsSystem: true,
  points: {
    rules: [
      {
        type: 'order',
        points_ratio: 1,
        amount_ratio: 2,
        title: 'Πόντοι με κάθε παραγγελία',
        description: 'Ένας πόντος για κάθε 2€.',
      },
    ],
    rewards: [
      reward(30, 'Ένα αναψυκτικό', { product_id: 'cola', image: 'cola.png' }),
      reward(60, 'Λουκουμάδες', { product_id: 'loukoumades', image: 'loukoumades.png' }),
      reward(100, 'Πίτσα Μαργαρίτα', { product_id: 'pizza-margherita', image: 'pizza-margherita.png' }),
      reward(300, 'Βραδιά για δύο', { store_id: 'pondic-grill', dinein_only: true, image: 'menu-for-one.png' }),
      reward(1000, 'Αρνί στη σούβλα', { product_id: 'whole-lamb', takeaway_only: true, image: 'whole-lamb.png' }),
    ],
  },
  couponsPage: true,

  firebaseVerificationEnabled: true,
  webFirebase: { apiKey: 'demo' },
};
