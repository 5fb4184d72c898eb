import { sortBy } from 'es-toolkit';
import type { CheckoutSection, CompleteOrderValidationEntry } from '../../core/records/cart';

/** What bears on an order beside the verdicts of the sections. */
export interface CheckoutContext {
  /** The store wants customers at a table to be there, which has yet to be checked. */
  positionUnknown: boolean;
  /** Asked once a visit. */
  couponOffered: boolean;
  onlyPromotions: boolean;
  hasOpenOrder: boolean;
}

export type Decision =
  | { next: 'check-position' | 'offer-coupon' | 'ask-about-open-order' | 'send' }
  | { next: 'stop'; problem: CompleteOrderValidationEntry; comment: string };

type Rule = [concerns: (verdict: CompleteOrderValidationEntry) => unknown, comment?: string];

/** Without these there is no order. */
const essentialRules: Rule[] = [
  [({ id }) => id === 'cart', 'no_cart_products'],
  [({ modal }) => modal === 'loginModal', 'no_logged_in_user'],
  [({ modal }) => modal === 'selectDeliveryMethodModal', 'no_delivery_method_selected'],
];
const otherRules: Rule[] = [
  [({ id, isRequired }) => id === 'invoice' && isRequired, 'no_invoice_selected'],
  [({ id }) => id === 'cart-custom-options'],
  [() => true],
];

/** What comes of a press on the checkout button. The customer hears of one thing at a time, from the top of the page. */
export function decide(results: readonly CompleteOrderValidationEntry[], context: CheckoutContext): Decision {
  const failed = sortBy(
    results.filter(({ valid, errorMessages }) => !valid && errorMessages.length),
    [({ id }) => sectionOrder.indexOf(id)],
  );
  const findProblem = (rules: Rule[]): Decision | undefined => {
    for (const [matches, comment] of rules) {
      const problem = failed.find(matches);
      if (problem) return { next: 'stop', problem, comment: comment ?? problem.errorMessages[0] };
    }
    return undefined;
  };
  return (
    findProblem(essentialRules) ??
    (context.positionUnknown ? { next: 'check-position' } : undefined) ??
    findProblem(otherRules) ?? { next: lastStep(results, context) }
  );
}

function lastStep(results: readonly CompleteOrderValidationEntry[], context: CheckoutContext) {
  const usableCoupon = results.some(({ openActiveCouponAlert }) => openActiveCouponAlert);
  if (usableCoupon && !context.couponOffered && !context.onlyPromotions) return 'offer-coupon';
  return context.hasOpenOrder ? 'ask-about-open-order' : 'send';
}

/** The element of the page that a section's problem leads to. */
export const anchors: Record<CheckoutSection, string> = {
  'customer-info': 'customer-info',
  'delivery-method-address': 'delivery-method-address',
  'delivery-info': 'delivery-info',
  'payments-methods': 'payments-methods',
  invoice: 'invoice-cart',
  'cart-custom-options': 'cart-custom-options-no-quantity',
  'cart-lines': 'faulty-line',
  'active-coupons': '',
  'cart-prices': '',
  cart: '',
};
const sectionOrder = Object.keys(anchors);
