import type { Store } from '../../core/records/store';
import type { PointsScope } from '../../loyalty/points/points-rules';
import { type PointsContext, noPointsReason, pointsReasons } from './points-texts';

const words: Record<string, string> = { webpage: 'website,', 'points-earn-are-disabled-for': 'None on' };
const context: PointsContext = {
  orderType: 'delivery',
  platform: 'web',
  orderTypeName: 'Delivery',
  translate: key => words[key.split('.').at(-1)!] ?? key.split('.').at(-1)!,
};

it.each<[PointsScope['platform'], string | undefined]>([
  ['all', 'None on Delivery'],
  ['web', 'None on Delivery from website'],
  ['mobile', undefined],
])(
  'explains why an order on the website earns no points: disabled for the platform "%s", explanation: %s',
  (platform, reason) => expect(noPointsReason([{ order_type: 'delivery', platform }], context)).toBe(reason),
);

it('names the website in the explanation of extra points only if the phone app uses a different factor', () => {
  const factor = { factor: 1.25, order_type: 'delivery', platform: 'web' } as const;
  const at = (apps: number): Store => ({
    store_id: 's',
    overridePromoItemsForPointsSystem: true,
    pointsSystemStoreSettings: { delivery: { apps: { factor: apps } } },
  });
  expect(pointsReasons({ factor }, { ...context, store: at(1.25) })).toEqual(['for-order Delivery used-factor 125%']);
  expect(pointsReasons({ factor, deducted: 3 }, { ...context, store: at(2) })).toEqual([
    'based-on-your-cart-was-removed 3 points-because-of-the-coupon',
    'for-order Delivery from website, used-factor 125%',
  ]);
  expect(pointsReasons({ deducted: 3 }, { ...context, store: { store_id: 's' } })).toEqual([]);
});
