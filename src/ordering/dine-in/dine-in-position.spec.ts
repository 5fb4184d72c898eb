import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import type { Store } from '../../core/records/store';
import { SetCurrentStoreId, SetStores } from '../../core/store/app';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { CheckLocationDistanceService } from '../address/location-distance';
import { DeliveryMethod } from '../delivery-method/delivery-method';
import { DineInPosition } from './dine-in-position';

const store = { store_id: 'grill', mapCenterStoreLat: 37.9, mapCenterStoreLng: 23.7 };
const outsideKey = 'popups.no-location-dine-in-modal.you-are-out-of-store';

it.each([
  ['in the store', { distance: 0 }, 100, undefined],
  ['exactly at the given distance', { distance: 100 }, 100, undefined],
  ['beyond the given distance', { distance: 101 }, 100, outsideKey],
  ['exactly at the default distance', { distance: 300 }, undefined, undefined],
  ['beyond the default distance', { distance: 301 }, undefined, outsideKey],
  ['who cannot be located', { error: 'gps is off' }, 100, 'gps is off'],
  ['of a store without a position', { distance: NaN }, 100, undefined, { store_id: 'grill' }],
])('decides whether a guest %s may order at a table', async (_, measured, radius, problem, currentStore = store) => {
  expect(await createDineInPosition(measured, currentStore).findProblem(radius)).toBe(problem);
});

it.each([
  ['at a table', true, { table_id: '1' }, true],
  ['at a table of a store that checks no positions', false, { table_id: '1' }, false],
  ['for a booked service', true, { table_id: '1', reservation_table_id: '1' }, false],
  ['for take-away', true, undefined, false],
])('returns whether to check the position of the guest for an order %s', (_, dineinGpsCheck, table, isRequired) => {
  const position = createDineInPosition({}, { ...store, dineinGpsCheck });
  const method = TestBed.inject(DeliveryMethod);
  if (table) method.chooseDineIn(table);
  else method.chooseTakeaway();
  expect(position.isRequired()).toBe(isRequired);
});

function createDineInPosition(
  measurement: Awaited<ReturnType<CheckLocationDistanceService['metresTo']>>,
  currentStore: Store,
) {
  const distanceService: Partial<CheckLocationDistanceService> = { metresTo: async () => measurement };
  TestBed.configureTestingModule({
    providers: [
      provideStore(reducers),
      provideIonicAngular(),
      provideTranslateService(),
      { provide: CheckLocationDistanceService, useValue: distanceService },
    ],
  });
  const state = TestBed.runInInjectionContext(injectState);
  state.dispatch(new SetStores([currentStore]), new SetCurrentStoreId(currentStore.store_id));
  return TestBed.inject(DineInPosition);
}
