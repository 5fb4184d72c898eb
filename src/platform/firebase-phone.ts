import { FirebaseAuthentication as Firebase } from '@capacitor-firebase/authentication';
import type { CodeService } from './phone-verification';

/** Only a code that has arrived can be sent again. */
let sentBefore = false;

/** Nobody stays signed in there: an iPhone app without a Firebase project would end when a customer signs out. */
async function proofOfNumber() {
  const { token } = await Firebase.getIdToken({ forceRefresh: true });
  await Firebase.signOut().catch(() => undefined);
  return token;
}

/** The phone app's own half of the service, which knows by the phone that no program is asking. */
export const firebasePhone: CodeService = {
  async sendCode(phoneNumber, languageCode) {
    const resendCode = sentBefore;
    sentBefore = false;
    await Firebase.setLanguageCode({ languageCode }).catch(() => undefined);
    await Firebase.removeAllListeners();
    let verified = false;
    const verificationId = await new Promise<string | null>((sent, failed) => {
      const listening = [
        Firebase.addListener('phoneCodeSent', event => sent(event.verificationId)),
        Firebase.addListener('phoneVerificationFailed', ({ message }) => failed(new Error(message))),
        // Android may know the number without a code, or read the code out of the message before the customer does.
        Firebase.addListener('phoneVerificationCompleted', () => {
          verified = true;
          sent(null);
        }),
      ];
      Promise.all(listening)
        .then(() => Firebase.signInWithPhoneNumber({ phoneNumber, resendCode }))
        .catch(failed);
    });
    if (verificationId === null) return proofOfNumber();
    sentBefore = true;
    return async verificationCode => {
      // A code works once, and the phone may have used it.
      if (!verified) await Firebase.confirmVerificationCode({ verificationId, verificationCode });
      return proofOfNumber();
    };
  },
};
