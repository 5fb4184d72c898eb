import type { Order } from '../src/core/records/order';
import type { SignedInCall } from './call';
import { type StoredOrder, storeOrder } from './orders';
import { priceOrder } from './pricing';

/** Fields of a previous order. Missing fields get default values. */
export interface EarlierOrder extends Partial<Order> {
  /** Quantities by `product_id`. */
  lines?: Record<string, number>;
}

const homeAddress = {
  formatted_address: 'Elias Street 20, Koukaki 117 41',
  doorbellname: 'Marinou',
  floor: '2',
  userLat: 37.9652,
  userLng: 23.7251,
};

/** Adds a previous order with calculated prices. Fields of `earlierOrder` replace the calculated ones. */
export function addEarlierOrder({ customer, ...callContext }: SignedInCall, earlierOrder: EarlierOrder): StoredOrder {
  const { lines = { 'pizza-margherita': 1 }, ...order } = earlierOrder;
  const { store_id = 'pondic-grill', pickup = false, dinein = false, selectedPaymentMethodID = 'cash' } = order;
  const pricedOrder = priceOrder(
    {
      store_id,
      pickup,
      dinein,
      selectedPaymentMethodID: 'cash',
      selectedLanguage: 'en',
      cart: Object.entries(lines).map(([product_id, quantity], i) => ({ cart_id: `${i}`, product_id, quantity })),
      cartCustomOptions: [],
      coupons: [],
      preorder_day: '',
      preorder_time: '',
      address: homeAddress,
    },
    callContext,
  );
  if (!pricedOrder) throw new Error(`There is no store ${store_id}`);
  const { cart: products, subtotal, grand_total } = pricedOrder.priceResponse;
  return storeOrder(callContext, {
    customer_id: customer.customer_id,
    store_id,
    status: 'pending',
    platform: 'browser',
    pickup,
    dinein,
    ...(!pickup && !dinein && homeAddress),
    firstName: customer.firstName,
    lastName: customer.lastName,
    mobile: customer.mobile,
    selectedPaymentMethodID,
    products,
    subtotal,
    grand_total,
    deliveryCost: pricedOrder.deliveryCost,
    ...order,
  });
}

const day = 24 * 60 * 60_000;

const endedOrder = (timestamp: number, order: EarlierOrder): EarlierOrder => ({
  status: 'complete',
  timestamp,
  time_accepted_rejected: timestamp + 90_000,
  updated_timestamp: timestamp + day / 24,
  ...order,
});

/** Returns the previous orders that the sample customer has after `npm start`. */
export const sampleOrders = (now: number): EarlierOrder[] => [
  endedOrder(now - 40 * day, { rated: true, lines: { 'pizza-diavola': 1, 'pizza-garden': 1, cola: 2 } }),
  endedOrder(now - 12 * day, {
    status: 'canceled',
    rejectionReason: 'We ran out of charcoal. Sorry!',
    lines: { 'pizza-greek': 1 },
    selectedPaymentMethodID: 'viva',
    payment_id: 'demo-7301',
    refund: { refund_id: 'demo-7302', amount: '12.80' },
  }),
  endedOrder(now - 3 * day, { store_id: 'pondic-cafe', pickup: true, lines: { 'freddo-espresso': 2 } }),
];
