import type { GroupApp } from '../../core/records/group';
import type { CouponRule, Reward } from '../../core/records/loyalty';
import type { Store } from '../../core/records/store';
import { toPresence } from './presence';
import { relevantDates, storeGivesReward, storeGivesCoupon, storesWhereValid, storesWithReward } from './promo-rules';

const store: Store = { store_id: 'harbour' };
const station: Store = { store_id: 'station' };
const withKiosk: Store = { ...store, vl_kiosk_app_active: true };

it.each<[string, Reward, Store, boolean]>([
  ['for all stores', { store_id: 'all' }, store, true],
  ['for this store', { store_id: 'harbour' }, store, true],
  ['for another store', { store_id: 'station' }, store, false],
  ['for kiosks, if the store has none', { only_kiosk: true }, store, false],
  ['for kiosks, if the store has one', { only_kiosk: true }, withKiosk, true],
])('returns whether a store offers a reward %s', (_, reward, givenStore, expected) => {
  expect(storeGivesReward(reward, givenStore, null)).toBe(expected);
});

it.each<[string, Reward, Store[], Store[]]>([
  ['a product of one store', { store_id: 'harbour', product_id: 'pie' }, [store, station], [store]],
  ['several products of one store', { store_id: 'harbour', products: ['pie'] }, [store, station], [store]],
  ['a discount of one store', { store_id: 'harbour', products: [] }, [store, station], []],
  ['a discount of the only store', { store_id: 'harbour' }, [store], [store]],
  ['a discount of all stores', { store_id: 'all' }, [store, station], [store, station]],
])('lists the stores among which the customer can choose to take %s', (_, reward, stores, expected) => {
  expect(storesWithReward(reward, stores, null)).toEqual(expected);
});

it.each<[string, Partial<GroupApp>, Store[]]>([
  ['an app with a cart', {}, [store]],
  ['a loyalty app', { only_loyalty_app: true }, []],
  ['a booking app', { active_reservation_app: true }, []],
])(
  'finds the store of a discount that can only be taken in the cart, except in apps without such a cart: %s',
  (_, fields, expected) => {
    const group = { group: 'harbour', ...fields };
    expect(storesWhereValid({ store_id: 'harbour' }, [store, station], group)).toEqual(expected);
  },
);

it('offers no kiosk rewards if the group has disabled kiosks', () => {
  const group = { group: 'harbour', design_settings: { vl_kiosk_app_disable_quenvo: true } };
  expect(storeGivesReward({ only_kiosk: true }, withKiosk, group)).toBe(false);
});

it.each<[Partial<CouponRule>, Store, boolean]>([
  [{ store_id: 'all' }, store, true],
  [{ store_id: 'harbour' }, store, true],
  [{}, store, false],
  [{ store_id: 'all', only_kiosk: true }, store, false],
  [{ store_id: 'all', only_kiosk: true }, withKiosk, true],
])('returns whether the coupon rule %o applies to a store', (rule, givenStore, expected) => {
  expect(storeGivesCoupon(rule, givenStore)).toBe(expected);
});

const [january, march, may, nextJuly] = [0, 2, 4, 18].map(month => new Date(2026, month).getTime());

it.each([
  ['only the end if the offer has already begun', { activeFrom: january, activeTo: may }, { activeTo: may }],
  ['only the start if the end is more than a year away', { activeFrom: may, activeTo: nextJuly }, { activeFrom: may }],
  ['the start if the offer has no end', { activeFrom: january }, { activeFrom: january }],
])('returns the dates to show for an offer: %s', (_, offer, expected) => {
  expect(relevantDates(offer, march)).toEqual(expected);
});

it.each([
  [{ distance: 0 }, 'success', undefined],
  [{ distance: 100.4 }, 'success', undefined],
  [{ distance: 100.6 }, 'you-are-out-of-store', 101],
  [{}, 'something-went-wrong-try-again', undefined],
  [{ error: 'gps_general_error' }, 'no-coordinates', undefined],
  [{ error: 'switched-off' }, 'switched-off', undefined],
])('tells from the measured distance %o whether the customer is in the store: %s', (measurement, message, distance) => {
  const presence = toPresence(measurement);
  expect([presence.message.split('.').at(-1), presence.distance]).toEqual([message, distance]);
});
