import { FirebaseAuthentication as Firebase } from '@capacitor-firebase/authentication';
import type { CodeService } from './phone-verification';

/** Only a code that has arrived can be sent again. */
let sentBefore = false;

/**
 * Returns the proof and signs out at once. If this waited until the customer signs out, it would also run in apps without a
 * Firebase project, and crash them on iPhones.
 */
async function takeIdToken() {
  const { token } = await Firebase.getIdToken({ forceRefresh: true });
  void Firebase.signOut().catch(() => undefined);
  return token;
}

/** Verifies numbers with the phone's own Firebase library, which needs no check that a person is there. */
export const firebasePhone: CodeService = {
  async sendCode(phoneNumber, languageCode) {
    const resendCode = sentBefore;
    sentBefore = false;
    await Firebase.setLanguageCode({ languageCode }).catch(() => undefined);
    await Firebase.removeAllListeners();
    let verified = false;
    const verificationId = await new Promise<string | null>((resolve, reject) => {
      const listeners = [
        Firebase.addListener('phoneCodeSent', event => resolve(event.verificationId)),
        Firebase.addListener('phoneVerificationFailed', ({ message }) => reject(new Error(message))),
        // Android may know the number without a code, or read the code out of the message before the customer does.
        Firebase.addListener('phoneVerificationCompleted', () => {
          verified = true;
          resolve(null);
        }),
      ];
      Promise.all(listeners)
        .then(() => Firebase.signInWithPhoneNumber({ phoneNumber, resendCode }))
        .catch(reject);
    });
    if (verificationId === null) return takeIdToken();
    sentBefore = true;
    return async verificationCode => {
      // A code works once, and the phone may have used it.
      if (!verified) await Firebase.confirmVerificationCode({ verificationId, verificationCode });
      verified = true;
      return takeIdToken();
    };
  },
};
