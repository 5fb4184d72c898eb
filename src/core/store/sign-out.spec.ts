import { Action, combineReducers } from '@ngrx/store';
import { ClearUser } from './auth';
import { SetCustomerActiveCoupons, SetCustomerPromotions } from './cart';
import { SetCustomerPricelist, SetFavoriteProducts, SetPreviousOrders } from './catalog';
import { SetNewCardBillingInfo, SetSelectedInvoice } from './checkout';
import { SetCarTakeawayComments, SetCarTakeawayPlateNumber } from './delivery';
import {
  SetActiveContestCustomerDraws,
  SetActiveDrawsNumber,
  SetAffiliateReceiversArray,
  SetCustomerAllCoupons,
  SetTriggerCouponRuleIdCheck,
  SetUserLoyaltyProducts,
  SetUserLoyaltyProductsHistory,
  SetUserPoints,
  SetUserRanking,
} from './loyalty';
import {
  CheckPendingOrdersFromFetch,
  SetCurrentPendingPaymentPiraeusOrder,
  SetOrdersArray,
  SetReservations,
  SetReviews,
} from './orders';
import { reducers } from './root';

it('leaves nothing of one customer for the next', () => {
  const order = { order_id: '1', store_id: 'harbour', timestamp: 1000, status: 'pending' as const };
  const coupon = { timestamp: 1000 };
  const traces: Action[] = [
    new SetOrdersArray([order]),
    new CheckPendingOrdersFromFetch([order]),
    new SetCurrentPendingPaymentPiraeusOrder({ ...order, last_payment_timestamp: 1000 }),
    new SetReservations([{ res_id: '1', store_id: 'harbour' }]),
    new SetReviews([{ timestamp: 1000, questions: [] }]),
    new SetCustomerAllCoupons([coupon]),
    new SetCustomerActiveCoupons([coupon]),
    new SetAffiliateReceiversArray([coupon]),
    new SetTriggerCouponRuleIdCheck({ timestamp: 1000, coupon_code: 'PIE', type: 'coupon_rule_id' }),
    new SetCustomerPromotions([{ description: 'Free pie' }]),
    new SetUserPoints({ pointsSystem: { active: 45 } }),
    new SetUserLoyaltyProducts([{ timestamp: 1000 }]),
    new SetUserLoyaltyProductsHistory([{ timestamp: 1000 }]),
    new SetUserRanking({ rank: 4, total_products: 10 }),
    new SetActiveContestCustomerDraws([{ status: 'active', draws: 1, timestamp: 1000 }]),
    new SetActiveDrawsNumber(2),
    new SetSelectedInvoice({ vatNumber: '123456789' }),
    new SetNewCardBillingInfo({ CardHolderName: 'Anna' }),
    new SetCarTakeawayPlateNumber('ΙΒΧ 1234'),
    new SetCarTakeawayComments('The red one'),
    new SetPreviousOrders([]),
    new SetFavoriteProducts([]),
    new SetCustomerPricelist([]),
  ];
  const reduce = combineReducers(reducers);
  const fresh = reduce(undefined, { type: 'start' });
  const used = traces.reduce((state, trace) => {
    const next = reduce(state, trace);
    expect(next, trace.type).not.toEqual(state);
    return next;
  }, fresh);

  expect(reduce(used, new ClearUser())).toEqual(fresh);
});
