import { addressAtCoordinates, areasAtMarker, fixedPoint, fixedPoints, servingStores, typedAddress } from './addresses';
import { bundleProducts } from './bundles';
import { signedIn, type Call, type Handler } from './call';
import { chargeCard, chargeWithConsent, checkBillingAddress, consentPage } from './card-payments';
import { customerDraws, groupContests } from './contests';
import { checkCouponCode, customerCoupons, customerOffers, redeemCouponCode, offers, useCouponRule } from './coupons';
import { createOrder } from './create-order';
import { requestDeletion, customerData, restoreAccount, updateCustomer } from './customers';
import { changeFavourite, favouriteProducts } from './favourites';
import { finalPrice } from './final-price';
import {
  checkFriendsCode,
  checkTypedCode,
  friendsCoupons,
  inviteByEmail,
  makeSendersCoupon,
  redeemFriendsCode,
} from './friends';
import { migratePoints } from './old-members';
import { changeOrderPaymentMethod, getUserOrderDetails, getUserOrders } from './orders';
import { customerPoints, usePoints } from './points';
import { preorderDays } from './preorders';
import { priceList } from './price-list';
import { pictureUploadUrl } from './profile-pictures';
import { previousOrderProducts, previousOrders } from './reorder';
import { customerReservations, handleReservation, reservationTables } from './reservations';
import { reviews, sendReview } from './reviews';
import { searchItems } from './search';
import { sendCode, renewToken, signIn } from './sign-in';
import { staffFor } from './staff';
import { hallOfFame, loyaltyHours, redeemStamps } from './stamps';
import { staticPages } from './static-pages';
import { freshProduct } from './stock';
import { storeOnline } from './store-online';
import { dineInTables, expandShortUrl, tableSignIn } from './tables';

/** API operations by name. `signedIn` restricts an operation to signed-in customers. */
export const operations: Record<string, Handler> = {
  'get-customer-data': signedIn(customerData),
  updateCustomerData: signedIn(updateCustomer),
  'quenvo-customer-upload-profile-image': signedIn(pictureUploadUrl),
  'quenvo-trigger-delete-customer': signedIn(requestDeletion),
  'quenvo-trigger-restore-customer': restoreAccount,
  fetchcustomerpoints: signedIn(customerPoints),
  usepoints: signedIn(usePoints),
  'quenvo-use-coupon-rule': signedIn(useCouponRule),
  'quenvo-fetch-coupon-rules': offers,
  'quenvo-fetch-customer-coupon-rules': signedIn(customerOffers),
  get_customer_coupons: signedIn(customerCoupons),
  qv_check_coupon_rule_id: checkCouponCode,
  'qv-check-coupon-code': checkTypedCode,
  'qv-check-affiliate-coupon-code': checkFriendsCode,
  'quenvo-affiliate-fetch-receivers-coupons': signedIn(friendsCoupons),
  'quenvo-affiliate-sender-create-coupon': signedIn(makeSendersCoupon),
  'quenvo-affiliate-email-sharing': signedIn(inviteByEmail),
  'quenvo-fetch-contests': groupContests,
  'quenvo-fetch-customer-draws': signedIn(customerDraws),
  'quenvo-fetch-customer-favorite-products': signedIn(favouriteProducts),
  'quenvo-handle-favorite-product': signedIn(changeFavourite),
  'quenvo-fetch-product-updated-data': freshProduct,
  'quenvo-fetch-option-bundle-choice-products': bundleProducts,
  'quenvo-search-items': searchItems,
  'quenvo-fetch-previous-orders-products': signedIn(previousOrders),
  'quenvo-fetch-previous-order-products': signedIn(previousOrderProducts),
  'quenvo-fetch-customer-prices': signedIn(priceList),
  createorder: signedIn(createOrder),
  getUserOrders: signedIn(getUserOrders),
  getUserOrderDetails: signedIn(getUserOrderDetails),
  changeOrderPaymentMethod: signedIn(changeOrderPaymentMethod),
  createCardRecurringTransaction: signedIn(chargeCard),
  'piraeus-checkout-recurring-3ds': signedIn(chargeWithConsent),
  'quenvo-get-piraeus-html-3ds': signedIn(consentPage),
  'verify-bank-format-billing-address': signedIn(checkBillingAddress),
  'quenvo-fetch-reservation-tables': (call: Call<never>) =>
    'product_id' in call.body ? staffFor(call) : reservationTables(call),
  'quenvo-fetch-reservations': signedIn(customerReservations),
  'quenvo-handle-reservation': signedIn(handleReservation),
  getReviews: signedIn(reviews),
  sendReview: signedIn(sendReview),
  'store-online': storeOnline,
  'quenvo-get-preorder-days': preorderDays,
  'quenvo-fetch-dinein-tables': dineInTables,
  'quenvo-fetch-dinein-table-data': tableSignIn,
  'quenvo-check-short-url': expandShortUrl,
  'quenvo-get-static-pages': staticPages,
  'quenvo-loyaltyapp-check-store-schedule': loyaltyHours,
  'quenvo-loyaltyapp-create-coupon': signedIn(redeemStamps),
  'quenvo-manually-migrate-points': signedIn(migratePoints),
  'quenvo-fetch-loyaltyapp-ranking': signedIn(hallOfFame),
  'quenvo-check-autocomplete-address': typedAddress,
  'quenvo-get-address-from-coordinates': addressAtCoordinates,
  'quenvo-check-formatted-address': servingStores,
  'quenvo-check-marker': areasAtMarker,
  'quenvo-fetch-fixed-addresses': fixedPoints,
  'quenvo-get-fixed-address-data': fixedPoint,
  calculateFinalPrice: finalPrice,
  calculateFinalPriceForCustomer: signedIn(finalPrice),
};

/** Messages of the anonymous channel by `type`. The handler returns the event to send back. */
export const anonymousMessages: Record<string, Handler> = {
  create_one_time_password: sendCode,
  login: signIn,
};

/** Messages of a signed-in customer's channel by `type`. */
export const customerMessages: Record<string, Handler> = {
  renew_token: renewToken,
  check_coupon_rule_id: signedIn(redeemCouponCode),
  qv_users_affiliate_coupon_code: signedIn(redeemFriendsCode),
};
