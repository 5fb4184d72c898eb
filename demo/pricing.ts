import { partition, sumBy } from 'es-toolkit';
import { validateExtras } from '../src/cart/extras/extras-rules';
import { type Delivery, deliveryCharge, isDelivered, missingToMinimum } from '../src/checkout/price/delivery-cost';
import { priceValue } from '../src/core/euro';
import { orderTypeOf } from '../src/core/order-type';
import type { Address } from '../src/core/records/address';
import type { ApiResult } from '../src/core/records/api-result';
import type {
  CartCustomerOption,
  CheckboxPromotion,
  FinalPriceRequest,
  FinalPriceResponse,
} from '../src/core/records/cart';
import type { Category } from '../src/core/records/catalog';
import type { CartProduct, Product } from '../src/core/records/product';
import type { Store } from '../src/core/records/store';
import { hidesPrices } from '../src/core/store/selectors';
import { givesOnlyProduct } from '../src/loyalty/coupons/coupon-kinds';
import { platformsWithoutPoints, pointsFactor } from '../src/loyalty/points/points-rules';
import { pointsFor } from '../src/products/prices/points';
import { servingStores } from './addresses';
import type { ApiCall } from './call';
import { catalogFile, membersPromotions } from './catalog';
import { couponsForOrder, discountOf, giftOf } from './coupons';
import { groups } from './data/groups';
import { createTranslate } from './dictionary';
import { priceExtras } from './order-extras';
import { type OrderContext, orderLines } from './order-lines';
import { preorderDays } from './preorders';
import { priceList } from './price-list';
import { promotionsForOrder } from './promotions';
import { recommendationsFor } from './recommendations';
import { findStore, openOrderTypes, storeOnlineInfo } from './store-online';
import { findTable } from './tables';

type CallContext = Omit<ApiCall, 'body'>;

/** Data that determines prices and availability: order type, address or table, and preorder time. */
export type OrderConditions = Pick<
  SentOrder,
  | 'store_id'
  | 'selectedLanguage'
  | 'pickup'
  | 'dinein'
  | 'dinein_table_id'
  | 'address'
  | 'preorder_day'
  | 'preorder_time'
>;

/** Fields that the server reads from a sent order. It ignores the prices that the app sends. */
export interface SentOrder extends Pick<
  FinalPriceRequest,
  | 'store_id'
  | 'selectedLanguage'
  | 'pickup'
  | 'dinein'
  | 'cart'
  | 'cartCustomOptions'
  | 'coupons'
  | 'preorder_day'
  | 'preorder_time'
  | 'selectedPaymentMethodID'
> {
  address: Pick<Address, 'address_id' | 'userLat' | 'userLng'> | null;
  dinein_table_id?: string | null;
  checkboxPromotions?: CheckboxPromotion[];
  platform?: string;
  recommended_products?: Product[];
  reservation_hour?: string;
  /** Code of the company for which the customer orders. */
  migration_customer_id?: string | null;
}

export interface PricedOrder {
  /** Response to the app's price request. */
  priceResponse: FinalPriceResponse;
  deliveryCost: string;
  extras: CartCustomerOption[];
  /** Error if the store doesn't accept the order, otherwise `undefined`. */
  error?: ApiResult;
}

/**
 * Calculates the prices of an order and checks whether the store accepts it. Returns `undefined` for an unknown store.
 */
