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
  ['an empty cart before all else', [guest, noMethod, emptyCart], {}, 'cart'],
  ['a guest before the delivery method', [noMethod, guest], {}, 'customer-info'],
  ['the delivery method before the position', [noMethod], { positionUnknown: true }, 'delivery-method-address'],
  ['the position before an invoice', [noInvoice], { positionUnknown: true }, 'check-position'],
  ['a required invoice before extras', [fails('cart-custom-options'), noInvoice], {}, 'invoice'],
  ['extras before the rest', [fails('delivery-info'), fails('cart-custom-options')], {}, 'cart-custom-options'],
  [
    'the rest from the top of the page',
    [{ id: 'cart' }, fails('payments-methods'), fails('delivery-info')],
    {},
    'delivery-info',
  ],
  ['an invoice that was only asked for in its turn', [fails('invoice'), fails('delivery-info')], {}, 'delivery-info'],
  ['a coupon that was forgotten', [coupon], { hasOpenOrder: true }, 'offer-coupon'],
  ['no coupon twice', [coupon], { couponOffered: true, hasOpenOrder: true }, 'ask-about-open-order'],
  ['no coupon for what is on sale already', [coupon], { onlyPromotions: true }, 'send'],
  ['the order, where all is well', [{ id: 'cart' }], {}, 'send'],
  ['the order, where nobody answers', [], {}, 'send'],
])('the checkout comes to %s', (_, verdicts, situation, expected) => {
  expect(outcome(verdicts, situation)).toBe(expected);
});
