/*
 * Builds the extra options that a store can attach to its cart, such as a tip, napkins or bag
 * fees. Two small builders turn a tuple of texts and a few fields into complete records, and the
 * constants call them once when the module loads, so importers share the same objects. A store
 * picks the options it wants: `brimola` in groups.ts passes `straws`, `wrapperTax` and `bagTax`.
 * Positions repeat between constants, so they only make sense within one store's list; `brimola`
 * ends up with 1, 4 and 5.
 */
import type { CartCustomOption, CartCustomOptionChoice } from '../../src/core/records/cart';
import { texts, type Translations } from './words';

/**
 * The first text, Greek, doubles as the plain `title`, while `texts` receives the whole tuple.
 * `fields` is spread last, so it can replace anything set before it. A choice without `fields` has
 * no `price` property at all, rather than a price of 0.
 */
const cartChoice = (
  timestamp: string,
  title: Translations,
  fields: Partial<CartCustomOptionChoice> = {},
): CartCustomOptionChoice => ({
  timestamp,
  title: title[0],
  translations: { title: texts(...title) },
  ...fields,
});

/**
 * Works like `cartChoice`, but also switches the option on. A caller can still pass `active:
 * false`, because `fields` comes last.
 */
const cartOption = (
  timestamp: string,
  type: CartCustomOption['type'],
  title: Translations,
  fields: Partial<CartCustomOption>,
): CartCustomOption => ({
  timestamp,
  type,
  title: title[0],
  translations: { title: texts(...title) },
  active: true,
  ...fields,
});

export const tip = cartOption('1700000001001', 'checkbox', ['Φιλοδώρημα', 'Tip', 'Trinkgeld'], {
  preNameId: 'delivery_tip',
  position: 1,
  deliveryOnly: true,
  onlinePaymentOnly: true,
  qtyEnabled: true,
  deliveryTipButtonsDesign: true,
  choices: [
    cartChoice('1700000001002', ['Για τον διανομέα', 'For the courier', 'Für den Kurier'], {
      price: 0.5,
      qty: 0,
      max: 20,
    }),
  ],
});

/**
 * The minimum needs two fields: `minOrderCheckChoices` on the option and `minOrder` on the choice.
 * Only the candle has an amount, 20, so cutlery and napkins carry no minimum.
 */
export const cutlery = cartOption('1700000001011', 'checkbox', ['Στην τσάντα', 'In the bag', 'In die Tüte'], {
  position: 2,
  choices: [
    cartChoice('1700000001012', ['Μαχαιροπίρουνα', 'Cutlery', 'Besteck']),
    cartChoice('1700000001013', ['Χαρτοπετσέτες', 'Napkins', 'Servietten']),
    cartChoice('1700000001014', ['Κεράκι γενεθλίων', 'Birthday candle', 'Geburtstagskerze'], {
      price: 0.6,
      minOrder: 20,
    }),
  ],
  minOrderCheckChoices: true,
});

/**
 * The single choice holds no answer to pick; its title is the question shown for the text.
 */
export const greeting = cartOption(
  '1700000001021',
  'text',
  ['Ευχή στην κάρτα', 'Words for the card', 'Text für die Karte'],
  {
    position: 3,
    choices: [cartChoice('1700000001022', ['Τι να γράψουμε;', 'What shall we write?', 'Was sollen wir schreiben?'])],
  },
);

/** Required option: without a choice the customer can't send the order. */
export const straws = cartOption('1700000001031', 'radio', ['Καλαμάκι;', 'A straw?', 'Ein Strohhalm?'], {
  position: 1,
  isRequired: true,
  choices: [
    cartChoice('1700000001032', ['Χάρτινο', 'Paper', 'Aus Papier']),
    cartChoice('1700000001033', ['Χωρίς', 'None', 'Keiner']),
    cartChoice('1700000001034', ['Ζυμαρικό, ως τις 18:00', 'Pasta, until 18:00', 'Aus Nudeln, bis 18:00'], {
      price: 0.1,
      enableShowPeriod: true,
      start_timestamp: Date.parse('2024-01-01T06:00:00+02:00'),
      stop_timestamp: Date.parse('2024-01-01T18:00:00+02:00'),
    }),
  ],
});

/** Required option of bookings, which are sent as dine-in orders. */
export const glass = cartOption('1700000001071', 'radio', ['Ποτήρι;', 'Which glass?', 'Welches Glas?'], {
  position: 1,
  isRequired: true,
  showInDinein: true,
  choices: [
    cartChoice('1700000001072', ['Δικό μας', 'One of ours', 'Eins von uns']),
    cartChoice('1700000001073', ['Δικό σας, για πάντα', 'One to keep', 'Eins zum Behalten'], { price: 4 }),
  ],
});

/**
 * Position 2 puts it after `glass`, the other option with `showInDinein`. Unlike `glass`, it isn't
 * required.
 */
export const cheese = cartOption('1700000001081', 'checkbox', ['Με το κρασί', 'With the wine', 'Zum Wein'], {
  position: 2,
  showInDinein: true,
  qtyEnabled: true,
  choices: [cartChoice('1700000001082', ['Πιάτο τυριών', 'Cheese plate', 'Käseteller'], { price: 6, max: 4 })],
});

/**
 * Shared by `bagTax` and `bagsByAmount`, each of which uses it for the option and for its only
 * choice.
 */
const bagName: Translations = ['Σακούλα', 'Carrier bag', 'Tragetasche'];

/**
 * Has the same `type` as `bagTax`, so `preNameId` is what tells the two fees apart.
 */
export const wrapperTax = cartOption(
  '1700000001041',
  'plasticTax',
  ['Περιβαλλοντικό τέλος', 'Environmental fee', 'Umweltabgabe'],
  {
    preNameId: 'plastic_wrapper_tax',
    position: 4,
    enviromental_fee_translations: true,
    choices: [cartChoice('1700000001042', ['Συσκευασία', 'Packaging', 'Verpackung'], { price: 0.04 })],
  },
);

export const bagTax = cartOption('1700000001051', 'plasticTax', bagName, {
  preNameId: 'plastic_bag_tax',
  position: 5,
  choices: [cartChoice('1700000001052', bagName, { price: 0.07 })],
});

/**
 * Differs from `bagTax` in its type and in `step_price_total`; the price of the bag is 0.07 in
 * both.
 */
export const bagsByAmount = cartOption('1700000001061', 'plastic_bag_with_limit', bagName, {
  preNameId: 'plastic_bag_with_limit',
  position: 1,
  step_price_total: 25,
  choices: [cartChoice('1700000001062', bagName, { price: 0.07 })],
});
