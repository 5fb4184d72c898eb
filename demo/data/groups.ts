import type { FixedPointAddress } from '../../src/core/records/delivery';
import type { GroupApp } from '../../src/core/records/group';
import type { CouponRule } from '../../src/core/records/loyalty';
import type { Store } from '../../src/core/records/store';
import { cafeArea } from './areas';
import { bagTax, straws, wrapperTax } from './cart-options';
import { allDay, openingHours, week } from './hours';
import { bookingSettings, orlindaStores } from './orlinda';
import { meetingAreas, meetingPoints } from './places';
import { pondic, reward } from './pondic';
import { morningCoffee, stampCards } from './stamp-cards';
import { nameAndAddress, pondicStores, singleStore } from './stores';
import { texts } from './words';

export interface GroupData {
  /** Content of the file `groupapp.json`. */
  groupApp: GroupApp;
  /** Content of the file `stores.json`. */
  stores: Store[];
  meetingPoints?: FixedPointAddress[];
  /** Offers for which customers receive coupons. Offers with `loyalty_offer` appear only in the loyalty app. */
  offers?: CouponRule[];
}

const basedOnPondic = (group: string, app_name: string, fields: Partial<GroupApp>): GroupApp => ({
  ...pondic,
  group,
  app_name,
  domain: `${group}.example`,
  branch_link: `get.${group}.example`,
  iconImage: `${group}.png`,
  headerLogo: `${group}.png`,
  headerLogoDark: `${group}-dark.png`,
  logosImages: [{ fileName: `${group}.png`, selected: true }],
  quenvo_info_messages: [],
  store_change_catalog_buttons: false,
  ...fields,
});

const noOrders: Partial<Store> = { disableOrderDelivery: true, disableOrderPickup: true, dinein: false };

