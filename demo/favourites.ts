import type { SignedCall } from './call';
import { companyOf } from './companies';

/** Favourite product of a customer or, with `migration_customer_id`, of one of the customer's companies. */
export interface Favourite {
  store_id: string;
  product_id: string;
  customer_id: string;
  migration_customer_id?: string;
}

interface Scope {
  store_id: string;
  migration_customer_id?: string | null;
}

/** Returns the owner of the requested favourites. Ignores a company that doesn't belong to the customer. */
function owner({ body, customer }: SignedCall<Scope>): Omit<Favourite, 'product_id'> {
  const company = companyOf(customer, body.migration_customer_id);
  return {
    store_id: body.store_id,
    customer_id: customer.customer_id,
    ...(company?.migration_customer_id && { migration_customer_id: company.migration_customer_id }),
  };
}

const ownedBy = (whose: Omit<Favourite, 'product_id'>) => (favourite: Favourite) =>
  favourite.store_id === whose.store_id &&
  favourite.customer_id === whose.customer_id &&
  favourite.migration_customer_id === whose.migration_customer_id;

export const favouriteProducts = (call: SignedCall<Scope>) => ({
  success: true,
  products: call.state.favourites.filter(ownedBy(owner(call))),
});

export function changeFavourite(call: SignedCall<Scope & { product_id: string; type: 'create' | 'delete' }>) {
  const { body, state } = call;
  const whose = owner(call);
  const mine = ownedBy(whose);
  state.favourites = state.favourites.filter(old => !(mine(old) && old.product_id === body.product_id));
  if (body.type === 'create') state.favourites.push({ ...whose, product_id: body.product_id });
  return { success: true };
}
