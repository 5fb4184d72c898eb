import type { CustomerPricelistEntry } from '../src/core/records/catalog';
import type { SignedCall } from './call';
import { menus } from './data/menus';
import { own } from './server/own';

/** Whoever is signed in buys at trade prices where a store has such a list. */
export function priceList({ body }: SignedCall<{ store_id: string }>) {
  const dishes = own(menus, body.store_id)?.sections.flatMap(section => section.dishes) ?? [];
  const products: CustomerPricelistEntry[] = dishes
    .filter(dish => Number(dish.price))
    .map(dish => ({ product_id: dish.id, price: (Number(dish.price) * 0.9).toFixed(2) }));
  return { success: true, products };
}
