import {
  addressAtCoordinates,
  areasAtMarker,
  fixedAddress,
  fixedAddresses,
  servingStores,
  typedAddress,
} from './addresses';
import { bundleProducts } from './bundles';
import { requireSignIn, type ApiCall, type Handler } from './call';
import { chargeCard, chargeWithConfirmation, checkBillingAddress, confirmationPageUrl } from './card-payments';
import { customerDraws, groupContests } from './contests';
import {
  checkCouponCode,
  customerCoupons,
  customerOffers,
  redeemCouponCode,
  groupOffers,
  useCouponRule,
} from './coupons';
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
import { customerReviews, sendReview } from './reviews';
import { searchItems } from './search';
import { sendCode, renewToken, signIn } from './sign-in';
import { staffFor } from './staff';
import { hallOfFame, checkLoyaltySchedule, redeemStamps } from './stamps';
import { staticPages } from './static-pages';
import { currentStock } from './stock';
import { storeOnlineInfo } from './store-online';
import { dineInTables, expandShortUrl, signInAtTable } from './tables';

/** Handlers of the API operations by name. */
export const operations: Record<string, Handler> = {
  'get-customer-data': requireSignIn(customerData),
  updateCustomerData: requireSignIn(updateCustomer),
  'quenvo-customer-upload-profile-image': requireSignIn(pictureUploadUrl),
  'quenvo-trigger-delete-customer': requireSignIn(requestDeletion),
  'quenvo-trigger-restore-customer': restoreAccount,
  fetchcustomerpoints: requireSignIn(customerPoints),
  usepoints: requireSignIn(usePoints),
  'quenvo-use-coupon-rule': requireSignIn(useCouponRule),
  'quenvo-fetch-coupon-rules': groupOffers,
  'quenvo-fetch-customer-coupon-rules': requireSignIn(customerOffers),
  get_customer_coupons: requireSignIn(customerCoupons),
  qv_check_coupon_rule_id: checkCouponCode,
  'qv-check-coupon-code': checkTypedCode,
  'qv-check-affiliate-coupon-code': checkFriendsCode,
  'quenvo-affiliate-fetch-receivers-coupons': requireSignIn(friendsCoupons),
  'quenvo-affiliate-sender-create-coupon': requireSignIn(makeSendersCoupon),
  'quenvo-affiliate-email-sharing': requireSignIn(inviteByEmail),
  'quenvo-fetch-contests': groupContests,
  'quenvo-fetch-customer-draws': requireSignIn(customerDraws),
  'quenvo-fetch-customer-favorite-products': requireSignIn(favouriteProducts),
  'quenvo-handle-favorite-product': requireSignIn(changeFavourite),
  'quenvo-fetch-product-updated-data': currentStock,
  'quenvo-fetch-option-bundle-choice-products': bundleProducts,
  'quenvo-search-items': searchItems,
  'quenvo-fetch-previous-orders-products': requireSignIn(previousOrders),
  'quenvo-fetch-previous-order-products': requireSignIn(previousOrderProducts),
  'quenvo-fetch-customer-prices': requireSignIn(priceList),
  createorder: requireSignIn(createOrder),
  getUserOrders: requireSignIn(getUserOrders),
  getUserOrderDetails: requireSignIn(getUserOrderDetails),
  changeOrderPaymentMethod: requireSignIn(changeOrderPaymentMethod),
  createCardRecurringTransaction: requireSignIn(chargeCard),
  'piraeus-checkout-recurring-3ds': requireSignIn(chargeWithConfirmation),
  'quenvo-get-piraeus-html-3ds': requireSignIn(confirmationPageUrl),
  'verify-bank-format-billing-address': requireSignIn(checkBillingAddress),
  'quenvo-fetch-reservation-tables': (apiCall: ApiCall<never>) =>
    'product_id' in apiCall.body ? staffFor(apiCall) : reservationTables(apiCall),
  'quenvo-fetch-reservations': requireSignIn(customerReservations),
  'quenvo-handle-reservation': requireSignIn(handleReservation),
  getReviews: requireSignIn(customerReviews),
  sendReview: requireSignIn(sendReview),
  'store-online': storeOnlineInfo,
  'quenvo-get-preorder-days': preorderDays,
  'quenvo-fetch-dinein-tables': dineInTables,
  'quenvo-fetch-dinein-table-data': signInAtTable,
  'quenvo-check-short-url': expandShortUrl,
  'quenvo-get-static-pages': staticPages,
  'quenvo-loyaltyapp-check-store-schedule': checkLoyaltySchedule,
  'quenvo-loyaltyapp-create-coupon': requireSignIn(redeemStamps),
  'quenvo-manually-migrate-points': requireSignIn(migratePoints),
  'quenvo-fetch-loyaltyapp-ranking': requireSignIn(hallOfFame),
  'quenvo-check-autocomplete-address': typedAddress,
  'quenvo-get-address-from-coordinates': addressAtCoordinates,
  'quenvo-check-formatted-address': servingStores,
  'quenvo-check-marker': areasAtMarker,
  'quenvo-fetch-fixed-addresses': fixedAddresses,
  'quenvo-get-fixed-address-data': fixedAddress,
  calculateFinalPrice: finalPrice,
  calculateFinalPriceForCustomer: requireSignIn(finalPrice),
};

/** Handlers for WebSocket messages from guests, by the message's `type`. They return the event to send back. */
export const anonymousMessageHandlers: Record<string, Handler> = {
  create_one_time_password: sendCode,
  login: signIn,
};

/** Handlers for WebSocket messages from signed-in customers, by the message's `type`. */
export const customerMessageHandlers: Record<string, Handler> = {
  renew_token: renewToken,
  check_coupon_rule_id: requireSignIn(redeemCouponCode),
  qv_users_affiliate_coupon_code: requireSignIn(redeemFriendsCode),
};
