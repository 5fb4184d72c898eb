import { startOfDay, subMonths } from 'date-fns';
import { isPaidOnline } from '../checkout/payment/gateways';
import { priceValue } from '../core/euro';
import { isMeetingPoint } from '../core/meeting-point';
import type { OrderType } from '../core/records/delivery';
import type { GroupApp } from '../core/records/group';
import type { Order } from '../core/records/order';
import type { Amount, Timestamp } from '../core/records/scalars';
import type { Store } from '../core/records/store';
import { textFor } from '../ui/texts/text-for';

const minute = 60_000;

export const hasEnded = ({ status }: Order): boolean => status === 'complete' || status === 'canceled';

/** Returns true once the store has received the order: after the payment, if the order is paid online. */
export const hasReachedStore = ({ status }: Order): boolean =>
  status === 'pending' || status === 'processing' || status === 'complete';

/** Returns whether the customer can rate an order: within a month, if the store accepts reviews. */
export const canBeRated = (order: Order, store: Store | undefined, now: number): boolean =>
  !!store?.reviewSystemActivated &&
  !order.rated &&
  hasEnded(order) &&
  Number(order.timestamp) >= +startOfDay(subMonths(now, 1));

/** Returns how the customer gets the order. The result is also the end of a translation key. */
export function deliveryModeOf({ pickup, dinein, carTakeAwayPlateNumber }: Order) {
  if (dinein) return 'dine-in';
  if (!pickup) return 'delivery';
  return carTakeAwayPlateNumber ? 'car-take-away' : 'take-away';
}

/** Returns the status from the delivery service with its estimated time, or `undefined` if there is none. */
export function courierStatusOf({ ds_status, ds_info }: Order) {
  const statuses: Record<string, { text: string; time?: Timestamp; hasLeft?: boolean }> = {
    order_received: { text: 'orders.order_received', time: ds_info?.pickup_time_eta },
    order_picked_up: { text: 'orders.order_picked_up', time: ds_info?.dropoff_time_eta, hasLeft: true },
    order_delivered: { text: 'orders.order_delivered', hasLeft: true },
  };
  return statuses[ds_status?.toLowerCase() ?? ''];
}

/**
 * Returns the delivery service's status to show. Until the order is delivered, the text ends with the estimated time, so
 * a status without a time isn't shown.
 */
export function shownCourierStatus(order: Order) {
  const status = courierStatusOf(order);
  return status?.time || status?.text === 'orders.order_delivered' ? status : undefined;
}

/** Returns true for a `deliveryTime` in minutes. Stores may also send any other text, which is shown unchanged. */
export const isMinutes = (text: string) => /^\d+$/.test(text);

/**
 * Returns when the customer can expect the order: day and time of a preorder, or the store's `deliveryTime`.
 * `undefined` until the store has given a time, or if the delivery service gives its own estimate.
 */
export function estimateOf(order: Order, minutesUnit = "'"): string | undefined {
  const { status, deliveryTime = '', preorder, preorder_day, preorder_time } = order;
  if (preorder) {
    if (!preorder_day || !preorder_time || status === 'canceled') return undefined;
    return [preorder_day, hasPreorderTime(order) && preorder_time].filter(Boolean).join(' ');
  }
  if (status !== 'processing' && status !== 'complete') return undefined;
  if (!deliveryTime || shownCourierStatus(order)) return undefined;
  return isMinutes(deliveryTime) ? deliveryTime + minutesUnit : deliveryTime;
}

/** Returns the translation key of the label for the estimated time. For take-away, this is the pickup time. */
export const estimateLabel = ({ pickup, dinein }: Order, deliveryLabel = 'orders.estimated-delivery-time'): string =>
  pickup && !dinein ? 'delivery-method-address.pickup-time' : deliveryLabel;

function hasPreorderTime(order: Order): boolean {
  const { preorderAcceptDisableDeliveryTime, preorderAcceptDisablePickupTime } = order;
  const deliveryMode = deliveryModeOf(order);
  if (deliveryMode === 'dine-in') return false;
  return deliveryMode === 'delivery' ? !preorderAcceptDisableDeliveryTime : !preorderAcceptDisablePickupTime;
}

/** Returns start and end of the preparation; `undefined` for preorders, or if the store gave no time in minutes. */
export function preparationTimes({ deliveryTime = '', time_accepted_rejected, preorder }: Order) {
  const start = Number(time_accepted_rejected);
  if (!start || preorder || !isMinutes(deliveryTime)) return undefined;
  return { start, end: start + Number(deliveryTime) * minute };
}

/** Returns the translation key for a payment with the store's card reader, or `undefined` for other methods. */
export function cardReaderText(order: Order): string | undefined {
  const { selectedPaymentMethodID: id } = order;
  if (id === 'pre_mobilePOS') return 'orders.order-item.pay-via-pre-mobile-pos';
  const keyEndings = {
    delivery: 'delivery',
    'dine-in': 'dinein',
    'take-away': 'takeaway',
    'car-take-away': 'takeaway',
  };
  return id === 'mobilePOS' ? `orders.order-item.mobilePOS-${keyEndings[deliveryModeOf(order)]}` : undefined;
}

/** Returns the short order number, or `undefined` if the store doesn't use short numbers. */
export const shortId = ({ short_order_id }: Order, store: Store | undefined): string | undefined =>
  store?.shortOrderIdInitMinutes ? short_order_id : undefined;

/** Returns the order type that decides on the prices of an order. */
export const priceOrderType = ({ pickup, dinein, table_alt_dinein }: Order): OrderType | null => {
  if (dinein) return table_alt_dinein ? 'altdinein' : 'dinein';
  return pickup ? 'takeaway' : 'delivery';
};

export const isZero = (amount: Amount | undefined): boolean => !priceValue(amount);

/** Returns false for missing amounts, and for 0 if the group hides zero prices. */
export const showsPrice = (amount: Amount | undefined, group: GroupApp | null): boolean =>
  !!amount && !(group?.design_settings?.hideZeroPrices && isZero(amount));

/** Returns the translation key of the order's status. For complete orders, the group can set its own text instead. */
export function statusText({ status }: Order, group: GroupApp | null, language: string): string {
  const customText = status === 'complete' && textFor(group?.design_settings?.completeOrderLabelCustomText, language);
  return customText || `orders.order-item.${status}`;
}

/**
 * Returns the customer's name and mobile number, which the courier or store needs. The list is empty if the name or the
 * number is missing.
 */
export function customerContactOf(order: Order): string[] {
  const { firstName, lastName, mobile, doorbellname } = order;
  const nameAndMobile = [firstName, lastName, mobile];
  const contact =
    deliveryModeOf(order) !== 'delivery' || isMeetingPoint(order) ? nameAndMobile : [doorbellname, mobile];
  return contact.every(Boolean) ? contact.map(String) : [];
}

/** Returns the past events of the order, as translation keys with times. */
export function milestones(order: Order): { text: string; time: Timestamp }[] {
  const { status, timestamp, payment_timestamp, time_accepted_rejected } = order;
  const decisionText = status === 'canceled' ? 'orders.canceled' : 'orders.accepted';
  const events = [
    { text: 'orders.created_at', time: timestamp },
    { text: 'orders.payment', time: isPaidOnline(order.selectedPaymentMethodID) && payment_timestamp },
    { text: decisionText, time: time_accepted_rejected },
  ];
  return events.flatMap(({ text, time }) => (time ? { text, time } : []));
}
