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
    'contains the address for delivery',
    state({}),
    { address_id: 'home', address_unverified: true, floor: '2', postCode: null, pickup: false },
  ],
  [
    'contains no address for take-away',
    state({ orderPickup: true }),
    { address_id: '', address_unverified: false, floor: '', postCode: '', userLat: '' },
  ],
  [
    'contains the plate number for take-away by car',
    state({ orderPickup: true, carTakeAwayPlateNumber: 'ABC 123', carTakeAwayComments: null }),
    { pickup: true, carTakeAwayPlateNumber: 'ABC 123', carTakeAwayComments: undefined },
  ],
  [
    'contains the table for dine-in',
    state({ dineIn: true, selectedDineInTable: { table_id: 't', name: '7' } }),
    { address_id: '', dinein_table_id: 't', dinein_table_name: '7' },
  ],
  [
    'contains day and hour of a preorder',
    state({ selectedPreorderDate: slot }),
    { preorder: true, preorder_day: slot.date, preorder_time: slot.hour, preorderAcceptDisableDeliveryTime: true },
  ],
  [
    'contains no invoice or company if the store doesn’t use them',
    state({}),
    { customerInvoice: {}, migration_customer_id: null, timezone: 'Europe/Athens', baseLanguage: 'el' },
  ],
  [
    'contains invoice and company if the store uses them',
    state({}, { customerInvoice: true, vatBasedCustomerProductsActive: true, timezone: 'Europe/Berlin' }),
    { customerInvoice: invoice, migration_customer_id: 'M', timezone: 'Europe/Berlin' },
  ],
  [
    'contains only ticked coupons',
    state({}, {}, { developerMode: { developerMode: true } }),
    { coupons: [{ timestamp: 2, couponCheckbox: true }], channel: 'mastertravov7', platform: 'browser' },
  ],
])('creates an order request that %s', (_, order, expected) => {
  expect(buildOrderRequest(order)).toMatchObject(expected);
});

it('adds hour and staff member to the request for a booking, but no preorder time', () => {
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

it('returns no request without a signed-in customer', () => {
  expect(buildOrderRequest(state({}, {}, { auth: {} }))).toBeUndefined();
});

const only = { timestamp: 2, couponCheckbox: true, online_payment_only: true };

it.each<[string, total: string, coupon: object | null, chosen: string, sent: string]>([
  ['that is not free', '0.10', null, 'viva', 'viva'],
  ['that is free', '0.00', null, 'viva', 'cash'],
  ['that is free and paid by card reader', '0.00', null, 'mobilePOS', 'mobilePOS'],
  ['that is free only if paid online', '0.00', only, 'viva', 'viva'],
])('returns the payment method to send for an order %s', (_, grand_total, coupon, chosen, sent) => {
  const rest = {
    cartPrices: { cartPrices: { grand_total } },
    selectedPaymentMethodID: { selectedPaymentMethodID: chosen },
    cartActiveCoupons: { activeCoupons: coupon && [coupon] },
  };
  expect(buildOrderRequest(state({}, {}, rest))).toMatchObject({ selectedPaymentMethodID: sent });
});
