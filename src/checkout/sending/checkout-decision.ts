import { sortBy } from 'es-toolkit';
import type { CheckoutSection, CompleteOrderValidationEntry } from '../../core/records/cart';

/** Conditions that decide on the next step, besides the validation of the page's sections. */
export interface CheckoutContext {
  /** True if the customer has to be at a table of the store, but their position was not checked yet. */
  isPositionUnknown: boolean;
  /** True if a coupon was offered since the customer opened the cart. No second offer follows. */
  wasCouponOffered: boolean;
  /** True if every product in the cart already has a reduced price. */
  hasOnlyPromotions: boolean;
  hasOpenOrder: boolean;
  /** True if the group's stores take orders only at tables. */
  isOnlyDineIn: boolean;
}

export type Decision =
  | { next: 'check-position' | 'offer-coupon' | 'ask-about-open-order' | 'send' }
  | { next: 'stop'; problem: CompleteOrderValidationEntry; comment: string };

type Rule = [matches: (result: CompleteOrderValidationEntry) => unknown, comment?: string];

const emptyCart: Rule = [({ id }) => id === 'cart', 'no_cart_products'];
const missingLogin: Rule = [({ modal }) => modal === 'loginModal', 'no_logged_in_user'];
const missingOrderType: Rule = [({ modal }) => modal === 'selectDeliveryMethodModal', 'no_delivery_method_selected'];

/**
 * Returns the rules for problems that the customer has to solve before the app checks whether they are at a table. If
 * customers can only order at tables, the table comes before the login, because many tables have an account for their
 * guests.
 */
const essentialRules = ({ isOnlyDineIn }: CheckoutContext): Rule[] =>
  isOnlyDineIn ? [emptyCart, missingOrderType, missingLogin] : [emptyCart, missingLogin, missingOrderType];
const otherRules: Rule[] = [
  [({ id, isRequired }) => id === 'invoice' && isRequired, 'no_invoice_selected'],
  [({ id }) => id === 'cart-custom-options'],
  [() => true],
];

/**
 * Returns the next step after a tap on the checkout button. If there are several problems, returns only the one that
 * matches the earliest rule. If several match that rule, the first section on the page counts.
 */
export function decide(results: readonly CompleteOrderValidationEntry[], context: CheckoutContext): Decision {
  const problems = sortBy(
    results.filter(({ valid, errorMessages }) => !valid && errorMessages.length),
    [({ id }) => sectionOrder.indexOf(id)],
  );
  const findProblem = (rules: Rule[]): Decision | undefined => {
    for (const [matches, comment] of rules) {
      const problem = problems.find(matches);
      if (problem) return { next: 'stop', problem, comment: comment ?? problem.errorMessages[0] };
    }
    return undefined;
  };
  return (
    findProblem(essentialRules(context)) ??
    (context.isPositionUnknown ? { next: 'check-position' } : undefined) ??
    findProblem(otherRules) ?? { next: lastStep(results, context) }
  );
}

function lastStep(results: readonly CompleteOrderValidationEntry[], context: CheckoutContext) {
  const usableCoupon = results.some(({ openActiveCouponAlert }) => openActiveCouponAlert);
  if (usableCoupon && !context.wasCouponOffered && !context.hasOnlyPromotions) return 'offer-coupon';
  return context.hasOpenOrder ? 'ask-about-open-order' : 'send';
}

/**
 * Ids of the elements to scroll to if a section has a problem. The sections are in the order of the page, because
 * `decide()` prefers problems further up.
 */
export const sectionElementIds: Record<CheckoutSection, string> = {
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
const sectionOrder = Object.keys(sectionElementIds);
