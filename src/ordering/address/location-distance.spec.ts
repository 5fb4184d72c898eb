import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { SetStores } from '../../core/store/app';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { answerDialogs } from '../../test-dialogs';
import { CheckLocationDistanceService } from './location-distance';

it('keeps settings of stores that change while the customer is located', async () => {
  const store = { store_id: 'harbour', mapCenterStoreLat: 37.9, mapCenterStoreLng: 23.7 };
  TestBed.configureTestingModule({
    providers: [provideStore(reducers), provideTranslateService(), answerDialogs().providers],
  });
  const state = TestBed.runInInjectionContext(injectState);
  state.dispatch(new SetStores([store]));
  const getCurrentPosition = (onSuccess: PositionCallback) => {
    state.dispatch(new SetStores([{ ...store, preorderActive: true }]));
    onSuccess({ coords: { latitude: 37.9, longitude: 23.8, accuracy: 10 } } as GeolocationPosition);
  };
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition } });

  await TestBed.inject(CheckLocationDistanceService).measureStores(false);
  expect(state.now(all => all.stores.stores)).toEqual([
    { ...store, preorderActive: true, estimatedDistanceFromClientGps: expect.any(Number) },
  ]);
});
