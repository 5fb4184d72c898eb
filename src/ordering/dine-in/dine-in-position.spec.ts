import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { useSettings } from '../../core/settings';
import { reducers } from '../../core/store/root';
import { CheckLocationDistanceService } from '../address/location-distance';
import { DineInPosition } from './dine-in-position';

const outside = 'popups.no-location-dine-in-modal.you-are-out-of-store';

it.each([
  ['at the door', { distance: 0 }, 100, undefined],
  ['at the edge', { distance: 100 }, 100, undefined],
  ['a step further', { distance: 101 }, 100, outside],
  ['within the usual distance', { distance: 300 }, undefined, undefined],
  ['beyond it', { distance: 301 }, undefined, outside],
  ['somewhere', { error: 'gps is off' }, 100, 'gps is off'],
])('has a table for who is %s', async (_, found, radius, problem) => {
  useSettings({});
  const distance: Partial<CheckLocationDistanceService> = { calculateDistanceFromGps: async () => found };
  TestBed.configureTestingModule({
    providers: [
      provideStore(reducers),
      provideIonicAngular(),
      provideTranslateService(),
      { provide: CheckLocationDistanceService, useValue: distance },
    ],
  });
  expect(await TestBed.inject(DineInPosition).problem(radius)).toBe(problem);
});
