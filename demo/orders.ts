import type { SignedCall } from './call';

/** The customer's orders at a store, newest first, to order them again. */
export const previousOrders = ({ body, customer, state }: SignedCall<{ store_id: string }>) => ({
  success: true,
  orders: state.orders
    .filter(order => order.customer_id === customer.customer_id && order.store_id === body.store_id)
    .sort((a, b) => Number(b.timestamp) - Number(a.timestamp)),
});

/** What the customer has thought of orders so far. */
export const reviews = ({ customer, state }: SignedCall) => ({
  success: true,
  data: state.reviews.get(customer.mobile) ?? [],
});
