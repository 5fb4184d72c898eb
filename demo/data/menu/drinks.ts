import { happyHour } from '../hours';
import { texts } from '../words';
import { choice, dish, radio, section } from './format';

const adultsOnly = {
  disclaimer: { translations: texts('Μόνο για ενήλικες.', 'For adults only.', 'Nur für Erwachsene.') },
};

export const water = dish('water', 0.5, ['Νερό 500 ml', 'Water 500 ml', 'Wasser 500 ml'], { price_dinein: 0.8 });
export const soda = dish('cola', 1.8, ['Κόλα 330 ml', 'Cola 330 ml', 'Cola 330 ml'], { price_dinein: 2.5 });

/** Section whose dishes are shown as cards, with a button that adds them to the cart immediately. */
export const drinks = section(
  'drinks',
  ['Αναψυκτικά', 'Soft drinks', 'Getränke'],
  { icon: 'cola', marketCardsDesign: true },
  [
    soda,
    dish('orangeade', 1.8, ['Πορτοκαλάδα 330 ml', 'Orangeade 330 ml', 'Orangenlimonade 330 ml'], { price_dinein: 2.5 }),
    dish('sparkling-water', 1.5, ['Ανθρακούχο νερό', 'Sparkling water', 'Sprudelwasser'], {
      picture: 'water-sparkling',
    }),
    dish('iced-tea', 2.2, ['Παγωμένο τσάι ροδάκινο', 'Peach iced tea', 'Pfirsich-Eistee'], { max_quantity: 10 }),
    dish('fresh-lemonade', 3.2, ['Φρέσκια λεμονάδα', 'Fresh lemonade', 'Frische Limonade'], {
      description: ['Με δυόσμο και μέλι.', 'With mint and honey.', 'Mit Minze und Honig.'],
      tags: ['new'],
      options: [
        radio('size', ['Μέγεθος', 'Size', 'Größe'], { is_require: true, always_open: true, preview: true }, [
          choice('glass', ['Ποτήρι', 'Glass', 'Glas'], 0, { is_preselected: true }),
          choice('jug', ['Κανάτα', 'Jug', 'Krug'], 4.5, { price_takeaway: 4 }),
        ]),
      ],
    }),
    water,
  ],
);

export const bar = section('bar', ['Μπίρες & κρασί', 'Beer & wine', 'Bier & Wein'], { icon: 'beer' }, [
  dish('lager', 3.4, ['Μπίρα λάγκερ 500 ml', 'Lager 500 ml', 'Lagerbier 500 ml'], {
    description: [
      'Ελληνική μικροζυθοποιία.',
      'From a small Greek brewery.',
      'Aus einer kleinen griechischen Brauerei.',
    ],
    price_dinein: 4.5,
    price_alt_dinein: 5,
    dineInPriceScheduleActive: true,
    dineInPriceSchedule: happyHour('17:00-19:00', 3.5),
  }),
  dish('draught', 4, ['Βαρελίσια 400 ml', 'Draught beer 400 ml', 'Bier vom Fass 400 ml'], {
    description: ['Μόνο στο τραπέζι, παγωμένη.', 'At the table only, ice cold.', 'Nur am Tisch, eiskalt.'],
    hideOtherDeliveryMethods: true,
    dinein: true,
    delivery: false,
    pickup: false,
  }),
  dish('house-wine', 5.5, ['Κρασί του σπιτιού 500 ml', 'House wine 500 ml', 'Hauswein 500 ml'], {
    description: ['Από αμπέλια της Νεμέας.', 'From the vineyards of Nemea.', 'Aus den Weinbergen von Nemea.'],
    ...adultsOnly,
    pickup: false,
    options: [
      radio('colour', ['Χρώμα', 'Colour', 'Farbe'], { is_require: true }, [
        choice('white', ['Λευκό', 'White', 'Weiß']),
        choice('rose', ['Ροζέ', 'Rosé', 'Rosé']),
        choice('red', ['Κόκκινο', 'Red', 'Rot']),
      ]),
    ],
  }),
  dish('tsipouro', 7, ['Τσίπουρο 200 ml', 'Tsipouro 200 ml', 'Tsipouro 200 ml'], {
    description: ['Χωρίς γλυκάνισο.', 'Without aniseed.', 'Ohne Anis.'],
    dinein: false,
    ...adultsOnly,
  }),
]);
