import { omit } from 'es-toolkit';
import { type CouponOrder, couponProblem } from '../src/checkout/coupons/coupon-problem';
import { isPaidOnline } from '../src/checkout/payment/gateways';
import type { CouponKindsRequest } from '../src/core/data/requests';
import { priceValue } from '../src/core/euro';
import type { FinalPriceRequest } from '../src/core/records/cart';
import type { OrderType } from '../src/core/records/delivery';
import type { Coupon, CouponRule } from '../src/core/records/loyalty';
import type { Order } from '../src/core/records/order';
import type { CartProduct } from '../src/core/records/product';
import type { Store } from '../src/core/records/store';
import { timeZoneOf } from '../src/core/time-zone';
import { isForOnlineOrders } from '../src/loyalty/coupons/coupon-facts';
import { discountAmountsOf } from '../src/loyalty/coupons/coupon-kinds';
import { parseDay } from '../src/ui/dates/dates';
import { isOpen, weekWithExceptions } from '../src/ui/dates/week-schedule';
import type { ApiCall, SignedInCall } from './call';
import { groups } from './data/groups';
import { kioskCode } from './kiosk';
import type { DemoState } from './state';
import { findStore } from './store-online';

/** Coupon rules for the codes in links and on printed flyers. */
const couponRules: CouponRule[] = [
  { id: 'welcome', description: '20% off your next order', discountType: 'percent', discount: 20 },
  { id: 'summer', description: '3€ off from 15€', discountType: 'fixed', discount: 3, appliesToOrderGreaterThan: 15 },
  { id: 'koukaki', description: '2€ off in Koukaki', discountType: 'fixed', discount: 2, store_id: 'pondic-grill' },
];

/** Returns the coupons that the sample customer has after `npm start`. Each has a different condition or discount. */
export function sampleCoupons(now: number): Coupon[] {
  const week = 7 * 24 * 60 * 60_000;
  const coupons: Partial<Coupon>[] = [
    { description: '10% off', discountType: 'percent', discount: 10, activeFrom: now - week, activeTo: now + 4 * week },
    { description: '2€ off your delivery', discountType: 'fixed', discount: 2, delivery_only: true },
    { description: '5€ off from 25€', discountType: 'fixed', discount: 5, appliesToOrderGreaterThan: 25 },
    { description: '15% off when you plan ahead', discountType: 'percent', discount: 15, preorder_only: true },
    { description: '1€ off for paying online', discountType: 'fixed', discount: 1, online_payment_only: true },
    { description: '20% off in the app', discountType: 'percent', discount: 20, only_mobile_apps: true },
    { description: 'Pasta on the house', product_id: 'pasta-your-way', store_id: 'pondic-grill' },
    { description: '3€ off next week', discountType: 'fixed', discount: 3, activeFrom: now + week },
    {
      description: 'A coffee at the till',
      use_type: 'instore',
      short_coupon_code: 'K7M2',
      discountType: 'free_product',
    },
  ];
  return coupons.map((coupon, i) => ({
    status: 'active',
    label: coupon.description,
    ...coupon,
    // With the current time, the app would mistake a sample coupon for the new coupon of a guest's code.
    timestamp: now - week - i,
  }));
}

interface CouponCode {
  coupon_rule_id?: string;
  coupon_code?: string;
}

const findRule = ({ coupon_rule_id, coupon_code }: CouponCode) =>
  [...couponRules, ...Object.values(groups).flatMap(({ offers = [] }) => offers)].find(
    ({ id }) => id === coupon_rule_id || id === coupon_code?.toLowerCase(),
  );

interface OffersRequest {
  store_id?: string;
  group?: string;
  loyalty_app?: boolean;
}

/** Returns the rewards and offers of a group. The loyalty app has its own offers, marked with `loyalty_offer`. */
export function groupOffers({ body }: ApiCall<OffersRequest>) {
  const group = groups[body.group ?? findStore(body.store_id)?.group ?? ''];
  const coupon_rules = (group?.offers ?? []).filter(offer => !!offer.loyalty_offer === !!body.loyalty_app);
  return { success: true, coupon_rules, rewards: group?.groupApp.points?.rewards ?? [] };
}

