import { isEqual, isPlainObject, pickBy } from 'es-toolkit';
import type { Customer } from '../records/customer';
import type { GroupApp, InfoMessage, PointsProgramme } from '../records/group';
import type { LoyaltyCampaigns } from '../records/loyalty';
import type { Store } from '../records/store';
import { RequestError } from './request';
import {
  type Shape,
  amount,
  fit,
  nullOr,
  list,
  listOf,
  optional,
  record,
  recordOf,
  text,
  validIf,
  withoutGaps,
} from './validators';

const listOrOmitted = optional(list);

const customer: Shape<Customer> = {
  customer_id: validIf(Boolean),
  addresses: listOrOmitted,
  cards: listOrOmitted,
  invoiceData: listOrOmitted,
};

const deliveryAreas = { deliveryAreas: nullOr(list) };
/** Stores may only be missing where the answer says that no area reaches the address. */
const validStores: Shape[string] = (stores, parent) =>
  (isEqual(parent['deliveryAreas'], []) ? optional(list) : list)(stores, parent);
/** A product without its options would be another one. */
const product = recordOf({ options: nullOr(listOf(recordOf({ choices: nullOr(list) }))) });
const category = recordOf({ products: listOrOmitted, promotions: listOrOmitted, subCategories: listOrOmitted });
const finalPrice = {
  grand_total: amount,
  /** The total is that of these lines. */
  cart: nullOr(list),
  coupons: listOrOmitted,
  customerPromotions: listOrOmitted,
  checkboxPromotions: listOrOmitted,
  orderCouponRules: listOrOmitted,
  recommended_products: listOrOmitted,
};
/** A list for each area, in a record or in a list. */
const listsByArea = validIf(value => !!value && typeof value === 'object' && Object.values(value).every(Array.isArray));
const couponRules = { coupon_rules: list, rewards: listOrOmitted };

/**
 * What a good answer of an operation, or a file, has to bring. An operation whose work is done once the server says yes
 * has no shape here: an order has not failed because its number is missing.
 */
const shapes = {
  catalog: { catalog: listOf(category), hyper_categories: listOrOmitted },
  product: { productDetails: product },
  'get-customer-data': { user: recordOf(customer), loyaltyapp: optional(recordOf({ products: listOrOmitted })) },
  getUserOrders: { data: list },
  getUserOrderDetails: { data: recordOf({ products: listOrOmitted }) },
  getReviews: { data: list },
  'quenvo-customer-upload-profile-image': { data: record('signedUrl') },
  'quenvo-check-autocomplete-address': deliveryAreas,
  'quenvo-get-address-from-coordinates': deliveryAreas,
  'quenvo-check-formatted-address': { ...deliveryAreas, validStores },
  'quenvo-check-marker': { deliveryAreas: list },
  'quenvo-fetch-fixed-addresses': { fixedDeliveryAddresses: list },
  'quenvo-get-fixed-address-data': { fixed_address: record() },
  'quenvo-fetch-dinein-tables': { tables: list },
  'quenvo-fetch-dinein-table-data': { token: text },
  online: { schedule_comments: optional(text) },
  'quenvo-get-preorder-days': { preorder_delivery_days: list, preorder_pickup_days: list },
  'quenvo-search-items': { products: nullOr(list) },
  'quenvo-fetch-product-updated-data': { product: optional(product) },
  'quenvo-fetch-option-bundle-choice-products': { bundle_option: recordOf({ choices: nullOr(list) }) },
  'quenvo-fetch-customer-prices': { products: list },
  'quenvo-fetch-customer-favorite-products': { products: list },
  'quenvo-fetch-previous-orders-products': { orders: list },
  'quenvo-fetch-previous-order-products': { products: list },
  calculateFinalPrice: finalPrice,
  calculateFinalPriceForCustomer: finalPrice,
  fetchcustomerpoints: { data: recordOf({ pointsSystem: optional(record()), records: listOrOmitted }) },
  'quenvo-loyaltyapp-fetch-customer-products': { loyalty_products: list },
  'quenvo-fetch-loyaltyapp-ranking': { ranking: listOrOmitted },
  get_customer_coupons: { coupons: list },
  'quenvo-fetch-customer-coupon-rules': couponRules,
  'quenvo-fetch-coupon-rules': couponRules,
  'quenvo-fetch-contests': { contests: list, latestContestWinners: listOrOmitted },
  'quenvo-fetch-customer-draws': { customerDraws: listOrOmitted, customer_lottery_numbers: listOrOmitted },
  'quenvo-affiliate-fetch-receivers-coupons': { receiversCoupons: list },
  'quenvo-fetch-reservation-tables': { tables: listsByArea, categories: list, reservationDays: list },
  /** The same operation, asked about a service. */
  staff: { tables: list },
  'quenvo-fetch-reservations': { reservations: list },
} satisfies Record<string, Shape>;

export type ShapeName = keyof typeof shapes;
/** The name of an operation that answers `A`: what its answer has to bring stands above. */
export type OperationName<A> = object extends A ? string : ShapeName;

const listOrText = validIf(value => Array.isArray(value) || typeof value === 'string');
const notices = listOf(recordOf<InfoMessage>({ page: listOrOmitted, view_type: optional(listOrText) }));

/** For records that the app can't do without: a field that is empty or of the wrong shape counts as left out. */
function usable<T extends object>(value: T, shape: Shape<T>): T {
  const { fitting, misfits } = fit(value, shape);
  return pickBy(fitting, (fieldValue, field) => fieldValue !== null && !misfits.includes(String(field))) as T;
}

/** The group's file. A field of the wrong shape counts as left out, so that it closes no shop. */
export const usableGroup = (group: GroupApp) =>
  usable(group, {
    languages: listOf(record('code')),
    quenvo_info_messages: notices,
    logosImages: list,
    homeImages: list,
    homeUpperSliderImages: list,
    points: recordOf<PointsProgramme>({
      rules: listOrOmitted,
      rewards: listOrOmitted,
      loyaltyCardLevels: listOrOmitted,
    }),
    loyalty_products: recordOf<LoyaltyCampaigns>({ rules: listOrOmitted, coupon_rules: listOrOmitted }),
  });

/** The same for a store. */
export const usableStore = (store: Store) =>
  usable(store, {
    deliveryAreas: list,
    couponsExceptionDays: list,
    catalogCustomTags: list,
    catalogVatLevels: list,
    cartCustomOptions: list,
    paymentGateways: record(),
    reviewQuestionsArray: list,
    reservationFormFields: list,
    quenvo_info_messages: notices,
  });

/** A customer's record, whatever answer brings it; undefined when it is none. */
export function usableCustomer(record: Customer): Customer | undefined {
  const { fitting, misfits } = fit(record, customer);
  return misfits.length ? undefined : fitting;
}

/** An answer that is no record, or lacks what it has to bring, counts as a failed request. */
export function validateResponse<A>(name: string, json: unknown): A {
  const response = withoutGaps(json);
  const shape: Shape = Object.hasOwn(shapes, name) ? shapes[name as keyof typeof shapes] : {};
  const { fitting, misfits } = isPlainObject(response)
    ? fit(response, response['success'] ? shape : {})
    : { fitting: response, misfits: ['not an object'] };
  if (!misfits.length) return fitting as A;
  // The fields' names only: their values may be the customer's.
  console.error(`Invalid response of "${name}": ${misfits.join(', ')}`);
  throw new RequestError(200, name);
}
