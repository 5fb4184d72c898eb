import type { OrderKey, PreviousOrdersRequest } from '../src/core/data/requests';
import type { CartProduct } from '../src/core/records/product';
import type { SignedInCall } from './call';
import { type StoredOrder, findOrder, ordersOf } from './orders';
import { priceOrder } from './pricing';

/** Order type, time and company of the new order. They determine the prices at which products can be ordered again. */
type ReorderConditions = Pick<
  PreviousOrdersRequest,
  'selectedLanguage' | 'pickup' | 'dinein' | 'dinein_table_id' | 'migration_customer_id'
> & {
  preorder_day?: string | null;
  preorder_time?: string | null;
};

/** Returns the customer's orders at a store, newest first, with the products that are still available. */
export function previousOrders({ body, ...callContext }: SignedInCall<ReorderConditions & { store_id: string }>) {
  const orders = ordersOf(callContext.state, callContext.customer).filter(order => order.store_id === body.store_id);
  return {
    success: true,
    orders: orders.map(order => ({ ...order, products: currentLines(order, { body, ...callContext }) })),
    fetchInPreorderChanges: true,
  };
}

export function previousOrderProducts({ body, ...callContext }: SignedInCall<ReorderConditions & OrderKey>) {
  const order = findOrder(ordersOf(callContext.state, callContext.customer), body);
  if (!order) return { success: false, comment_id: 'orders.order-rating-modal.order_not_exists' };
  return { success: true, products: currentLines(order, { body, ...callContext }) };
}

/**
 * Returns the lines of a previous order at current prices, without products that the store no longer has. Free products
 * keep `gift`, so that the app doesn't offer to order them again.
 */
function currentLines(
  { store_id, products = [] }: StoredOrder,
  { body, ...callContext }: SignedInCall<ReorderConditions>,
): CartProduct[] {
  const pricedOrder = priceOrder(
    {
      store_id,
      selectedLanguage: body.selectedLanguage ?? 'el',
      pickup: body.pickup,
      dinein: body.dinein,
      dinein_table_id: body.dinein_table_id,
      migration_customer_id: body.migration_customer_id,
      preorder_day: body.preorder_day ?? '',
      preorder_time: body.preorder_time ?? '',
      selectedPaymentMethodID: 'cash',
      address: null,
      cart: products,
      cartCustomOptions: [],
      coupons: [],
    },
    callContext,
  );
  const giftCartIds = new Set(products.filter(({ gift }) => gift).map(({ cart_id }) => cart_id));
  return (pricedOrder?.priceResponse.cart ?? []).map(line =>
    giftCartIds.has(line.cart_id) ? { ...line, gift: true } : line,
  );
}
