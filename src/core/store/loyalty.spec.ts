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

describe('the list of stamps', () => {
  const stamp = (timestamp: number | string, status = 'active'): LoyaltyProduct => ({ timestamp, status });
  const initial = loyaltySystemReducer(undefined, new SetUserLoyaltyProducts([stamp(2), stamp(1)]));

  it.each([
    ['missing stamps of a fetched list', new SetUserLoyaltyProducts([stamp(1, 'used'), stamp(3)]), [2, 1, 3]],
    ['a new stamp, sorted by time', new AddUpdateUserLoyaltyProductsFromSocket(stamp(3)), [3, 2, 1]],
    ['a removed stamp', new RemoveUserLoyaltyProductFromSocket({ timestamp: 2 }), [1]],
    ['a removed stamp with its time as text', new RemoveUserLoyaltyProductFromSocket({ timestamp: '2' }), [1]],
    ['a known stamp with its time as text', new AddUpdateUserLoyaltyProductsFromSocket(stamp('1')), [2, '1']],
    ['a fetched list with times as text', new SetUserLoyaltyProducts([stamp('2'), stamp('3')]), [2, 1, '3']],
  ])('adds or removes single stamps, and keeps all others: %s', (_, action, times) => {
    expect(loyaltySystemReducer(initial, action).userLoyaltyProducts).toEqual(times.map(time => stamp(time)));
  });
});

describe('the customer’s ranking', () => {
  const initial = loyaltySystemReducer(undefined, new SetUserRanking({ rank: 4, total_products: 10 }));

  it.each([
    ['a new rank', new UpdateUserRankFromSocket(3), { rank: 3, total_products: 10 }],
    ['rank 0, which is ignored', new UpdateUserRankFromSocket(0), { rank: 4, total_products: 10 }],
    [
      'a new number of products',
      new UpdateUserTotalProductsFromSocket({ total_products: 11 }),
      { rank: 4, total_products: 11 },
    ],
  ])('is updated with the positive numbers that events contain: %s', (_, action, expected) => {
    expect(loyaltySystemReducer(initial, action).userRanking).toEqual(expected);
  });

  it('ignores events until it has loaded', () => {
    expect(loyaltySystemReducer(undefined, new UpdateUserRankFromSocket(3)).userRanking).toBeNull();
  });
});
