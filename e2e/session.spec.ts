import type { Page } from '@playwright/test';
import { groups } from '../demo/data/groups';
import { expect, switchApp, runUntil, signIn, signInOtherCustomer, test } from './fixture';

const mobile = '6900000000';
const offlineText = 'No active internet connection!';
const loginButton = (page: Page) => page.getByRole('button', { name: 'LOGIN / REGISTER' });
const logOut = async (page: Page) => {
  await page.getByRole('button', { name: /^menu$/i }).click();
  await page.getByRole('button', { name: 'LOG OUT' }).click();
  await page.getByRole('button', { name: 'YES' }).click();
};
const savedToken = (page: Page) => page.evaluate(() => localStorage.getItem('qv_token'));

test.describe('for a signed-in customer', () => {
  test.use({ signedInAs: mobile });

  test('signs the customer out when the server rejects the token', async ({ page, demo }) => {
    demo.state.tokens.clear();
    await page.goto('/');
    await expect(loginButton(page)).toBeVisible();
    await expect.poll(() => savedToken(page)).toBeNull();
  });

  test.describe('who has accepted the terms of a raffle', () => {
    test.use({ localStorage: { currentDrawAcceptedTerms: '1767600000000' } });

    test('deletes the token and the accepted raffle terms on sign-out', async ({ page }) => {
      // A link has opened the app. The app must remove `_branch_match_id`, or a reload would open the link again.
      await page.goto('/?from=mail&_branch_match_id=7');
      await logOut(page);
      await expect(loginButton(page)).toBeVisible();
      expect(new URL(page.url()).search).toBe('?from=mail');
      await loginButton(page).click();
      await expect(page.getByRole('textbox', { name: 'Mobile' })).toBeVisible();
      await page.goBack();
      await expect(page.getByRole('textbox', { name: 'Mobile' })).toBeHidden();
      expect(new URL(page.url()).search, 'Back does not restore the parameter').toBe('?from=mail');
      expect(await savedToken(page)).toBeNull();
      expect(await page.evaluate(() => localStorage['currentDrawAcceptedTerms'])).toBeUndefined();
    });
  });

  test('signs the customer out in every window, and keeps them signed out after a reload', async ({
    page,
    context,
    demo,
  }) => {
    const secondWindow = await context.newPage();
    for (const window of [secondWindow, page]) await window.goto('/');
    await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(2);
    await logOut(page);
    for (const window of [page, secondWindow]) await expect(loginButton(window)).toBeVisible();
    await page.reload();
    await expect(loginButton(page)).toBeVisible();
    expect(await savedToken(page)).toBeNull();
  });

  test('opens the account settings directly by their URL', async ({ page, demo }) => {
    await page.goto('/#/account-settings');
    await expect(page.getByLabel('Last Name')).toBeVisible();
    expect(page.url()).toContain('account-settings');
    expect(demo.requestsFor('get-customer-data')).toHaveLength(1);
  });

  test('shows messages from the server in every window, also after reconnecting', async ({ page, context, demo }) => {
    const secondWindow = await context.newPage();
    for (const window of [page, secondWindow]) await window.goto('/');
    await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(2);

    demo.dropChannels();
    await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(4);
    demo.sendEvent(mobile, { event: 'piraeus_info_popup', comments: 'Your bank says yes' });
    for (const window of [page, secondWindow]) await expect(window.getByText('Your bank says yes')).toBeVisible();
  });

  test('reports a lost connection only after several seconds', async ({ page, demo }) => {
    await page.goto('/');
    await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(1);

    // Stops the clock, so that exactly 4 seconds pass before the first check, also on a slow machine.
    await page.clock.pauseAt(demo.now() + 60_000);
    demo.blockChannels();
    await page.clock.runFor(4000);
    await expect(page.getByText(offlineText)).toHaveCount(0);
    await page.clock.resume();
    await page.clock.runFor(4000);
    // The text appears in the page's header and in a toast.
    await expect(page.getByText(offlineText)).toHaveCount(2);

    demo.blockChannels(false);
    await page.clock.runFor(7000);
    await expect(page.getByText(offlineText)).toHaveCount(0);
  });

  test('reports no lost connection right after the app returns from the background', async ({ page, demo }) => {
    await page.goto('/');
    await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(1);
    await page.clock.pauseAt(demo.now() + 60_000);
    await switchApp(page, 'away');
    demo.blockChannels();
    await page.clock.runFor(60_000);
    await switchApp(page, 'back');
    await page.clock.runFor(4000);
    await expect(page.getByText(offlineText)).toHaveCount(0);
    await page.clock.runFor(4000);
    await expect(page.getByText(offlineText)).toHaveCount(2);
  });
});

