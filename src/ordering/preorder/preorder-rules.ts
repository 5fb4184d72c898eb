import type { OrderType, PreorderDate, PreorderDay, PreorderDays } from '../../core/records/delivery';
import type { Offers } from '../delivery-method/offers';

export type PreorderMethod = PreorderDate['selectedMethod'];

/** Days and hours are compared as texts: the server has written both. */
export const daysFor = (days: PreorderDays | null | undefined, method?: string | null): PreorderDay[] =>
  (method === 'delivery' && days?.preorder_delivery_days) ||
  (method === 'takeaway' && days?.preorder_pickup_days) ||
  [];

/** Whether the store still takes an order for this day and hour. */
export const isSlotOffered = ({ date, hour }: PreorderDate, orderType: OrderType, days: PreorderDays) =>
  !!daysFor(days, orderType)
    .find(({ day }) => day === date)
    ?.time_slots?.includes(hour);

/** The method whose days are shown; none while the customer has to say, or where it can't be preordered. */
export function preorderMethod(
  { delivery, takeaway, dineIn }: Offers,
  orderType: OrderType | null,
  saved: PreorderDate | null,
  days?: PreorderDays,
): PreorderMethod | null {
  const offered = [delivery && 'delivery', takeaway && 'takeaway', dineIn && 'dinein'].filter(Boolean);
  const method = offered.length === 1 ? offered[0] : (orderType ?? saved?.selectedMethod);
  return (method === 'delivery' || method === 'takeaway') && daysFor(days, method).length ? method : null;
}

/** The one hour of a day on which the customer does not choose it. */
export const fixedHour = (day: PreorderDay | undefined, method: PreorderMethod | null) =>
  method === 'delivery' ? day?.preorderAcceptDeliveryDefaultTime : day?.preorderAcceptPickupDefaultTime;

type ByDay = Pick<PreorderDate, 'preorderAcceptDisableDeliveryTime' | 'preorderAcceptDisablePickupTime'>;

/** Orders ahead are taken for a day, not for an hour. */
export const isByDay = (flags: ByDay | undefined, method: PreorderMethod | null) =>
  !!(method === 'delivery' ? flags?.preorderAcceptDisableDeliveryTime : flags?.preorderAcceptDisablePickupTime);

/** A chosen slot as it is shown; empty for an order that is wanted now. */
export function slotText(slot: PreorderDate | null): string {
  if (!slot?.date || !slot.hour) return '';
  return isByDay(slot, slot.selectedMethod) ? slot.date : `${slot.date} ${slot.hour}`;
}