/** Returns the group's offers. Marks the offers that the customer has already used, since each is valid only once. */
export function customerOffers(apiCall: SignedInCall<OffersRequest>) {
  const { coupon_rules, ...rest } = groupOffers(apiCall);
  const markedOffers = coupon_rules.map(offer => {
    const coupon = customerCouponOf(offer, apiCall);
    return coupon
      ? { ...offer, rule_already_used: true, ruleAlreadyUsedCouponTimestamp: `${coupon.timestamp}` }
      : offer;
  });
  return { ...rest, coupon_rules: markedOffers };
}

/** Returns the error for a code whose coupon the customer has already received. */
export const alreadyUsedError = ({ status }: Coupon) =>
  status === 'active'
    ? { success: false, comment_id: 'active_coupon_exists' }
    : { success: false, comments: 'You have had the coupon of this code.' };

export function checkCouponCode({ body, state }: ApiCall<CouponCode & { mobile?: string | null }>) {
  const rule = findRule(body);
  if (!rule) return { success: false, comments: 'This code is not known.' };
  const coupon = couponOf(rule, state, body.mobile);
  if (coupon) return alreadyUsedError(coupon);
  const { id: coupon_rule_id, description: coupon_rule_description } = rule;
  return { success: true, coupon_rule_description, data: { coupon_rule_id, coupon_rule_description } };
}

/** Adds a coupon, and notifies the app after the response to the current request. */
export function addCoupon({ state, customer, now, sendEvent }: SignedInCall<unknown>, fields: Partial<Coupon>): Coupon {
  const coupons = state.coupons.get(customer.mobile) ?? [];
  // Coupons are identified by their timestamp, so each customer's timestamps must differ.
  const timestamp = Math.max(now, ...coupons.map(coupon => Number(coupon.timestamp) + 1));
  const store_id = fields.store_id === 'all' ? undefined : fields.store_id;
  const coupon: Coupon = { status: 'active', ...fields, store_id, timestamp };
  state.coupons.set(customer.mobile, [coupon, ...coupons]);
  setImmediate(() => sendEvent(customer, { event: 'coupon-created' }));
  return coupon;
}

/** Makes the coupons of a cancelled order usable again. */
export function reactivateCoupons({ state, customer, sendEvent }: SignedInCall<unknown>, order: Order) {
  const coupons = state.coupons.get(customer.mobile) ?? [];
  if (!coupons.some(({ order_id }) => order_id === order.order_id)) return;
  const reactivate = (coupon: Coupon): Coupon => ({ ...omit(coupon, ['use_timestamp', 'order_id']), status: 'active' });
  state.coupons.set(
    customer.mobile,
    coupons.map(coupon => (coupon.order_id === order.order_id ? reactivate(coupon) : coupon)),
  );
  sendEvent(customer, { event: 'coupon-created' });
}

/** Adds the coupon for a code, unless the customer has already received this coupon. */
export function redeemCouponCode(apiCall: SignedInCall<CouponCode>) {
  const rule = findRule(apiCall.body);
  if (rule && !customerCouponOf(rule, apiCall)) addCoupon(apiCall, couponFieldsOf(rule));
  return { event: 'check_coupon_rule_id_response' };
}

/** Adds the coupon for an offer. Fails if the customer has already received this coupon. */
export function useCouponRule(apiCall: SignedInCall<CouponCode & { store_id: string }>) {
  const rule = findRule(apiCall.body);
  if (!rule) return { success: false, comment_id: 'general_error' };
  const existingCoupon = customerCouponOf(rule, apiCall);
  if (existingCoupon)
    return { success: false, comment_id: 'active_coupon_exists', coupon_timestamp: existingCoupon.timestamp };
  return {
    success: true,
    comment_id: 'coupon_created',
    coupon_timestamp: addCoupon(apiCall, couponFieldsOf(rule)).timestamp,
  };
}

const couponFieldsOf = ({ id: type, ...fields }: CouponRule): Partial<Coupon> => ({
  ...omit(fields, ['active']),
  // Coupons of the loyalty app are used at the till.
  ...(fields.loyalty_offer && { use_type: 'instore' }),
  kiosk: fields.only_kiosk,
  type,
});

const couponOf = ({ id }: CouponRule, { coupons }: DemoState, mobile?: string | null) =>
  coupons.get(mobile ?? '')?.find(({ type }) => type === id);

const customerCouponOf = (rule: CouponRule, { state, customer }: SignedInCall<unknown>) =>
  couponOf(rule, state, customer.mobile);

/**
 * Returns the customer's coupons. Leaves out coupons that are valid only at the kiosk, unless the request contains
 * `fetchAlsoKioskCoupons`. With `kioskCoupons`, returns only coupons that are valid at the kiosk.
 */
