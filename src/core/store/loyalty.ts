import { unionBy } from 'es-toolkit';
import type { Contest, ContestDraw, LatestContestWinner } from '../records/contest';
import type {
  Coupon,
  CouponCodeCheck,
  HallOfFameEntry,
  LoyaltyCampaigns,
  LoyaltyProduct,
  OrderCouponRule,
  Reward,
  UserPoints,
  UserRanking,
} from '../records/loyalty';
import { ClearUser } from './auth';
import { mergeNewestFirst, nil, slice } from './slice';

const loyalty = slice({
  campaignsArray: nil<LoyaltyCampaigns>(),
  userLoyaltyProducts: nil<LoyaltyProduct[]>(),
  userLoyaltyProductsHistory: nil<LoyaltyProduct[]>(),
  unableToLoadUserLoyaltyProducts: nil<boolean>(),
  couponIsLoading: nil<boolean>(),
  hallOfFame: nil<HallOfFameEntry[]>(),
  userRanking: nil<UserRanking>(),
  activeContestDraws: nil<ContestDraw[]>(),
  activeDrawsNumber: nil<number>(),
  groupContests: nil<Contest[]>(),
  latestContestWinners: nil<LatestContestWinner[]>(),
  customerCoupons: nil<Coupon[]>(),
});
/** Returns the id of a stamp. Events can contain `timestamp` as text although the fetched list contains a number. */
const stampId = ({ timestamp }: Pick<LoyaltyProduct, 'timestamp'>) => `${timestamp}`;
/** Returns `list`, extended by the entries of `added` that it doesn't contain yet. */
const addMissing = (list: LoyaltyProduct[] | null, added: LoyaltyProduct[]) => unionBy(list ?? [], added, stampId);

export const loyaltySystemReducer = loyalty.reducer;
export const SetLoyaltyCampaigns = loyalty.set('[LOYALTY] Set Loyalty Campaigns', 'campaignsArray');
export const SetUserLoyaltyProducts = loyalty.on<LoyaltyProduct[]>(
  '[LOYALTY] Set User Loyalty Products',
  (state, products) => ({ ...state, userLoyaltyProducts: addMissing(state.userLoyaltyProducts, products) }),
);
export const AddUpdateUserLoyaltyProductsFromSocket = loyalty.on<LoyaltyProduct>(
  '[LOYALTY] ADD UPDATE USER LOYALTY PRODUCTS FROM SOCKET',
  (state, product) =>
    state.userLoyaltyProducts
      ? { ...state, userLoyaltyProducts: mergeNewestFirst(state.userLoyaltyProducts, product, 'timestamp') }
      : state,
);
export const RemoveUserLoyaltyProductFromSocket = loyalty.on<Pick<LoyaltyProduct, 'timestamp'>>(
  '[LOYALTY] Remove User Loyalty Product From Socket',
  (state, removed) =>
    state.userLoyaltyProducts
      ? { ...state, userLoyaltyProducts: state.userLoyaltyProducts.filter(old => stampId(old) !== stampId(removed)) }
      : state,
);
export const SetHallOfFame = loyalty.set('[LOYALTY] Set Hall Of Fame', 'hallOfFame');
export const SetUserRanking = loyalty.set('[LOYALTY] Set User Ranking', 'userRanking');
export const UpdateUserTotalProductsFromSocket = loyalty.on<Pick<UserRanking, 'total_products'>>(
  '[LOYALTY] Update User Total Products From Socket',
  (state, { total_products }) =>
    state.userRanking && total_products ? { ...state, userRanking: { ...state.userRanking, total_products } } : state,
);
export const UpdateUserRankFromSocket = loyalty.on<number>('[LOYALTY] Update User Rank From Socket', (state, rank) =>
  state.userRanking && rank ? { ...state, userRanking: { ...state.userRanking, rank } } : state,
);
export const SetActiveContestCustomerDraws = loyalty.set(
  '[LOYALTY] Set Active Contest Customer Draws',
  'activeContestDraws',
);
export const SetActiveDrawsNumber = loyalty.set('[LOYALTY] Set Active Draws Number', 'activeDrawsNumber');
export const SetGroupContests = loyalty.set('[LOYALTY] Set Group Contests', 'groupContests');
export const SetLatestContestWinners = loyalty.set('[LOYALTY] Set Latest Contest Winners', 'latestContestWinners');
loyalty.resetOn(
  ClearUser,
  'userLoyaltyProducts',
  'userLoyaltyProductsHistory',
  'unableToLoadUserLoyaltyProducts',
  'couponIsLoading',
  'userRanking',
  'activeContestDraws',
  'activeDrawsNumber',
  'customerCoupons',
);