export function priceOrder(order: SentOrder, callContext: CallContext): PricedOrder | undefined {
  const store = findStore(order.store_id);
  if (!store) return undefined;
  const { customer, state, now } = callContext;
  const { context, delivery } = createOrderContext(order, store, callContext);
  const { translate, language, categories, selectedPreorderDate } = context;
  const slot = selectedPreorderDate ?? undefined;
  const orderedLines = orderLines(
    order.cart.filter(line => !line.product_coupon_timestamp),
    context,
  );
  const customerCoupons = (customer && state.coupons.get(customer.mobile)) ?? [];
  const coupons = couponsForOrder(customerCoupons, order, {
    store,
    regularTotal: sumOfLines(orderedLines.filter(line => !line.promo)),
    slot,
    orderType: context.orderType,
    now,
  });
  const coupon = coupons.find(({ couponCheckbox }) => couponCheckbox);
  const isBookingApp = !!groups[store.group ?? '']?.groupApp.active_reservation_app;
  // In a booking app, the coupon makes an existing line free. In other apps, it adds a free product.
  const giftLine = isBookingApp && coupon && givesOnlyProduct(coupon) && order.cart.find(({ gift }) => gift);
  const pricedLines = orderedLines.map(line =>
    giftLine && line.cart_id === giftLine.cart_id && line.product_id === coupon.product_id
      ? { ...line, gift: true, productTotal: '0.00' }
      : line,
  );
  const [promotionsTotal, regularTotal] = partition(pricedLines, line => !!line.promo).map(sumOfLines);
  const goodsTotal = promotionsTotal + regularTotal;
  const offers = promotionsForOrder(order, regularTotal, !!coupon);
  const discount = coupon ? discountOf(coupon, regularTotal) : offers.discount;
  const gift = coupon && !isBookingApp && giftOf(coupon, order.cart);
  const giftFields = { gift: true, product_coupon_timestamp: coupon?.timestamp, productTotal: '0.00' };
  const lines = [...pricedLines, ...orderLines(gift ? [gift] : [], context).map(line => ({ ...line, ...giftFields }))];

  const vatByLevel = vatOf(lines, store, categories, goodsTotal && 1 - discount / goodsTotal);
  const goodsWithVat = goodsTotal - discount + sumBy(vatByLevel, ([, amount]) => amount);
  const pricedExtras = priceExtras(order, { lines, goodsTotal: goodsWithVat, store, now });
  const totalBeforeDelivery = goodsWithVat + pricedExtras.total;
  const totals = {
    subtotal: formatAmount(goodsTotal),
    cartCustomOptionsTotalPrice: formatAmount(pricedExtras.total),
    subtotalOfOmittedProductsFromMinOrder: formatAmount(
      sumOfLines(lines.filter(line => line.do_not_include_in_min_order)),
    ),
    subtotalOfOmittedCartCustomOptionsFromMinOrder: formatAmount(pricedExtras.outsideMinOrder),
  };
  const charge = deliveryCharge(delivery, { ...totals, grand_total: totalBeforeDelivery, deliveryCost: 0 }, lines);
  const grandTotal = totalBeforeDelivery + Number(charge.cost);

  const priceResponse: FinalPriceResponse = {
    success: true,
    cart: lines,
    coupons,
    customerPromotions: customer ? membersPromotions(store.store_id, language) : [],
    checkboxPromotions: offers.promotions,
    orderCouponRules: [],
    recommended_products: recommendationsFor(store.store_id, categories, order.recommended_products),
    ...totals,
    subTotalNoPromos: Number(formatAmount(regularTotal)),
    discount_amount: formatAmount(discount),
    cartCustomOptionsTotalPriceWithoutTipsAndWrapperTax: formatAmount(
      pricedExtras.total - pricedExtras.tips - pricedExtras.wrapperTax,
    ),
    deliveryTipsTotal: formatAmount(pricedExtras.tips),
    wrapperTaxTotal: formatAmount(pricedExtras.wrapperTax),
    grand_total: formatAmount(grandTotal),
    grand_total_without_delivery_tips: formatAmount(grandTotal - pricedExtras.tips),
    ignoreMinOrder: !!coupon?.ignoreMinOrder,
    freeDeliveryCostOverAmount: charge.isFree,
    points: pointsOf(regularTotal - discount, {
      store,
      orderType: context.orderType,
      platform: isFromNativeApp(order) ? 'mobile' : 'web',
    }),
    vatLevelsTotals: Object.fromEntries(vatByLevel.map(([level, amount]) => [level, formatAmount(amount)])),
    vat_total: formatAmount(sumBy(vatByLevel, ([, amount]) => amount)),
  };
  const missingAmount = coupon?.ignoreMinOrder
    ? null
    : missingToMinimum(delivery, { ...totals, grand_total: grandTotal, deliveryCost: Number(charge.cost) });
  const [extrasError] = validateExtras(pricedExtras.offeredExtras, grandTotal, translate).errorMessages;
  const keyPrefix = 'cart.cart-components.cart-list';
  const possibleErrors: [applies: boolean, reason: ApiResult][] = [
    [!lines.length, { comment_id: 'cart.please-add-products-to-cart' }],
    [lines.some(isInvalid), { comment_id: `${keyPrefix}.cart-list-product-item.product-needs-to-be-edited` }],
    [isDelivered(delivery) && !delivery.terms, { comment_id: 'delivery-method-address.you-must-select-an-address' }],
    [
      !!missingAmount,
      {
        comments: `${translate(`${keyPrefix}.you-need`)} ${missingAmount}€ ${translate(`${keyPrefix}.in-order-to-reach-the-min-order`)}`,
      },
    ],
  ];
  return {
    priceResponse,
    deliveryCost: charge.cost,
    extras: pricedExtras.allExtras,
    error:
      possibleErrors.find(([applies]) => applies)?.[1] ??
      closedError(order, store, slot, callContext) ??
      (extrasError ? { comments: translate(extrasError) } : undefined),
  };
}

/** Returns the data that determines the prices and the availability of products for an order. */
export function createOrderContext(
  order: OrderConditions,
  store: Store,
  callContext: CallContext,
): { context: OrderContext; delivery: Delivery } {
  const { customer, state, now } = callContext;
  const { pickup, dinein, selectedLanguage: language } = order;
  const categories = catalogFile(store.store_id, language, new Date(now)).catalog ?? [];
  const { delivery, areas } = deliveryOf(order, store, callContext);
  const context: OrderContext = {
    translate: createTranslate(language),
    language,
    state,
    store,
    now: new Date(now),
    orderType: orderTypeOf(pickup, dinein, store, findTable(store.store_id, order.dinein_table_id)),
    categories,
    menu: categories,
    customerPricelist: customer ? priceList({ ...callContext, customer, body: order }).products : null,
    customerPromotions: null,
    zeroPrices: hidesPrices(store, customer ?? null),
    selectedPreorderDate: findPreorderSlot(order, callContext) ?? null,
    selectedAddress: delivery.address,
    validDeliveryAreas: areas,
  };
  return { context, delivery };
}

