import type { Page } from '@playwright/test';
import { mockFirebase, firebaseLoginResponse, useFirebase } from './firebase';
import { expect, test } from './fixture';

const mobile = '6900000000';
const welcomeText = (page: Page) => page.getByText('Welcome Eleni!');
const savedToken = (page: Page) => page.evaluate(() => localStorage.getItem('qv_token'));

/** Waits for the field of the one-time code. The field appears once the code has been sent. */
async function waitForCodeField(page: Page, name = '6-digit code') {
  const field = page.getByRole('textbox', { name });
  await expect(field).toBeFocused();
  return field;
}

async function requestCode(page: Page, number = mobile) {
  await page.getByRole('button', { name: 'LOGIN / REGISTER' }).click();
  await page.getByRole('textbox', { name: 'Mobile' }).fill(number);
  await page.getByRole('button', { name: 'Add mobile' }).click();
  return waitForCodeField(page);
}

/** Delays the script of reCAPTCHA until the returned function is called. */
async function delayRecaptcha(page: Page) {
  let release = () => {};
  const released = new Promise<void>(resolve => (release = resolve));
  await page.route(/recaptcha\/api.js/, async route => {
    await released;
    await route.fallback();
  });
  return release;
}

/** Reloads the page, and waits long enough for popups that open by themselves. */
async function reload(page: Page) {
  await page.reload();
  await expect(page.getByRole('button', { name: 'LOGIN / REGISTER' })).toBeEnabled();
  await page.clock.runFor(1000);
  await page.waitForLoadState('networkidle');
  await page.clock.runFor(1000);
}

test('signs a guest in with mobile number and code, also after a reload', async ({ page, demo }) => {
  await page.goto('/');
  const response = { event: 'one_time_password', gateway: 'sms', success: true, comment_id: 'code-without-text' };
  demo.nextRequest('create_one_time_password', { response });
  // As copied from contacts, with hyphens and invisible characters.
  const codeField = await requestCode(page, '\u202a690-000 0000\u202c');
  await expect(codeField).not.toHaveAttribute('aria-invalid');
  expect(demo.requestsFor('create_one_time_password')).toMatchObject([{ body: { mobile, platform: 'browser' } }]);

  await codeField.pressSequentially('12345');
  await expect(page.getByRole('button', { name: 'OK' })).toBeDisabled();
  // Delays the closing of the popup, so that the login response arrives first.
  await page.locator('ion-modal').evaluate((popup: HTMLElement & { dismiss(): Promise<boolean> }) => {
    const dismiss = popup.dismiss.bind(popup);
    popup.dismiss = () => new Promise(closed => setTimeout(() => closed(dismiss()), 1000));
  });
  await codeField.fill(demo.code(mobile));
  await codeField.press('Enter');
  await expect(welcomeText(page)).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(1);
  expect(demo.state.tokens.has((await savedToken(page)) ?? '')).toBe(true);

  await page.reload();
  await expect(welcomeText(page)).toBeVisible();
});

test('lets the guest request a code again at once if the network changed during the first request', async ({
  page,
  demo,
}) => {
  await page.goto('/');
  await expect.poll(() => demo.requestsFor('user-test-connection')).toHaveLength(1);
  for (const lostRequest of ['create_one_time_password', 'user-test-connection'])
    demo.nextRequest(lostRequest, { loseResponse: 'silently' });
  await page.getByRole('button', { name: 'LOGIN / REGISTER' }).click();
  const numberField = page.getByRole('textbox', { name: 'Mobile' });
  await numberField.fill(mobile);
  for (let i = 0; i < 2; i++) await numberField.press('Enter');
  await expect.poll(() => demo.requestsFor('create_one_time_password')).toHaveLength(1);
  await page.evaluate(() => dispatchEvent(new Event('online')));
  await page.clock.runFor(3500);
  // A second press of Enter requests no second code, which would make the first one invalid.
  expect(demo.requestsFor('create_one_time_password')).toHaveLength(1);
  await expect(page.getByText('There is a connection issue')).toBeVisible();
  await page.clock.runFor(1500);
  await page.getByRole('button', { name: 'Add mobile' }).click();
  await waitForCodeField(page);
});

