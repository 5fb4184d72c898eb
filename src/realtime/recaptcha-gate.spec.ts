import { TestBed } from '@angular/core/testing';
import { ModalController } from '@ionic/angular/modal-controller';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { SetFirebaseRecaptchaToken } from '../core/store/auth';
import { reducers } from '../core/store/root';
import { injectState } from '../core/store/state';
import { type CodeService, PhoneVerification } from '../platform/phone-verification';
import { RecaptchaGate } from './recaptcha-gate';

const service: CodeService = { sendCode: async () => async code => code, signOut: async () => undefined };
const withCheck: CodeService = { ...service, drawCheck: async () => ({}) };

describe('the gate for guests', () => {
  let opened: number;

  /** Opens as often as the guest is asked; what the guest does there is up to the test. */
  function gate(load: () => Promise<CodeService | null>, act = (_: ReturnType<typeof injectState>) => {}) {
    opened = 0;
    const create = async () => {
      opened++;
      act(TestBed.runInInjectionContext(injectState));
      return Object.assign(document.createElement('div'), { present: async () => {}, onDidDismiss: async () => ({}) });
    };
    TestBed.configureTestingModule({
      providers: [
        provideStore(reducers),
        provideIonicAngular(),
        provideTranslateService(),
        { provide: ModalController, useValue: { create } },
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
    expect(opened).toBe(0);
  });

  it('lets through who passes the check, and asks only once', async () => {
    const check = gate(
      async () => withCheck,
      state => state.dispatch(new SetFirebaseRecaptchaToken('a-person')),
    );
    expect([await check.pass(), await check.pass()]).toEqual([true, true]);
    expect(opened).toBe(1);
  });

  it('keeps out who closes it', async () => {
    expect(await gate(async () => withCheck).pass()).toBe(false);
  });
});
