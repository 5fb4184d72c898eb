import type { CouponRule, Reward } from '../../core/records/loyalty';
import type { Store } from '../../core/records/store';
import { toPresence } from './presence';
import { relevantDates, storeGivesReward, storeGivesRule } from './promo-rules';

const store: Store = { store_id: 'harbour' };
const withKiosk: Store = { ...store, vl_kiosk_app_active: true };

it.each<[string, Reward, Store, boolean]>([
  ['that is for all', { store_id: 'all' }, store, true],
  ['of its own, with a product', { store_id: 'harbour', product_id: 'pie' }, store, true],
  ['of its own, with products', { store_id: 'harbour', products: ['pie'] }, store, true],
  ['of its own, without any', { store_id: 'harbour', products: [] }, store, false],
  ['of another', { store_id: 'station', product_id: 'pie' }, store, false],
  ['for kiosks, having none', { only_kiosk: true }, store, false],
  ['for kiosks', { only_kiosk: true }, withKiosk, true],
])('a store and a reward %s', (_, reward, givenStore, expected) => {
  expect(storeGivesReward(reward, givenStore, null)).toBe(expected);
});

it('a group may leave the kiosks of its stores alone', () => {
  const group = { group: 'harbour', design_settings: { vl_kiosk_app_disable_quenvo: true } };
  expect(storeGivesReward({ only_kiosk: true }, withKiosk, group)).toBe(false);
});

it.each<[Partial<CouponRule>, Store, boolean]>([
  [{ store_id: 'all' }, store, true],
  [{ store_id: 'harbour' }, store, true],
  [{}, store, false],
  [{ store_id: 'all', only_kiosk: true }, store, false],
  [{ store_id: 'all', only_kiosk: true }, withKiosk, true],
])('a store gives %o: %#', (rule, givenStore, expected) => {
  expect(storeGivesRule(rule, givenStore)).toBe(expected);
});

it('says of an offer only the dates that matter', () => {
  const day = (month: number, year = 2026) => new Date(year, month).getTime();
  const [january, march, may] = [0, 2, 4].map(month => day(month));
  expect(relevantDates({ activeFrom: january, activeTo: may }, march)).toEqual({ activeTo: may });
  expect(relevantDates({ activeFrom: may, activeTo: day(6, 2027) }, march)).toEqual({ activeFrom: may });
  expect(relevantDates({ activeFrom: january }, march)).toEqual({ activeFrom: january });
});

it.each([
  [{ distance: 0 }, 'success', undefined],
  [{ distance: 100.4 }, 'success', undefined],
  [{ distance: 100.6 }, 'you-are-out-of-store', 101],
  [{ distance: NaN }, 'something-went-wrong-try-again', undefined],
  [{ error: 'gps_general_error' }, 'no-coordinates', undefined],
  [{ error: 'switched-off' }, 'switched-off', undefined],
])('whoever is %o away: %s', (measurement, message, distance) => {
  const presence = toPresence(measurement);
  expect([presence.message.split('.').at(-1), presence.distance]).toEqual([message, distance]);
});
