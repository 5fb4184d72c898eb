import type { Page } from '@playwright/test';

const recaptchaScript = `
  let token = '', options;
  window.grecaptcha = {
    render(container, givenOptions) {
      options = givenOptions;
      if (options.size === 'normal') {
        const attributes = { type: 'checkbox', ariaLabel: 'I am not a robot' };
        const checkbox = Object.assign(document.createElement('input'), attributes);
        checkbox.onchange = () => options.callback(token = 'a-person');
        // The real reCAPTCHA box has this size, too, and doesn't shrink on small screens.
        const frame = Object.assign(document.createElement('div'), { className: 'outside-check' });
        Object.assign(frame.style, { width: '304px', height: '78px' });
        frame.append(checkbox);
        container.append(frame);
      }
      return 0;
    },
    execute: () => options.callback(token = 'a-person'),
    getResponse: () => token,
    reset: () => (token = ''),
  };
  window[new URL(document.currentScript.src).searchParams.get('onload')]();
`;

/** Response of the back end that makes the app request the one-time code from Firebase. */
export const firebaseLoginResponse = {
  event: 'one_time_password',
  gateway: 'firebase',
  success: true,
  send_sms_gateway: true,
  mobile_firebase: '+306900000000',
};

const encode = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url');
const idToken = [{ alg: 'none' }, { sub: 'eleni', iat: 1, exp: 4e9 }].map(encode).join('.') + '.signed';

/** Turns off the demo's own phone verification, so that the page uses Firebase. */
export const useFirebase = (page: Page) =>
  page.route(/settings\.json$/, async route => {
    const settings = await (await route.fetch()).json();
    await route.fulfill({ json: { ...settings, phoneVerificationUrl: '' } });
  });

/** Simulates Firebase, which accepts only `code`. Adds `groupChanges` to the configuration of the group. */
export async function mockFirebase(page: Page, code: string, groupChanges: object = {}) {
  const codeRequests: object[] = [];
  await useFirebase(page);
  await page.route(/groupapp\.json$/, async route => {
    const groupConfig = await (await route.fetch()).json();
    await route.fulfill({
      json: { ...groupConfig, ...groupChanges, webFirebase: { apiKey: 'key', projectId: 'shop' } },
    });
  });
  const responses: Record<string, (body: Record<string, string>) => object> = {
    recaptchaParams: () => ({ recaptchaSiteKey: 'site' }),
    'accounts:sendVerificationCode': ({ phoneNumber, recaptchaToken }) => {
      codeRequests.push({ phoneNumber, recaptchaToken });
      return { sessionInfo: 'session' };
    },
    'accounts:signInWithPhoneNumber': body =>
      body['code'] === code
        ? { idToken, refreshToken: 'refresh', expiresIn: '3600', localId: 'eleni' }
        : { error: { code: 400, message: 'INVALID_CODE' } },
    'accounts:lookup': () => ({ users: [{ localId: 'eleni' }] }),
    token: () => ({ access_token: idToken, id_token: idToken, refresh_token: 'refresh', expires_in: '3600' }),
  };
  await page.route(/^https:/, async route => {
    const url = new URL(route.request().url());
    if (url.pathname === '/recaptcha/api.js')
      return route.fulfill({ contentType: 'text/javascript', body: recaptchaScript });
    const respond = responses[url.pathname.split('/').at(-1) ?? ''];
    if (!respond) return route.abort();
    const json = respond(url.pathname.includes('accounts:') ? route.request().postDataJSON() : {});
    return route.fulfill({ status: 'error' in json ? 400 : 200, json });
  });
  return { codeRequests, idToken };
}
