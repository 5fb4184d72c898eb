import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { useSettings } from '../../core/settings';
import { SetCurrentStoreId, SetStores } from '../../core/store/app';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { CheckLocationDistanceService } from '../address/location-distance';
import { DeliveryMethod } from '../delivery-method/delivery-method';
import { DineInPosition } from './dine-in-position';

const outside = 'popups.no-location-dine-in-modal.you-are-out-of-store';

it.each([
  ['at the door', { distance: 0 }, 100, undefined],
  ['at the edge', { distance: 100 }, 100, undefined],
  ['a step further', { distance: 101 }, 100, outside],
  ['within the usual distance', { distance: 300 }, undefined, undefined],
  ['beyond it', { distance: 301 }, undefined, outside],
  ['somewhere', { error: 'gps is off' }, 100, 'gps is off'],
])('has a table for who is %s', async (_, measured, radius, problem) => {
  expect(await begin(measured).problem(radius)).toBe(problem);
});

it.each([
  ['at a table', true, { table_id: '1' }, true],
  ['at a table of a store that does not mind', false, { table_id: '1' }, false],
  ['from home, for a service', true, { table_id: '1', reservation_table_id: '1' }, false],
  ['to take away', true, undefined, false],
])('asks for the position of who orders %s: %s', (_, dineinGpsCheck, table, isRequired) => {
  const position = begin({});
  const [state, method] = [TestBed.runInInjectionContext(injectState), TestBed.inject(DeliveryMethod)];
  state.dispatch(new SetStores([{ store_id: 'grill', dineinGpsCheck }]), new SetCurrentStoreId('grill'));
  if (table) method.chooseDineIn(table);
  else method.chooseTakeaway();
  expect(position.isAsked()).toBe(isRequired);
});

function begin(measured: Awaited<ReturnType<CheckLocationDistanceService['metresTo']>>) {
  useSettings({});
  const distance: Partial<CheckLocationDistanceService> = { metresTo: async () => measured };
  TestBed.configureTestingModule({
    providers: [
      provideStore(reducers),
      provideIonicAngular(),
      provideTranslateService(),
      { provide: CheckLocationDistanceService, useValue: distance },
    ],
  });
  return TestBed.inject(DineInPosition);
}
