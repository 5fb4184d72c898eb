import type { GroupApp } from '../../core/records/group';
import type { PointsSystemStoreSettings, Store } from '../../core/records/store';
import { placesWithoutPoints, pointsFactor, orderTypeName, exceptionsOf, factorsOf } from './points-rules';

const group = { group: 'pondic', pointsSystem: true, points: { rules: [{ type: 'order' }] } } as GroupApp;
const store = (settings: PointsSystemStoreSettings, fields: Partial<Store> = {}): Store => ({
  store_id: 'harbour',
  pointsSystemStoreSettings: { active: true, ...settings },
  ...fields,
});
const noPoints = { disablePointsEarn: true };
const withKiosk = { vl_kiosk_app_active: true };

describe('the points of an order', () => {
  const order = {
    group,
    store: store({ delivery: { web: { factor: 1.2 } } }),
    platform: 'web',
    orderType: null,
  } as const;

  it.each([
    ['are multiplied, by delivery unless it is said otherwise', order, 10, 1.2],
    ['are as they are elsewhere', { ...order, platform: 'mobile' } as const, 10, undefined],
    ['are as they are at a table', { ...order, orderType: 'dinein' } as const, 10, undefined],
    ['are as they are where there are none', order, '0', undefined],
    ['are as they are without a rule', { ...order, group: { ...group, points: {} } }, 10, undefined],
    [
      'are as they are where the store has switched that off',
      { ...order, store: store({ active: false }) },
      10,
      undefined,
    ],
  ])('%s', (_, situation, points, factor) => {
    expect(pointsFactor(situation, points)?.factor).toBe(factor);
  });

  it.each([
    [{ web: noPoints, apps: noPoints }, ['all']],
    [{ web: noPoints }, ['web']],
    [{ kiosk: noPoints }, []],
  ])('are not given: %j', (takeaway, platforms) => {
    const rules = placesWithoutPoints({
      ...order,
      orderType: 'takeaway',
      platform: 'mobile',
      store: store({ takeaway }),
    });
    expect(rules.map(({ platform }) => platform)).toEqual(platforms);
  });
});

it.each<[string, Store, string[]]>([
  ['where all agree', store({ delivery: { web: { factor: 1.2 }, apps: { factor: 1.2 } } }), ['delivery all 1.2']],
  [
    'where they differ',
    store({ delivery: { web: { factor: 1.2 }, apps: { factor: 1.5 } } }),
    ['delivery web 1.2', 'delivery mobile 1.5'],
  ],
  [
    'where the till says nothing',
    store({ takeaway: { web: { factor: 1.5 }, apps: { factor: 1.5 } } }, withKiosk),
    ['takeaway web 1.5', 'takeaway mobile 1.5'],
  ],
  [
    'where the till agrees, and where it never counts',
    store(
      {
        delivery: { web: { factor: 2 }, apps: { factor: 2 }, kiosk: { factor: 3 } },
        takeaway: { web: { factor: 1.5 }, apps: { factor: 1.5 }, kiosk: { factor: 1.5 } },
      },
      withKiosk,
    ),
    ['delivery all 2', 'takeaway all 1.5'],
  ],
  [
    'but those that are switched off or nothing',
    store({ dinein: { web: { factor: 2, ...noPoints }, apps: { factor: 0 } }, takeaway: { apps: { factor: 3 } } }),
    ['takeaway mobile 3'],
  ],
])('lists the factors of a store: %s', (_, givenStore, rules) => {
  const listed = factorsOf(givenStore);
  expect(listed.map(({ order_type, platform, factor }) => `${order_type} ${platform} ${factor}`)).toEqual(rules);
});

it('lists where a store gives no points', () => {
  const rules = exceptionsOf(
    store({ delivery: { web: noPoints, apps: noPoints }, dinein: { kiosk: noPoints } }, withKiosk),
  );
  expect(rules.map(({ order_type, platform }) => `${order_type} ${platform}`)).toEqual([
    'dinein kiosk',
    'delivery all',
  ]);
});

it.each([
  ['dinein', 'en', 'Dine In Garden'],
  ['dinein', 'de', 'Dine In Κήπος'],
  ['altdinein', 'en', 'altdinein'],
  ['delivery', 'en', 'delivery'],
] as const)('%s in %s is called %s', (type, language, name) => {
  const givenStore = store({}, { dinein_alternative_name: { en: 'Garden', el: 'Κήπος' } });
  expect(orderTypeName(type, givenStore, language, 'el')).toBe(name);
});
