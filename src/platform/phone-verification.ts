import { Injectable } from '@angular/core';
import { settings } from '../core/settings';
import { injectState } from '../core/store/state';
import { firebaseApp } from './firebase';
import { nativePlatform } from './native-platform';

/** Appearance of the reCAPTCHA. */
export interface CheckOptions {
  /** True if the customer has to tick a box. Otherwise, the check appears only if the service suspects a bot. */
  visible: boolean;
  dark: boolean;
  language: string;
}

export interface CheckEvents {
  solved(token: string): void;
  /** The check has expired or failed, and a new one is needed. */
  lapsed(): void;
}

/** Rendered reCAPTCHA. Its type depends on the service. */
export type RecaptchaCheck = object;

/** Exchanges the code typed by the customer for the token that the server requires. */
export type ConfirmCode = (code: string) => Promise<string>;

/**
 * Service that sends one-time codes and confirms them. The message of its errors is a translation key or a text for the
 * customer.
 */
export interface CodeService {
  /** Renders the check into an empty element. Missing if the service needs no check. */
  renderCheck?(container: HTMLElement, options: CheckOptions, events: CheckEvents): Promise<RecaptchaCheck>;
  /**
   * Sends a code by SMS. Resolves with a function that confirms the code, or with the token if the number was verified
   * without a code.
   */
  sendCode(mobile: string, language: string, check?: RecaptchaCheck): Promise<ConfirmCode | string>;
  /** Missing if the service doesn't keep the customer signed in. */
  signOut?(): Promise<void>;
}

/** Verifies phone numbers by an external service, for groups whose server doesn't verify them. */
@Injectable({ providedIn: 'root' })
export class PhoneVerification {
  /** Rendered check beside the field for the phone number. The service needs it to send a code. */
  check?: RecaptchaCheck;

  private readonly state = injectState();
  private service?: Promise<CodeService | null>;
  private confirmCode?: ConfirmCode;

  /** Loads the service on first use. Resolves with null if the group has none. */
  load(): Promise<CodeService | null> {
    this.service ??= this.loadService().catch(cause => {
      this.service = undefined;
      throw new Error('errorMessages.problem_reaching_server', { cause });
    });
    return this.service;
  }

  /** Sends a code. Resolves with the token if no code has to be typed, else with null. */
  async sendCode(mobile: string): Promise<string | null> {
    this.reset();
    const service = await this.load();
    if (!service) throw new Error('errorMessages.something_went_wrong_try_again');
    const result = await service.sendCode(mobile, this.state.language(), this.check);
    if (typeof result === 'string') return result;
    // A code works only once, but customers may repeat a login that failed after the code was confirmed.
    let idToken: string | undefined;
    this.confirmCode = async code => (idToken ??= await result(code));
    return null;
  }

  /** Exchanges the code for the token. Resolves with null if the server checks the code itself. */
  async confirm(code: string) {
    return (await this.confirmCode?.(code)) ?? null;
  }

  /** True after a code was sent that only the external service can confirm. */
  get isCodePending() {
    return !!this.confirmCode;
  }

  /**
   * Forgets the code of the external service. Call this when the server itself sends the next code, because the
   * external service can't confirm that code.
   */
  reset() {
    this.confirmCode = undefined;
  }

  async signOut() {
    this.reset();
    await (await this.service)?.signOut?.();
  }

  private async loadService(): Promise<CodeService | null> {
    const { phoneVerificationUrl } = settings();
    if (phoneVerificationUrl) return (await import(/* @vite-ignore */ phoneVerificationUrl)).default;
    if (nativePlatform()) return (await import('./firebase-phone')).firebasePhone;
    const config = this.state.group()?.webFirebase;
    if (!config?.apiKey) return null;
    const { firebaseWeb } = await import('./firebase-web');
    return firebaseWeb(await firebaseApp(config));
  }
}
