import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject } from 'rxjs';
import { SetLoginState, SetQvToken, SetTriggerRenewTokenTimestamp, SetUser } from '../../core/store/auth';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { Overlays, type OverlayEntry } from '../../ui/overlays';
import { Channel } from '../channel/channel';
import { TokenRenewal } from './token-renewal';

it('shows an alert instead of renewing the token twice within a minute', async () => {
  vi.useFakeTimers();
  const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);
  const send = vi.fn(async () => true);
  const show = vi.fn(async (_: OverlayEntry) => undefined);
  TestBed.configureTestingModule({
    providers: [
      provideStore(reducers),
      provideTranslateService(),
      { provide: Channel, useValue: { opened: new Subject(), send } },
      { provide: Overlays, useValue: { show } },
    ],
  });
  const state = TestBed.runInInjectionContext(injectState);
  TestBed.inject(TokenRenewal).startListening();
  const counts = () => [send.mock.calls.length, show.mock.calls.length];

  state.dispatch(new SetTriggerRenewTokenTimestamp('1'));
  await wait(1);
  expect(counts()).toEqual([0, 0]);
  state.dispatch(new SetQvToken('abc'), new SetUser({ customer_id: 'anna', mobile: '' }));
  state.dispatch(new SetLoginState('login_completed'));
  await wait(1);
  expect(counts()).toEqual([1, 0]);
  state.dispatch(new SetTriggerRenewTokenTimestamp('2'));
  await wait(1);
  expect(counts()).toEqual([1, 1]);
  state.dispatch(new SetQvToken('abcd'));
  await wait(61);
  state.dispatch(new SetQvToken('abcde'));
  await wait(1);
  expect(counts()).toEqual([1, 1]);
  state.dispatch(new SetTriggerRenewTokenTimestamp('3'));
  await wait(1);
  expect(counts()).toEqual([2, 1]);
  vi.useRealTimers();
});
