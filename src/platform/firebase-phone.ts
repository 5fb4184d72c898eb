import { FirebaseAuthentication as Firebase } from '@capacitor-firebase/authentication';
import type { CodeService } from './phone-verification';

/** True if the last attempt sent a code. Only then can the plugin resend one. */
let hasSentCode = false;

/**
 * Returns the ID token that proves the phone number, and signs out of Firebase at once. Don't sign out of Firebase when
 * the customer signs out of the app: iPhone apps without a Firebase project would crash.
 */
async function takeIdToken() {
  const { token } = await Firebase.getIdToken({ forceRefresh: true });
  void Firebase.signOut().catch(() => undefined);
  return token;
}

/** Verifies phone numbers by the phone's own Firebase library, which needs no reCAPTCHA. */
export const firebasePhone: CodeService = {
  async sendCode(phoneNumber, languageCode) {
    const resendCode = hasSentCode;
    hasSentCode = false;
    await Firebase.setLanguageCode({ languageCode }).catch(() => undefined);
    await Firebase.removeAllListeners();
    let isVerified = false;
    const verificationId = await new Promise<string | null>((resolve, reject) => {
      const listeners = [
        Firebase.addListener('phoneCodeSent', event => resolve(event.verificationId)),
        Firebase.addListener('phoneVerificationFailed', ({ message }) => reject(new Error(message))),
        // Android may verify the number without a code, or read the code from the message itself.
        Firebase.addListener('phoneVerificationCompleted', () => {
          isVerified = true;
          resolve(null);
        }),
      ];
      Promise.all(listeners)
        .then(() => Firebase.signInWithPhoneNumber({ phoneNumber, resendCode }))
        .catch(reject);
    });
    if (verificationId === null) return takeIdToken();
    hasSentCode = true;
    return async verificationCode => {
      // A code can be used only once, and the phone may have used it already.
      if (!isVerified) await Firebase.confirmVerificationCode({ verificationId, verificationCode });
      isVerified = true;
      return takeIdToken();
    };
  },
};
