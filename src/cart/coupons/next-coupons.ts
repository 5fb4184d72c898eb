import { euro } from '../../core/euro';
import { mergeAltDineIn } from '../../core/order-type';
import type { OrderType } from '../../core/records/delivery';
import type { OrderCouponRule } from '../../core/records/loyalty';
import type { Amount } from '../../core/records/scalars';
import { couponAmount, givesProduct } from '../../loyalty/coupons/coupon-kinds';
import type { Say } from '../../products/options/choices';

/** What an order earns for the next one. */
export interface NextCoupon {
  text: string;
  /** The order is still too small for it. */
  outOfReach: boolean;
}

const section = 'cart.cart-components.cart-prices.';

export const nextCoupons = (
  rules: OrderCouponRule[],
  kind: OrderType | null,
  total: Amount | undefined,
  say: Say,
): NextCoupon[] =>
  rules
    .filter(rule => isGivenFor(rule, kind))
    .flatMap(rule => {
      const { creationMinOrder: from } = rule;
      const outOfReach = !!total && Number(from) > Number(total);
      const start = outOfReach ? `${say(`${section}with-order-over`)} ${euro(from)} ` : '';
      const earned = sentences(rule, outOfReach, say);
      return earned.length ? { outOfReach, text: start + earned.join(' ') } : [];
    });

/** A rule that names no kind of order holds for each; until one is chosen, none does. */
function isGivenFor(rule: OrderCouponRule, kind: OrderType | null): boolean {
  const kinds = [
    rule.createForOnlyDeliveryOrder && 'delivery',
    rule.createForOnlyTakeawayOrder && 'takeaway',
    rule.createForOnlyDineinOrder && 'dinein',
  ].filter(Boolean);
  const chosen = mergeAltDineIn(kind);
  return !!chosen && (!kinds.length || kinds.includes(chosen));
}

function sentences(rule: OrderCouponRule, goesOn: boolean, say: Say): string[] {
  const amount = couponAmount(rule);
  const earned = say(`${section}you-will-win-a-coupon-with${goesOn ? '-lowercase' : ''}`);
  const money = amount && [earned, amount, say(`${section}discount-lowercase`), say(`${section}for-your-next-order`)];

  const isGift = rule.product_id && !rule.classic_offer_product && givesProduct(rule);
  const gift = isGift && [
    say(`${section}you-will-win-a-coupon-for`),
    say(rule.description ?? ''),
    say(`${section}your-next-order`),
  ];
  return [money, gift].flatMap(words => (words ? words.join(' ') : []));
}
