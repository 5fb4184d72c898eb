import { mergeAltDineIn } from '../../core/order-type';
import type { FinalPriceResponse } from '../../core/records/cart';
import type { OrderType } from '../../core/records/delivery';
import type { Coupon } from '../../core/records/loyalty';
import type { AppState } from '../../core/store/root';
import { selectCurrentStore, selectLanguage, selectOrderType, selectPlatform } from '../../core/store/selectors';
import { storeTime, timeZoneOf } from '../../core/time-zone';
import { allowedOrderTypes, isForOnlineOrders, orderTypeLimitKey } from '../../loyalty/coupons/coupon-facts';
import { textFor } from '../../ui/texts/text-for';
import { isPaidOnline } from '../payment/gateways';

/** Properties of an order that decide whether a coupon can be used. */
export interface CouponOrder {
  /** `null` until the customer has chosen an order type. Until then, the order counts as a delivery. */
  orderType: OrderType | null;
  /** True if the customer has chosen a day and an hour. */
  preorder: boolean;
  /** `undefined` until a payment method is chosen. */
  paidOnline?: boolean;
  inApp: boolean;
  /**
   * True for bookings. They have no order type, and accept coupons for preorders and coupons that the store has not
   * confirmed yet.
   */
  isBooking?: boolean;
  /** True if every product in the cart already has a reduced price. */
  hasOnlyPromotions: boolean;
  /** True if the store has chosen the longer message for carts with `hasOnlyPromotions`. */
  usesLongMessage?: boolean;
  timeZone: string;
  /** The store's own text for days on which coupons are not accepted. */
  exceptionText?: string;
  /** True if the customer had ticked the coupon, and the server has refused it. */
  wasTicked?: boolean;
}

export interface CouponProblem {
  /** Translation keys or translated texts, which are joined to one message. */
  messages: string[];
  /** True for problems that the customer can solve. They are shown as an alert instead of a toast. */
  alert?: boolean;
}

type Rule = (coupon: Coupon, order: CouponOrder) => CouponProblem | false | undefined;

const keyPrefix = 'cart.cart-components.cart-active-coupons.';
const toProblem = (...keys: string[]): CouponProblem => ({ messages: keys.map(key => keyPrefix + key) });
const toAlert = (key: string): CouponProblem => ({ ...toProblem(key), alert: true });

/**
 * Rules for the use of a coupon. The customer sees the problem of the first rule that fails. `validDate`, `validCombo`
 * and `validMinOrder` contain the results of the server's own checks.
 */
const rules: Rule[] = [
  coupon => !isForOnlineOrders(coupon) && toProblem('coupon-is-not-valid-now'),
  ({ product_id }, { hasOnlyPromotions, usesLongMessage }) =>
    hasOnlyPromotions && !product_id && toAlert(`cart-products-cant-get-coupon${usesLongMessage ? '-2' : ''}`),
  ({ validDate, validDateException }, { exceptionText }) =>
    !validDate &&
    validDateException &&
    (exceptionText ? { messages: [exceptionText] } : toProblem('today-exceptionally-you-cant-use-the-coupon')),
  ({ validDate, preorderValidDateException, activeFrom }, { timeZone }) =>
    !validDate &&
    preorderValidDateException && {
      messages: [
        `${keyPrefix}your-coupon-is-valid-from`,
        activeFrom ? `${storeTime(activeFrom, timeZone).toLocaleDateString('en-GB')}.` : '',
        `${keyPrefix}your-can-select-preorder-to-use-it`,
      ].filter(Boolean),
    },
  ({ validDate }) => !validDate && toProblem('coupon-is-not-valid-now'),
  ({ preorder_only }, { preorder, isBooking }) =>
    preorder_only && !preorder && !isBooking && toAlert('coupon-is-preorder-only-please-select-preorder-to-use-it'),
  // Before the customer has chosen a payment method, this rule fails only if the server has refused the ticked coupon.
  ({ online_payment_only }, { paidOnline, wasTicked }) =>
    online_payment_only &&
    (paidOnline === undefined ? wasTicked : !paidOnline) &&
    toAlert('coupon-is-online-payment-only-please-select-preorder-to-use-it'),
  ({ validCombo }) => !validCombo && toProblem('cannot-be-combined-with-your-other-choices'),
  ({ validMinOrder }) => !validMinOrder && toProblem('coupon-requires-a-minimum-order'),
  ({ status }, { isBooking }) =>
    status === 'pending_confirmation' && !isBooking && toProblem('coupon-is-pending-confirmation-contact-store'),
  ({ only_mobile_apps }, { inApp }) =>
    only_mobile_apps && !inApp && toProblem('you-must-download-the-app-to-use-the-coupon'),
  (coupon, { orderType, isBooking, wasTicked }) => {
    const orderTypes = isBooking ? [] : allowedOrderTypes(coupon);
    if (!orderTypes.length || orderTypes.some(type => type === (mergeAltDineIn(orderType) ?? 'delivery')))
      return undefined;
    const limitKey = orderTypeLimitKey(coupon) ?? '';
    return { messages: [wasTicked ? limitKey.replace('.is-for', '.the-coupon-is-for') : limitKey] };
  },
];

