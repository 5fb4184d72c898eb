import type { CustomerPricelistEntry } from '../src/core/records/catalog';
import type { SignedInCall } from './call';
import { companyOf } from './companies';
import { menus } from './data/menus';
import { lookUp } from './server/look-up';

/** Fraction of the regular price that a company pays, by `migration_customer_id`. */
const priceFractions: Record<string, number> = { SWEETS: 0.8, TAVERN: 0.7 };

/**
 * Returns the customer's own prices: the prices of the selected company, or 10 % less than the regular prices if no
 * company is selected.
 */
export function priceList({
  body,
  customer,
}: SignedInCall<{ store_id: string; migration_customer_id?: string | null }>) {
  const priceFraction =
    priceFractions[companyOf(customer, body.migration_customer_id)?.migration_customer_id ?? ''] ?? 0.9;
  const dishes = lookUp(menus, body.store_id)?.sections.flatMap(section => section.dishes) ?? [];
  const products: CustomerPricelistEntry[] = dishes
    .filter(dish => Number(dish.price))
    .map(dish => ({ product_id: dish.id, price: (Number(dish.price) * priceFraction).toFixed(2) }));
  return { success: true, products };
}
