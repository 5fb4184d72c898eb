import { format } from 'date-fns';
import { mergeAltDineIn } from '../../core/order-type';
import type { FinalPriceResponse } from '../../core/records/cart';
import type { OrderType } from '../../core/records/delivery';
import type { Coupon } from '../../core/records/loyalty';
import type { AppState } from '../../core/store/root';
import { selectCurrentStore, selectLanguage, selectOrderType, selectPlatform } from '../../core/store/selectors';
import { storeTime, timeZoneOf } from '../../core/time-zone';
import { kindsOf, onlyFor } from '../../loyalty/coupons/coupon-facts';
import { textFor } from '../../ui/texts/text-for';
import { isPaidOnline } from '../payment/gateways';

/** The order that a coupon is to be used for. */
export interface CouponOrder {
  /** Until one is chosen, it counts as delivery. */
  orderType: OrderType | null;
  /** For a chosen day and hour. */
  preorder: boolean;
  /** Undefined until a way to pay is chosen. */
  paidOnline?: boolean;
  inApp: boolean;
  /** Of a service, which has no kinds of order, and whose coupons the store confirms itself. */
  isBooking?: boolean;
  /** All that is in the cart is on sale already. */
  onlyPromotions: boolean;
  /** The store explains that at length. */
  longMessage?: boolean;
  /** Time zone of the store. */
  zone: string;
  /** What the store says of days without coupons. */
  exceptionText?: string;
  /** The coupon was ticked already. */
  wasTicked?: boolean;
}

export interface CouponProblem {
  /** Keys or finished texts, to be read one after the other. */
  messages: string[];
  /** The customer can do something about it, and has to acknowledge it. */
  alert?: boolean;
}

type Rule = (coupon: Coupon, order: CouponOrder) => CouponProblem | false | undefined;

const keyPrefix = 'cart.cart-components.cart-active-coupons.';
const toProblem = (...keys: string[]): CouponProblem => ({ messages: keys.map(key => keyPrefix + key) });
const toAlert = (key: string): CouponProblem => ({ ...toProblem(key), alert: true });

/** The first that applies is told. The server has judged date, combination and amount. */
const rules: Rule[] = [
  coupon => !isForOrders(coupon) && toProblem('coupon-is-not-valid-now'),
  ({ product_id }, { onlyPromotions, longMessage }) =>
    onlyPromotions && !product_id && toAlert(`cart-products-cant-get-coupon${longMessage ? '-2' : ''}`),
  ({ validDate, validDateException }, { exceptionText }) =>
    !validDate &&
    validDateException &&
    (exceptionText ? { messages: [exceptionText] } : toProblem('today-exceptionally-you-cant-use-the-coupon')),
  ({ validDate, preorderValidDateException, activeFrom }, { zone }) =>
    !validDate &&
    preorderValidDateException && {
      messages: [
        `${keyPrefix}your-coupon-is-valid-from`,
        activeFrom ? `${format(storeTime(activeFrom, zone), 'dd/MM/yyyy')}.` : '',
        `${keyPrefix}your-can-select-preorder-to-use-it`,
      ].filter(Boolean),
    },
  ({ validDate }) => !validDate && toProblem('coupon-is-not-valid-now'),
  ({ preorder_only }, { preorder }) =>
    preorder_only && !preorder && toAlert('coupon-is-preorder-only-please-select-preorder-to-use-it'),
  // It may be ticked before a way to pay is chosen, but some servers take it only then.
  ({ online_payment_only }, { paidOnline, wasTicked }) =>
    online_payment_only &&
    !(paidOnline ?? !wasTicked) &&
    toAlert('coupon-is-online-payment-only-please-select-preorder-to-use-it'),
  ({ validCombo }) => !validCombo && toProblem('cannot-be-combined-with-your-other-choices'),
  ({ validMinOrder }) => !validMinOrder && toProblem('coupon-requires-a-minimum-order'),
  ({ status }, { isBooking }) =>
    status === 'pending_confirmation' && !isBooking && toProblem('coupon-is-pending-confirmation-contact-store'),
  ({ only_mobile_apps }, { inApp }) =>
    only_mobile_apps && !inApp && toProblem('you-must-download-the-app-to-use-the-coupon'),
  (coupon, { orderType, isBooking, wasTicked }) => {
    const orderTypes = isBooking ? [] : kindsOf(coupon);
    if (!orderTypes.length || orderTypes.some(type => type === (mergeAltDineIn(orderType) ?? 'delivery')))
      return undefined;
    const only = onlyFor(coupon) ?? '';
    return { messages: [wasTicked ? only.replace('.is-for', '.the-coupon-is-for') : only] };
  },
];

/** Some are for the till, or for another firm's shop. */
export const isForOrders = ({ use_type }: Coupon) => !use_type || use_type === 'online';

/** Why a coupon can't be used for the order as it stands; undefined when nothing speaks against it. */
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
    onlyPromotions: !!lines.length && lines.every(line => line.promo),
    longMessage: store?.cant_use_coupons_already_discount_products_message,
    zone: timeZoneOf(store),
    exceptionText: textFor(store?.couponsExceptionsDescription, selectLanguage(state)),
  };
}

/** As the last price has left them; a guest has none. */
export const selectOwnCoupons = ({ auth, cartActiveCoupons }: AppState) =>
  (auth.user && cartActiveCoupons.activeCoupons) || [];

export const selectTickedCoupon = ({ cartActiveCoupons }: AppState) =>
  cartActiveCoupons.activeCoupons?.find(coupon => coupon.couponCheckbox);

/** Why the server has not taken the coupon that was ticked for this order; an order takes one. */
export function rejectedCouponProblem(
  state: AppState,
  { coupons, cart }: FinalPriceResponse,
): CouponProblem | undefined {
  const ticked = state.auth.user && selectTickedCoupon(state);
  if (!ticked || !cart?.length || coupons?.some(coupon => coupon.couponCheckbox)) return undefined;
  const current = coupons?.find(({ timestamp }) => `${timestamp}` === `${ticked.timestamp}`);
  if (!current) return { messages: ['coupon_does_not_exist'] };
  // Without the coupon the total is higher, so the customer is always told why.
  return (
    couponProblem(current, { ...selectCouponOrder(state), wasTicked: true }) ?? toProblem('coupon-is-not-valid-now')
  );
}