test('keeps an invalid number or a wrong code in its field for correction', async ({ page, demo }) => {
  await page.goto('/');
  await page.getByRole('button', { name: 'LOGIN / REGISTER' }).click();
  const numberField = page.getByRole('textbox', { name: 'Mobile' });
  await numberField.fill('69000');
  // Some refusals give no reason.
  const refusal = { event: 'one_time_password', gateway: 'sms', success: false };
  demo.nextRequest('create_one_time_password', { response: refusal });
  await page.getByRole('button', { name: 'Add mobile' }).click();
  await expect(page.getByText('Please check your mobile number')).toBeVisible();
  await numberField.fill(mobile);
  await expect(page.getByText('Please check your mobile number')).toBeHidden();
  await page.getByRole('button', { name: 'Add mobile' }).click();

  const codeField = await waitForCodeField(page);
  const sentCode = demo.code(mobile);
  await codeField.fill(sentCode.slice(0, 5) + ((Number(sentCode[5]) + 1) % 10));
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(page.getByText('Wrong or expired code!')).toBeVisible();
  expect(await savedToken(page)).toBeNull();
  await codeField.press('End');
  await codeField.press('Backspace');
  await expect(page.getByText('Wrong or expired code!')).toBeHidden();
  await codeField.pressSequentially(sentCode[5]);
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(welcomeText(page)).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  expect(demo.requestsFor('create_one_time_password')).toHaveLength(2);
});

test('lets the guest correct the mobile number, also after closing the code popup', async ({ page, demo }) => {
  const numberField = page.getByRole('textbox', { name: 'Mobile' });
  await page.goto('/');
  await requestCode(page, '+491711111111');
  await page.getByRole('button', { name: 'Close' }).click();
  await page.getByRole('button', { name: 'LOGIN / REGISTER' }).click();
  await expect(numberField).toHaveValue('+491711111111');
  await numberField.press('Enter');
  await waitForCodeField(page);
  await page.getByRole('button', { name: 'EDIT' }).click();
  await expect(numberField).toHaveValue('+491711111111');
  await numberField.fill(mobile);
  await numberField.press('Enter');
  await (await waitForCodeField(page)).fill(demo.code(mobile));
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(welcomeText(page)).toBeVisible();
});

test('ignores a late login response for a number that was changed meanwhile', async ({ page, demo }) => {
  await page.goto('/');
  const release = demo.nextRequest('login', { delay: Infinity });
  const codeField = await requestCode(page, '6911111111');
  await codeField.fill(demo.code('6911111111'));
  await codeField.press('Enter');
  await expect.poll(() => demo.requestsFor('login')).toHaveLength(1);
  // Waits 30 seconds, until the loading indicator closes and EDIT can be tapped.
  await page.clock.runFor(30_000);
  await page.getByRole('button', { name: 'EDIT' }).click();
  await page.getByRole('textbox', { name: 'Mobile' }).fill(mobile);
  await page.getByRole('button', { name: 'Add mobile' }).click();
  await waitForCodeField(page);
  release();
  await expect.poll(() => demo.customers.has('6911111111')).toBe(true);
  await codeField.fill(demo.code(mobile));
  await codeField.press('Enter');
  await expect(welcomeText(page)).toBeVisible();
  expect(demo.state.tokens.get((await savedToken(page)) ?? '')?.mobile).toBe(mobile);
});

test('lets the guest type a new code over the wrong one without deleting it first', async ({ page, demo }) => {
  await page.goto('/');
  const codeField = await requestCode(page);
  const sentCode = demo.code(mobile);
  const wrongCode = sentCode.slice(0, 5) + ((Number(sentCode[5]) + 1) % 10);
  await codeField.pressSequentially('12');
  // Phones suggest the code from a text message and insert it at the cursor.
  await page.keyboard.insertText(wrongCode);
  await expect(codeField).toHaveValue(wrongCode);
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(page.getByText('Wrong or expired code!')).toBeVisible();
  // On a phone, a tap into the field opens the keyboard again.
  await codeField.click();
  await page.keyboard.type(sentCode);
  await page.keyboard.press('Enter');
  await expect(welcomeText(page)).toBeVisible();
});

test('sends a new login code after a tap on "Resend SMS"', async ({ page, demo }) => {
  await page.goto('/');
  await requestCode(page);
  await page.getByRole('button', { name: 'Resend SMS' }).click();
  await expect(page.getByRole('textbox', { name: 'Mobile' })).toHaveValue(mobile);
  await page.getByRole('button', { name: 'Add mobile' }).click();
  const codeField = await waitForCodeField(page);
  await codeField.fill(demo.code(mobile));
  await codeField.press('Enter');
  await expect(welcomeText(page)).toBeVisible();
  expect(demo.requestsFor('create_one_time_password')).toHaveLength(2);
});

test('reopens the code popup after a reload, unless it was closed or the code is too old', async ({ page, demo }) => {
  const codeField = page.getByRole('textbox', { name: '6-digit code' });
  await page.goto('/');
  await requestCode(page);
  await reload(page);
  await reload(page);
  await waitForCodeField(page);
  await expect(page.getByText(mobile)).toBeVisible();
  await page.getByRole('button', { name: 'Close' }).click();
  await expect(codeField).toBeHidden();
  await reload(page);
  await expect(codeField).toBeHidden();

  await requestCode(page);
  await page.clock.runFor(5 * 60_000);
  await reload(page);
  await expect(codeField).toBeHidden();

  await requestCode(page);
  await reload(page);
  await codeField.fill(demo.code(mobile));
  await codeField.press('Enter');
  await expect(welcomeText(page)).toBeVisible();
  expect(await page.evaluate(() => JSON.stringify(sessionStorage))).not.toContain(mobile);
});

