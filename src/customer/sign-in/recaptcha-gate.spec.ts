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
const serviceWithCheck: CodeService = { ...service, renderCheck: async () => ({}) };

describe('the reCAPTCHA for guests', () => {
  let dialogs: ReturnType<typeof answerDialogs>;

  function createGate(load: () => Promise<CodeService | null>, onPopup = (_: ReturnType<typeof injectState>) => {}) {
    dialogs = answerDialogs(() => onPopup(TestBed.runInInjectionContext(injectState)));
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
    ['no verification service', async () => null, true],
    ['a verification service without a reCAPTCHA', async () => service, true],
    ['an unreachable verification service', () => Promise.reject(new Error('offline')), false],
  ])('is not shown if there is %s', async (_, load, isPassed) => {
    expect(await createGate(load).pass()).toBe(isPassed);
    expect(dialogs.shown).toHaveLength(0);
  });

  it('lets guests pass who have solved it once', async () => {
    const gate = createGate(
      async () => serviceWithCheck,
      state => state.dispatch(new SetFirebaseRecaptchaToken('a-person')),
    );
    expect([await gate.pass(), await gate.pass()]).toEqual([true, true]);
    expect(dialogs.shown).toHaveLength(1);
  });

  it('rejects guests who close it', async () => {
    expect(await createGate(async () => serviceWithCheck).pass()).toBe(false);
  });
});
