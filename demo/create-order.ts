import { pick } from 'es-toolkit';
import { isFree } from '../src/checkout/payment/payable';
import { fitsOrderType, mayUseGateway } from '../src/checkout/payment/payment-rules';
import type { ApiResult } from '../src/core/records/api-result';
import type { Coupon } from '../src/core/records/loyalty';
import type { CreateOrderResponse, Order, OrderRequest } from '../src/core/records/order';
import type { SignedInCall } from './call';
import { companyOf } from './companies';
import { groups } from './data/groups';
import { runOnce } from './idempotency';
import { kioskCode } from './kiosk';
import { type StoredOrder, initialStatus, storeOrder, requiresStoreWifi } from './orders';
import { priceOrder } from './pricing';
import { changeReservation, storeReservation } from './reservations';
import { appointmentFor } from './staff';
import { findStore } from './store-online';
import { findTable } from './tables';

/** Fields of the response. The other fields arrive with the event `order`. */
const createdOrderFields = [
  'order_id',
  'store_id',
  'grand_total',
  'selectedPaymentMethodID',
  'fixed_address_id',
] as const satisfies (keyof Order)[];

/** Creates an order, or returns the existing one if the app repeats a request whose response got lost. */
export function createOrder(apiCall: SignedInCall<OrderRequest>): CreateOrderResponse {
  const { body, customer, state } = apiCall;
  // The app keeps an order without a response for an hour, and sends it again if the customer does.
  const order = runOnce(apiCall, body, () => placeOrder(apiCall), isOrder, 60);
  if (!isOrder(order)) return { success: false, ...order };
  const orderItem = pick(order, createdOrderFields) as Order;
  return { success: true, orderItem, updatedCustomer: state.customers.get(customer.mobile) };
}

const isOrder = (result: StoredOrder | ApiResult): result is StoredOrder => 'order_id' in result;

/** Fields copied from the request. The server determines all others itself. */
const copiedFields = [
  'store_id',
  'firstName',
  'lastName',
  'platform',
  'carTakeAwayPlateNumber',
  'carTakeAwayComments',
  'generalComments',
  'customerInvoice',
  'formatted_address',
  'floor',
  'company',
  'comments',
  'doorbellname',
  'altPhone',
  'preorder',
  'preorder_day',
  'preorder_time',
  'preorderAcceptDisableDeliveryTime',
  'preorderAcceptDisablePickupTime',
  'selectedPaymentMethodID',
] as const satisfies (keyof OrderRequest)[];

/** Validates the order, calculates its price and stores it. Returns an error if the order is refused. */
function placeOrder({ body, ...callContext }: SignedInCall<OrderRequest>): StoredOrder | ApiResult {
  const { customer, state, now } = callContext;
  const { store_id, selectedPaymentMethodID: paymentMethod, address_id } = body;
  const [pickup, dinein] = [!!body.pickup, !!body.dinein];
  const address = { address_id, userLat: Number(body.userLat), userLng: Number(body.userLng) };
  const isDelivery = !pickup && !dinein;
  const pricedOrder = priceOrder({ ...body, pickup, dinein, address: isDelivery ? address : null }, callContext);
  if (!pricedOrder) return { comment_id: 'general_error' };
  if (pricedOrder.error) return pricedOrder.error;
  const table = dinein ? findTable(store_id, body.dinein_table_id) : undefined;
  if (dinein && !table) return { comment_id: 'delivery-method-address.you-must-select-a-delivery-method' };

  const store = findStore(store_id);
  const takesBookings = !!groups[store?.group ?? '']?.groupApp.active_reservation_app;
  const appointment = takesBookings ? appointmentFor(body, callContext) : undefined;
  if (takesBookings && !appointment) return { comment_id: 'slot_not_available' };

  const gateway = store?.paymentGateways?.[paymentMethod];
  const isMethodAllowed = mayUseGateway(paymentMethod, gateway, customer) && fitsOrderType(gateway, { pickup, dinein });
  // The app sends free orders as paid in cash, even if the store doesn't accept cash.
  const costsNothing = isFree(pricedOrder.priceResponse.grand_total);
  if (!isMethodAllowed && !costsNothing)
    return { comment_id: 'cart.cart-components.payment-methods.please-select-payment-method' };
  if (requiresStoreWifi(paymentMethod, store) && !costsNothing)
    return { comment_id: 'the-selected-payment-method-is-must-connect-to-network' };

  if (store?.customerInvoiceRequired && !body.customerInvoice?.vatNumber)
    return { comment_id: 'cart.cart-components.invoice.invoice-is-required' };

  const { priceResponse, deliveryCost, extras } = pricedOrder;
  const coupons = priceResponse.coupons?.filter(coupon => coupon.couponCheckbox) ?? [];
  // The customer agreed to a price with a coupon. If the coupon isn't valid, refuse the order instead of charging more.
  if (body.coupons?.some(coupon => coupon.couponCheckbox) && !coupons.length)
    return { comment_id: 'coupon_does_not_exist' };
  const meetingPoint = groups[store?.group ?? '']?.meetingPoints?.find(
    candidate => candidate.address?.address_id === address_id,
  );
  const status = costsNothing ? 'pending' : initialStatus(paymentMethod);
  const reservation =
    appointment &&
    storeReservation(callContext, { ...appointment, customer_id: customer.customer_id, store_id, res_status: status });
  const order = storeOrder(callContext, {
    ...(pick(body, copiedFields) as Partial<StoredOrder>),
    ...(isDelivery && pick(address, ['userLat', 'userLng'])),
    ...(isDelivery &&
      meetingPoint && {
        fixed_address_id: meetingPoint.fixed_address_id,
        fixed_address_name: meetingPoint.name,
        fixed_address_type: meetingPoint.type,
      }),
    ...(table && {
      dinein_table_id: table.table_id,
      dinein_table_name: table.name,
      table_alt_dinein: table.alt_dinein,
    }),
    customer_id: customer.customer_id,
    migration_customer_id: companyOf(customer, body.migration_customer_id)?.migration_customer_id,
    store_id,
    mobile: customer.mobile,
    pickup,
    dinein,
    status,
    ...(reservation && { reservation_id: reservation.res_id, ...pick(kioskCode(now), ['kiosk_one_time_password']) }),
    products: priceResponse.cart,
    coupons,
    checkboxPromotions: priceResponse.checkboxPromotions?.filter(({ promoCheckbox }) => promoCheckbox),
    cartCustomOptions: extras,
    deliveryCost,
    ...pick(priceResponse, ['subtotal', 'discount_amount', 'grand_total', 'cartCustomOptionsTotalPrice', 'points']),
  });
  if (reservation)
    changeReservation(callContext, reservation, {
      order_id: order.order_id,
      ...pick(order, ['grand_total', 'kiosk_one_time_password']),
    });
  const isUsed = (coupon: Coupon) => coupons.some(({ timestamp }) => timestamp === coupon.timestamp);
  const customerCoupons = state.coupons.get(customer.mobile) ?? [];
  state.coupons.set(
    customer.mobile,
    customerCoupons.map(coupon =>
      isUsed(coupon) ? { ...coupon, status: 'used' as const, use_timestamp: now, order_id: order.order_id } : coupon,
    ),
  );
  return order;
}