export function customerCoupons({
  body,
  state,
  customer,
  now,
}: SignedInCall<Partial<CouponKindsRequest> & { kioskCoupons?: boolean }>) {
  const allCoupons = state.coupons.get(customer.mobile) ?? [];
  const coupons = allCoupons
    .filter(coupon => (body.kioskCoupons ? coupon.kiosk : body.fetchAlsoKioskCoupons || !coupon.only_kiosk))
    .map(coupon => {
      if (!coupon.kiosk || !body.generate_kiosk_passwords) return coupon;
      return { ...coupon, ...kioskCode(now) };
    });
  return { success: true, coupons };
}

/** Data that determines, together with the order, which coupons are valid. */
interface CouponContext {
  store: Store;
  /** Total of the products that aren't on promotion. */
  regularTotal: number;
  /** Day and time of a preorder. */
  slot?: { date: string; hour: string };
  orderType: OrderType | null;
  now: number;
}

type CouponOrderRequest = Pick<FinalPriceRequest, 'coupons' | 'cart' | 'selectedPaymentMethodID'> & {
  platform?: string;
};

/**
 * Returns the coupons for online orders at the store, and whether each is valid for this order. The selected coupon
 * stays selected only if it is valid.
 */
export function couponsForOrder(
  allCoupons: Coupon[],
  request: CouponOrderRequest,
  { store, regularTotal, slot, orderType, now }: CouponContext,
): Coupon[] {
  const zone = timeZoneOf(store);
  // After a reload the app sends no coupons at first. The selected coupon is then found by the product that it added.
  const selectedTimestamp = request.coupons
    ? request.coupons.find(({ couponCheckbox }) => couponCheckbox)?.timestamp
    : request.cart.find(line => line.product_coupon_timestamp)?.product_coupon_timestamp;
  const order: CouponOrder = {
    orderType,
    preorder: !!slot,
    paidOnline: request.selectedPaymentMethodID ? isPaidOnline(request.selectedPaymentMethodID) : undefined,
    inApp: ['mobile', 'android', 'ios'].includes(request.platform ?? ''),
    isBooking: groups[store.group ?? '']?.groupApp.active_reservation_app,
    timeZone: zone,
    hasOnlyPromotions: request.cart.length > 0 && !regularTotal,
  };
  const orderTime = (slot && parseDay(slot.date, slot.hour, zone)?.getTime()) ?? now;
  const { week, today } = weekWithExceptions(store.couponsSchedule, store.couponsExceptionDays, zone, orderTime);
  const areCouponsAccepted = today
    ? today.kind !== 'closed'
    : !week.length || isOpen(store.couponsSchedule, zone, orderTime);

  return allCoupons
    .filter(coupon => coupon.status === 'active' && isForOnlineOrders(coupon))
    .filter(({ store_id }) => !store_id || store_id === store.store_id)
    .map(coupon => {
      const [from, to] = [Number(coupon.activeFrom ?? 0), Number(coupon.activeTo ?? Infinity)];
      const checkedCoupon: Coupon = {
        ...coupon,
        validDate: from <= orderTime && orderTime < to && areCouponsAccepted,
        validDateException: from <= orderTime && orderTime < to && today?.kind === 'closed',
        preorderValidDateException: orderTime < from && !!store.preorderActive,
        validCombo: true,
        validMinOrder: regularTotal >= priceValue(coupon.appliesToOrderGreaterThan),
      };
      const couponCheckbox = `${coupon.timestamp}` === `${selectedTimestamp}` && !couponProblem(checkedCoupon, order);
      return { ...checkedCoupon, couponCheckbox };
    });
}

/** Returns the free product of a coupon, with the options that the customer has chosen. */
export function giftOf(coupon: Coupon, cart: CartProduct[]): CartProduct | undefined {
  const { product_id, timestamp } = coupon;
  if (!product_id) return undefined;
  const cartLine = cart.find(line => `${line.product_coupon_timestamp}` === `${timestamp}`);
  return { ...cartLine, cart_id: cartLine?.cart_id ?? `gift-${timestamp}`, product_id, quantity: 1 };
}

/** Returns the discount in euros, which never exceeds `goodsTotal`. */
export function discountOf(coupon: Coupon, goodsTotal: number): number {
  const { '%': percent, '€': euros } = discountAmountsOf(coupon);
  return Math.min(goodsTotal, (goodsTotal * priceValue(percent)) / 100 + priceValue(euros));
}
