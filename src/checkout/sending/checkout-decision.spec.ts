import type { CompleteOrderValidationEntry } from '../../core/records/cart';
import { type CheckoutContext, decide } from './checkout-decision';

type Verdict = Partial<CompleteOrderValidationEntry> & Pick<CompleteOrderValidationEntry, 'id'>;

const ready: CheckoutContext = {
  positionUnknown: false,
  couponOffered: false,
  onlyPromotions: false,
  hasOpenOrder: false,
};
const fails = (id: Verdict['id'], rest: Partial<Verdict> = {}): Verdict => ({ id, errorMessages: [id], ...rest });
const emptyCart = fails('cart');
const guest = fails('customer-info', { modal: 'loginModal' });
const noMethod = fails('delivery-method-address', { modal: 'selectDeliveryMethodModal' });
const noInvoice = fails('invoice', { isRequired: true });
const coupon: Verdict = { id: 'active-coupons', openActiveCouponAlert: true };

/** Returns the section that stops the order, or the next step. */
function outcome(verdicts: Verdict[], situation: Partial<CheckoutContext> = {}) {
  const entries = verdicts.map(one => ({ errorMessages: [], valid: !one.errorMessages?.length, ...one }));
  const decision = decide(entries, { ...ready, ...situation });
  return decision.next === 'stop' ? decision.problem.id : decision.next;
}

it.each<[string, Verdict[], Partial<CheckoutContext>, string]>([
  ['an empty cart first', [guest, noMethod, emptyCart], {}, 'cart'],
  ['a missing login before the delivery method', [noMethod, guest], {}, 'customer-info'],
  ['a missing delivery method before the position', [noMethod], { positionUnknown: true }, 'delivery-method-address'],
  ['the check of the position before a missing invoice', [noInvoice], { positionUnknown: true }, 'check-position'],
  ['a required invoice before missing extras', [fails('cart-custom-options'), noInvoice], {}, 'invoice'],
  [
    'missing extras before other sections',
    [fails('delivery-info'), fails('cart-custom-options')],
    {},
    'cart-custom-options',
  ],
  [
    'other sections in the order of the page',
    [{ id: 'cart' }, fails('payments-methods'), fails('delivery-info')],
    {},
    'delivery-info',
  ],
  ['an optional invoice in the order of the page', [fails('invoice'), fails('delivery-info')], {}, 'delivery-info'],
  ['the offer of an unused coupon', [coupon], { hasOpenOrder: true }, 'offer-coupon'],
  [
    'the warning about an open order, if the coupon was offered before',
    [coupon],
    { couponOffered: true, hasOpenOrder: true },
    'ask-about-open-order',
  ],
  ['no coupon if all products have reduced prices', [coupon], { onlyPromotions: true }, 'send'],
  ['the order, if there is no problem', [{ id: 'cart' }], {}, 'send'],
  ['the order, if there are no validators', [], {}, 'send'],
])('decides on the next step of the checkout: %s', (_, verdicts, situation, expected) => {
  expect(outcome(verdicts, situation)).toBe(expected);
});
