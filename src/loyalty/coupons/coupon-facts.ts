import { subDays } from 'date-fns';
import { escapeRegExp } from 'es-toolkit';
import { euro, priceValue } from '../../core/euro';
import type { Coupon, CouponStatus, Reward } from '../../core/records/loyalty';
import type { Timestamp } from '../../core/records/scalars';
import { storeTime } from '../../core/time-zone';
import { nativePlatform } from '../../platform/native-platform';
import { couponAmount, givesProduct } from './coupon-kinds';

/** Returns discount and name of a coupon, or only the name if it already contains the amount. */
export function couponTitle(coupon: Partial<Coupon>): string {
  const [amount, name] = [couponAmount(coupon), coupon.description ?? ''];
  // Matches whole numbers only: "25€" doesn't contain "5€".
  const isAmountInName = new RegExp(`(^|[^\\d.,])${escapeRegExp(amount.slice(1))}`).test(name);
  return isAmountInName ? name : `${amount} ${name}`;
}

/** Returns the benefits of a coupon as translation keys or texts: a discount, a product, or both. */
export function couponBenefits(coupon: Partial<Coupon>): string[] {
  const productText = coupon.classic_offer_product ? coupon.tag_comment : 'free';
  return [couponAmount(coupon), givesProduct(coupon) && productText].filter(text => !!text) as string[];
}

/** Returns the amount that an order must reach for a coupon or reward, such as "10.00€"; empty if any order will do. */
export const minimumOrder = ({ appliesToOrderGreaterThan: amount }: Pick<Coupon, 'appliesToOrderGreaterThan'>) =>
  priceValue(amount) > 0 ? euro(amount) : '';

/** Returns the last valid day of a coupon: one day before `activeTo`, since coupons usually end at midnight. */
export const lastValidDay = (activeTo: Timestamp, zone: string): Date => subDays(storeTime(activeTo, zone), 1);

const statusColours: Record<CouponStatus, string> = {
  active: 'active-coupon',
  used: 'used-coupon',
  canceled: 'used-coupon',
  expired: 'expired-coupon',
  outdated: 'expired-coupon',
  pending_confirmation: 'warning',
};

/** Returns the status to show. An active coupon that isn't valid yet shows only its dates. */
export const displayedStatus = ({ status, activeFrom }: Partial<Coupon>, now: number) =>
  status === 'active' && Number(activeFrom) > now ? undefined : status;

export const statusColour = (status: CouponStatus | undefined) => status && statusColours[status];

/** Returns false for coupons that are used at the till or the kiosk of a store, or in other companies' shops. */
export const isForOnlineOrders = ({ use_type, only_kiosk }: Coupon) =>
  !only_kiosk && use_type !== 'instore' && use_type !== 'third_party';

type OrderTypeLimits = Pick<Coupon, 'delivery_only' | 'takeaway_only' | 'dinein_only'>;

/** Returns the order types to which a coupon or reward is limited; empty if it is valid for all. */
export function allowedOrderTypes({ delivery_only, dinein_only, takeaway_only }: OrderTypeLimits) {
  const orderTypes = [
    delivery_only && ('delivery' as const),
    dinein_only && ('dinein' as const),
    takeaway_only && ('takeaway' as const),
  ].filter(orderType => !!orderType);
  return orderTypes.length < 3 ? orderTypes : [];
}

const orderTypeKeys = { delivery: 'delivery', dinein: 'dine-in', takeaway: 'takeaway' };

/**
 * Returns the translation key of a text such as "Valid only for Delivery orders!"; undefined if all order types are
 * allowed.
 */
export function orderTypeLimitKey(coupon: OrderTypeLimits): string | undefined {
  const orderTypes = allowedOrderTypes(coupon).map(orderType => orderTypeKeys[orderType]);
  return orderTypes.length
    ? `cart.cart-components.cart-active-coupons.is-for-only-${orderTypes.join('-and-')}`
    : undefined;
}

const itemKeyPrefix = 'discount-coupons.coupons-item';
const cartKeyPrefix = 'cart.cart-components.cart-active-coupons';

/** Returns the translation keys of a coupon's restrictions. Order types don't matter for kiosks and bookings. */
export const couponRestrictions = (
  coupon: Coupon,
  { isBookingApp, isForKiosk = false }: { isBookingApp: boolean; isForKiosk?: boolean },
) =>
  [
    coupon.preorder_only && `${itemKeyPrefix}.coupon-can-be-used-only-for-preorder`,
    coupon.online_payment_only && `${cartKeyPrefix}.coupon-can-be-used-only-for-online-payment`,
    coupon.only_mobile_apps &&
      !nativePlatform() &&
      !(isForKiosk && isBookingApp) &&
      `${cartKeyPrefix}.coupon-can-be-used-only-from-mobile-apps`,
    coupon.status === 'pending_confirmation' && `${itemKeyPrefix}.coupon-must-be-confirmed-from-store`,
    !isForKiosk && !isBookingApp && orderTypeLimitKey(coupon),
  ].filter(restriction => !!restriction) as string[];

export type PromoChannel = 'quenvo' | 'kiosk';

export const promoChannels = [
  { value: 'quenvo', label: 'Apps' },
  { value: 'kiosk', label: 'Kiosk' },
] as const;

/** Returns the items for one channel: the app (`quenvo`) or the kiosk in the store. Some items are valid for both. */
export const filterByChannel = <T extends Pick<Reward, 'kiosk' | 'only_kiosk'>>(
  items: readonly T[],
  channel: PromoChannel,
) => items.filter(({ kiosk, only_kiosk }) => (channel === 'kiosk' ? kiosk : !only_kiosk));
