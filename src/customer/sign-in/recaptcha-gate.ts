import { Injectable, inject } from '@angular/core';
import { injectState } from '../../core/store/state';
import { PhoneVerification } from '../../platform/phone-verification';
import { injectDialogs } from '../../ui/dialogs';
import { recaptchaGatePopup } from '../popups';

/** Requires guests to solve a reCAPTCHA, to keep bots out. */
@Injectable({ providedIn: 'root' })
export class RecaptchaGate {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly verification = inject(PhoneVerification);

  /** Resolves with true if the reCAPTCHA is solved, or if the group doesn't use one. */
  async pass(): Promise<boolean> {
    if (this.hasPassed()) return true;
    const service = await this.dialogs.loadWithSpinner(this.verification.load());
    if (service === undefined) return false;
    if (!service?.renderCheck) return true;
    await this.dialogs.open(recaptchaGatePopup);
    return this.hasPassed();
  }

  private hasPassed() {
    const token = this.state.now(state => state.firebaseRecaptcha.token);
    return Boolean(token) && token !== 'no-token';
  }
}
