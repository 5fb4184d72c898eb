import { signedIn, type Handler } from './call';
import { customerData, updateCustomer } from './customers';
import { changeFavourite, favouriteProducts } from './favourites';
import { previousOrders } from './orders';
import { finalPrice } from './prices';
import { askForCode, renewToken, signIn } from './sign-in';
import { storeOnline } from './store-online';

/** Each operation of the API under its name; `signedIn` keeps it for customers. */
export const operations: Record<string, Handler> = {
  'get-customer-data': signedIn(customerData),
  updateCustomerData: signedIn(updateCustomer),
  'quenvo-fetch-customer-favorite-products': signedIn(favouriteProducts),
  'quenvo-handle-favorite-product': signedIn(changeFavourite),
  'quenvo-fetch-previous-orders-products': signedIn(previousOrders),
  'store-online': storeOnline,
  calculateFinalPrice: finalPrice,
  calculateFinalPriceForCustomer: signedIn(finalPrice),
};

/** Each message of the anonymous channel by its `type`; the handler gives the event that answers it. */
export const anonymousMessages: Record<string, Handler> = {
  create_one_time_password: askForCode,
  login: signIn,
};

/** The same for the channel of a signed-in customer. */
export const customerMessages: Record<string, Handler> = {
  renew_token: renewToken,
};
