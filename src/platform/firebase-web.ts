import type { FirebaseApp } from 'firebase/app';
import {
  type ApplicationVerifier,
  RecaptchaVerifier,
  inMemoryPersistence,
  initializeAuth,
  signInWithPhoneNumber,
} from 'firebase/auth';
import type { CodeService } from './phone-verification';

const errorKeys: Partial<Record<string, string>> = {
  'auth/too-many-requests': 'errorMessages.too_many_requests_please_try_again_later',
  'auth/invalid-phone-number': 'popups.magic-login-popup.please-check-your-mobile',
  'auth/invalid-verification-code': 'errorMessages.please_type_the_right_password',
  'auth/code-expired': 'errorMessages.code_expired',
};

const throwWithErrorKey = (cause: { code?: string }) => {
  throw new Error(errorKeys[cause.code ?? ''] ?? 'errorMessages.something_went_wrong_try_again', { cause });
};

export function firebaseWeb(app: FirebaseApp): CodeService {
  // Only the ID token is needed, so the login isn't stored.
  const auth = initializeAuth(app, { persistence: inMemoryPersistence });
  let renderedChecks: { container: HTMLElement; check: RecaptchaVerifier; onSendFailure?: () => void }[] = [];
  return {
    async renderCheck(container, { visible, dark, language }, { solved, lapsed }) {
      // Clears the checks that are no longer on the page, because reCAPTCHA keeps its language while any check exists.
      renderedChecks.filter(({ container }) => !container.isConnected).forEach(({ check }) => check.clear());
      renderedChecks = renderedChecks.filter(({ container }) => container.isConnected);
      auth.languageCode = language;
      const check = new RecaptchaVerifier(auth, container, {
        size: visible ? 'normal' : 'invisible',
        theme: dark ? 'dark' : 'light',
        callback: solved,
        'expired-callback': lapsed,
        'error-callback': lapsed,
      });
      // Each attempt to send a code unticks the box of a visible check. After a failure, the customer therefore has to
      // tick it again.
      renderedChecks.push({ container, check, onSendFailure: visible ? lapsed : undefined });
      await check.render();
      return check;
    },
    async sendCode(mobile, language, check) {
      auth.languageCode = language;
      const confirmation = await signInWithPhoneNumber(auth, mobile, check as ApplicationVerifier).catch(cause => {
        renderedChecks.find(rendered => rendered.check === check)?.onSendFailure?.();
        return throwWithErrorKey(cause);
      });
      return code =>
        confirmation
          .confirm(code)
          .then(({ user }) => user.getIdToken(true))
          .catch(throwWithErrorKey);
    },
    signOut: () => auth.signOut(),
  };
}
