import { subDays } from 'date-fns';
import type { Coupon, CouponStatus, Reward } from '../../core/records/loyalty';
import type { Time } from '../../core/records/scalars';
import { storeTime } from '../../core/time-zone';
import { couponAmount, givesProduct } from './coupon-kinds';

/** What it takes off and what it is called; many a name says the amount itself. */
export function couponLine(coupon: Partial<Coupon>): string {
  const [amount, name = ''] = [couponAmount(coupon), coupon.description];
  return amount && !name.includes(amount.slice(1)) ? `${amount} ${name}` : name;
}

/** What a coupon gives, as keys or finished texts: an amount, a product, or a share of a product's price. */
export function couponWorth(coupon: Partial<Coupon>): string[] {
  const gift = coupon.classic_offer_product ? coupon.tag_comment : 'free';
  return [couponAmount(coupon), givesProduct(coupon) && gift].filter(text => !!text) as string[];
}

/** Ends at midnight, as a rule, so the last day is the one before. */
export const lastValidDay = (activeTo: Time, zone: string): Date => subDays(storeTime(activeTo, zone), 1);

const colours: Record<CouponStatus, string> = {
  active: 'active-coupon',
  used: 'used-coupon',
  canceled: 'used-coupon',
  expired: 'expired-coupon',
  outdated: 'expired-coupon',
  pending_confirmation: 'warning',
};

export const statusColour = (status: CouponStatus | undefined) => status && colours[status];

type Kinds = Pick<Coupon, 'delivery_only' | 'takeaway_only' | 'dinein_only'>;

/** The kinds of order that a coupon or reward is for; none where it is for all. */
export function kindsOf({ delivery_only, dinein_only, takeaway_only }: Kinds) {
  const kinds = [
    delivery_only && ('delivery' as const),
    dinein_only && ('dinein' as const),
    takeaway_only && ('takeaway' as const),
  ].filter(kind => !!kind);
  return kinds.length < 3 ? kinds : [];
}

const names = { delivery: 'delivery', dinein: 'dine-in', takeaway: 'takeaway' };

/** "Valid only for Delivery orders!", as a key. */
export function onlyFor(coupon: Kinds): string | undefined {
  const kinds = kindsOf(coupon).map(kind => names[kind]);
  return kinds.length ? `cart.cart-components.cart-active-coupons.is-for-only-${kinds.join('-and-')}` : undefined;
}

export type PromoChannel = 'quenvo' | 'kiosk';

export const promoChannels = [
  { value: 'quenvo', label: 'Apps' },
  { value: 'kiosk', label: 'Kiosk' },
];

/** What can be used in the app, or at the kiosk in the store; some can be used at both. */
export const ofChannel = <T extends Pick<Reward, 'kiosk' | 'only_kiosk'>>(items: readonly T[], channel: PromoChannel) =>
  items.filter(({ kiosk, only_kiosk }) => (channel === 'kiosk' ? kiosk : !only_kiosk));
