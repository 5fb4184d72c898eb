import { isPlainObject, pickBy } from 'es-toolkit';
import type { CartCustomOption, CartCustomOptionChoice } from '../records/cart';
import type { Customer } from '../records/customer';
import type { GroupApp, InfoMessage, PointsProgramme } from '../records/group';
import type { Coupon, LoyaltyCampaigns, PointsRecord } from '../records/loyalty';
import type { Store } from '../records/store';
import { RequestError } from './request';
import {
  type Shape,
  amount,
  validate,
  nullOr,
  list,
  listOf,
  mapOf,
  number,
  omitIfInvalid,
  recordWith,
  recordOf,
  text,
  validIf,
  normalize,
} from './validators';

const listOrOmitted = omitIfInvalid(list);

const customerShape: Shape<Customer> = {
  customer_id: validIf(Boolean),
  addresses: listOrOmitted,
  cards: listOrOmitted,
  invoiceData: listOrOmitted,
};

/**
 * Converts a number that arrives as text. Otherwise, "0" would count as points, and the plus button would append a digit
 * to a quantity.
 */
const numberOrOmitted = omitIfInvalid(number);
/** Accepts coupons, and rules that give coupons. */
const coupons = listOf(recordOf<Coupon>({ points: numberOrOmitted }));
const pointsRecords = listOf(recordOf<PointsRecord>({ points: numberOrOmitted, used_points: numberOrOmitted }));

const deliveryAreasShape = { deliveryAreas: nullOr(list) };
/** Rejects products with invalid options, since customers couldn't choose these options in their order. */
const product = recordOf({ options: nullOr(listOf(recordOf({ choices: nullOr(list) }))) });
const category = recordOf({ products: listOrOmitted, promotions: listOrOmitted, subCategories: listOrOmitted });
const finalPriceShape = {
  grand_total: amount,
  /** An invalid cart makes the response invalid, because `grand_total` is the total of the cart's lines. */
  cart: nullOr(list),
  points: numberOrOmitted,
  points_deducted_from_coupon: numberOrOmitted,
  coupons: omitIfInvalid(coupons),
  customerPromotions: listOrOmitted,
  checkboxPromotions: listOrOmitted,
  orderCouponRules: listOrOmitted,
  recommended_products: listOrOmitted,
};
/** Accepts an object or an array that contains only lists: one list of tables for each area. */
const listsByArea = validIf(value => !!value && typeof value === 'object' && Object.values(value).every(Array.isArray));
const couponRulesShape = { coupon_rules: coupons, rewards: listOrOmitted };

/**
 * Required fields of successful responses and files. The keys are names of operations or files. Operations without an
 * entry have no required fields: for example, an order that was created must not count as failed because its number is
 * missing.
 */
const shapes = {
  catalog: { catalog: listOf(category), hyper_categories: listOrOmitted },
  product: { productDetails: product },
  'get-customer-data': {
    user: recordOf(customerShape),
    loyaltyapp: omitIfInvalid(recordOf({ products: listOrOmitted })),
  },
  getUserOrders: { data: list },
  getUserOrderDetails: { data: recordOf({ products: listOrOmitted }) },
  getReviews: { data: list },
  'quenvo-customer-upload-profile-image': { data: recordWith('signedUrl') },
  'quenvo-check-autocomplete-address': deliveryAreasShape,
  'quenvo-get-address-from-coordinates': deliveryAreasShape,
  /** Without `validStores`, no store delivers to the address. */
  'quenvo-check-formatted-address': { ...deliveryAreasShape, validStores: nullOr(list) },
  'quenvo-check-marker': deliveryAreasShape,
  'quenvo-fetch-fixed-addresses': { fixedDeliveryAddresses: list },
  'quenvo-get-fixed-address-data': { fixed_address: recordWith() },
  'quenvo-fetch-dinein-tables': { tables: list },
  'quenvo-fetch-dinein-table-data': { token: text },
  online: { schedule_comments: omitIfInvalid(text) },
  'quenvo-get-preorder-days': { preorder_delivery_days: nullOr(list), preorder_pickup_days: nullOr(list) },
  'quenvo-search-items': { products: nullOr(list) },
  'quenvo-fetch-product-updated-data': { product: omitIfInvalid(product) },
  'quenvo-fetch-option-bundle-choice-products': { bundle_option: recordOf({ choices: nullOr(list) }) },
  'quenvo-fetch-customer-prices': { products: list },
  'quenvo-fetch-customer-favorite-products': { products: list },
  'quenvo-fetch-previous-orders-products': { orders: list },
  'quenvo-fetch-previous-order-products': { products: list },
  calculateFinalPrice: finalPriceShape,
  calculateFinalPriceForCustomer: finalPriceShape,
  fetchcustomerpoints: {
    data: recordOf({ pointsSystem: omitIfInvalid(mapOf(number)), records: omitIfInvalid(pointsRecords) }),
  },
  'quenvo-loyaltyapp-fetch-customer-products': { loyalty_products: list },
  'quenvo-fetch-loyaltyapp-ranking': { ranking: listOrOmitted },
  get_customer_coupons: { coupons },
  'quenvo-fetch-customer-coupon-rules': couponRulesShape,
  'quenvo-fetch-coupon-rules': couponRulesShape,
  'quenvo-fetch-contests': { contests: nullOr(list), latestContestWinners: listOrOmitted },
  'quenvo-fetch-customer-draws': { customerDraws: listOrOmitted, customer_lottery_numbers: listOrOmitted },
  'quenvo-affiliate-fetch-receivers-coupons': { receiversCoupons: list },
  'quenvo-fetch-reservation-tables': { tables: listsByArea, categories: list, reservationDays: list },
  /** Response of `quenvo-fetch-reservation-tables` to a request for the staff members of a service. */
  staff: { tables: list },
  'quenvo-fetch-reservations': { reservations: list },
} satisfies Record<string, Shape>;