export function couponProblem(coupon: Coupon, order: CouponOrder): CouponProblem | undefined {
  for (const rule of rules) {
    const problem = rule(coupon, order);
    if (problem) return problem;
  }
  return undefined;
}

export function selectCouponOrder(state: AppState): CouponOrder {
  const store = selectCurrentStore(state);
  const { date, hour } = state.deliveryMethodAddress.selectedPreorderDate ?? {};
  const { selectedPaymentMethodID: payment } = state.selectedPaymentMethodID;
  const lines = state.cart.products ?? [];
  return {
    orderType: selectOrderType(state),
    preorder: !!date && !!hour,
    paidOnline: payment ? isPaidOnline(payment) : undefined,
    inApp: selectPlatform(state) !== 'browser',
    isBooking: state.groupApp.groupApp?.active_reservation_app,
    hasOnlyPromotions: !!lines.length && lines.every(line => line.promo),
    usesLongMessage: store?.cant_use_coupons_already_discount_products_message,
    timeZone: timeZoneOf(store),
    exceptionText: textFor(store?.couponsExceptionsDescription, selectLanguage(state)),
  };
}

/** Returns the customer's coupons as of the last price response; empty for guests. */
export const selectOwnCoupons = ({ auth, cartActiveCoupons }: AppState) =>
  (auth.user && cartActiveCoupons.activeCoupons) || [];

export const selectTickedCoupon = ({ cartActiveCoupons }: AppState) =>
  cartActiveCoupons.activeCoupons?.find(coupon => coupon.couponCheckbox);

/** Returns the promotions that the customer has ticked. A ticked coupon may end them. */
export const selectTickedPromotions = ({ checkboxPromotions }: AppState) =>
  checkboxPromotions.checkboxPromotions?.filter(({ promoCheckbox }) => promoCheckbox) ?? [];

/** Returns whether the customer has ticked a coupon or a promotion. Another coupon would end it, but may be worth less. */
export const selectHasDiscount = (state: AppState): boolean =>
  !!selectTickedCoupon(state) || !!selectTickedPromotions(state).length;

/** Returns why the server did not accept the ticked coupon, or `undefined` if it did. */
export function rejectedCouponProblem(
  state: AppState,
  { coupons, cart }: FinalPriceResponse,
): CouponProblem | undefined {
  const tickedCoupon = state.auth.user && selectTickedCoupon(state);
  if (!tickedCoupon || !cart?.length || coupons?.some(coupon => coupon.couponCheckbox)) return undefined;
  const currentCoupon = coupons?.find(({ timestamp }) => `${timestamp}` === `${tickedCoupon.timestamp}`);
  if (!currentCoupon) return { messages: ['coupon_does_not_exist'] };
  // Always returns a reason, because the customer would otherwise wonder why the total is higher.
  return (
    couponProblem(currentCoupon, { ...selectCouponOrder(state), wasTicked: true }) ??
    toProblem('coupon-is-not-valid-now')
  );
}