test('does not reopen the code popup after a reload if Firebase sent the code, because the reload makes it invalid', async ({
  page,
  demo,
}) => {
  await mockFirebase(page, '123456');
  demo.nextRequest('create_one_time_password', { response: firebaseLoginResponse });
  await page.goto('/');
  await requestCode(page);
  await reload(page);
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

for (const recaptchaVerifierCheckbox of [false, true]) {
  test(`signs in by Firebase with ${recaptchaVerifierCheckbox ? 'a visible' : 'an invisible'} reCAPTCHA`, async ({
    page,
    demo,
  }) => {
    const { codeRequests, idToken } = await mockFirebase(page, '123456', { recaptchaVerifierCheckbox });
    demo.nextRequest('create_one_time_password', { response: firebaseLoginResponse });
    demo.nextRequest('login', {
      response: { event: 'login_response', validPassword: true, qv_token: demo.signIn(mobile) },
    });
    await page.goto('/');
    await page.getByRole('button', { name: 'LOGIN / REGISTER' }).click();
    if (recaptchaVerifierCheckbox) {
      await expect(page.getByRole('textbox')).toBeHidden();
      await page.getByRole('checkbox').click();
    }
    await page.getByRole('textbox', { name: 'Mobile' }).fill(mobile);
    await page.getByRole('button', { name: 'Add mobile' }).click();

    const codeField = await waitForCodeField(page);
    await codeField.fill('654321');
    await page.getByRole('button', { name: 'OK' }).click();
    await expect(page.getByText('Please type the correct SMS password')).toBeVisible();
    await codeField.fill('123456');
    await page.getByRole('button', { name: 'OK' }).click();
    await expect(welcomeText(page)).toBeVisible();
    expect(codeRequests).toEqual([{ phoneNumber: '+306900000000', recaptchaToken: 'a-person' }]);
    expect(demo.requestsFor('login')).toMatchObject([{ body: { password: '123456', firebase_id_token: idToken } }]);
  });
}

test('sends the code as soon as reCAPTCHA is ready if the number was entered before', async ({ page, demo }) => {
  const { codeRequests } = await mockFirebase(page, '123456');
  const release = await delayRecaptcha(page);
  demo.nextRequest('create_one_time_password', { response: firebaseLoginResponse });
  await page.goto('/');
  await page.getByRole('button', { name: 'LOGIN / REGISTER' }).click();
  const numberField = page.getByRole('textbox', { name: 'Mobile' });
  await numberField.fill(mobile);
  await numberField.press('Enter');
  release();
  await waitForCodeField(page);
  expect(codeRequests).toHaveLength(1);
});

test('shows the reCAPTCHA checkbox again when the code could not be sent', async ({ page, demo }) => {
  await mockFirebase(page, '123456', { recaptchaVerifierCheckbox: true });
  const quotaExceeded = { status: 400, json: { error: { code: 400, message: 'QUOTA_EXCEEDED' } } };
  await page.route(/accounts:sendVerificationCode/, route => route.fulfill(quotaExceeded), { times: 1 });
  demo.nextRequest('create_one_time_password', { response: firebaseLoginResponse, times: 2 });
  await page.goto('/');
  await page.getByRole('button', { name: 'LOGIN / REGISTER' }).click();
  await page.getByRole('checkbox').click();
  await page.getByRole('textbox', { name: 'Mobile' }).fill(mobile);
  await page.getByRole('button', { name: 'Add mobile' }).click();

  await expect(page.getByText('Something went wrong, please try again!')).toBeVisible();
  await expect(page.getByRole('textbox', { name: 'Mobile' })).toBeHidden();
  await page.getByRole('checkbox').click();
  await expect(page.getByRole('textbox', { name: 'Mobile' })).toHaveValue(mobile);
  await page.getByRole('button', { name: 'Add mobile' }).click();
  await waitForCodeField(page);
});

test('lets the guest request a new code again after a refusal, also if the server then sends the code itself', async ({
  page,
  demo,
}) => {
  await mockFirebase(page, '123456', { recaptchaVerifierCheckbox: true });
  const serverResponse = { event: 'one_time_password', gateway: 'firebase', success: true };
  for (const response of [firebaseLoginResponse, { ...serverResponse, success: false }, serverResponse])
    demo.nextRequest('create_one_time_password', { response });
  await page.goto('/');
  await page.getByRole('button', { name: 'LOGIN / REGISTER' }).click();
  await page.getByRole('checkbox').click();
  await page.getByRole('textbox', { name: 'Mobile' }).fill(mobile);
  await page.getByRole('button', { name: 'Add mobile' }).click();
  await page.getByRole('button', { name: 'Resend SMS' }).click();
  await page.getByRole('checkbox').click();
  await expect(page.getByText('Please check your mobile number')).toBeVisible();
  await page.getByRole('button', { name: 'Add mobile' }).click();

  const codeField = await waitForCodeField(page);
  await codeField.fill('654321');
  await codeField.press('Enter');
  await expect.poll(() => demo.requestsFor('login')).toMatchObject([{ body: { password: '654321' } }]);
  expect(demo.requestsFor('create_one_time_password')).toHaveLength(3);
});

async function selectDelivery(page: Page) {
  await page.getByRole('button', { name: 'NEW ORDER' }).click();
  await page.locator('app-order-now-popup').getByText('Delivery', { exact: true }).click();
}

test.describe('for a guest who selects delivery', () => {
  const recaptchaPopup = (page: Page) => page.locator('app-firebase-recaptcha');

  test('shows the address field only after a reCAPTCHA, which keeps bots out', async ({ page }) => {
    await mockFirebase(page, '123456');
    const release = await delayRecaptcha(page);
    await page.goto('/');
    await selectDelivery(page);
    await expect(recaptchaPopup(page).getByRole('progressbar')).toBeVisible();
    release();
    await recaptchaPopup(page).getByRole('checkbox').click();
    await expect(page.getByPlaceholder('Type your address here')).toBeVisible();
  });

  test('reports an error when reCAPTCHA cannot be loaded', async ({ page }) => {
    await mockFirebase(page, '123456');
    await page.route(/recaptcha\/api.js/, route => route.abort());
    await page.goto('/');
    await selectDelivery(page);
    await expect(page.getByText('There is a connection issue')).toBeVisible();
    await expect(recaptchaPopup(page)).toBeHidden();
  });
});

const recaptchaPopups: [name: string, group: string, open: (page: Page) => Promise<void>][] = [
  ['the login popup', 'pondic', page => page.getByRole('button', { name: 'LOGIN / REGISTER' }).click()],
  ['the login for appointments', 'orlinda', page => page.getByRole('button', { name: 'Login / Register' }).click()],
  ['the security check', 'pondic', selectDelivery],
];
for (const [name, group, openPopup] of recaptchaPopups) {
  test(`shows the whole reCAPTCHA box in ${name}, also on small phones`, async ({ page, demo }) => {
    demo.setGroup(group);
    await mockFirebase(page, '123456', { recaptchaVerifierCheckbox: true });
    await page.goto('/');
    await openPopup(page);
    for (const width of [320, 390, 1280]) {
      await page.setViewportSize({ width, height: 640 });
      await expect(page.locator('.outside-check')).toBeInViewport({ ratio: 1 });
    }
  });
}

test('reports an error when the group has no Firebase API key', async ({ page }) => {
  await useFirebase(page);
  const missingKeyLogged = page.waitForEvent('console', message => message.text().includes('webFirebase.apiKey'));
  await page.goto('/');
  await page.getByRole('button', { name: 'LOGIN / REGISTER' }).click();
  await expect(page.getByText('There is a connection issue')).toBeVisible();
  await missingKeyLogged;
});

test('accepts only a mobile number of ten digits, without country code, at the login of a booking app', async ({
  page,
  demo,
}) => {
  demo.setGroup('orlinda');
  await page.goto('/');
  await page.getByRole('button', { name: 'Login / Register' }).click();
  const numberField = page.getByRole('textbox', { name: 'Mobile number' });
  const loginButton = page.getByRole('button', { name: 'Login', exact: true });
  await numberField.pressSequentially('69x0000000');
  await expect(numberField).toHaveValue('690000000');
  await expect(loginButton).toBeDisabled();
  await numberField.pressSequentially('01');
  await expect(numberField).toHaveValue(mobile);
  // Phones fill in the number with its country code.
  await numberField.fill('+30 690 000 0000');
  await expect(numberField).toHaveValue(mobile);
  // Arabic and Persian keyboards have their own digits.
  await numberField.fill('٦٩٠٠٠٠٠٠٠٠');
  await expect(numberField).toHaveValue(mobile);
  await loginButton.click();
  const codeField = await waitForCodeField(page, 'enter the code');
  await codeField.fill(demo.code(mobile).replace(/\d/g, digit => '۰۱۲۳۴۵۶۷۸۹'[Number(digit)]));
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(page.getByRole('img', { name: 'You are signed in' })).toBeVisible();
});
