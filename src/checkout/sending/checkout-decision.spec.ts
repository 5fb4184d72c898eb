import type { CompleteOrderValidationEntry } from '../../core/records/cart';
import { type CheckoutContext, decide } from './checkout-decision';

type Result = Partial<CompleteOrderValidationEntry> & Pick<CompleteOrderValidationEntry, 'id'>;

const ready: CheckoutContext = {
  isPositionUnknown: false,
  wasCouponOffered: false,
  hasOnlyPromotions: false,
  hasOpenOrder: false,
  isOnlyDineIn: false,
};
const invalid = (id: Result['id'], rest: Partial<Result> = {}): Result => ({ id, errorMessages: [id], ...rest });
const emptyCart = invalid('cart');
const guest = invalid('customer-info', { modal: 'loginModal' });
const noMethod = invalid('delivery-method-address', { modal: 'selectDeliveryMethodModal' });
const noInvoice = invalid('invoice', { isRequired: true });
const coupon: Result = { id: 'active-coupons', openActiveCouponAlert: true };

/** Returns the id of the section that prevents the order, or the next step if there is no such section. */
function nextStep(results: Result[], context: Partial<CheckoutContext> = {}) {
  const entries = results.map(result => ({ errorMessages: [], valid: !result.errorMessages?.length, ...result }));
  const decision = decide(entries, { ...ready, ...context });
  return decision.next === 'stop' ? decision.problem.id : decision.next;
}

it.each<[string, Result[], Partial<CheckoutContext>, string]>([
  ['an empty cart first', [guest, noMethod, emptyCart], {}, 'cart'],
  ['a missing login before the delivery method', [noMethod, guest], {}, 'customer-info'],
  [
    'a missing table before the login, if there are only tables',
    [guest, noMethod],
    { isOnlyDineIn: true },
    'delivery-method-address',
  ],
  ['a missing delivery method before the position', [noMethod], { isPositionUnknown: true }, 'delivery-method-address'],
  ['the check of the position before a missing invoice', [noInvoice], { isPositionUnknown: true }, 'check-position'],
  ['a required invoice before missing extras', [invalid('cart-custom-options'), noInvoice], {}, 'invoice'],
  [
    'missing extras before other sections',
    [invalid('delivery-info'), invalid('cart-custom-options')],
    {},
    'cart-custom-options',
  ],
  [
    'other sections in the order of the page',
    [{ id: 'cart' }, invalid('payments-methods'), invalid('delivery-info')],
    {},
    'delivery-info',
  ],
  ['an optional invoice in the order of the page', [invalid('invoice'), invalid('delivery-info')], {}, 'delivery-info'],
  ['the offer of an unused coupon', [coupon], { hasOpenOrder: true }, 'offer-coupon'],
  [
    'the warning about an open order, if the coupon was offered before',
    [coupon],
    { wasCouponOffered: true, hasOpenOrder: true },
    'ask-about-open-order',
  ],
  ['no coupon if all products have reduced prices', [coupon], { hasOnlyPromotions: true }, 'send'],
  ['the order, if there is no problem', [{ id: 'cart' }], {}, 'send'],
  ['the order, if there are no validators', [], {}, 'send'],
])('decides on the next step of the checkout: %s', (_, verdicts, situation, expected) => {
  expect(nextStep(verdicts, situation)).toBe(expected);
});
