import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { SetFirebaseRecaptchaToken } from '../../core/store/auth';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { type CodeService, PhoneVerification } from '../../platform/phone-verification';
import { answerDialogs } from '../../test-dialogs';
import { RecaptchaGate } from './recaptcha-gate';

const service: CodeService = { sendCode: async () => async code => code, signOut: async () => undefined };
const withCheck: CodeService = { ...service, drawCheck: async () => ({}) };

describe('the gate for guests', () => {
  let dialogs: ReturnType<typeof answerDialogs>;

  function gate(load: () => Promise<CodeService | null>, act = (_: ReturnType<typeof injectState>) => {}) {
    dialogs = answerDialogs(() => act(TestBed.runInInjectionContext(injectState)));
    TestBed.configureTestingModule({
      providers: [
        provideStore(reducers),
        provideTranslateService(),
        dialogs.providers,
        { provide: PhoneVerification, useValue: { load } },
      ],
    });
    return TestBed.inject(RecaptchaGate);
  }

  it.each([
    ['no service', async () => null, true],
    ['a service without a check', async () => service, true],
    ['a service out of reach', () => Promise.reject(new Error('offline')), false],
  ])('asks nobody with %s', async (_, load, passes) => {
    expect(await gate(load).pass()).toBe(passes);
    expect(dialogs.shown).toHaveLength(0);
  });

  it('lets through who passes the check, and asks only once', async () => {
    const check = gate(
      async () => withCheck,
      state => state.dispatch(new SetFirebaseRecaptchaToken('a-person')),
    );
    expect([await check.pass(), await check.pass()]).toEqual([true, true]);
    expect(dialogs.shown).toHaveLength(1);
  });

  it('keeps out who closes it', async () => {
    expect(await gate(async () => withCheck).pass()).toBe(false);
  });
});
