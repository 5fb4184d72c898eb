import type { GroupApp } from '../../src/core/records/group';
import type { Store } from '../../src/core/records/store';
import { cheese, glass } from './cart-options';
import { openingHours, week } from './hours';
import { reward } from './pondic';
import { cards, companyFields, eurobank, nameAndAddress } from './stores';
import { texts } from './words';

/** Settings of a group whose customers book lessons and tastings instead of ordering. */
export const bookingSettings: Partial<GroupApp> = {
  active_reservation_app: true,
  appointmentsActive: true,
  design_settings: {},
  points: {
    rules: [{ type: 'order', points_ratio: 1, amount_ratio: 1, title: 'Πόντοι με κάθε ραντεβού' }],
    rewards: [
      reward(40, 'Ένα σακουλάκι καφέ', { appliesToOrderGreaterThan: 20, image: 'coffee-16x9.png' }),
      reward(100, 'Πέντε κρασιά', { store_id: 'orlinda-cellar', product_id: 'wine-tasting', image: 'wine-16x9.png' }),
      reward(150, 'Μάθημα μπαρίστα', {
        store_id: 'orlinda-cafe',
        product_id: 'barista-lesson',
        image: 'coffee-16x9.png',
      }),
    ],
    loyaltyCardLevelsActive: true,
    loyaltyCardLevelExpirationPointsMonths: 12,
    loyaltyCardLevels: [
      { id: 'friend', name: texts('Φίλος', 'Friend', 'Freund'), points: 0 },
      { id: 'regular', name: texts('Θαμώνας', 'Regular', 'Stammgast'), points: 100 },
      { id: 'family', name: texts('Οικογένεια', 'Family', 'Familie'), points: 500 },
    ],
  },
};

const bookingStore: Partial<Store> = {
  group: 'orlinda',
  reservationQuenvoActive: true,
  // Bookings are sent as dine-in orders, with the `dinein_table` of the staff member.
  dinein: true,
  couponsSchedule: week({ active: true, all_day: true, time_periods: [] }),
  pointsSystemStoreSettings: { active: true },
};

export const orlindaStores: Store[] = [
  {
    ...bookingStore,
    store_id: 'orlinda-cafe',
    ...nameAndAddress(
      ['Σχολή καφέ, Πετράλωνα', 'Coffee school, Petralona', 'Kaffeeschule, Petralona'],
      ['Οδός Κανέλας 5, Πετράλωνα', '5 Kanelas Street, Petralona', 'Kanelas-Straße 5, Petralona'],
    ),
    telephone: '2100000501',
    ...companyFields('Σχολή Καφέ Ο.Ε.', 'Οδός Κανέλας 5, Πετράλωνα', '990000501'),
    vatEmailStore: 'cafe@orlinda.example',
    mapCenterStoreLat: 37.9685,
    mapCenterStoreLng: 23.7095,
    schedule: week(openingHours('10:00-21:00'), { 0: openingHours() }),
    reservationTimeSlotSize: 30,
    reservation_assets: { reservationHomeImages: [{ fileName: 'coffee-school-2x1.png' }] },
    couponFieldActive: true,
    paymentGateways: {
      cash: { active: true },
      viva: { active: true, publicKey: 'demo-viva', cards },
      eurobank,
    },
  },
  {
    ...bookingStore,
    store_id: 'orlinda-cellar',
    ...nameAndAddress(
      ['Σχολή κρασιού, Θησείο', 'Wine school, Thissio', 'Weinschule, Thissio'],
      ['Οδός Μούστου 9, Θησείο', '9 Moustou Street, Thissio', 'Moustou-Straße 9, Thissio'],
    ),
    telephone: '2100000502',
    mapCenterStoreLat: 37.9765,
    mapCenterStoreLng: 23.7185,
    schedule: week(openingHours('17:00-23:00'), { 0: openingHours(), 1: openingHours() }),
    reservation_assets: { reservationHomeImages: [{ fileName: 'wine-school-2x1.png' }] },
    vl_kiosk_app_active: true,
    cartCustomOptionsActive: true,
    cartCustomOptions: [glass, cheese],
    paymentGateways: { cash: { active: true }, eurobank },
  },
];