test.describe('comments and options of an order', () => {
  const pizza = { cart_id: '1', product_id: 'pizza-margherita', quantity: 1, store_id: 'pondic-grill' };
  test.use({
    localStorage: {
      store_id: 'pondic-grill',
      selectedPaymentMethodID: '"cash"',
      deliveryMethodAddress: '{"orderPickup":true,"dineIn":false}',
      cart: JSON.stringify([pizza]),
    },
  });

  test('keeps comments and options on sign-in, and deletes them on sign-out', async ({ page, context, demo }) => {
    const comments = page.getByLabel('Order comments');
    const greetingCard = page.getByLabel('What shall we write?');
    const total = page.locator('app-cart-prices .total dd');
    const promotion = page.getByRole('checkbox', { name: '2% off for friends' });
    const fillIn = async () => {
      await comments.fill('Door code 4711');
      await greetingCard.fill('For you, my secret love');
      await page.getByRole('checkbox', { name: 'Birthday candle' }).check();
      await promotion.check();
      await expect(total).toHaveText('10.89€');
    };
    const expectCleared = async () => {
      await expect(total).toHaveText('10.50€');
      for (const field of [comments, greetingCard]) await expect(field).toHaveValue('');
      await expect(promotion).not.toBeChecked();
    };
    await page.goto('/#/cart');
    await fillIn();
    await loginButton(page).click();
    await signIn(page, demo, mobile);
    await expect(page.getByLabel('First Name')).toHaveValue('Eleni');
    await expect(comments).toHaveValue('Door code 4711');
    await expect(greetingCard).toHaveValue('For you, my secret love');
    await expect(total).toHaveText('10.89€');

    await page.goto('/#/homepage');
    await logOut(page);
    await expect(loginButton(page)).toBeVisible();
    await page.goto('/#/cart');
    await expectCleared();
    await loginButton(page).click();
    await signIn(page, demo, '6911111111');
    await expect(loginButton(page)).toHaveCount(0);
    await expectCleared();

    // Signing out in another window also clears the comments and options.
    await fillIn();
    const secondWindow = await context.newPage();
    await secondWindow.goto('/');
    await logOut(secondWindow);
    await expect(loginButton(page)).toBeVisible();
    await expectCleared();
    const savedData = await page.evaluate(() => JSON.stringify(localStorage));
    for (const word of ['4711', 'secret']) expect(savedData).not.toContain(word);
  });

  test.describe('when the customer record cannot be loaded', () => {
    const address = { address_id: 'home', formatted_address: '12 Elias Street', userLat: 37.964, userLng: 23.7245 };
    test.use({
      signedInAs: mobile,
      localStorage: {
        store_id: 'pondic-grill',
        deliveryMethodAddress: JSON.stringify({ orderPickup: false, dineIn: false, selectedAddress: address }),
        orderComments: '"Door code 4711"',
        cart: JSON.stringify([pizza]),
      },
    });

    test('does not pass the address and comments on to the next customer who signs in', async ({ page, demo }) => {
      const nextMobile = '6911111111';
      const endFailure = demo.nextRequest('get-customer-data', { fail: 500, times: Infinity });
      await page.goto('/#/cart');
      const deliveryMethod = page.locator('app-delivery-method-address');
      await expect(deliveryMethod).toContainText('12 Elias Street');
      await loginButton(page).click();
      const previousToken = await savedToken(page);
      await signIn(page, demo, nextMobile);
      await expect.poll(() => savedToken(page)).not.toBe(previousToken);
      // If the failure ended earlier, the first customer's record could load before the next customer signs in.
      endFailure();
      await runUntil(page, page.getByText(nextMobile));
      await expect(deliveryMethod).not.toContainText('12 Elias Street');
      await expect(page.getByLabel('Order comments')).toHaveValue('');
      // Waits until the new name is saved. By then, the app would also have saved a wrongly kept address.
      await page.getByLabel('First Name').fill('Nikos');
      await page.getByLabel('First Name').blur();
      await expect.poll(() => demo.customers.get(nextMobile)?.firstName).toBe('Nikos');
      expect(demo.customers.get(nextMobile)?.addresses ?? []).toEqual([]);
    });
  });
});

