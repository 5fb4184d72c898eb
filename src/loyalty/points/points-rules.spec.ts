import type { GroupApp } from '../../core/records/group';
import type { PointsSystemStoreSettings, Store } from '../../core/records/store';
import { platformsWithoutPoints, pointsFactor, orderTypeName, disabledRulesOf, factorsOf } from './points-rules';

const group = { group: 'pondic', pointsSystem: true, points: { rules: [{ type: 'order' }] } } as GroupApp;
const store = (settings: PointsSystemStoreSettings, fields: Partial<Store> = {}): Store => ({
  store_id: 'harbour',
  pointsSystemStoreSettings: { active: true, ...settings },
  ...fields,
});
const noPoints = { disablePointsEarn: true };
const withKiosk = { vl_kiosk_app_active: true };

describe('for an order', () => {
  const order = {
    group,
    store: store({ delivery: { web: { factor: 1.2 } } }),
    platform: 'web',
    orderType: null,
  } as const;

  it.each([
    ['no order type yet, which counts as delivery', order, 10, 1.2],
    ['a platform without a factor', { ...order, platform: 'mobile' } as const, 10, undefined],
    ['an order type without a factor', { ...order, orderType: 'dinein' } as const, 10, undefined],
    ['an order that earns no points', order, '0', undefined],
    ['a group without rules', { ...order, group: { ...group, points: {} } }, 10, undefined],
    ['a store that has turned its settings off', { ...order, store: store({ active: false }) }, 10, undefined],
  ])(
    'returns the store’s factor for points, which depends on the platform and order type: %s',
    (_, givenOrder, points, factor) => {
      expect(pointsFactor(givenOrder, points)?.factor).toBe(factor);
    },
  );

  it.each([
    [{ web: noPoints, apps: noPoints }, ['all']],
    [{ web: noPoints }, ['web']],
    [{ kiosk: noPoints }, []],
  ])('lists the platforms on which take-away earns no points with the settings %j: %j', (takeaway, platforms) => {
    const rules = platformsWithoutPoints({
      ...order,
      orderType: 'takeaway',
      platform: 'mobile',
      store: store({ takeaway }),
    });
    expect(rules.map(({ platform }) => platform)).toEqual(platforms);
  });
});

it.each<[string, Store, string[]]>([
  [
    'one rule if the platforms have the same factor',
    store({ delivery: { web: { factor: 1.2 }, apps: { factor: 1.2 } } }),
    ['delivery all 1.2'],
  ],
  [
    'one rule per platform if the factors differ',
    store({ delivery: { web: { factor: 1.2 }, apps: { factor: 1.5 } } }),
    ['delivery web 1.2', 'delivery mobile 1.5'],
  ],
  [
    'one rule per platform if the kiosk has no factor',
    store({ takeaway: { web: { factor: 1.5 }, apps: { factor: 1.5 } } }, withKiosk),
    ['takeaway web 1.5', 'takeaway mobile 1.5'],
  ],
  [
    'one rule if the kiosk has the same factor, which is ignored for delivery',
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
    'no rule for a disabled or zero factor',
    store({ dinein: { web: { factor: 2, ...noPoints }, apps: { factor: 0 } }, takeaway: { apps: { factor: 3 } } }),
    ['takeaway mobile 3'],
  ],
])('lists the factors by which a store multiplies points: %s', (_, givenStore, rules) => {
  const factorRules = factorsOf(givenStore);
  expect(factorRules.map(({ order_type, platform, factor }) => `${order_type} ${platform} ${factor}`)).toEqual(rules);
});

it('lists the order types and platforms for which a store gives no points', () => {
  const onlyAtKiosk = { web: noPoints, apps: noPoints, kiosk: { factor: 2 } };
  const nowhere = { web: noPoints, apps: noPoints, kiosk: noPoints };
  const settings = { delivery: onlyAtKiosk, takeaway: onlyAtKiosk, dinein: { kiosk: noPoints }, altdinein: nowhere };
  const rules = disabledRulesOf(store(settings, withKiosk));
  expect(rules.map(({ order_type, platform }) => `${order_type} ${platform}`)).toEqual([
    'takeaway web',
    'takeaway mobile',
    'dinein kiosk',
    'delivery all',
    'altdinein all',
  ]);
});

it.each([
  ['dinein', 'en', 'Dine In Garden'],
  ['dinein', 'de', 'Dine In Κήπος'],
  ['altdinein', 'en', 'altdinein'],
  ['delivery', 'en', 'delivery'],
] as const)('names the order type %s in the language %s: %s', (type, language, name) => {
  const givenStore = store({}, { dinein_alternative_name: { en: 'Garden', el: 'Κήπος' } });
  expect(orderTypeName(type, givenStore, language, 'el')).toBe(name);
});
