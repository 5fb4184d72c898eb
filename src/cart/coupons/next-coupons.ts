import { euro, priceValue } from '../../core/euro';
import { mergeAltDineIn } from '../../core/order-type';
import type { OrderType } from '../../core/records/delivery';
import type { OrderCouponRule } from '../../core/records/loyalty';
import type { Amount } from '../../core/records/scalars';
import { couponAmount, givesProduct } from '../../loyalty/coupons/coupon-kinds';
import type { Translate } from '../../products/options/choices';

/** A coupon that the customer earns with this order and can use for the next one. */
export interface NextCoupon {
  text: string;
  /** True if the order is still too small for the coupon. */
  isOutOfReach: boolean;
}

const keyPrefix = 'cart.cart-components.cart-prices.';

export const nextCoupons = (
  rules: OrderCouponRule[],
  orderType: OrderType | null,
  total: Amount | undefined,
  translate: Translate,
): NextCoupon[] =>
  rules
    .filter(rule => appliesTo(rule, orderType))
    .flatMap(rule => {
      const { creationMinOrder: minimum } = rule;
      const isOutOfReach = !!total && priceValue(minimum) > priceValue(total);
      const condition = isOutOfReach ? `${translate(`${keyPrefix}with-order-over`)} ${euro(minimum)} ` : '';
      const texts = describeCoupon(rule, isOutOfReach, translate);
      return texts.length ? { isOutOfReach, text: condition + texts.join(' ') } : [];
    });

/**
 * Returns whether the rule applies to the order type. A rule without order types applies to all of them. Before the
 * customer has chosen an order type, no rule applies.
 */
function appliesTo(rule: OrderCouponRule, orderType: OrderType | null): boolean {
  const orderTypes = [
    rule.createForOnlyDeliveryOrder && 'delivery',
    rule.createForOnlyTakeawayOrder && 'takeaway',
    rule.createForOnlyDineinOrder && 'dinein',
  ].filter(Boolean);
  const current = mergeAltDineIn(orderType);
  return !!current && (!orderTypes.length || orderTypes.includes(current));
}

function describeCoupon(rule: OrderCouponRule, isLowercase: boolean, translate: Translate): string[] {
  const amount = couponAmount(rule);
  const introduction = translate(`${keyPrefix}you-will-win-a-coupon-with${isLowercase ? '-lowercase' : ''}`);
  const discount = amount && [
    introduction,
    amount,
    translate(`${keyPrefix}discount-lowercase`),
    translate(`${keyPrefix}for-your-next-order`),
  ];

  const isGift = rule.product_id && !rule.classic_offer_product && givesProduct(rule);
  const gift = isGift && [
    translate(`${keyPrefix}you-will-win-a-coupon-for`),
    translate(rule.description ?? ''),
    translate(`${keyPrefix}your-next-order`),
  ];
  return [discount, gift].flatMap(words => (words ? words.join(' ') : []));
}
