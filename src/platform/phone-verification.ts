import { Injectable } from '@angular/core';
import { settings } from '../core/settings';
import { injectState } from '../core/store/state';
import { firebaseApp } from './firebase';
import { nativePlatform } from './native-platform';

/** Of the check that a person is there. */
export interface CheckLook {
  /** A box to tick; without it the check shows only to those whom it doubts. */
  visible: boolean;
  dark: boolean;
  language: string;
}

export interface CheckEvents {
  solved(token: string): void;
  /** It has expired or broken down: only a new one helps. */
  lapsed(): void;
}

/** A drawn check, which only its own service understands. */
export type PersonCheck = object;

/** Turns the code that the customer has typed into the proof that the server asks for. */
export type ConfirmCode = (code: string) => Promise<string>;

/**
 * A service that sends one-time codes and confirms them.
 * Its errors carry the text that tells the customer what went wrong, or the key of it.
 */
export interface CodeService {
  /** Draws into an empty place of the page. Services that trust the device have no such check. */
  drawCheck?(place: HTMLElement, look: CheckLook, events: CheckEvents): Promise<PersonCheck>;
  /** A number may be verified without a code: then the proof is there at once. */
  sendCode(mobile: string, language: string, check?: PersonCheck): Promise<ConfirmCode | string>;
  /** Missing if the service keeps nobody signed in. */
  signOut?(): Promise<void>;
}

/** Has an outside service verify mobile numbers, where the server does not do so itself. */
@Injectable({ providedIn: 'root' })
export class PhoneVerification {
  /** Stands beside the number; sending a code takes it. */
  check?: PersonCheck;

  private readonly state = injectState();
  private service?: Promise<CodeService | null>;
  private confirmCode?: ConfirmCode;

  /** Null where the group has none. Loaded on first use. */
  load(): Promise<CodeService | null> {
    this.service ??= this.loadService().catch(cause => {
      this.service = undefined;
      throw new Error('errorMessages.problem_reaching_server', { cause });
    });
    return this.service;
  }

  /** Answers with the proof where no code has to be typed. */
  async sendCode(mobile: string): Promise<string | null> {
    this.forget();
    const service = await this.load();
    if (!service) throw new Error('errorMessages.something_went_wrong_try_again');
    const result = await service.sendCode(mobile, this.state.language(), this.check);
    if (typeof result === 'string') return result;
    // A code works only once, but customers repeat a login that has failed after it.
    let idToken: string | undefined;
    this.confirmCode = async code => (idToken ??= await result(code));
    return null;
  }

  /** Answers with nothing when the server checks the code itself. */
  async confirm(code: string) {
    return (await this.confirmCode?.(code)) ?? null;
  }

  /** A code was sent that only this page can have confirmed. */
  get confirms() {
    return !!this.confirmCode;
  }

  /** The next code is sent by our server, which checks it without the outside service. */
  forget() {
    this.confirmCode = undefined;
  }

  async signOut() {
    this.forget();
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
