import { startOfDay, subMonths } from 'date-fns';
import { isPaidOnline } from '../checkout/payment/gateways';
import { isMeetingPoint } from '../core/meeting-point';
import type { OrderType } from '../core/records/delivery';
import type { GroupApp } from '../core/records/group';
import type { Order } from '../core/records/order';
import type { Amount, Timestamp } from '../core/records/scalars';
import type { Store } from '../core/records/store';
import { textFor } from '../ui/texts/text-for';

const minute = 60_000;

type OrderKey = Pick<Order, 'order_id' | 'store_id'>;

/** Numbers are given by each store for itself. */
export const isSame = (a: OrderKey, b: OrderKey): boolean => a.order_id === b.order_id && a.store_id === b.store_id;

/** Nothing more will come of it. */
export const hasEnded = ({ status }: Order): boolean => status === 'complete' || status === 'canceled';

/** The store has it, and nothing is open about its payment. */
export const isAccepted = ({ status }: Order): boolean =>
  status === 'pending' || status === 'processing' || status === 'complete';

/** For a month, while customers still know how the order was. */
export const canBeRated = (order: Order, store: Store | undefined, now: number): boolean =>
  !!store?.reviewSystemActivated &&
  !order.rated &&
  hasEnded(order) &&
  Number(order.timestamp) >= +startOfDay(subMonths(now, 1));

/** How the order reaches its customer; texts of orders are named after it. */
export function deliveryModeOf({ pickup, dinein, carTakeAwayPlateNumber }: Order) {
  if (dinein) return 'dine-in';
  if (!pickup) return 'delivery';
  return carTakeAwayPlateNumber ? 'car-take-away' : 'take-away';
}

/** What the delivery service says, with the time that goes with it, and whether the order has left the store. */
export function courierStatusOf({ ds_status, ds_info }: Order) {
  const statuses: Record<string, { text: string; time?: Timestamp; hasLeft?: boolean }> = {
    order_received: { text: 'orders.order_received', time: ds_info?.pickup_time_eta },
    order_picked_up: { text: 'orders.order_picked_up', time: ds_info?.dropoff_time_eta, hasLeft: true },
    order_delivered: { text: 'orders.order_delivered', hasLeft: true },
  };
  return statuses[ds_status?.toLowerCase() ?? ''];
}

/** Any other text of a store says by itself how long it needs. */
export const isMinutes = (text: string) => /^\d+$/.test(text);

/** How long the store needs, or the hour that was ordered for. The courier knows better. */
export function estimateOf(order: Order, minutesUnit = "'"): string | undefined {
  const { status, deliveryTime = '', preorder, preorder_day, preorder_time } = order;
  if (preorder) {
    if (!preorder_day || !preorder_time || status === 'canceled') return undefined;
    return [preorder_day, hasPreorderTime(order) && preorder_time].filter(Boolean).join(' ');
  }
  if (status !== 'processing' && status !== 'complete') return undefined;
  if (!deliveryTime || courierStatusOf(order)) return undefined;
  return isMinutes(deliveryTime) ? deliveryTime + minutesUnit : deliveryTime;
}

/** What the estimate is called: a customer who fetches their order waits for no delivery. */
export const estimateName = ({ pickup, dinein }: Order, delivery = 'orders.estimated-delivery-time'): string =>
  pickup && !dinein ? 'delivery-method-address.pickup-time' : delivery;

function hasPreorderTime(order: Order): boolean {
  const { preorderAcceptDisableDeliveryTime, preorderAcceptDisablePickupTime } = order;
  const deliveryMode = deliveryModeOf(order);
  if (deliveryMode === 'dine-in') return false;
  return deliveryMode === 'delivery' ? !preorderAcceptDisableDeliveryTime : !preorderAcceptDisablePickupTime;
}

/** From when to when the store prepares the order, once it has said so in minutes. */
export function preparation({ deliveryTime = '', time_accepted_rejected, preorder }: Order) {
  const start = Number(time_accepted_rejected);
  if (!start || preorder || !isMinutes(deliveryTime)) return undefined;
  return { start, end: start + Number(deliveryTime) * minute };
}

/** How it is paid where that goes without saying: by card at the door, the counter or the table. */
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

/** The short number that is called out, where the store has one. */
export const shortId = ({ short_order_id }: Order, store: Store | undefined): string | undefined =>
  store?.shortOrderIdInitMinutes ? short_order_id : undefined;

/** Which of a product's prices the order went by. */
export const priceOrderType = ({ pickup, dinein, table_alt_dinein }: Order): OrderType | null => {
  if (dinein) return table_alt_dinein ? 'altdinein' : 'dinein';
  return pickup ? 'takeaway' : 'delivery';
};

export const isZero = (amount: Amount | undefined): boolean => !Number(amount);

/** Some groups don't show what costs nothing. */
export const showsPrice = (amount: Amount | undefined, group: GroupApp | null): boolean =>
  !!amount && !(group?.design_settings?.hideZeroPrices && isZero(amount));

/** A group may have a word of its own for an order that is done. */
export function statusText({ status }: Order, group: GroupApp | null, language: string): string {
  const customText = status === 'complete' && textFor(group?.design_settings?.completeOrderLabelCustomText, language);
  return customText || `orders.order-item.${status}`;
}

/** Who waits for the order, as those who bring it would ask. */
export function customerContactOf(order: Order): string[] {
  const { firstName, lastName, mobile, doorbellname } = order;
  const fullNameAndMobile = [firstName, lastName, mobile];
  const parts =
    deliveryModeOf(order) !== 'delivery' || isMeetingPoint(order) ? fullNameAndMobile : [doorbellname, mobile];
  return parts.every(Boolean) ? parts.map(String) : [];
}

/** What has happened to the order so far, and when. */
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
