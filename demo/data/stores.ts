import type { PaymentGatewayConfig } from '../../src/core/records/payment';
import type { ReviewQuestion } from '../../src/core/records/review';
import type { Store } from '../../src/core/records/store';
import { cafeArea, cellarBoundary, grillNearby, grillWest, marketHills, marketNorth, marketSeaside } from './areas';
import { bagsByAmount, cutlery, greeting, straws, tip } from './cart-options';
import { allDay, openingHours, week } from './hours';
import { backDoorNotice, gardenNotice, tastingNotice } from './messages';
import { texts, type Translations } from './words';

export const cards = { visa: true, mastercard: true, maestro: true };

/** Merchant account that all stores of the group share, so that customers can use a saved card in each store. */
export const eurobank: PaymentGatewayConfig = { active: true, tokenization: true, mid: 'demo-eurobank', cards };

export const nameAndAddress = (name: Translations, address: Translations): Partial<Store> => ({
  store_name: name[0],
  store_name_langs: texts(...name),
  store_name_quenvo: texts(...name),
  store_name_panel: name[0],
  store_panel_name_langs: texts(...name),
  address: address[0],
  address_langs: texts(...address),
  timezone: 'Europe/Athens',
});

/** Returns the fields that describe the company behind a store. */
export const companyFields = (vatName: string, vatAddress: string, vatNumber: string): Partial<Store> => ({
  showPaymentTerms: true,
  vatName,
  vatAddress,
  vatNumber,
});

const reviewQuestions: ReviewQuestion[] = [
  { type: 'stars', text: 'Πόσο σου άρεσε το φαγητό;', required: true },
  {
    type: 'radio',
    text: 'Ήρθε ζεστό;',
    required: true,
    answers: [
      { id: 'hot', text: 'Αχνιστό' },
      { id: 'warm', text: 'Χλιαρό' },
      { id: 'cold', text: 'Κρύο' },
    ],
  },
  {
    type: 'checkbox',
    text: 'Τι σου άρεσε περισσότερο;',
    answers: [
      { id: 'taste', text: 'Η γεύση' },
      { id: 'portion', text: 'Η μερίδα' },
      { id: 'packing', text: 'Η συσκευασία' },
    ],
  },
  // The app looks for this exact text. After five stars here, it asks the customer to rate the app.
  { type: 'stars', text: 'ΕΜΠΕΙΡΙΑ ONLINE ΠΑΡΑΓΓΕΛΙΑΣ' },
  { type: 'textarea', text: 'Κάτι που να κάνουμε καλύτερα;' },
];

