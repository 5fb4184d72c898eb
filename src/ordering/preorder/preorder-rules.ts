import { pick } from 'es-toolkit';
import type { OrderType, PreorderDate, PreorderDay, PreorderDays } from '../../core/records/delivery';
import type { Offers } from '../delivery-method/offers';

export type PreorderOrderType = PreorderDate['selectedMethod'];

/** Returns the preorder days of an order type; empty for dine-in. */
export const daysFor = (days: PreorderDays | null | undefined, orderType?: string | null): PreorderDay[] =>
  (
    (orderType === 'delivery' && days?.preorder_delivery_days) ||
    (orderType === 'takeaway' && days?.preorder_pickup_days) ||
    []
  ).map(withoutTimesIfClosed);

/** Removes the times of a closed day, so that no preorder for it can be confirmed. */
const withoutTimesIfClosed = (day: PreorderDay): PreorderDay =>
  day.day_schedule?.active === false ? { ...pick(day, ['day', 'day_schedule']), time_slots: [] } : day;

/** Returns true if the store still offers the day and hour of the slot. */
export const isSlotOffered = ({ date, hour }: PreorderDate, orderType: OrderType, days: PreorderDays) =>
  !!daysFor(days, orderType)
    .find(({ day }) => day === date)
    ?.time_slots?.includes(hour);

/**
 * Returns the order type whose preorder days are shown. Returns null if the customer has to choose one, or if there are
 * no preorder days for it.
 */
export function initialOrderType(
  { delivery, takeaway, dineIn }: Offers,
  orderType: OrderType | null,
  savedSlot: PreorderDate | null,
  days?: PreorderDays,
): PreorderOrderType | null {
  const offeredTypes = [delivery && 'delivery', takeaway && 'takeaway', dineIn && 'dinein'].filter(Boolean);
  const selectedType = offeredTypes.length === 1 ? offeredTypes[0] : (orderType ?? savedSlot?.selectedMethod);
  return (selectedType === 'delivery' || selectedType === 'takeaway') && daysFor(days, selectedType).length
    ? selectedType
    : null;
}

/** Returns the hour that the store has set for this day; undefined if the customer chooses one. */
export const fixedHour = (day: PreorderDay | undefined, orderType: PreorderOrderType | null) =>
  orderType === 'delivery' ? day?.preorderAcceptDeliveryDefaultTime : day?.preorderAcceptPickupDefaultTime;

type ByDayFlags = Pick<PreorderDate, 'preorderAcceptDisableDeliveryTime' | 'preorderAcceptDisablePickupTime'>;

/** Returns true if preorders are for a whole day, without an hour. */
export const isByDay = (flags: ByDayFlags | undefined, orderType: OrderType | null) =>
  !!(orderType === 'delivery' ? flags?.preorderAcceptDisableDeliveryTime : flags?.preorderAcceptDisablePickupTime);

/** Returns the slot as text; empty if no slot is chosen. `orderType` is the current order type. */
export function slotText(slot: PreorderDate | null, orderType: OrderType | null): string {
  if (!slot?.date || !slot.hour) return '';
  // The customer may have changed the order type since choosing the slot for `selectedMethod`.
  return isByDay(slot, orderType ?? slot.selectedMethod) ? slot.date : `${slot.date} ${slot.hour}`;
}
