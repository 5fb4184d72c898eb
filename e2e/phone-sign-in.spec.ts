import { firebaseLoginResponse, useFirebase } from './firebase';
import { expect, test } from './phone';

const mobile = '6900000000';

test('signs in on a phone with a code that the Firebase plugin verifies', async ({ page, phone, demo }) => {
  const confirmations: unknown[] = [];
  phone.plugins['FirebaseAuthentication']['confirmVerificationCode'] = options => {
    confirmations.push(options);
    if (options.verificationCode !== '123456') throw new Error('That was not the code');
    return {};
  };
  await useFirebase(page);
  demo.nextRequest('create_one_time_password', { response: firebaseLoginResponse });
  demo.nextRequest('login', {
    response: { event: 'login_response', validPassword: true, qv_token: demo.signIn(mobile) },
  });
  await page.goto('/');
  await page.getByRole('button', { name: 'LOGIN / REGISTER' }).click();
  const loginPrompt = page.getByRole('alertdialog');
  await loginPrompt.getByRole('button', { name: 'OK' }).click();
  await expect(page.locator('ion-toast')).toContainText('Please enter your mobile!');
  await loginPrompt.getByRole('textbox').fill('690 000 0000');
  await loginPrompt.getByRole('textbox').press('Enter');
  await expect.poll(() => demo.requestsFor('create_one_time_password')).toMatchObject([{ body: { mobile } }]);

  await phone.emit('FirebaseAuthentication', 'phoneCodeSent', { verificationId: 'call-1' });
  const codeField = page.getByRole('textbox', { name: '6-digit code' });
  await codeField.fill('000000');
  await codeField.press('Enter');
  await expect(page.getByText('That was not the code')).toBeVisible();
  await codeField.fill('123456');
  await codeField.press('Enter');
  await expect(page.getByText('Welcome Eleni!')).toBeVisible();
  expect(confirmations[1]).toEqual({ verificationId: 'call-1', verificationCode: '123456' });
  expect(demo.requestsFor('login')).toMatchObject([{ body: { firebase_id_token: 'proof' } }]);
});

test('signs in without a code when the phone verifies the number automatically', async ({ page, phone, demo }) => {
  await useFirebase(page);
  demo.nextRequest('create_one_time_password', { response: firebaseLoginResponse });
  demo.nextRequest('login', {
    response: { event: 'login_response', validPassword: true, qv_token: demo.signIn(mobile) },
  });
  await page.goto('/');
  await page.getByRole('button', { name: 'LOGIN / REGISTER' }).click();
  await page.getByRole('alertdialog').getByRole('textbox').fill(mobile);
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
  await phone.emit('FirebaseAuthentication', 'phoneVerificationCompleted', { user: { uid: 'eleni' } });
  await expect(page.getByText('Welcome Eleni!')).toBeVisible();
  expect(demo.requestsFor('login')).toMatchObject([{ body: { mobile, firebase_id_token: 'proof' } }]);
});

test('adds a favourite after a guest has signed in for it, even if they first typed a wrong phone number', async ({
  page,
  demo,
}) => {
  const loginPrompt = page.getByRole('alertdialog');
  const codeField = page.getByRole('textbox', { name: '6-digit code' });
  const favouriteButton = page.getByRole('button', { name: 'Favorites' });
  await page.goto('/#/catalog');
  await page.getByRole('button', { name: 'OK, got it' }).click();
  await page.getByRole('heading', { name: 'Pizza Margherita' }).first().click();
  await favouriteButton.click();
  await loginPrompt.getByRole('button', { name: 'Login' }).click();
  await loginPrompt.getByRole('textbox').fill('6911111111');
  await loginPrompt.getByRole('button', { name: 'OK' }).click();
  await page.getByRole('button', { name: 'EDIT' }).click();
  await expect(loginPrompt.getByRole('textbox')).toHaveValue('6911111111');
  await loginPrompt.getByRole('textbox').fill(mobile);
  await loginPrompt.getByRole('button', { name: 'OK' }).click();
  await expect(page.getByText(mobile)).toBeVisible();
  await codeField.fill(demo.code(mobile));
  await codeField.press('Enter');
  await expect(favouriteButton).toHaveAttribute('aria-pressed', 'true');
});

test('lets the customer retry a failed login without a new code if Firebase has already accepted the old one', async ({
  page,
  phone,
  demo,
}) => {
  let isCodeUsed = false;
  phone.plugins['FirebaseAuthentication']['confirmVerificationCode'] = () => {
    if (isCodeUsed) throw new Error('The code has expired');
    isCodeUsed = true;
    return {};
  };
  let isOnline = false;
  phone.plugins['FirebaseAuthentication']['getIdToken'] = () => {
    if (!isOnline) throw new Error('A network error has occurred');
    return { token: 'proof' };
  };
  await useFirebase(page);
  demo.nextRequest('create_one_time_password', { response: firebaseLoginResponse });
  demo.nextRequest('login', { response: { event: 'login_response', validPassword: false } });
  await page.goto('/');
  await page.getByRole('button', { name: 'LOGIN / REGISTER' }).click();
  await page.getByRole('alertdialog').getByRole('textbox').fill(mobile);
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
  await phone.emit('FirebaseAuthentication', 'phoneCodeSent', { verificationId: 'call-1' });
  const codeField = page.getByRole('textbox', { name: '6-digit code' });
  await codeField.fill('123456');
  await codeField.press('Enter');
  await expect(page.getByText('A network error has occurred')).toBeVisible();
  isOnline = true;
  await codeField.press('Enter');
  await expect(page.getByText('Wrong or expired code!')).toBeVisible();
  demo.nextRequest('login', {
    response: { event: 'login_response', validPassword: true, qv_token: demo.signIn(mobile) },
  });
  await codeField.press('Enter');
  await expect(page.getByText('Welcome Eleni!')).toBeVisible();
});

test.describe(() => {
  test.use({ signedInAs: mobile, system: 'ios' });

  // On iPhones, each call to Firebase crashes apps that have no Firebase project.
  test('does not call Firebase when a customer signs out on an iPhone, where the call could crash the app', async ({
    page,
    phone,
    demo,
  }) => {
    await useFirebase(page);
    await page.goto('/');
    await page.getByRole('button', { name: 'MENU', exact: true }).click();
    await page.getByRole('button', { name: 'LOG OUT' }).click();
    await page.getByRole('button', { name: 'YES' }).click();
    demo.nextRequest('create_one_time_password', { response: firebaseLoginResponse });
    await page.getByRole('button', { name: 'LOGIN / REGISTER' }).click();
    await page.getByRole('alertdialog').getByRole('textbox').fill(mobile);
    await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
    const firebaseCalls = () => phone.calls.filter(call => call.startsWith('FirebaseAuthentication'));
    await expect.poll(firebaseCalls).toContain('FirebaseAuthentication.signInWithPhoneNumber');
    expect(firebaseCalls()[0]).toBe('FirebaseAuthentication.setLanguageCode');
  });
});