/** Checks whether a phone app sent the request: price requests contain "mobile", orders contain "android" or "ios". */
const isFromNativeApp = ({ platform = '' }: SentOrder) => ['mobile', 'android', 'ios'].includes(platform);

const lineTotal = ({ productTotal }: CartProduct) => priceValue(productTotal);
const sumOfLines = (lines: CartProduct[]) => sumBy(lines, lineTotal);
const formatAmount = (amount: number) => amount.toFixed(2);

const isInvalid = (line: CartProduct) =>
  !line.availableTotal || !!line.needsEdit || !!line.onlyForPreorder || !!line.notValidDeliveryArea;

/** Returns the delivery areas at the order's address, and the store's current delivery cost and minimum order there. */
function deliveryOf({ address, pickup, dinein }: OrderConditions, store: Store, callContext: CallContext) {
  const addressRequest = { group: store.group ?? '', languageCode: null, customer_id: null, ...address };
  const response = servingStores({ ...callContext, body: addressRequest });
  const { validStores, deliveryAreas, updated_address } = 'validStores' in response ? response : {};
  const delivery: Delivery = {
    orderPickup: pickup,
    dineIn: dinein,
    address: updated_address ?? null,
    terms: validStores?.find(({ store_id }) => store_id === store.store_id),
    usesGrandTotal: store.minorderGrandTotal,
  };
  return { delivery, areas: deliveryAreas ?? null };
}

/** Returns the chosen preorder time, or `undefined` if the store doesn't offer it. */
function findPreorderSlot(
  { store_id, pickup, preorder_day: date, preorder_time: hour }: OrderConditions,
  callContext: CallContext,
) {
  if (!date || !hour) return undefined;
  const { preorder_pickup_days, preorder_delivery_days } = preorderDays({ ...callContext, body: { store_id } });
  const days = pickup ? preorder_pickup_days : preorder_delivery_days;
  return days?.some(({ day, time_slots }) => day === date && time_slots.includes(hour)) ? { date, hour } : undefined;
}

/**
 * Returns an error if the store doesn't accept orders for the chosen time. If preorders are possible, the error
 * suggests a preorder.
 */
function closedError(order: SentOrder, store: Store, slot: unknown, callContext: CallContext): ApiResult | undefined {
  const orderType = order.dinein ? 'dinein' : order.pickup ? 'pickup' : 'delivery';
  // Booked services and preorders are accepted even if the store is closed now.
  if (order.reservation_hour || slot || (!order.preorder_day && openOrderTypes(store, callContext.now)[orderType]))
    return undefined;
  const body = { store_id: store.store_id, languageCode: order.selectedLanguage };
  const comments = storeOnlineInfo({ ...callContext, body }).schedule_comments?.replaceAll('\\n', '\n');
  return store.preorderActive && !order.dinein ? { comment_id: 'prompt_for_preorder', comments } : { comments };
}

/** Returns the amount of VAT for each VAT level; empty if the catalog's prices include VAT. */
function vatOf(
  lines: CartProduct[],
  store: Store,
  categories: readonly Category[],
  paidFraction: number,
): [string, number][] {
  if (!store.enable_catalog_vat_levels || !store.catalogPricesWithoutVat) return [];
  // In the demo, VAT levels have the same ids as the hyper categories to which they apply.
  const vatLevelOf = ({ category_id }: CartProduct) =>
    categories.find(category => category.category_id === category_id)?.hyper_category_id;
  return (store.catalogVatLevels ?? []).map(({ vat_level_id, percent }) => {
    const total = sumOfLines(lines.filter(line => vatLevelOf(line) === vat_level_id));
    return [vat_level_id, (total * paidFraction * Number(percent)) / 100];
  });
}

function pointsOf(amount: number, context: Omit<Parameters<typeof pointsFactor>[0], 'group'> & { store: Store }) {
  const { store, platform } = context;
  const group = groups[store.group ?? '']?.groupApp ?? null;
  const rule = group?.points?.rules?.find(({ type }) => type === 'order');
  const isExcluded = platformsWithoutPoints({ ...context, group }).some(rule =>
    ['all', platform].includes(rule.platform),
  );
  if (!group?.pointsSystem || !store.pointsSystemStoreSettings?.active || isExcluded) return 0;
  const points = pointsFor(amount, rule) ?? 0;
  return Math.round(points * (pointsFactor({ ...context, group }, points)?.factor ?? 1));
}
