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

describe('userLoyaltyProducts', () => {
  const stamp = (timestamp: number, status = 'active'): LoyaltyProduct => ({ timestamp, status });
  const initial = loyaltySystemReducer(undefined, new SetUserLoyaltyProducts([stamp(2), stamp(1)]));

  it.each([
    ['adds the missing stamps of a fetched list', new SetUserLoyaltyProducts([stamp(1, 'used'), stamp(3)]), [2, 1, 3]],
    ['inserts a new stamp by time, newest first', new AddUpdateUserLoyaltyProductsFromSocket(stamp(3)), [3, 2, 1]],
    ['removes a stamp', new RemoveUserLoyaltyProductFromSocket({ timestamp: 2 }), [1]],
  ])('%s', (_, action, times) => {
    expect(loyaltySystemReducer(initial, action).userLoyaltyProducts).toEqual(times.map(time => stamp(time)));
  });
});

describe('userRanking', () => {
  const initial = loyaltySystemReducer(undefined, new SetUserRanking({ rank: 4, total_products: 10 }));

  it.each([
    ['updates the rank', initial, new UpdateUserRankFromSocket(3), { rank: 3, total_products: 10 }],
    ['ignores rank 0', initial, new UpdateUserRankFromSocket(0), { rank: 4, total_products: 10 }],
    [
      'updates the number of products',
      initial,
      new UpdateUserTotalProductsFromSocket({ total_products: 11 }),
      { rank: 4, total_products: 11 },
    ],
    ['keeps the ranking null if the event contains only the rank', undefined, new UpdateUserRankFromSocket(3), null],
  ])('%s', (_, state, action, expected) => {
    expect(loyaltySystemReducer(state, action).userRanking).toEqual(expected);
  });
});
