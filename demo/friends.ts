import type { AffiliateEmailRequest, CouponCodeRequest, SendersCouponRequest } from '../src/core/data/requests';
import type { Coupon } from '../src/core/records/loyalty';
import type { ApiCall, SignedInCall } from './call';
import { checkCouponCode, addCoupon, alreadyUsedError } from './coupons';
import type { DemoState } from './state';
import { findStore } from './store-online';

/** Record that a friend has used a customer's invitation code. */
export interface Invitation {
  /** Mobile number of the customer who sent the invitation code. */
  sender: string;
  /** Mobile number of the friend. */
  friend: string;
  /** Identifies the friend's coupon. */
  timestamp: Coupon['timestamp'];
  /** True if the sender has already received a coupon in return. */
  isRewarded?: boolean;
}

const invitationCoupon: Partial<Coupon> = {
  description: '15% off, from a friend',
  discountType: 'percent',
  discount: 15,
};
const thankYouCoupon: Partial<Coupon> = { description: '5€ off for a friend', discountType: 'fixed', discount: 5 };

const ownerOf = ({ customers }: DemoState, code: string | undefined) =>
  [...customers.values()].find(customer => code && customer.affiliate_coupon_code === code);

export function checkFriendsCode({ body, state }: ApiCall<CouponCodeRequest>) {
  const owner = ownerOf(state, body.affiliate_coupon_code);
  if (!owner) return { success: false, comments: 'This code is not known.' };
  if (owner.mobile === body.mobile) return { success: false, comments: 'This is your own code. Give it to a friend!' };
  const invitation = state.invitations.find(({ sender, friend }) => sender === owner.mobile && friend === body.mobile);
  const coupon = invitation && couponOf(state, invitation);
  if (coupon) return alreadyUsedError(coupon);
  const { affiliate_coupon_code, firstName } = owner;
  return { success: true, owner_of_code: { affiliate_coupon_code }, data: { affiliate_coupon_code, firstName } };
}

/** Checks a typed code, which can be a friend's invitation code or the code of an offer. */
export function checkTypedCode(apiCall: ApiCall<CouponCodeRequest>) {
  const { coupon_code: affiliate_coupon_code } = apiCall.body;
  if (!ownerOf(apiCall.state, affiliate_coupon_code)) return checkCouponCode(apiCall);
  return checkFriendsCode({ ...apiCall, body: { ...apiCall.body, affiliate_coupon_code } });
}

/** Adds a coupon for a friend's invitation code. The customer can use each code once. */
export function redeemFriendsCode(apiCall: SignedInCall<{ affiliate_coupon_code: string }>) {
  const { state, customer, body } = apiCall;
  const sender = ownerOf(state, body.affiliate_coupon_code)?.mobile;
  const friend = customer.mobile;
  const isAlreadyUsed = state.invitations.some(
    invitation => invitation.sender === sender && invitation.friend === friend,
  );
  if (sender && sender !== friend && !isAlreadyUsed) {
    state.invitations.push({ sender, friend, timestamp: addCoupon(apiCall, invitationCoupon).timestamp });
  }
  return { event: 'check_affiliate_coupon_code_response' };
}

const couponOf = ({ coupons }: DemoState, { friend, timestamp }: Invitation) =>
  coupons.get(friend)?.find(coupon => coupon.timestamp === timestamp);

/** Returns the coupons of the friends who have used the customer's invitation code. */
export function friendsCoupons({ body, state, customer }: SignedInCall<{ affiliate_coupon_code: string }>) {
  if (body.affiliate_coupon_code !== customer.affiliate_coupon_code)
    return { success: false, comments: 'This is not your code.' };
  const receiversCoupons = state.invitations
    .filter(({ sender }) => sender === customer.mobile)
    .map(invitation => ({
      ...couponOf(state, invitation),
      validDate: true,
      validCombo: true,
      sender_reward_taken: invitation.isRewarded,
    }));
  return { success: true, receiversCoupons };
}

/** Adds a coupon for the sender of an invitation. Fails until the friend has used the coupon from the invitation. */
export function makeSendersCoupon(apiCall: SignedInCall<SendersCouponRequest>) {
  const { body, state, customer } = apiCall;
  const invitation = state.invitations.find(
    ({ sender, timestamp }) => sender === customer.mobile && timestamp === body.coupon.timestamp,
  );
  const isUsed = invitation && couponOf(state, invitation)?.status === 'used';
  if (!isUsed || invitation.isRewarded || !findStore(body.store_id))
    return { response: { success: false, comment_id: 'general_error' } };
  invitation.isRewarded = true;
  addCoupon(apiCall, { ...thankYouCoupon, store_id: body.store_id });
  return { response: { success: true, comments: 'Your coupon is ready. Thank you for bringing a friend!' } };
}

export function inviteByEmail({ body, state, customer, log }: SignedInCall<AffiliateEmailRequest>) {
  const { email_to: to } = body;
  if (!/^\S+@\S+\.\S+$/.test(to)) return { success: false, comment_id: 'general_error' };
  state.outbox.push({ to, text: `${customer.affiliate_coupon_code}` });
  log(`${to} is invited with the code ${customer.affiliate_coupon_code}`);
  return { success: true };
}
