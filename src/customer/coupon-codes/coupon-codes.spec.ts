import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject } from 'rxjs';
import { DataStorageService } from '../../core/data/data-storage';
import type { CouponCodeRequest } from '../../core/data/requests';
import type { ApiResult } from '../../core/records/api-result';
import { SetCouponRuleId } from '../../core/store/app';
import { ClearUser, SetQvToken, SetUser } from '../../core/store/auth';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { answerDialogs } from '../../test-dialogs';
import { Channel } from '../channel/channel';
import { couponInfoPopup } from '../popups';
import { CouponCodes } from './coupon-codes';

describe('the coupon code of a link', () => {
  let state: ReturnType<typeof injectState>;
  let dialogs: ReturnType<typeof answerDialogs>;
  let opened: Subject<string>;
  /** Requests to check a code, with functions to resolve or reject them. */
  let checks: { mobile?: string | null; succeed: (response: ApiResult) => void; fail: () => void }[];
  const settle = () => vi.advanceTimersByTimeAsync(2000);
  const signIn = (mobile: string) =>
    state.dispatch(new SetQvToken(mobile), new SetUser({ customer_id: mobile, mobile }));

  // Loads the popup before the tests, since fake timers don't wait for an import.
  beforeAll(async () => void (await couponInfoPopup.load()));

  beforeEach(async () => {
    vi.useFakeTimers();
    dialogs = answerDialogs();
    opened = new Subject();
    checks = [];
    const checkCouponCode = ({ mobile }: CouponCodeRequest) =>
      new Promise((succeed, fail) => checks.push({ mobile, succeed, fail: () => fail(new Error('No response')) }));
    const events = { customer: new Subject(), anonymous: new Subject() };
    const channel = { opened, events, alive: new Subject(), refused: new Subject(), sendNow: () => true };
    TestBed.configureTestingModule({
      providers: [
        provideRouter([]),
        provideStore(reducers),
        provideTranslateService(),
        dialogs.providers,
        { provide: DataStorageService, useValue: { checkCouponCode } },
        { provide: Channel, useValue: channel },
      ],
    });
    state = TestBed.runInInjectionContext(injectState);
    TestBed.inject(CouponCodes).startListening();
    state.dispatch(new SetCouponRuleId('welcome'));
    signIn('Anna');
    await settle();
  });

  it('is checked again when the app reconnects after a failed request', async () => {
    checks[0].fail();
    await settle();
    expect(checks).toHaveLength(1);
    for (let i = 0; i < 2; i++) opened.next('customer');
    await settle();
    expect(checks).toHaveLength(2);

    checks[1].succeed({ success: true });
    await settle();
    expect(dialogs.shown).toEqual(['popup']);
    opened.next('customer');
    await settle();
    expect(checks).toHaveLength(2);
  });

  it('is checked again immediately after a failed request if the app has reconnected during the request', async () => {
    opened.next('customer');
    await settle();
    expect(checks).toHaveLength(1);
    checks[0].fail();
    await settle();
    expect(checks).toHaveLength(2);
  });

  it('is not checked again once the server has refused it', async () => {
    checks[0].succeed({ success: false, comments: 'Unknown' });
    await settle();
    opened.next('customer');
    await settle();
    expect([checks.length, dialogs.shown]).toEqual([1, ['Unknown']]);
  });

  it('is checked again for a guest who has signed in', async () => {
    state.dispatch(new ClearUser());
    await settle();
    TestBed.inject(CouponCodes).checkLink({ coupon_rule_id: 'welcome' });
    checks[1].succeed({ success: true });
    await settle();
    expect(dialogs.shown).toEqual(['popup']);
    await settle();
    signIn('Nikos');
    await settle();
    expect(checks.map(({ mobile }) => mobile)).toEqual(['Anna', undefined, 'Nikos']);
  });

  it.each([
    ['a response', 'succeed'],
    ['an error', 'fail'],
  ] as const)(
    'is checked again for the next customer, without showing the former customer’s late result: %s',
    async (_, outcome) => {
      state.dispatch(new ClearUser());
      signIn('Nikos');
      await settle();
      checks[0][outcome]({ success: false, comments: 'For Anna' });
      opened.next('customer');
      await settle();
      expect(checks.map(({ mobile }) => mobile)).toEqual(['Anna', 'Nikos']);
      expect(dialogs.shown).toEqual([]);
      expect(state.now(({ branchLinkData }) => branchLinkData.coupon_rule_id)).toBe('welcome');
    },
  );
});