export type ShapeName = keyof typeof shapes;
/**
 * Name of an operation with the response type `A`. If `A` has required fields, only names in `shapes` are allowed, so
 * that no response is used without a check of these fields.
 */
export type OperationName<A> = object extends A ? string : ShapeName;

const listOrText = validIf(value => Array.isArray(value) || typeof value === 'string');
const notices = listOf(recordOf<InfoMessage>({ page: listOrOmitted, view_type: omitIfInvalid(listOrText) }));
const extraChoice = recordOf<CartCustomOptionChoice>({
  qty: numberOrOmitted,
  min: numberOrOmitted,
  max: numberOrOmitted,
});
const extras = listOf(
  recordOf<CartCustomOption>({ position: numberOrOmitted, choices: omitIfInvalid(listOf(extraChoice)) }),
);

/**
 * Returns the record without fields that are null or invalid. Used for the group and the stores, without which the app
 * can't start.
 */
function dropInvalidFields<T extends object>(value: T, shape: Shape<T>): T {
  const { validated, invalidFields } = validate(value, shape);
  return pickBy(validated, (fieldValue, field) => fieldValue !== null && !invalidFields.includes(String(field))) as T;
}

/** Drops invalid fields from the group's file, so that one bad field doesn't stop the whole app. */
export const usableGroup = (group: GroupApp) =>
  dropInvalidFields(group, {
    languages: listOf(recordWith('code')),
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

/** Drops invalid fields from a store, so that one bad field doesn't stop the whole app. */
export const usableStore = (store: Store) =>
  dropInvalidFields(store, {
    deliveryAreas: list,
    couponsExceptionDays: list,
    catalogCustomTags: list,
    catalogVatLevels: list,
    cartCustomOptions: extras,
    paymentGateways: mapOf(recordWith()),
    reviewQuestionsArray: list,
    reservationFormFields: list,
    quenvo_info_messages: notices,
  });

/**
 * Removes invalid lists from the customer's record. Returns `undefined` if `customer_id` is missing, because the app
 * can't do without this field.
 */
export function usableCustomer(record: Customer): Customer | undefined {
  const { validated, invalidFields } = validate(record, customerShape);
  return invalidFields.length ? undefined : validated;
}

/** Returns the parsed response. Throws a `RequestError` if it is not an object or has invalid fields. */
export function validateResponse<A>(name: string, json: unknown): A {
  const response = normalize(json);
  const shape: Shape = Object.hasOwn(shapes, name) ? shapes[name as keyof typeof shapes] : {};
  const { validated, invalidFields } = isPlainObject(response)
    ? validate(response, response['success'] ? shape : {})
    : { validated: response, invalidFields: ['not an object'] };
  if (!invalidFields.length) return validated as A;
  // Logs only the names of the fields, because their values may be personal data.
  console.error(`Invalid response of "${name}": ${invalidFields.join(', ')}`);
  throw new RequestError(200, name);
}
