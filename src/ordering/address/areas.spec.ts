import english from '../../../public/assets/i18n/en.json';
import type { DeliveryArea } from '../../core/records/address';
import type { Store } from '../../core/records/store';
import { areaCostText, areaShapes, pickAreaCards } from './areas';

const area = (timestamp: string, terms: Partial<DeliveryArea> = {}): DeliveryArea => ({ timestamp, ...terms });
const stores = (...ids: string[]): Store[] => ids.map(store_id => ({ store_id }));
const areaOf = (store_id: string, timestamp: string, minOrder: DeliveryArea['minOrder'], deliveryCost = '1') =>
  area(timestamp, { store_id, minOrder, deliveryCost });

describe('areaShapes', () => {
  const boundaries = '37.1,23.1,37.2,23.2,37.3,23.1';
  const path = [
    { lat: 37.1, lng: 23.1 },
    { lat: 37.2, lng: 23.2 },
    { lat: 37.3, lng: 23.1 },
  ];
  const defaults = { path, strokeColor: '#0000FF', fillColor: '#FFCC00', fillOpacity: 0.3 };

  it.each<[string, Partial<Store>, object[]]>([
    [
      'active delivery areas of a store',
      { deliveryAreas: [area('1', { active: true, boundaries }), area('2', { boundaries })] },
      [defaults],
    ],
    [
      'the old single boundary of a store without delivery areas',
      { deliveryAreas: [], boundaryCoordinates1: boundaries },
      [defaults],
    ],
    [
      'no old boundary for a store with delivery areas',
      { deliveryAreas: [area('1')], boundaryCoordinates1: boundaries },
      [],
    ],
    [
      'a delivery area with a transparent filling',
      { deliveryAreas: [area('1', { active: true, boundaries, fillOpacity: '0' })] },
      [{ ...defaults, fillOpacity: 0 }],
    ],
    ['the readable corners of a damaged boundary', { boundaryCoordinates1: `${boundaries},x,23.4,37.5` }, [defaults]],
  ])('draws delivery areas on the map: %s', (_, store, shapes) => {
    expect(areaShapes([{ store_id: 'harbour', ...store }])).toEqual(
      shapes.map(shape => expect.objectContaining(shape)),
    );
  });
});

describe('pickAreaCards', () => {
  const areasOfA = [areaOf('a', '1', 10, '2'), areaOf('a', '2', '8', '3'), areaOf('a', '3', 8, '1,50')];
  const otherArea = areaOf('b', '5', 30);

  it.each<[string, DeliveryArea[] | undefined, Store[] | null, string[]]>([
    ['the cheapest area of the only store', areasOfA, stores('a'), ['3']],
    [
      'the cheapest area of each store, in the order of the stores',
      [...areasOfA, otherArea],
      stores('b', 'a'),
      ['5', '3'],
    ],
    ['no areas of an unknown store', areasOfA, stores('b', 'c'), []],
    [
      'all areas if one has its own schedule',
      [...areasOfA, { ...otherArea, showSchedule: true }],
      stores('a'),
      ['1', '2', '3', '5'],
    ],
    ['all areas until the stores have loaded', areasOfA, null, ['1', '2', '3']],
    [
      'minimum orders compared as numbers, not as text',
      [areaOf('a', '1', '9'), areaOf('a', '2', '10')],
      stores('a'),
      ['1'],
    ],
    ['no areas if nobody delivers', undefined, stores('a'), []],
  ])('selects the delivery areas that are shown as cards: %s', (_, areas, loadedStores, shownAreas) => {
    expect(pickAreaCards(areas, loadedStores).map(({ timestamp }) => timestamp)).toEqual(shownAreas);
  });
});

describe('areaCostText', () => {
  const translate = (key: string) =>
    key.split('.').reduce<unknown>((texts, part) => (texts as Record<string, unknown>)[part], english) as string;
  const costByDistance = { deliveryCost: 0.5, delivery_cost_per_kilometer_active: true };
  const costBySteps = { ...costByDistance, step_active: true, step_distance: 500 };
  const allConditions = {
    ...costBySteps,
    charge_after_distance: 1000,
    fixed_charge: 2,
    distance_charge_type: 'levels',
  };

  it.each<[Partial<DeliveryArea>, string, string?]>([
    [{ deliveryCost: '2,45' }, '2.50€'],
    [{ deliveryCost: '0' }, ''],
    [{ deliveryCost: 0 }, ''],
    [{ deliveryCost: '0.00' }, '0.00€'],
    [costByDistance, '0.50€ per km'],
    [{ ...costByDistance, step_distance: 500 }, '0.50€ per km'],
    [{ ...costByDistance, step_active: true }, '0.50€ per km'],
    [{ ...costBySteps, charge_after_distance: 0, fixed_charge: '0' }, '0.50€ per 500 meters'],
    [
      allConditions,
      '0.50€ per 500 meters',
      '0.50€ per 500 meters with charge after the first 1000 meters and minimum fixed charge 2.00€ ' +
        '(Charge levels will be applied)',
    ],
  ])('describes the delivery cost of %j as "%s"', (terms, shortText, fullText = shortText) => {
    expect([areaCostText(area('1', terms), translate), areaCostText(area('1', terms), translate, true)]).toEqual([
      shortText,
      fullText,
    ]);
  });
});
