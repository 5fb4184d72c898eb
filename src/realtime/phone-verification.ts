import { Injectable } from '@angular/core';

/** An outside service that sends one-time codes and confirms them; some groups have the server do both. */
// TODO(land): the service behind it
@Injectable({ providedIn: 'root' })
export class PhoneVerification {
  /** Has it send a code. Rejects with the key of the text that says why it did not. */
  async sendCode(_mobile: string): Promise<void> {
    throw new Error('errorMessages.something_went_wrong_try_again');
  }

  /** The next code is the server's own to check. */
  forget() {}

  async signOut(): Promise<void> {}
}
