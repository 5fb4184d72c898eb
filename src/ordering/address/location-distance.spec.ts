import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { SetStores } from '../../core/store/app';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { answerDialogs } from '../../test-dialogs';
import { CheckLocationDistanceService } from './location-distance';

beforeEach(() =>
  TestBed.configureTestingModule({
    providers: [provideStore(reducers), provideTranslateService(), answerDialogs().providers],
  }),
);

it('keeps settings of stores that change while the customer is located', async () => {
  const store = { store_id: 'harbour', mapCenterStoreLat: 37.9, mapCenterStoreLng: 23.7 };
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

it('returns an error if the plugin that locates the customer fails to load', async () => {
  const loadPlugin = vi.fn(() => {
    throw new Error('Offline');
  });
  vi.doMock('@capacitor/geolocation', loadPlugin);
  const result = await TestBed.inject(CheckLocationDistanceService).metresTo({ lat: 37.9, lng: 23.7 });
  vi.doUnmock('@capacitor/geolocation');
  expect(loadPlugin).toHaveBeenCalled();
  expect(result).toEqual({ error: expect.any(String) });
});

it('returns an error if the browser never asks for access to the location', async () => {
  vi.useFakeTimers();
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition: () => undefined } });
  const result = TestBed.inject(CheckLocationDistanceService).metresTo({ lat: 37.9, lng: 23.7 });
  await vi.advanceTimersByTimeAsync(30_000);
  expect(await result).toEqual({ error: expect.any(String) });
});
