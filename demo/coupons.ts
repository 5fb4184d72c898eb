import type { Coupon, CouponRule } from '../src/core/records/loyalty';
import { priceValue } from '../src/products/prices/prices';
import type { Call, SignedCall } from './call';

/** What the codes of links and of printed flyers stand for. */
const rules: CouponRule[] = [
  { id: 'welcome', description: '20% off your next order', discountType: 'percent', discount: 20 },
  { id: 'summer', description: '3€ off from 15€', discountType: 'fixed', discount: 3, appliesToOrderGreaterThan: 15 },
  { id: 'koukaki', description: '2€ off in Koukaki', discountType: 'fixed', discount: 2, store_id: 'pondic-grill' },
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

/** One coupon for each customer and rule. */
export function makeCoupon({ body, state, customer, now, tell }: SignedCall<Codes>) {
  const rule = ruleOf(body);
  const coupons = state.coupons.get(customer.mobile) ?? [];
  if (rule && !coupons.some(({ type }) => type === rule.id)) {
    const { id, ...terms } = rule;
    state.coupons.set(customer.mobile, [...coupons, { ...terms, timestamp: now, status: 'active', type: id }]);
    // The answer goes first.
    setImmediate(() => tell(customer, { event: 'coupon-created' }));
  }
  return { event: 'check_coupon_rule_id_response' };
}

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