test.describe('when a guest with an address signs in at the cart', () => {
  const address = { address_id: 'home', formatted_address: '12 Elias Street', userLat: 37.964, userLng: 23.7245 };
  test.use({
    localStorage: {
      store_id: 'pondic-grill',
      deliveryMethodAddress: JSON.stringify({ orderPickup: false, dineIn: false, selectedAddress: address }),
      cart: JSON.stringify([{ cart_id: '1', product_id: 'pizza-margherita', quantity: 1, store_id: 'pondic-grill' }]),
    },
  });

  for (const [name, operation, fault] of [
    ['it loads slowly', 'get-customer-data', { delay: Infinity, times: Infinity }],
    ['saving the address fails at first', 'updateCustomerData', { fail: 500, times: Infinity }],
  ] as const)
    test(`saves doorbell name and floor despite problems with the customer record: ${name}`, async ({ page, demo }) => {
      await page.goto('/#/cart');
      await loginButton(page).click();
      const endFault = demo.nextRequest(operation, fault);
      await signIn(page, demo, mobile);
      // The focus moves to this heading once the customer record has loaded. The other test delays the record.
      if (operation === 'updateCustomerData') await expect(page.getByRole('heading', { name: mobile })).toBeFocused();
      await page.getByLabel('Doorbell name').fill('Marinou');
      await page.getByLabel('Floor').fill('2');
      await page.getByLabel('Floor').blur();
      await page.clock.runFor(8000);
      await expect(page.getByLabel('Floor')).toHaveValue('2');
      endFault();
      await page.getByRole('button', { name: 'CHECKOUT', exact: true }).click();
      const addresses = [{ address_id: 'home', doorbellname: 'Marinou', floor: '2' }];
      await expect.poll(() => demo.customers.get(mobile)).toMatchObject({ addresses });
      await expect(page.locator('app-delivery-method-address')).toContainText('12 Elias Street');
    });
});

test.describe('for a guest with an address and comments', () => {
  const address = { address_id: 'home', formatted_address: '12 Elias Street', userLat: 37.964, userLng: 23.7245 };
  test.use({
    localStorage: {
      store_id: 'pondic-grill',
      deliveryMethodAddress: JSON.stringify({ orderPickup: false, dineIn: false, selectedAddress: address }),
      orderComments: '"Door code 4711"',
      cart: JSON.stringify([{ cart_id: '1', product_id: 'pizza-margherita', quantity: 1, store_id: 'pondic-grill' }]),
    },
  });

  test('keeps the address and comments when a reload interrupts the sign-in and the guest has to repeat it', async ({
    page,
    demo,
  }) => {
    await page.goto('/#/cart');
    await loginButton(page).click();
    const release = demo.nextRequest('get-customer-data', { delay: Infinity, times: Infinity });
    await signIn(page, demo, mobile);
    await expect.poll(() => savedToken(page)).not.toBeNull();
    const firstToken = await savedToken(page);
    await page.reload();
    await runUntil(page, page.locator('app-login-button button:enabled'));
    await loginButton(page).click();
    await signIn(page, demo, mobile);
    await expect.poll(() => savedToken(page)).not.toBe(firstToken);
    release();
    await expect(page.getByLabel('First Name')).toHaveValue('Eleni');
    await expect(page.locator('app-delivery-method-address')).toContainText('12 Elias Street');
    await expect(page.getByLabel('Order comments')).toHaveValue('Door code 4711');
  });
});

test.describe('while the customer record cannot be loaded', () => {
  const noResponse = { delay: Infinity, times: Infinity };
  const newOrderButton = (page: Page) => page.getByRole('button', { name: 'NEW ORDER' });

  test.describe('with a saved token', () => {
    test.use({ signedInAs: mobile, localStorage: { store_id: 'pondic-grill' } });

    test('starts without the customer record after a few seconds, and loads it later', async ({ page, demo }) => {
      const release = demo.nextRequest('get-customer-data', noResponse);
      const startTime = demo.now();
      await page.goto('/');
      await runUntil(page, newOrderButton(page));
      expect(await page.evaluate(() => Date.now())).toBeLessThan(startTime + 20_000);
      await expect(loginButton(page)).toBeHidden();
      await page.goto('/#/cart');
      await expect(loginButton(page)).toBeEnabled();
      release();
      await expect(page.getByLabel('First Name')).toHaveValue('Eleni');
    });

    test('offers to reload on each page that needs the customer record', async ({ page, demo }) => {
      const endFailure = demo.nextRequest('get-customer-data', { refuse: 'general_error', times: Infinity });
      const refreshButton = page.locator('app-list-status').getByRole('button', { name: 'Refresh' });
      for (const path of [
        'ratings',
        'payment-cards',
        'discount-coupons',
        'favoriteProducts',
        'points',
        'affiliate',
        'orders',
      ]) {
        // The query forces a reload. Otherwise the button of the previous page could match.
        await page.goto(`/?${path}#/${path}`);
        await expect(refreshButton).toBeVisible();
      }
      const requestCount = demo.requestsFor('get-customer-data').length;
      await refreshButton.click();
      await expect.poll(() => demo.requestsFor('get-customer-data').length).toBeGreaterThan(requestCount);
      endFailure();
      await runUntil(page, page.getByText('There are no saved orders'), 5000);
    });
  });

  test('does not ask customers to sign in again when they have just signed in', async ({ page, demo }) => {
    await page.goto('/');
    await loginButton(page).click();
    const release = demo.nextRequest('get-customer-data', noResponse);
    await signIn(page, demo, mobile);
    await expect.poll(() => savedToken(page)).not.toBeNull();
    await runUntil(page, newOrderButton(page));
    await expect(page.getByRole('dialog')).toHaveCount(0);
    await expect(loginButton(page)).toBeHidden();
    release();
    await expect(page.getByText('Welcome Eleni!')).toBeVisible();
  });
});

