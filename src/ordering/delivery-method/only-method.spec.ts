import type { Store } from '../../core/records/store';
import { isLost } from './only-method';

const delivery = { disableOrderPickup: true } as Store;
const takeaway = { disableOrderDelivery: true } as Store;
const dineIn = { disableOrderDelivery: true, disableOrderPickup: true, dinein: true } as Store;

const chosen = {
  delivery: { orderPickup: false, dineIn: false },
  'take-away': { orderPickup: true, dineIn: false },
  'dine-in': { orderPickup: false, dineIn: true },
  nothing: { orderPickup: null, dineIn: null },
};

it.each([
  ['take-away', [delivery, delivery], true],
  ['dine-in', [delivery], true],
  ['delivery', [takeaway], true],
  ['take-away', [takeaway], false],
  ['dine-in', [dineIn], false],
  ['dine-in', [delivery, takeaway], false],
  ['nothing', [takeaway], false],
] as const)('with %s chosen and the stores %j it is lost: %s', (method, stores, lost) => {
  expect(isLost(chosen[method], [...stores])).toBe(lost);
});
