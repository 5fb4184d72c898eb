import type { AppState } from '../../core/store/root';
import { buildOrderRequest } from './order-request';

const invoice = { vatNumber: '1' };
const address = { address_id: 'home', unverified: true, floor: '2', formatted_address: 'Elias Street 12', userLat: 1 };
const slot = { date: '24-12-2026', hour: '18:30', selectedMethod: 'delivery', preorderAcceptDisableDeliveryTime: true };

const state = (method: object, store: object = {}, rest: object = {}): AppState =>
  ({
    auth: { user: { firstName: 'Anna', group: 'g' }, migration_customer_id: 'M' },
    groupApp: { selectedLangugage: 'en', groupApp: { languages: [{ code: 'en' }] } },
    currentStore: { currentStoreId: 's' },
    stores: { stores: [{ store_id: 's', ...store }] },
    deliveryMethodAddress: { orderPickup: false, dineIn: false, selectedAddress: address, ...method },
    selectedPaymentMethodID: { selectedPaymentMethodID: 'cash' },
    selectedInvoice: { selectedInvoice: invoice },
    orderComments: {},
    cartPrices: {},
    checkboxPromotions: {},
    cartCustomerOptions: {},
    cartActiveCoupons: { activeCoupons: [{ timestamp: 1 }, { timestamp: 2, couponCheckbox: true }] },
    cart: { products: [] },
    platformInfo: {},
    developerMode: {},
    ...rest,
  }) as unknown as AppState;

it.each<[string, AppState, object]>([
  [
    'a delivery names the address',
    state({}),
    { address_id: 'home', address_unverified: true, floor: '2', postCode: null, pickup: false },
  ],
  [
    'a take-away order names none',
    state({ orderPickup: true }),
    { address_id: '', address_unverified: false, floor: '', postCode: '', userLat: '' },
  ],
  [
    'one that is brought to a car names the car',
    state({ orderPickup: true, carTakeAwayPlateNumber: 'ABC 123', carTakeAwayComments: null }),
    { pickup: true, carTakeAwayPlateNumber: 'ABC 123', carTakeAwayComments: undefined },
  ],
  [
    'an order at a table names the table',
    state({ dineIn: true, selectedDineInTable: { table_id: 't', name: '7' } }),
    { address_id: '', dinein_table_id: 't', dinein_table_name: '7' },
  ],
  [
    'an order for later names day and hour',
    state({ selectedPreorderDate: slot }),
    { preorder: true, preorder_day: slot.date, preorder_time: slot.hour, preorderAcceptDisableDeliveryTime: true },
  ],
  [
    'a plain store gets neither invoice nor company',
    state({}),
    { customerInvoice: {}, migration_customer_id: null, timezone: 'Europe/Athens', baseLanguage: 'el' },
  ],
  [
    'a store for companies gets both',
    state({}, { customerInvoice: true, vatBasedCustomerProductsActive: true, timezone: 'Europe/Berlin' }),
    { customerInvoice: invoice, migration_customer_id: 'M', timezone: 'Europe/Berlin' },
  ],
  [
    'only ticked coupons go with it',
    state({}, {}, { developerMode: { developerMode: true } }),
    { coupons: [{ timestamp: 2, couponCheckbox: true }], channel: 'mastertravov7', platform: 'browser' },
  ],
])('%s', (_, order, expected) => {
  expect(buildOrderRequest(order)).toMatchObject(expected);
});

it('a booking adds the hour and who serves, and is never for later', () => {
  const chosen = { selectedPreorderDate: slot, selectedDineInTable: { table_id: 't', reservation_table_id: 'r' } };
  const reservations = { reservationSelectedDate: { hour: '11:00', date: { day: 5 } } };
  expect(buildOrderRequest(state(chosen, {}, { reservations }), 'reservation')).toMatchObject({
    preorder: false,
    preorder_day: '',
    reservation_hour: '11:00',
    reservation_day: 5,
    reservation_table_id: 'r',
  });
});

it('nothing is sent while nobody is signed in', () => {
  expect(buildOrderRequest(state({}, {}, { auth: {} }))).toBeUndefined();
});

const only = { timestamp: 2, couponCheckbox: true, online_payment_only: true };

it.each<[string, total: string, coupon: object | null, chosen: string, sent: string]>([
  ['costs something', '0.10', null, 'viva', 'viva'],
  ['costs nothing', '0.00', null, 'viva', 'cash'],
  ['costs nothing and is paid at the counter', '0.00', null, 'mobilePOS', 'mobilePOS'],
  ['costs nothing as long as it is paid online', '0.00', only, 'viva', 'viva'],
])('an order that %s', (_, grand_total, coupon, chosen, sent) => {
  const rest = {
    cartPrices: { cartPrices: { grand_total } },
    selectedPaymentMethodID: { selectedPaymentMethodID: chosen },
    cartActiveCoupons: { activeCoupons: coupon && [coupon] },
  };
  expect(buildOrderRequest(state({}, {}, rest))).toMatchObject({ selectedPaymentMethodID: sent });
});