export const groups: Record<string, GroupData> = {
  pondic: { groupApp: pondic, stores: pondicStores },

  /** Loyalty app: stamp cards, points and raffles, no ordering. */
  zelmira: {
    groupApp: basedOnPondic('zelmira', 'Zelmira', {
      only_loyalty_app: true,
      loyalty_products: stampCards,
    }),
    stores: [
      singleStore('zelmira', {
        ...noOrders,
        loyaltyapp_schedule: week(openingHours('08:00-14:00', '17:00-21:00'), { 0: openingHours() }),
      }),
      singleStore('zelmira', {
        ...noOrders,
        ...nameAndAddress(
          ['Καφέ Πασαλιμάνι', 'Harbour Café', 'Hafencafé'],
          ['Ακτή Γλάρων 5, Πειραιάς', '5 Glaron Quay, Piraeus', 'Glaron-Kai 5, Piräus'],
        ),
        store_id: 'zelmira-harbour',
        mapCenterStoreLat: 37.9375,
        mapCenterStoreLng: 23.6495,
        loyaltyapp_schedule: week(allDay),
      }),
    ],
    offers: [morningCoffee],
  },

  /** Booking app: customers book lessons and tastings instead of ordering. */
  orlinda: {
    groupApp: basedOnPondic('orlinda', 'Orlinda', bookingSettings),
    stores: orlindaStores,
  },

  /** Sells only to companies, with individual prices for each. */
  brondica: {
    groupApp: basedOnPondic('brondica', 'Brondica', {}),
    stores: [
      singleStore('brondica', {
        vatBasedCustomerProductsActive: true,
        enable_customer_pricelists: true,
        enable_customer_pricelists_quenvo: true,
        dinein: false,
        cartCustomOptionsActive: false,
      }),
    ],
  },

  /** Ordering is suspended. The theme is dark, and customers can't switch to light mode. */
  fendrio: {
    groupApp: basedOnPondic('fendrio', 'Fendrio', {
      design_settings: { disable_app_darkmode: true },
      onlyOrderAppSuspended: true,
      onlyOrderAppSuspendedMessageTranslations: texts(
        'Κάνουμε διακοπές ως τις 25 Αυγούστου.',
        'We are on holiday until 25 August.',
        'Wir machen Urlaub bis zum 25. August.',
      ),
      onlyOrderAppSuspendedButtons: {
        button_one: { active: false, translations: texts('Καλέστε μας', 'Call us', 'Ruft uns an') },
        button_two: {
          active: true,
          translations: texts('Δείτε πού βρισκόμαστε', 'See where we are', 'Seht, wo wir sind'),
          link: 'https://fendrio.example/holiday',
        },
      },
    }),
    stores: [singleStore('fendrio')],
  },

  /** One store with one table, deliveries to meeting points, and a stamp card. The app uses the default theme. */
  talvero: {
    groupApp: basedOnPondic('talvero', 'Talvero', {
      fixedPointsAddressSystemActive: true,
      active_loyalty_app: true,
      loyalty_products: { rules: stampCards.rules?.slice(0, 1) },
    }),
    stores: [singleStore('talvero', { deliveryAreas: [cafeArea, ...meetingAreas] })],
    meetingPoints: meetingPoints,
  },

  /**
   * Customers select stores by picture and tables by QR code, and can enter any delivery address. A reward requires a
   * complete profile.
   */
  vantelo: {
    groupApp: basedOnPondic('vantelo', 'Vantelo', {
      images_select_store_quenvo: true,
      allUserDataRequiredCoupons: true,
      checkAddressesDisabled: true,
      quenvoShowCouponsPromoCatalog: true,
      homepage_upper_slider_active: true,
      homeUpperSliderImages: [
        {
          fileName: 'pizza-special-16x9.png',
          type: 'products',
          storesProducts: { 'pondic-grill': 'pizza-margherita' },
        },
        {
          fileName: 'freddo-cappuccino-16x9.png',
          type: 'products',
          storesProducts: { 'pondic-cafe': 'freddo-espresso' },
        },
        { fileName: 'loukoumades-16x9.png', type: 'internal', navigationPage: 'discount-coupons', new_customers: true },
        { fileName: 'whole-lamb-16x9.png', type: 'external', url: 'https://vantelo.example/easter' },
      ],
      quenvo_buttons_info_messages: {
        new_customer_takeaway_button: '-10%',
        bottom_delivery_button: { translations: texts('Δωρεάν', 'Free', 'Gratis') },
      },
    }),
    stores: pondicStores.map(store => ({ ...store, dine_in_disable_table_selection: true })),
  },

  /** Charges environmental fees for bags and wrappers. */
  brimola: {
    groupApp: basedOnPondic('brimola', 'Brimola', {}),
    stores: [singleStore('brimola', { dinein: false, cartCustomOptions: [straws, wrapperTax, bagTax] })],
  },

  /** Café with a kiosk. Customers enter the code of their member card there. */
  mirandel: {
    groupApp: basedOnPondic('mirandel', 'Mirandel', {
      points: {
        ...pondic.points,
        rewards: [
          reward(40, 'Ένας καφές από το μηχάνημα', { only_kiosk: true, kiosk: true, image: 'coffee-16x9.png' }),
          reward(30, 'Κρουασάν βουτύρου', { product_id: 'croissant', image: 'croissant-16x9.png' }),
        ],
      },
    }),
    stores: [singleStore('mirandel', { dinein: false, vl_kiosk_app_active: true })],
    offers: [
      {
        id: 'kiosk-breakfast',
        description: 'Πρωινό με -20%',
        image: 'omelette.png',
        tag_comment: '-20%',
        discountType: 'percent',
        discount: 20,
        store_id: 'all',
        only_kiosk: true,
      },
      {
        id: 'kiosk-coffee',
        description: '1€ έκπτωση στον καφέ',
        discountType: 'fixed',
        discount: 1,
        store_id: 'all',
        only_kiosk: true,
      },
      {
        id: 'kiosk-here',
        description: '2€ έκπτωση για όσους είναι εδώ',
        discountType: 'fixed',
        discount: 2,
        store_id: 'all',
        only_kiosk: true,
        gps_check: true,
      },
    ],
  },

  /** For performance tests. The only store is always open and has a thousand products. */
  plethora: {
    groupApp: basedOnPondic('plethora', 'Plethora', {}),
    stores: [
      singleStore('plethora', {
        dineinGpsCheck: false,
        cartCustomOptionsActive: false,
        design_settings: {},
        schedule: week(allDay),
      }),
    ],
  },
};
