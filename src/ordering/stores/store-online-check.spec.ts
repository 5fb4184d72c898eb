import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import type { PreorderDate } from '../../core/records/delivery';
import type { StoreOnlineInfo } from '../../core/records/store';
import { SetCheckStoreInfo } from '../../core/store/app';
import { SetSelectedPreorderDate } from '../../core/store/delivery';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { answerDialogs } from '../../test-dialogs';
import { StoreOnlineCheck, isClosed } from './store-online-check';

const openStore = { delivery_status: true, pickup_status: true };

it.each([
  [
    { ...openStore, __reason: 'offSchedule' },
    { noOrderType: true, delivery: true, takeaway: true, dineIn: true },
  ],
  [
    { ...openStore, __reason: 'stopStoreActive' },
    { noOrderType: true, delivery: true, takeaway: true, dineIn: true },
  ],
  [openStore, { noOrderType: false, delivery: false, takeaway: false, dineIn: false }],
  [
    { ...openStore, delivery_status: false },
    { noOrderType: false, delivery: true, takeaway: false, dineIn: false },
  ],
  [
    { ...openStore, pickup_status: false },
    { noOrderType: false, delivery: false, takeaway: true, dineIn: false },
  ],
] as [StoreOnlineInfo, object][])(
  'returns whether the store is closed for each order type, given the response %j: %j',
  (info, closed) => {
    expect({
      noOrderType: isClosed(info, null),
      delivery: isClosed(info, 'delivery'),
      takeaway: isClosed(info, 'takeaway'),
      dineIn: isClosed(info, 'dinein'),
    }).toEqual(closed);
  },
);

it('tells the customer that the store is closed, but not while a preorder time is chosen', async () => {
  vi.useFakeTimers();
  const dialogs = answerDialogs();
  TestBed.configureTestingModule({
    providers: [provideStore(reducers), provideTranslateService(), dialogs.providers],
  });
  const state = TestBed.runInInjectionContext(injectState);
  const showNotice = async (preorderTime: PreorderDate | null) => {
    state.dispatch(new SetSelectedPreorderDate(preorderTime));
    TestBed.inject(StoreOnlineCheck).showClosedNotice();
    await vi.advanceTimersByTimeAsync(1000);
  };
  state.dispatch(new SetCheckStoreInfo({ __reason: 'offSchedule', schedule_comments: 'Closed until noon' }));
  await showNotice({ date: '04-03-2026', hour: '13:30', selectedMethod: 'delivery' });
  expect(dialogs.shown).toEqual([]);
  await showNotice(null);
  expect(dialogs.shown).toEqual(['Closed until noon']);
});