/** Store with nearly all features. It is always open, so that the demo works at any time. */
const grill: Store = {
  store_id: 'pondic-grill',
  group: 'pondic',
  ...nameAndAddress(
    ['Σχάρα & Πίτσα, Κουκάκι', 'Grill & Pizza, Koukaki', 'Grill & Pizza, Koukaki'],
    ['Οδός Ελιάς 12, Κουκάκι', '12 Elias Street, Koukaki', 'Elias-Straße 12, Koukaki'],
  ),
  store_name_catalog_change_langs: texts('Κουκάκι', 'Koukaki', 'Koukaki'),
  store_change_catalog_buttons_icon: 'pizza.png',
  select_store_quenvo_image: 'pizza-16x9.png',
  telephone: '2100000101,2100000102',
  ...companyFields('Ψησταριά Κουκάκι Ε.Π.Ε.', 'Οδός Ελιάς 12, Κουκάκι', '990000101'),
  paymentTerms: {
    terms: texts(
      '<h2>Όροι</h2><p>Ό,τι δεν σας άρεσε, το ξαναφτιάχνουμε.</p>',
      '<h2>Terms</h2><p>Whatever you did not like we make once more.</p>',
      '<h2>Bedingungen</h2><p>Was Ihnen nicht geschmeckt hat, machen wir noch einmal.</p>',
    ),
  },
  mapCenterStoreLat: 37.964,
  mapCenterStoreLng: 23.7245,
  deliveryAreas: [grillNearby, grillWest],
  dinein: true,
  alt_dinein_active: true,
  dinein_alternative_name: texts('Στη σάλα', 'Inside', 'Drinnen'),
  alt_dinein_alternative_name: texts('Στην ταράτσα', 'On the roof', 'Auf der Dachterrasse'),
  preorderActive: true,
  preorderDaysStart: 0,
  preorderDaysAhead: 7,
  reservationQuenvoActive: true,
  reservationPrepayPerPerson: 4.1,
  reservationFormFields: [
    {
      id: 'occasion',
      active: true,
      type: 'text',
      label: texts('Γιορτάζετε κάτι;', 'Is there something to celebrate?', 'Gibt es etwas zu feiern?'),
    },
    { id: 'smoking', active: false, type: 'text', label: texts('Καπνίζετε;', 'Do you smoke?', 'Rauchen Sie?') },
  ],
  schedule: week(allDay),
  couponsSchedule: week(allDay, { 6: openingHours('12:00-18:00') }),
  couponsExceptionDays: [{ date: '14-02-2026', active: false }],
  couponsExceptionsDescription: texts(
    'Τα κουπόνια ξεκουράζονται του Αγίου Βαλεντίνου.',
    'Coupons take Valentine’s Day off.',
    'Am Valentinstag haben Gutscheine frei.',
  ),
  catalogCustomTags: [
    {
      id: 'custom_tag_1',
      active: true,
      translations: texts('Συνταγή της γιαγιάς', 'Grandma’s recipe', 'Omas Rezept'),
    },
    // The app never shows this tag, since the Greek text is missing.
    { id: 'custom_tag_2', active: true, translations: { en: 'Served warm' } },
    { id: 'custom_tag_3', active: false, translations: texts('Παλιά ετικέτα', 'Old label', 'Altes Etikett') },
  ],
  overridePromoItemsForPointsSystem: false,
  pointsSystemStoreSettings: { active: true },
  cartCustomOptionsActive: true,
  cartCustomOptions: [tip, cutlery, greeting],
  couponFieldActive: true,
  customerInvoice: true,
  paymentGateways: {
    cash: { active: true },
    mobilePOS: { active: true, only_delivery: true },
    viva: { active: true, publicKey: 'demo-viva', cards: { ...cards, applePay: true, googlePay: true } },
    eurobank,
    piraeus: { active: true, tokenization: true, PosId: 'demo-piraeus', cards },
    paypal: { active: true },
    klarna: { active: true, disable_payment_gateway: true },
    nexi: { active: true, adminOnly: true, mid: 'demo-nexi' },
    alpha: {
      active: true,
      customerOnly: true,
      mid: 'demo-alpha',
      cards,
      paymentsSecurity: texts(
        'Τα στοιχεία της κάρτας τα βλέπει μόνο η τράπεζα.',
        'Only the bank sees the data of your card.',
        'Die Daten Ihrer Karte sieht nur die Bank.',
      ),
    },
  },
  reviewSystemActivated: true,
  reviewQuestionsArray: reviewQuestions,
  staticPagesAllergensActive: true,
  staticPagesCatalogDisclaimerActive: true,
  quenvo_icons_categories_design: true,
  design_settings: {
    showPointRulesOnProductItems: true,
    tagsColors: {
      new: 'tagColorOne',
      veg: 'tagColorTwo',
      vegan: 'tagColorTwo',
      fasting: 'tagColorThree',
      spicy: 'danger',
      deal: 'tagColorFour',
      popular: 'tagColorFive',
      custom_tag_1: 'tagColorSix',
    },
  },
};

/** Café with take-away by car, dine-in with a check of the guest's position, and pictures larger than their rows. */
const cafe: Store = {
  store_id: 'pondic-cafe',
  group: 'pondic',
  ...nameAndAddress(
    ['Καφέ Παγκράτι', 'Pangrati Café', 'Café Pangrati'],
    ['Πλατεία Πλατάνου 3, Παγκράτι', '3 Platanou Square, Pangrati', 'Platanou-Platz 3, Pangrati'],
  ),
  store_name_catalog_change_langs: texts('Παγκράτι', 'Pangrati', 'Pangrati'),
  store_change_catalog_buttons_icon: 'hot-beverage.png',
  select_store_quenvo_image: 'hot-beverage-16x9.png',
  telephone: '2100000201',
  ...companyFields('Καφέ Παγκράτι Ο.Ε.', 'Πλατεία Πλατάνου 3, Παγκράτι', '990000201'),
  vatEmailStore: 'cafe@pondic.example',
  mapCenterStoreLat: 37.968,
  mapCenterStoreLng: 23.7445,
  deliveryAreas: [cafeArea],
  carTakeawayActive: true,
  dinein: true,
  dineinGpsCheck: true,
  storeWifiNetworkName: 'Pangrati Guests',
  storeWifiNetworkPassword: 'freddo-please',
  preorderActive: true,
  preorderDaysStart: 1,
  preorderDaysAhead: 1,
  schedule: week(openingHours('07:00-23:30'), {
    5: openingHours('07:00-01:00'),
    6: openingHours('08:00-01:00'),
    0: openingHours('08:00-23:00'),
  }),
  pickupScheduleActive: true,
  pickupSchedule: week(openingHours('06:30-23:30')),
  dineinScheduleActive: true,
  dineinSchedule: week(openingHours('08:00-23:30')),
  showAllUnavailableProducts: true,
  cartCustomOptionsActive: true,
  cartCustomOptions: [straws],
  customerInvoice: true,
  paymentGateways: {
    viva: { active: true, publicKey: 'demo-viva', cards },
    cash: { active: true },
    eurobank,
    mobilePOS: { active: true, only_dinein: true },
  },
  shortOrderIdInitMinutes: 300,
  pointsSystemStoreSettings: {
    active: true,
    takeaway: { web: { factor: 1.5 }, apps: { factor: 2 } },
    dinein: { web: { disablePointsEarn: true } },
  },
  quenvo_info_messages: [gardenNotice],
  design_settings: { overFlowImageDesign: true },
};