const points = slice({ userPoints: nil<UserPoints>(), rewards: nil<Reward[]>(), highestReward: nil<Reward>() });
export const pointsReducer = points.reducer;
export const SetUserPoints = points.set('[POINTS] Set User Points', 'userPoints');
export const SetRewards = points.set('[POINTS] Set Rewards', 'rewards');
export const SetHighestReward = points.set('[POINTS] Set Highest Reward', 'highestReward');
points.resetOn(ClearUser);

const coupons = slice({
  allCoupons: nil<Coupon[]>(),
  triggerCouponCodeCheckObject: nil<CouponCodeCheck>(),
  /** A new value makes the coupon pages load their list again. */
  fetchCouponsAgainTimestamp: nil<string>(),
  /** A new value makes the catalog show the promotional coupons. */
  showCouponsPromoModalTimestamp: nil<string>(),
  /** True once the server has accepted or refused the coupon code of a link. */
  couponIdCheckRequestCompleted: false,
});
export const customerCouponsReducer = coupons.reducer;
export const SetCustomerAllCoupons = coupons.set('[COUPONS] Set  Customer All Coupons', 'allCoupons');
export const SetFetchCouponsAgainTimestamp = coupons.set(
  '[COUPONS] Set  Fetch Coupons Again Timestamp',
  'fetchCouponsAgainTimestamp',
);
export const SetShowPromoCouponsModalTimestamp = coupons.set(
  '[COUPONS] Set  Show Promo Coupons Modal Timestamp',
  'showCouponsPromoModalTimestamp',
);
export const SetQvCouponCheckRequestCompleted = coupons.set(
  '[COUPONS] Set  Qv Coupon Check Request Completed',
  'couponIdCheckRequestCompleted',
);
export const SetTriggerCouponRuleIdCheck = coupons.on<CouponCodeCheck>(
  '[COUPONS] Set  Trigger Coupon Rule Id Check',
  (state, { timestamp, coupon_code, type }) => ({
    ...state,
    triggerCouponCodeCheckObject: { timestamp, coupon_code, type },
  }),
);
coupons.resetOn(ClearUser);

/** Coupons of friends whom the customer has invited. */
const affiliate = slice({
  affiliateReceiversCoupons: nil<Coupon[]>(),
  triggerFetchReceiversCouponsTimestamp: nil<string>(),
});
export const affiliateReducer = affiliate.reducer;
export const SetAffiliateReceiversArray = affiliate.set(
  '[AFFILIATE] Set Affiliate Receivers Array',
  'affiliateReceiversCoupons',
);
export const SetTriggerFetchReceiversCoupons = affiliate.set(
  '[AFFILIATE] Set Trigger Fetch Receivers Coupons',
  'triggerFetchReceiversCouponsTimestamp',
);
affiliate.resetOn(ClearUser);

const couponRules = slice({ orderCouponRules: nil<OrderCouponRule[]>() });
export const orderCouponRulesReducer = couponRules.reducer;
export const SetOrderCouponRules = couponRules.set('[COUPON RULES ORDER] Set Order Coupon Rules', 'orderCouponRules');
couponRules.resetOn(ClearUser);

// The app doesn't dispatch these actions. They are for external code that uses the state.
export const SetUserLoyaltyProductsHistory = loyalty.on<LoyaltyProduct[]>(
  '[LOYALTY] Set User Loyalty Products History',
  (state, page) => ({ ...state, userLoyaltyProductsHistory: addMissing(state.userLoyaltyProductsHistory, page) }),
);
export const ClearUserLoyaltyProductsHistory = loyalty.clear(
  '[LOYALTY] Clear User Loyalty Products History',
  'userLoyaltyProductsHistory',
);
export const SetUnableToLoadUserLoyaltyProducts = loyalty.set(
  '[LOYALTY] Set Unable To Load User Loyalty Products',
  'unableToLoadUserLoyaltyProducts',
);
export const SetIsCouponLoading = loyalty.set('[LOYALTY] Set Is Coupon Loading', 'couponIsLoading');
export const ClearLoyaltyCoupons = loyalty.clear('[LOYALTY] Clear Loyalty Coupons', 'customerCoupons');
export const ClearPoints = points.clear('[POINTS] Clear Points', 'userPoints', 'rewards', 'highestReward');
