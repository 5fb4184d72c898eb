import type { OrderKey, PreviousOrdersRequest } from '../src/core/data/requests';
import type { CartProduct } from '../src/core/records/product';
import type { SignedCall } from './call';
import { type StoredOrder, findOrder, ownOrders } from './orders';
import { priceOrder } from './pricing';

/** Order type and time for which previous orders are priced again. */
type ReorderTerms = Pick<PreviousOrdersRequest, 'selectedLanguage' | 'pickup' | 'dinein' | 'dinein_table_id'> & {
  preorder_day?: string | null;
  preorder_time?: string | null;
};

/** Returns the customer's orders at a store, newest first, with the products that are still available. */
export function previousOrders({ body, ...call }: SignedCall<ReorderTerms & { store_id: string }>) {
  const orders = ownOrders(call.state, call.customer).filter(order => order.store_id === body.store_id);
  return {
    success: true,
    orders: orders.map(order => ({ ...order, products: currentLines(order, { body, ...call }) })),
    fetchInPreorderChanges: true,
  };
}

export function previousOrderProducts({ body, ...call }: SignedCall<ReorderTerms & OrderKey>) {
  const order = findOrder(ownOrders(call.state, call.customer), body);
  if (!order) return { success: false, comment_id: 'orders.order-rating-modal.order_not_exists' };
  return { success: true, products: currentLines(order, { body, ...call }) };
}

/**
 * Returns the lines of a previous order at current prices, without products that the store no longer has. Lines that
 * were free keep `gift`, so that the app doesn't offer them again.
 */
function currentLines(
  { store_id, products = [] }: StoredOrder,
  { body, ...call }: SignedCall<ReorderTerms>,
): CartProduct[] {
  const priced = priceOrder(
    {
      store_id,
      selectedLanguage: body.selectedLanguage ?? 'el',
      pickup: body.pickup,
      dinein: body.dinein,
      dinein_table_id: body.dinein_table_id,
      preorder_day: body.preorder_day ?? '',
      preorder_time: body.preorder_time ?? '',
      selectedPaymentMethodID: 'cash',
      address: null,
      cart: products,
      cartCustomOptions: [],
      coupons: [],
    },
    call,
  );
  const giftIds = new Set(products.filter(({ gift }) => gift).map(({ cart_id }) => cart_id));
  return (priced?.response.cart ?? []).map(line => (giftIds.has(line.cart_id) ? { ...line, gift: true } : line));
}