/** Market with delivery only, always open. Its catalog shows one category at a time. */
const market: Store = {
  store_id: 'pondic-market',
  group: 'pondic',
  ...nameAndAddress(
    ['Παντοπωλείο Κυψέλης', 'Kypseli Market', 'Markt Kypseli'],
    ['Οδός Μουριάς 48, Κυψέλη', '48 Mourias Street, Kypseli', 'Mourias-Straße 48, Kypseli'],
  ),
  store_name_catalog_change_langs: texts('Κυψέλη', 'Kypseli', 'Kypseli'),
  store_change_catalog_buttons_icon: 'carrot.png',
  select_store_quenvo_image: 'carrot-16x9.png',
  telephone: '2100000301',
  mapCenterStoreLat: 37.999,
  mapCenterStoreLng: 23.739,
  deliveryAreas: [marketNorth, marketHills, marketSeaside],
  disableOrderPickup: true,
  minorderGrandTotal: true,
  preorderActive: true,
  preorderDaysStart: 0,
  preorderDaysAhead: 3,
  schedule: week(allDay),
  catalogCustomTags: [{ id: 'custom_tag_1', active: true, translations: texts('Βιολογικό', 'Organic', 'Bio') }],
  cartCustomOptionsActive: true,
  cartCustomOptions: [bagsByAmount],
  paymentGateways: {
    cash: { active: true },
    eurobank,
    ethniki: { active: true, tokenization: true, mid: 'demo-ethniki', cards },
    nbg_simplify: { active: true, tokenization: true, mid: 'demo-nbg', cards },
  },
  quenvo_icons_hyper_categories_design: true,
  design_settings: { showOnlySelectedCategoryProducts: true, tagsColors: { custom_tag_1: 'tagColorTwo' } },
};

/** Take-away for companies, with individual prices and a required invoice. */
const cellar: Store = {
  store_id: 'pondic-cellar',
  group: 'pondic',
  ...nameAndAddress(
    ['Κάβα Κολωνακίου', 'Kolonaki Cellar', 'Weinkeller Kolonaki'],
    ['Οδός Αμπελιού 7, Κολωνάκι', '7 Ampeliou Street, Kolonaki', 'Ampeliou-Straße 7, Kolonaki'],
  ),
  store_name_catalog_change_langs: texts('Κολωνάκι', 'Kolonaki', 'Kolonaki'),
  store_change_catalog_buttons_icon: 'wine-glass.png',
  select_store_quenvo_image: 'wine-glass-16x9.png',
  telephone: '2100000401',
  mapCenterStoreLat: 37.978,
  mapCenterStoreLng: 23.744,
  boundaryCoordinates1: cellarBoundary,
  disableOrderDelivery: true,
  reservationQuenvoActive: true,
  reservationPrepayPerPerson: 4.1,
  schedule: week(openingHours('09:00-15:00', '17:00-22:00'), { 0: openingHours() }),
  enable_customer_pricelists: true,
  enable_customer_pricelists_quenvo: true,
  showMigrationProductIdCatalog: true,
  enable_catalog_vat_levels: true,
  catalogPricesWithoutVat: true,
  catalogVatLevels: [
    { vat_level_id: 'food', percent: 13 },
    { vat_level_id: 'drinks', percent: 24 },
  ],
  customerInvoice: true,
  customerInvoiceRequired: true,
  paymentGateways: {
    cash: { active: true },
    // For prepaid reservations only.
    piraeus: { active: false, PosId: 'demo-piraeus' },
  },
  quenvo_info_messages: [tastingNotice, backDoorNotice],
  design_settings: { quenvoHideCartCatalog: true, quenvo_show_img_borders: true },
};

/** Adds the store's id and name to each of its delivery areas. */
const withAreaOwner = (store: Store): Store => ({
  ...store,
  deliveryAreas: store.deliveryAreas?.map(area => ({ ...area, store_id: store.store_id, store: store.store_name })),
});

export const pondicStores = [grill, cafe, market, cellar].map(withAreaOwner);

/** Returns a copy of the café as a store of another group. */
export const singleStore = (group: string, fields: Partial<Store> = {}): Store =>
  withAreaOwner({ ...cafe, group, store_id: `${group}-cafe`, ...fields });
