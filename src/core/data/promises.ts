import { isEqual, isPlainObject } from 'es-toolkit';
import type { GroupApp, InfoMessage, PointsProgramme } from '../records/group';
import type { LoyaltyCampaigns } from '../records/loyalty';
import type { Store } from '../records/store';
import { RequestError } from './request';
import {
  type Check,
  type Shape,
  amount,
  fitting,
  list,
  listOf,
  misfits,
  optional,
  record,
  shaped,
  text,
  withoutGaps,
} from './shapes';

const maybeList = optional(list);

/** Whatever answer brings the customer's record. */
export const isCustomer = shaped({ customer_id: Boolean, addresses: maybeList, cards: maybeList });

const areas = { deliveryAreas: maybeList };
/** Stores may be left out where no area reaches the address. Who names neither has not said that nobody delivers. */
const validStores: Shape[string] = (stores, { deliveryAreas }) =>
  list(stores) || (stores == null && isEqual(deliveryAreas, []));
const product = shaped({ options: optional(listOf(shaped({ choices: maybeList }))) });
const category = shaped({ products: maybeList, promotions: maybeList, subCategories: maybeList });
const price = {
  grand_total: amount,
  cart: maybeList,
  coupons: maybeList,
  customerPromotions: maybeList,
  checkboxPromotions: maybeList,
  orderCouponRules: maybeList,
  recommended_products: maybeList,
};
/** One for each area, whatever holds them. */
const collection: Check = value => !!value && typeof value === 'object' && Object.values(value).every(list);
const offers = { coupon_rules: list, rewards: maybeList };

/**
 * What the good answer of an operation, or a file, has to bring. What was done once the server has said yes promises
 * nothing: nobody may hear that an order has failed for want of its number.
 */
const promises = {
  catalog: { catalog: listOf(category), hyper_categories: maybeList },
  product: { productDetails: product },
  'get-customer-data': { user: isCustomer, loyaltyapp: optional(shaped({ products: maybeList })) },
  getUserOrders: { data: list },
  getUserOrderDetails: { data: shaped({ products: maybeList }) },
  getReviews: { data: list },
  'quenvo-customer-upload-profile-image': { data: record('signedUrl') },
  'quenvo-check-autocomplete-address': areas,
  'quenvo-get-address-from-coordinates': areas,
  'quenvo-check-formatted-address': { ...areas, validStores },
  'quenvo-check-marker': { deliveryAreas: list },
  'quenvo-fetch-fixed-addresses': { fixedDeliveryAddresses: list },
  'quenvo-get-fixed-address-data': { fixed_address: record() },
  'quenvo-fetch-dinein-tables': { tables: list },
  'quenvo-fetch-dinein-table-data': { token: text },
  online: { schedule_comments: optional(text) },
  'quenvo-get-preorder-days': { preorder_delivery_days: list, preorder_pickup_days: list },
  'quenvo-search-items': { products: maybeList },
  'quenvo-fetch-product-updated-data': { product: optional(product) },
  'quenvo-fetch-option-bundle-choice-products': { bundle_option: shaped({ choices: maybeList }) },
  'quenvo-fetch-customer-prices': { products: list },
  'quenvo-fetch-customer-favorite-products': { products: list },
  'quenvo-fetch-previous-orders-products': { orders: list },
  'quenvo-fetch-previous-order-products': { products: list },
  calculateFinalPrice: price,
  calculateFinalPriceForCustomer: price,
  fetchcustomerpoints: { data: shaped({ pointsSystem: optional(record()), records: maybeList }) },
  'quenvo-loyaltyapp-fetch-customer-products': { loyalty_products: list },
  'quenvo-fetch-loyaltyapp-ranking': { ranking: maybeList },
  get_customer_coupons: { coupons: list },
  'quenvo-fetch-customer-coupon-rules': offers,
  'quenvo-fetch-coupon-rules': offers,
  'quenvo-fetch-contests': { contests: list, latestContestWinners: maybeList },
  'quenvo-fetch-customer-draws': { customerDraws: maybeList, customer_lottery_numbers: maybeList },
  'quenvo-affiliate-fetch-receivers-coupons': { receiversCoupons: list },
  'quenvo-fetch-reservation-tables': { tables: collection, categories: list, reservationDays: list },
  /** The same operation, asked about a service. */
  staff: { tables: list },
  'quenvo-fetch-reservations': { reservations: list },
} satisfies Record<string, Shape>;

const listOrText: Check = value => list(value) || text(value);
const notices = listOf(shaped<InfoMessage>({ page: maybeList, view_type: optional(listOrText) }));

/** The group's file, in which one odd part counts as left out: no shop closes for it. */
export const usableGroup = (group: GroupApp) =>
  fitting(group, {
    languages: listOf(record('code')),
    quenvo_info_messages: notices,
    logosImages: list,
    homeImages: list,
    homeUpperSliderImages: list,
    points: shaped<PointsProgramme>({ rules: maybeList, rewards: maybeList, loyaltyCardLevels: maybeList }),
    loyalty_products: shaped<LoyaltyCampaigns>({ rules: maybeList, coupon_rules: maybeList }),
  });

/** The same for a store. */
export const usableStore = (store: Store) =>
  fitting(store, {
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

/** An answer that is no record, or lacks what it promises, is none: the request has failed. */
export function keepPromise<A>(name: string, answer: unknown): A {
  const given = withoutGaps(answer);
  const shape: Shape = Object.hasOwn(promises, name) ? promises[name as keyof typeof promises] : {};
  const odd = !isPlainObject(given) ? ['kind'] : given['success'] ? misfits(given, shape) : [];
  if (!odd.length) return given as A;
  // The fields' names only: their values may be the customer's.
  console.error(`The answer to "${name}" counts as none for its ${odd.join(', ')}`);
  throw new RequestError(200, name);
}
