import { omit } from 'es-toolkit';
import type { Coupon, CouponRule } from '../src/core/records/loyalty';
import { priceValue } from '../src/products/prices/prices';
import type { Call, SignedCall } from './call';

/** What the codes of links and of printed flyers stand for. */
const rules: CouponRule[] = [
  { id: 'welcome', description: '20% off your next order', discountType: 'percent', discount: 20 },
  { id: 'summer', description: '3€ off from 15€', discountType: 'fixed', discount: 3, appliesToOrderGreaterThan: 15 },
];

interface Codes {
  coupon_rule_id?: string;
  coupon_code?: string;
}

const ruleOf = ({ coupon_rule_id, coupon_code }: Codes) =>
  rules.find(({ id }) => id === coupon_rule_id || id === coupon_code?.toLowerCase());

export function checkCode({ body }: Call<Codes>) {
  const rule = ruleOf(body);
  if (!rule) return { success: false, comments: 'This code is not known.' };
  const { id: coupon_rule_id, description: coupon_rule_description } = rule;
  return { success: true, coupon_rule_description, data: { coupon_rule_id, coupon_rule_description } };
}

/** The customer hears of it after the answer to what they have asked for. */
export function giveCoupon({ state, customer, now, tell }: SignedCall<unknown>, terms: Partial<Coupon>): Coupon {
  const coupons = state.coupons.get(customer.mobile) ?? [];
  // Its time is what a coupon is known by.
  const timestamp = Math.max(now, ...coupons.map(coupon => Number(coupon.timestamp) + 1));
  const coupon: Coupon = { status: 'active', ...terms, timestamp };
  state.coupons.set(customer.mobile, [coupon, ...coupons]);
  setImmediate(() => tell(customer, { event: 'coupon-created' }));
  return coupon;
}

/** One coupon for each customer and rule. */
export function makeCoupon(call: SignedCall<Codes>) {
  const rule = ruleOf(call.body);
  if (rule && !ownOf(rule, call)) giveCoupon(call, termsOf(rule));
  return { event: 'check_coupon_rule_id_response' };
}

/** The same for an offer that the customer has looked at in the app. */
export function useCouponRule(call: SignedCall<Codes & { store_id: string }>) {
  const rule = ruleOf(call.body);
  if (!rule) return { success: false, comment_id: 'general_error' };
  const existing = ownOf(rule, call);
  if (existing) return { success: false, comment_id: 'active_coupon_exists', coupon_timestamp: existing.timestamp };
  return { success: true, comment_id: 'coupon_created', coupon_timestamp: giveCoupon(call, termsOf(rule)).timestamp };
}

const termsOf = ({ id: type, ...terms }: CouponRule): Partial<Coupon> => ({ ...omit(terms, ['store_id']), type });

const ownOf = ({ id }: CouponRule, { state, customer }: SignedCall<unknown>) =>
  state.coupons.get(customer.mobile)?.find(({ type }) => type === id);

export const customerCoupons = ({ state, customer }: SignedCall) => ({
  success: true,
  coupons: state.coupons.get(customer.mobile) ?? [],
});

/**
 * The coupons that a customer may use online, with what speaks for them on an order whose goods, apart from
 * promotions, cost so much. The one that was ticked stays ticked if it may be used.
 */
export function couponsForOrder(own: Coupon[], sent: Coupon[], goods: number): Coupon[] {
  const ticked = sent.find(({ couponCheckbox }) => couponCheckbox)?.timestamp;
  return own
    .filter(({ status, use_type }) => status === 'active' && (!use_type || use_type === 'online'))
    .map(coupon => {
      const validMinOrder = goods >= priceValue(coupon.appliesToOrderGreaterThan);
      const couponCheckbox = validMinOrder && `${coupon.timestamp}` === `${ticked}`;
      return { ...coupon, validDate: true, validCombo: true, validMinOrder, couponCheckbox };
    });
}

/** What a coupon takes off the goods. */
export function discountOf(
  { discountType, discount, discount_percent, discount_fixed }: Coupon,
  goods: number,
): number {
  const combined = discountType === 'combined';
  const percent = combined ? discount_percent : discountType === 'percent' ? discount : 0;
  const fixed = combined ? discount_fixed : discountType === 'fixed' ? discount : 0;
  return Math.min(goods, (goods * priceValue(percent)) / 100 + priceValue(fixed));
}
