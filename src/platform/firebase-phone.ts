import { FirebaseAuthentication as Firebase } from '@capacitor-firebase/authentication';
import type { CodeService } from './phone-verification';

/** Only a code that has arrived can be sent again. */
let sentBefore = false;

/** The phone app's own half of the service, which knows by the phone that no program is asking. */
export const firebasePhone: CodeService = {
  async sendCode(phoneNumber, languageCode) {
    const resendCode = sentBefore;
    sentBefore = false;
    await Firebase.setLanguageCode({ languageCode }).catch(() => undefined);
    await Firebase.removeAllListeners();
    const verificationId = await new Promise<string>((sent, failed) => {
      const listening = [
        Firebase.addListener('phoneCodeSent', event => sent(event.verificationId)),
        Firebase.addListener('phoneVerificationFailed', ({ message }) => failed(new Error(message))),
      ];
      Promise.all(listening)
        .then(() => Firebase.signInWithPhoneNumber({ phoneNumber, resendCode }))
        .catch(failed);
    });
    sentBefore = true;
    return async verificationCode => {
      await Firebase.confirmVerificationCode({ verificationId, verificationCode });
      return (await Firebase.getIdToken({ forceRefresh: true })).token;
    };
  },
  signOut: () => Firebase.signOut(),
};