test.describe('for a signed-in customer at the cart', () => {
  const pizza = {
    cart_id: '1',
    product_id: 'pizza-margherita',
    name: 'Margherita',
    quantity: 1,
    store_id: 'pondic-grill',
  };
  const savedData = { store_id: 'pondic-grill', deliveryMethodAddress: '{"orderPickup":true,"dineIn":false}' };
  test.use({ signedInAs: mobile, localStorage: { ...savedData, cart: JSON.stringify([pizza]) } });

  test('does not overwrite newer customer data with a late response', async ({ page, demo }) => {
    const { groupApp } = groups['pondic'];
    const oldCustomer = { ...demo.customers.get(mobile) };
    const data = { pointsSystem: { active: 45 }, updatedCustomer: oldCustomer };
    demo.nextRequest('groupapp.json', {
      response: { ...groupApp, points: { ...groupApp.points, loyaltyCardLevelsActive: true } },
    });
    const release = demo.nextRequest('fetchcustomerpoints', { delay: Infinity, response: { success: true, data } });
    await page.goto('/#/cart');
    const firstNameField = page.getByLabel('First Name');
    await expect(firstNameField).toHaveValue('Eleni');
    await expect.poll(() => demo.requestsFor('fetchcustomerpoints')).toHaveLength(1);

    const addresses = [{ address_id: 'beach', formatted_address: '1 Beach Road' }];
    Object.assign(demo.customers.get(mobile)!, { addresses });
    await firstNameField.fill('Nora');
    await firstNameField.blur();
    await expect.poll(() => demo.customers.get(mobile)).toMatchObject({ firstName: 'Nora', addresses });

    const responseArrived = page.waitForResponse(/fetchcustomerpoints/);
    release();
    await (await responseArrived).finished();
    await page.getByLabel('Last Name').fill('Marinaki');
    await page.getByLabel('Last Name').blur();
    await expect.poll(() => demo.customers.get(mobile)).toMatchObject({ lastName: 'Marinaki', firstName: 'Nora' });
    await expect(firstNameField).toHaveValue('Nora');
  });

  test('closes the order summary when another window signs in a different customer', async ({ page, demo }) => {
    const nextMobile = '6911111111';
    demo.signIn(nextMobile);
    Object.assign(demo.customers.get(nextMobile)!, { firstName: 'Nikos', lastName: 'Pappas' });
    await page.goto('/#/cart');
    await page.getByRole('button', { name: 'CHECKOUT', exact: true }).click();
    const sendButton = page.getByRole('button', { name: 'Send', exact: true });
    await expect(sendButton).toBeVisible();
    await page.keyboard.press('Escape');
    const firstNameField = page.getByLabel('First Name');
    await firstNameField.fill('Nora');
    await page.getByRole('button', { name: 'CHECKOUT', exact: true }).click();
    await expect(sendButton).toBeVisible();
    await firstNameField.evaluate((field: HTMLInputElement) => {
      field.value = 'Typed';
      field.dispatchEvent(new Event('input', { bubbles: true }));
    });

    await signInOtherCustomer(page, demo, nextMobile);
    await expect(sendButton).toBeHidden();
    await expect(firstNameField).toHaveValue('Nikos');
    await page.getByRole('button', { name: 'CHECKOUT', exact: true }).click();
    await expect.poll(() => demo.requestsFor('calculateFinalPriceForCustomer').length).toBeGreaterThan(2);
    await page.clock.runFor(3000);
    expect(demo.customers.get(nextMobile)).toMatchObject({ firstName: 'Nikos' });
    expect(demo.requestsFor('createorder')).toHaveLength(0);
  });

  test('tells the customer at checkout that the session has ended', async ({ page, demo }) => {
    await page.goto('/#/cart');
    await expect(page.getByLabel('First Name')).toHaveValue('Eleni');
    await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(1);
    demo.state.tokens.clear();
    await page.getByRole('button', { name: 'CHECKOUT', exact: true }).click();
    await expect(page.getByText('You have been signed out')).toBeVisible();
    expect(await savedToken(page)).toBeNull();
  });
});
