import type { LoyaltyProduct } from '../records/loyalty';
import {
  AddUpdateUserLoyaltyProductsFromSocket,
  RemoveUserLoyaltyProductFromSocket,
  SetUserLoyaltyProducts,
  SetUserRanking,
  UpdateUserRankFromSocket,
  UpdateUserTotalProductsFromSocket,
  loyaltySystemReducer,
} from './loyalty';

describe('stamps', () => {
  const stamp = (timestamp: number, status = 'active'): LoyaltyProduct => ({ timestamp, status });
  const initial = loyaltySystemReducer(undefined, new SetUserLoyaltyProducts([stamp(2), stamp(1)]));

  it.each([
    ['a fetched list adds what is missing', new SetUserLoyaltyProducts([stamp(1, 'used'), stamp(3)]), [2, 1, 3]],
    ['a reported one joins by time', new AddUpdateUserLoyaltyProductsFromSocket(stamp(3)), [3, 2, 1]],
    ['a removed one goes', new RemoveUserLoyaltyProductFromSocket({ timestamp: 2 }), [1]],
  ])('%s', (_, action, times) => {
    expect(loyaltySystemReducer(initial, action).userLoyaltyProducts).toEqual(times.map(time => stamp(time)));
  });
});

describe('the place in the ranking', () => {
  const initial = loyaltySystemReducer(undefined, new SetUserRanking({ rank: 4, total_products: 10 }));

  it.each([
    ['follows a new rank', initial, new UpdateUserRankFromSocket(3), { rank: 3, total_products: 10 }],
    ['has no rank 0', initial, new UpdateUserRankFromSocket(0), { rank: 4, total_products: 10 }],
    [
      'follows the number of products',
      initial,
      new UpdateUserTotalProductsFromSocket({ total_products: 11 }),
      { rank: 4, total_products: 11 },
    ],
    ['is not made up from half a report', undefined, new UpdateUserRankFromSocket(3), null],
  ])('%s', (_, state, action, expected) => {
    expect(loyaltySystemReducer(state, action).userRanking).toEqual(expected);
  });
});
