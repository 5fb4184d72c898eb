import type { SignedInCall } from './call';
import { companyOf } from './companies';

/** Favourite product of a customer or, with `migration_customer_id`, of one of the customer's companies. */
export interface Favourite {
  store_id: string;
  product_id: string;
  customer_id: string;
  migration_customer_id?: string;
}

interface FavouritesRequest {
  store_id: string;
  migration_customer_id?: string | null;
}

/** Returns the owner of the requested favourites. Ignores a company that doesn't belong to the customer. */
function ownerOf({ body, customer }: SignedInCall<FavouritesRequest>): Omit<Favourite, 'product_id'> {
  const company = companyOf(customer, body.migration_customer_id);
  return {
    store_id: body.store_id,
    customer_id: customer.customer_id,
    ...(company?.migration_customer_id && { migration_customer_id: company.migration_customer_id }),
  };
}

const ownedBy = (owner: Omit<Favourite, 'product_id'>) => (favourite: Favourite) =>
  favourite.store_id === owner.store_id &&
  favourite.customer_id === owner.customer_id &&
  favourite.migration_customer_id === owner.migration_customer_id;

export const favouriteProducts = (apiCall: SignedInCall<FavouritesRequest>) => ({
  success: true,
  products: apiCall.state.favourites.filter(ownedBy(ownerOf(apiCall))),
});

export function changeFavourite(
  apiCall: SignedInCall<FavouritesRequest & { product_id: string; type: 'create' | 'delete' }>,
) {
  const { body, state } = apiCall;
  const owner = ownerOf(apiCall);
  const isOwn = ownedBy(owner);
  state.favourites = state.favourites.filter(
    favourite => !(isOwn(favourite) && favourite.product_id === body.product_id),
  );
  if (body.type === 'create') state.favourites.push({ ...owner, product_id: body.product_id });
  return { success: true };
}
