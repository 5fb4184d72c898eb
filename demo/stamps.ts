import { orderBy } from 'es-toolkit';
import type { LoyaltyCouponRequest } from '../src/core/data/requests';
import type { Customer } from '../src/core/records/customer';
import type { HallOfFameEntry, LoyaltyProduct, LoyaltyProductRule } from '../src/core/records/loyalty';
import { stampsOf } from '../src/loyalty/loyalty-app/stamps';
import type { ApiCall, SignedInCall } from './call';
import { addCoupon } from './coupons';
import { groups } from './data/groups';
import type { EventContext } from './orders';
import type { DemoState } from './state';
import { findStore } from './store-online';

const day = 24 * 60 * 60_000;

/** Invented customers, so that the hall of fame is never empty. */
const sampleEntries: Omit<HallOfFameEntry, 'rank'>[] = [
  { customer_id: 'regular-1', firstName: 'Νίκος', lastName: 'Βερνάρδος', products: 61 },
  { customer_id: 'regular-2', firstName: 'Άννα', products: 44 },
  { customer_id: 'regular-3', firstName: 'Πέτρος', lastName: 'Σαραντινός', products: 19 },
  { customer_id: 'regular-4', firstName: 'Δανάη', products: 7 },
  { customer_id: 'regular-5', firstName: 'Ορέστης', lastName: 'Μαυρίδης', products: 2 },
];

/** Returns the customers, sorted by purchases. Includes last names and pictures only if the customer agrees. */
function rankCustomers({ customers, stamps }: DemoState): HallOfFameEntry[] {
  const customerEntries = [...stamps].flatMap(([mobile, { length: products }]) => {
    const customer = customers.get(mobile);
    if (!customer || !products) return [];
    const { customer_id, firstName, lastName, profile_image, loyalty_app_settings: settings = {} } = customer;
    return {
      customer_id,
      firstName,
      products,
      ...(settings.showLastName && { lastName }),
      ...(settings.showImage && profile_image && { profile_image }),
    };
  });
  return orderBy([...sampleEntries, ...customerEntries], ['products'], ['desc']).map((entry, i) => ({
    ...entry,
    rank: i + 1,
  }));
}

const rankingEntryOf = (state: DemoState, { customer_id }: Customer) =>
  rankCustomers(state).find(entry => entry.customer_id === customer_id);

export const hallOfFame = ({ state }: SignedInCall) => ({ success: true, ranking: rankCustomers(state) });

/** Returns the customer's data for the loyalty app: unused stamps, number of purchases and rank. */
export function loyaltyDataOf({ state, customer }: SignedInCall<unknown>) {
  const { products: total_products, rank } = rankingEntryOf(state, customer) ?? {};
  const products = (state.stamps.get(customer.mobile) ?? []).filter(({ status }) => status === 'active');
  return { products, total_products, rank };
}

/** Adds a stamp for a purchase at the till and sends the changes to the customer's app. */
export function addStamp({ state, now, sendEvent }: EventContext, customer: Customer, rule: LoyaltyProductRule) {
  const previousRank = rankingEntryOf(state, customer)?.rank;
  const earlierStamps = state.stamps.get(customer.mobile) ?? [];
  // Stamps are identified by their timestamp, so each customer's timestamps must differ.
  const timestamp = Math.max(now, ...earlierStamps.map(stamp => Number(stamp.timestamp) + 1));
  const stamp: LoyaltyProduct = {
    timestamp,
    purchase_timestamp: timestamp,
    expiration_date: timestamp + 90 * day,
    loyalty_product_rule_id: rule.loyalty_product_rule_id,
    type: rule.product_type,
    status: 'active',
  };
  state.stamps.set(customer.mobile, [stamp, ...earlierStamps]);
  const { rank, products: total_products } = rankingEntryOf(state, customer)!;
  sendEvent(customer, { event: 'loyaltyapp-product-updated', data: stamp });
  sendEvent(customer, { event: 'loyaltyapp-total-products-updated', data: { total_products } });
  if (rank !== previousRank) sendEvent(customer, { event: 'loyaltyapp-ranked-up', data: rank });
}

/** Exchanges a full stamp card for a coupon. */
export function redeemStamps(apiCall: SignedInCall<LoyaltyCouponRequest>) {
  const { body, state, customer, now, sendEvent } = apiCall;
  const { store_id, use_type } = body;
  const { groupApp } = groups[findStore(store_id)?.group ?? ''] ?? {};
  const rule = groupApp?.loyalty_products?.rules?.find(
    rule => rule.loyalty_product_rule_id === body.loyalty_product_rule_id && rule.active,
  );
  const stamps = rule ? stampsOf(rule, state.stamps.get(customer.mobile) ?? []) : [];
  if (use_type === 'online' && groupApp?.only_loyalty_app) return { success: false, comment_id: 'general_error' };
  if (!rule || !stamps.length || stamps.length !== Number(rule.target_quantity))
    return { success: false, comment_id: 'general_error' };

  for (const stamp of stamps) stamp.status = 'used';
  addCoupon(apiCall, {
    use_type,
    store_id,
    type: 'loyalty_product',
    description: rule.title?.el,
    ...(use_type === 'online'
      ? { product_id: 'cappuccino' }
      : { discountType: 'free_product', discount: 1, product: rule.product_type === 'burger' ? 'Burger' : 'Καφές' }),
    activeFrom: now,
    activeTo: now + 30 * day,
    short_coupon_code: `${stamps[0].timestamp}`.slice(-4),
  });
  setImmediate(() => {
    for (const { timestamp } of stamps)
      sendEvent(customer, { event: 'loyaltyapp-product-removed', data: { timestamp } });
  });
  return { success: true };
}

export const checkLoyaltySchedule = ({ body }: ApiCall<{ store_id: string }>) =>
  findStore(body.store_id) ? { success: true } : { success: false, comment_id: 'general_error' };
