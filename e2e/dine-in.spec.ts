import type { Page } from '@playwright/test';
import { groups } from '../demo/data/groups';
import { tableUrl } from '../demo/tables';
import { firebaseLoginResponse, mockFirebase } from './firebase';
import { button, expect, noon, runUntil, test } from './fixture';
import { test as onPhone } from './phone';

const cafePosition = { latitude: 37.968, longitude: 23.7445 };
/** Returns the position that is `metres` north of the café. */
const metresAway = (metres: number) => ({ ...cafePosition, latitude: cafePosition.latitude + metres / 111_195 });

const tablePopup = (page: Page) => page.locator('app-dine-in-modal');
const savedDeliveryMethod = (page: Page) =>
  page.evaluate(() => JSON.parse(localStorage['deliveryMethodAddress'] ?? 'null'));
const tableChoice = (table_id: string) => ({ orderPickup: false, dineIn: true, selectedDineInTable: { table_id } });

async function startDineIn(page: Page) {
  await button(page, 'NEW ORDER').click();
  await page.locator('app-order-now-popup').getByText('Dine In', { exact: true }).click();
}

async function chooseTable(page: Page, store: string, table: string) {
  await tablePopup(page)
    .getByRole('button', { name: /Store|Koukaki|Pangrati/ })
    .click();
  await page.locator('app-select-store-popup').getByRole('button', { name: store }).click();
  await tablePopup(page).locator('ion-select').click();
  await page.getByRole('radio', { name: table }).click();
  await button(page, 'select').click();
  await button(page, 'CONTINUE').click();
}

test.describe('at a store with a single table', () => {
  test.use({ permissions: ['geolocation'], geolocation: metresAway(101) });

  test('selects the table without questions as soon as the guest is within 100 metres of the store', async ({
    page,
    context,
    demo,
  }) => {
    demo.setGroup('talvero');
    await page.goto('/');
    await startDineIn(page);
    await expect(page.getByText('you are outside of the store')).toBeVisible();
    await context.setGeolocation(metresAway(99));
    await button(page, 'RE-LOCATE').click();
    await expect(page).toHaveURL(/catalog/);
    expect(await savedDeliveryMethod(page)).toMatchObject(tableChoice('talvero-1'));
  });

  test.describe('with the table selected on an earlier visit', () => {
    const deliveryMethodAddress = JSON.stringify(tableChoice('talvero-1'));
    test.use({ localStorage: { deliveryMethodAddress }, geolocation: metresAway(310) });

    test('keeps the table if the guest is less than 300 metres from the store', async ({ page, context, demo }) => {
      demo.setGroup('talvero');
      await page.goto('/');
      await expect(page.getByText('you are outside of the store')).toBeVisible();
      await context.setGeolocation(metresAway(250));
      await button(page, 'RE-LOCATE').click();
      await expect(button(page, 'RE-LOCATE')).toBeHidden();
      expect(await savedDeliveryMethod(page)).toMatchObject(tableChoice('talvero-1'));
    });

    test('deselects the table when the guest closes the warning that the store is more than 300 metres away', async ({
      page,
      demo,
    }) => {
      demo.setGroup('talvero');
      await page.goto('/');
      await expect(button(page, 'RE-LOCATE')).toBeVisible();
      await button(page, 'Close').click();
      await expect.poll(() => savedDeliveryMethod(page)).toMatchObject({ orderPickup: null, dineIn: null });
    });
  });

  test.describe('with a coffee in the cart', () => {
    const cartLine = { cart_id: '1', product_id: 'greek-coffee', store_id: 'talvero-cafe', quantity: 1 };
    const savedData = {
      deliveryMethodAddress: JSON.stringify(tableChoice('talvero-1')),
      cart: JSON.stringify([cartLine]),
      selectedPaymentMethodID: '"cash"',
    };
    test.use({ localStorage: savedData, signedInAs: '6900000000', geolocation: metresAway(250) });

    test('allows checkout 250 metres from the store only after RE-LOCATE, which accepts 300 metres instead of 100', async ({
      page,
      demo,
    }) => {
      demo.setGroup('talvero');
      await page.goto('/#/cart');
      await button(page, 'CHECKOUT').click();
      await expect(page.getByText('you are outside of the store')).toBeVisible();
      // RE-LOCATE accepts guests up to 300 metres from the store, CHECKOUT only up to 100 metres.
      await button(page, 'RE-LOCATE').click();
      await expect(page.locator('app-send-order-popup')).toBeVisible();
    });
  });
});

test.describe('with a dine-in order started an hour ago', () => {
  const cartLine = { cart_id: '1', product_id: 'pizza-margherita', store_id: 'pondic-grill', quantity: 1 };
  const deliveryMethod = {
    ...tableChoice('grill-2'),
    selectedDineInTable: { table_id: 'grill-2', name: 'Τραπέζι 2' },
    dineInOrderStartTimestamp: `${Date.parse(noon) - 61 * 60_000}`,
  };
  const savedData = {
    store_id: 'pondic-grill',
    cart: JSON.stringify([cartLine]),
    deliveryMethodAddress: JSON.stringify(deliveryMethod),
  };
  test.use({ localStorage: savedData });

  test('asks whether to continue an earlier dine-in order or to start a new one', async ({ page }) => {
    await page.goto('/#/cart');
    const question = page.getByRole('alertdialog', { name: 'On going order' });
    await expect(question).toContainText('your current order at the table Τραπέζι 2?');
    await button(page, 'Continue').click();
    expect(await savedDeliveryMethod(page)).toMatchObject(tableChoice('grill-2'));
    expect(await page.evaluate(() => localStorage['cart'])).toContain('margherita');

    await page.reload();
    await button(page, 'New order').click();
    await expect(page).toHaveURL(/homepage/);
    expect(await savedDeliveryMethod(page)).toMatchObject({ dineIn: null, selectedDineInTable: null });
    expect(await page.evaluate(() => localStorage['cart'])).toBeUndefined();
  });

  test.describe('as a signed-in customer', () => {
    test.use({ signedInAs: '6900000000' });

    test('asks whether guests are still at the table if they send an order whose summary was open for an hour', async ({
      page,
      demo,
    }) => {
      await page.goto('/#/cart');
      await button(page, 'Continue').click();
      await button(page, 'CHECKOUT').click();
      await expect(button(page, 'Send')).toBeVisible();
      await page.clock.setSystemTime(demo.now() + 61 * 60_000);
      await button(page, 'Send').click();
      await runUntil(page, button(page, 'New order'));
      await button(page, 'New order').click();
      await expect(page).toHaveURL(/homepage/);
      expect(demo.state.orders).toEqual([]);
    });
  });
});

test.describe('at a table of a store that takes preorders', () => {
  test.use({
    localStorage: { store_id: 'pondic-grill', deliveryMethodAddress: JSON.stringify(tableChoice('grill-2')) },
  });

  test('marks products as unavailable that can only be preordered', async ({ page }) => {
    await page.goto('/#/catalog');
    await page.getByRole('button', { name: 'Desserts' }).click();
    await expect(page.getByRole('button', { name: 'Birthday cake' })).toContainText('Not Available');
    await page.getByRole('button', { name: 'Order ahead' }).click();
    await expect(page.locator('section.rows', { hasText: 'Order ahead' })).toContainText('1 unavailable');
  });
});

test.describe('with a shared account', () => {
  test.use({ permissions: ['geolocation'], geolocation: cafePosition });

  test('signs guests in to the shared account of a table until they select another table', async ({ page, demo }) => {
    await page.goto('/');
    await startDineIn(page);
    await expect(button(page, 'CONTINUE')).toBeDisabled();
    await chooseTable(page, 'Pangrati Café', 'Στην μπάρα');
    await expect(page).toHaveURL(/catalog/);
    await expect.poll(() => demo.requestsFor('get-customer-data')).toHaveLength(1);
    expect(demo.requestsFor('quenvo-fetch-dinein-table-data')).toHaveLength(1);
    expect(await page.evaluate(() => localStorage['qv_token'])).toBeUndefined();
    // With a shared account, guests can only order at the table: the home page redirects to the catalog.
    await page.goto('/#/homepage');
    await expect(page).toHaveURL(/catalog/);

    await page.goto('/#/cart');
    await button(page, 'Change').click();
    await chooseTable(page, 'Pangrati Café', 'Στην αυλή');
    await expect(page).toHaveURL(/cart/);
    await expect.poll(() => savedDeliveryMethod(page)).toMatchObject(tableChoice('cafe-garden'));
    await expect(page.locator('app-delivery-method-address')).toContainText('Στην αυλή');
    await page.goto('/#/homepage');
    await expect(button(page, 'NEW ORDER')).toBeVisible();
  });

  test.describe('outside the store', () => {
    test.use({ geolocation: metresAway(900) });

    test('signs the guest out of the shared account, and offers all order types again', async ({ page, demo }) => {
      await page.goto('/');
      await startDineIn(page);
      const releaseResponse = demo.nextRequest('get-customer-data', { delay: Infinity });
      await chooseTable(page, 'Pangrati Café', 'Στην μπάρα');
      await expect(page.getByText('you are outside of the store')).toBeVisible();
      await expect.poll(() => demo.requestsFor('get-customer-data')).toHaveLength(1);
      await button(page, 'Close').click();
      releaseResponse();
      await button(page, 'Menu').click();
      await expect(button(page, 'LOG OUT')).toBeHidden();
      await page.getByRole('link', { name: 'HOME' }).click();
      await button(page, 'NEW ORDER').click();
      await expect(page.locator('app-order-now-popup')).toContainText('Delivery');
    });
  });

  test('opens the catalog although signing in to the shared account takes too long', async ({ page, demo }) => {
    demo.nextRequest('quenvo-fetch-dinein-table-data', { delay: Infinity, times: Infinity });
    await page.goto('/');
    await startDineIn(page);
    const startTime = await page.evaluate(() => Date.now());
    await chooseTable(page, 'Pangrati Café', 'Στην μπάρα');
    await runUntil(page, page.locator('app-catalog').getByText('Fresh orange juice').first());
    expect(await page.evaluate(() => Date.now())).toBeLessThan(startTime + 20_000);
  });

  test('keeps a guest’s own login and coupon code if the response for the shared account arrives during the login', async ({
    page,
    demo,
  }) => {
    const release = demo.nextRequest('quenvo-fetch-dinein-table-data', { delay: Infinity });
    await page.goto('/');
    await startDineIn(page);
    const requestPromise = page.waitForRequest('**/quenvo-fetch-dinein-table-data');
    await chooseTable(page, 'Pangrati Café', 'Στην μπάρα');
    const lateRequest = await requestPromise;
    await page.goto('/#/cart');
    await runUntil(page, button(page, 'LOGIN / REGISTER').and(page.locator(':enabled')));
    await page.getByRole('textbox', { name: 'Add coupon code' }).fill('welcome');
    await button(page, 'ADD COUPON').click();
    await page.getByRole('alertdialog').getByRole('button', { name: 'LOGIN / REGISTER' }).click();
    await page.getByRole('textbox', { name: 'Mobile' }).fill('6911111111');
    await button(page, 'Add mobile').click();
    const codeField = page.getByRole('textbox', { name: '6-digit code' });
    await expect(codeField).toBeVisible();
    release();
    await lateRequest.response();
    await codeField.fill(demo.code('6911111111'));
    await button(page, 'OK').click();
    await expect(page.getByText('6911111111')).toBeVisible();
    await expect.poll(() => demo.requestsFor('check_coupon_rule_id')).toHaveLength(1);
  });

  test.describe('as a signed-in customer', () => {
    test.use({ signedInAs: '6900000000' });

    test('keeps the customer signed in although their record has not loaded yet', async ({ page, demo }) => {
      const endFault = demo.nextRequest('get-customer-data', { fail: 500, times: Infinity });
      await page.goto('/');
      await startDineIn(page);
      await chooseTable(page, 'Pangrati Café', 'Στην μπάρα');
      endFault();
      await expect(page).toHaveURL(/catalog/);
      await expect.poll(() => savedDeliveryMethod(page)).toMatchObject(tableChoice('cafe-bar'));
      expect(demo.requestsFor('quenvo-fetch-dinein-table-data')).toHaveLength(0);
    });
  });

  test('shows no thank-you message for an order that was never paid', async ({ page, demo }) => {
    await page.goto('/');
    await startDineIn(page);
    await chooseTable(page, 'Pangrati Café', 'Στην μπάρα');
    await expect.poll(() => demo.requestsFor('get-customer-data')).toHaveLength(1);
    const order = demo.addOrder('6900000009', { store_id: 'pondic-cafe', status: 'pendingPayment' });
    await page.goto('/#/orders?createOrder=true');
    await expect(page.getByRole('article')).toContainText('1001');
    demo.changeOrder(order, { status: 'canceled' });
    await expect(page.getByRole('article')).toContainText(/cancel/i);
    await expect(page.getByText('Your order will start being prepared soon')).toHaveCount(0);
  });

  test.describe('with a juice in the cart', () => {
    const cartLine = { cart_id: '1', product_id: 'orange-juice', store_id: 'pondic-cafe', quantity: 1 };
    test.use({ localStorage: { store_id: 'pondic-cafe', cart: JSON.stringify([cartLine]) } });

    async function openCartAtTable(page: Page) {
      await page.goto('/');
      await startDineIn(page);
      await chooseTable(page, 'Pangrati Café', 'Στην μπάρα');
      await expect(page).toHaveURL(/catalog/);
      await page.goto('/#/cart');
    }

    test('lets guests sign in to their own account, and return to the shared one if they cancel', async ({
      page,
      demo,
    }) => {
      await openCartAtTable(page);
      const guestOption = page.getByRole('radio', { name: 'Order as guest' });
      const ownAccountOption = page.getByRole('radio', { name: 'Login / Register' });
      const codeField = page.getByRole('textbox', { name: '6-digit code' });
      await expect(guestOption).toBeChecked();
      await ownAccountOption.click();
      await button(page, 'OK').click();
      await expect(page.getByText('Please enter your mobile!').last()).toBeVisible();
      await page.getByPlaceholder('Write here', { exact: true }).fill('-');
      await button(page, 'OK').click();
      await button(page, 'Cancel').click();
      await expect(guestOption).toBeChecked();

      const startLogin = async () => {
        await ownAccountOption.click();
        await page.getByPlaceholder('Write here', { exact: true }).fill(' 69 1111 1111');
        await button(page, 'OK').click();
        await expect(codeField).toBeVisible();
      };
      await startLogin();
      await page.keyboard.press('Escape');
      await expect(ownAccountOption).toBeChecked();
      demo.nextRequest('quenvo-fetch-dinein-table-data', { refuse: 'general_error' });
      await guestOption.click();
      await button(page, 'OK').click();
      await expect(ownAccountOption).toBeChecked();
      await guestOption.click();
      await expect(page.locator('app-customer-info')).toHaveCount(0);
      await expect(guestOption).toBeChecked();

      // A late response must not sign the guest in to the shared account during their own login.
      await startLogin();
      await page.keyboard.press('Escape');
      const release = demo.nextRequest('quenvo-fetch-dinein-table-data', { delay: Infinity });
      const requestPromise = page.waitForRequest('**/quenvo-fetch-dinein-table-data');
      await guestOption.click();
      const lateRequest = await requestPromise;
      await startLogin();
      release();
      await lateRequest.response();
      await codeField.fill(demo.code('6911111111'));
      await button(page, 'OK').click();
      await expect(page.getByText('6911111111')).toBeVisible();
      await expect(guestOption).toHaveCount(0);
      await page.reload();
      await expect(page.locator('app-cart-list-product-item')).toHaveCount(1);
      await expect(page.locator('app-delivery-method-address')).toContainText('Στην μπάρα');
    });

    test('lets guests tick the reCAPTCHA box when they sign in to their own account', async ({ page, demo }) => {
      await mockFirebase(page, '123456', { recaptchaVerifierCheckbox: true });
      demo.nextRequest('create_one_time_password', { response: firebaseLoginResponse });
      await openCartAtTable(page);
      await page.getByRole('radio', { name: 'Login / Register' }).click();
      await page.getByPlaceholder('Write here', { exact: true }).fill('6911111111');
      await button(page, 'OK').click();
      // A loading indicator above the box would close after 30 seconds.
      await page.getByRole('checkbox', { name: 'I am not a robot' }).click({ timeout: 20_000 });
      await expect(page.getByRole('textbox', { name: '6-digit code' })).toBeVisible();
      expect(demo.requestsFor('create_one_time_password')).toHaveLength(1);
    });

    test('asks for the table before the login if guests can only order at tables', async ({ page, demo }) => {
      const onlyDineIn = { disableOrderDelivery: true, disableOrderPickup: true };
      const stores = groups['pondic'].stores.map(store => ({ ...store, ...onlyDineIn }));
      demo.nextRequest('stores.json', { response: stores });
      await page.goto('/#/cart');
      await button(page, 'CHECKOUT').click();
      await chooseTable(page, 'Pangrati Café', 'Στην μπάρα');
      await expect(page.getByRole('radio', { name: 'Order as guest' })).toBeChecked();
      await button(page, 'CHECKOUT').click();
      await expect(page.locator('app-send-order-popup')).toBeVisible();
    });

    test('saves the company for a guest’s invoice only in the order, not in the shared account', async ({
      page,
      demo,
    }) => {
      const sharedAccount = '6900000009';
      await openCartAtTable(page);
      const invoiceCheckbox = page.getByRole('checkbox', { name: 'Get company invoice' });
      await invoiceCheckbox.click();
      await page.getByLabel('VAT NUMBER').fill('801234567');
      await button(page, 'SUBMIT').click();
      await expect(page.getByLabel('VAT OFFICE')).toHaveValue('Α’ Αθηνών');
      await page.getByLabel('COMPANY ADDRESS').fill('Alkyonis 5');
      await button(page, 'SAVE').click();
      await expect(page.locator('app-invoice')).toContainText('801234567');

      // The company is saved with the order only, not in the shared account.
      await expect.poll(() => demo.customers.get(sharedAccount)?.invoiceData).toEqual([]);
      await page.locator('app-invoice').getByRole('button').click();
      await expect(page.getByLabel('COMPANY ADDRESS')).toHaveValue('Alkyonis 5');
      await button(page, 'Close').click();
      await button(page, 'CHECKOUT').click();
      await button(page, 'Send').click();
      await expect(page.getByText('Your order will start being prepared soon, thank you!').last()).toBeVisible();
      const company = { vatNumber: '801234567', company_address: 'Alkyonis 5' };
      expect(demo.state.orders).toMatchObject([{ customerInvoice: company }]);
    });

    test('lets a guest repeat a failed order, even if a second guest has just placed an identical one', async ({
      page,
      demo,
    }) => {
      await openCartAtTable(page);
      await button(page, 'CHECKOUT').click();
      demo.nextRequest('createorder', { fail: 503, times: 2 });
      await button(page, 'Send').click();
      await runUntil(page, page.getByText('Sending your order failed!'));
      await button(page, 'OK').click();
      demo.addOrder('6900000009', { store_id: 'pondic-cafe', lines: { 'orange-juice': 1 }, status: 'pending' });
      await button(page, 'Send').click();
      await expect(page.getByText('Your order will start being prepared soon, thank you!').last()).toBeVisible();
      expect(demo.state.orders).toMatchObject([{ grand_total: '3.00' }, { grand_total: '3.00' }]);
    });

    test.describe('with online payment', () => {
      test.use({
        localStorage: {
          store_id: 'pondic-cafe',
          cart: JSON.stringify([cartLine]),
          selectedPaymentMethodID: '"eurobank"',
        },
      });

      test('shows guests their own unpaid order after a reload, but no order or saved card of other guests', async ({
        page,
        demo,
      }) => {
        const sharedAccount = '6900000009';
        await page.goto('/');
        await startDineIn(page);
        await chooseTable(page, 'Pangrati Café', 'Στην μπάρα');
        await expect(page).toHaveURL(/catalog/);
        // Other guests have left an e-mail address, a card and an unpaid order in the shared account.
        const stores = [{ store_id: 'pondic-cafe', publicKey: 'demo-eurobank', token: 'kept' }];
        const cards = [{ timestamp: 1, paymentGateway: 'eurobank', stores }];
        Object.assign(demo.customers.get(sharedAccount)!, { email: 'stranger@example.com', cards });
        const otherGuestsOrder = demo.addOrder(sharedAccount, { store_id: 'pondic-cafe', status: 'pendingPayment' });
        await page.goto('/#/cart');
        const guestOption = page.getByRole('radio', { name: 'Order as guest' });
        await expect(guestOption).toBeVisible();
        await expect(page.locator('app-customer-info')).toHaveCount(0);
        await page.reload();
        await expect(guestOption).toBeChecked();
        await button(page, 'CHECKOUT').click();
        await button(page, 'CONTINUE').click();
        await page.getByText('I accept the payment terms').click();
        // The app loads the orders before it repeats the request. The list arrives late and lacks the new order.
        demo.blockChannels();
        demo.nextRequest('createorder', { fail: 503 });
        const oldList = { success: true, data: [otherGuestsOrder] };
        const sendOldList = demo.nextRequest('getUserOrders', { delay: Infinity, response: oldList });
        await page.getByRole('button', { name: /PAY ONLINE/ }).click();
        await runUntil(page, page.getByPlaceholder('Enter your email here'));
        const oldListPromise = page.waitForResponse('**/getUserOrders');
        sendOldList();
        await oldListPromise;
        await expect(page.locator('app-order-item')).toHaveCount(1);
        await page.getByPlaceholder('Enter your email here').fill('guest@example.com');
        await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
        await expect(page.locator('app-billing-info')).toBeVisible();

        demo.blockChannels(false);
        await page.reload();
        const ownOrder = demo.state.orders.find(order => order !== otherGuestsOrder)!;
        await expect(page.getByRole('article')).toHaveText(new RegExp(`#${ownOrder.order_id}`));
        await page.goto('/#/catalog');
        await button(page, 'Menu').click();
        await page.getByRole('link', { name: 'ORDERS' }).click();
        await expect(page.getByRole('article')).toHaveText(new RegExp(`#${ownOrder.order_id}`));
        demo.changeOrder(ownOrder, { status: 'pending' });
        await expect(page.getByText('Your order will start being prepared soon, thank you!').last()).toBeVisible();
      });
    });

    /** Reloads the page as soon as the app has removed the ordered cart from localStorage. */
    const reloadAfterOrder = () => {
      const storage = Storage.prototype;
      const { removeItem } = storage;
      storage.removeItem = function (key) {
        removeItem.call(this, key);
        if (key !== 'cart') return;
        storage.setItem = storage.removeItem = () => undefined;
        location.reload();
      };
    };

    async function orderAtTable(page: Page, runBeforeSending = () => {}) {
      await openCartAtTable(page);
      await button(page, 'CHECKOUT').click();
      await page.evaluate(runBeforeSending);
      await button(page, 'Send').click();
      await expect(page.getByText('Your order will start being prepared soon, thank you!').last()).toBeVisible();
    }

    test('signs guests out after the order, even if they do not close the thank-you message', async ({
      page,
      demo,
    }) => {
      await orderAtTable(page);
      expect(demo.state.orders).toHaveLength(1);

      await page.goto('/');
      await button(page, 'NEW ORDER').click();
      await expect(page.locator('app-order-now-popup')).toContainText('Delivery');
    });

    test('thanks the guest and then removes their data, even if the page is reloaded right after the order', async ({
      page,
      demo,
    }) => {
      await orderAtTable(page, reloadAfterOrder);
      expect(demo.state.orders).toMatchObject([{ dinein: true, dinein_table_id: 'cafe-bar' }]);

      await button(page, 'OK').click();
      await expect(page).toHaveURL(/homepage/);
      await expect(button(page, 'NEW ORDER')).toBeVisible();
      const savedKeys = await page.evaluate(() => Object.keys(localStorage));
      for (const key of ['cart', 'deliveryMethodAddress', 'qv_token']) expect(savedKeys).not.toContain(key);
    });
  });
});

test('reloads the tables after a failed request', async ({ page, demo }) => {
  const endFault = demo.nextRequest('quenvo-fetch-dinein-tables', { fail: 503, times: Infinity });
  await page.goto('/');
  await startDineIn(page);
  await tablePopup(page).getByRole('button', { name: 'Store' }).click();
  await page.locator('app-select-store-popup').getByRole('button', { name: 'Koukaki' }).click();
  await runUntil(page, page.getByRole('alertdialog'));
  await button(page, 'OK').click();
  endFault();
  await button(page, 'Refresh').click();
  await expect(tablePopup(page).locator('ion-select')).toBeVisible();
});

test('tells customers in a browser to scan the code of the table with their camera', async ({ page, demo }) => {
  demo.setGroup('vantelo');
  await page.goto('/');
  await startDineIn(page);
  await expect(page.getByText('open your camera and scan the QR code of the table')).toBeVisible();
});

onPhone.describe('on a phone', () => {
  const groupWithLinks = (name: string) => ({ ...groups[name].groupApp, branch_key: 'key', social_links: true });
  onPhone.describe('with a cart of another store', () => {
    const cartLine = { cart_id: '1', product_id: 'pizza-margherita', store_id: 'pondic-grill', quantity: 1 };
    onPhone.use({ localStorage: { store_id: 'pondic-grill', cart: JSON.stringify([cartLine]) } });

    onPhone('asks before a link to a table clears the cart', async ({ page, phone, demo }) => {
      demo.nextRequest('groupapp.json', { response: groupWithLinks('pondic') });
      await page.goto('/');
      await phone.openLink('https://pondic.example/?event=dinein-table&store_id=pondic-cafe&table_id=cafe-garden');
      await expect(tablePopup(page)).toContainText('Στην αυλή');
      await button(page, 'CONTINUE').click();
      await button(page, 'Cancel').click();
      await expect(tablePopup(page)).toContainText('Στην αυλή');
      expect(await page.evaluate(() => localStorage['cart'])).toContain('margherita');

      await button(page, 'CONTINUE').click();
      await button(page, 'Yes').click();
      await expect(page).toHaveURL(/catalog/);
      expect(await savedDeliveryMethod(page)).toMatchObject(tableChoice('cafe-garden'));
    });
  });

  onPhone.describe('on an iPhone', () => {
    onPhone.use({ system: 'ios' });

    onPhone('rejects an approximate position, and continues with an exact one', async ({ page, phone, demo }) => {
      demo.setGroup('talvero');
      phone.plugins['App']['getInfo'] = () => ({ id: 'eu.velmora.talvero', build: '1', version: '7.4.0' });
      phone.position = { ...metresAway(1200), accuracy: 4000 };
      await page.goto('/');
      await startDineIn(page);
      await expect(page.getByText('You can enable application access to GPS')).toBeVisible();
      phone.position = { ...metresAway(50), accuracy: 10 };
      await button(page, 'RE-LOCATE').click();
      await expect(page).toHaveURL(/catalog/);
    });
  });

  onPhone('selects a table by its QR code, also when the same code is scanned twice', async ({ page, phone, demo }) => {
    demo.setGroup('vantelo');
    demo.nextRequest('groupapp.json', { response: groupWithLinks('vantelo') });
    phone.plugins['App']['getInfo'] = () => ({ id: 'eu.velmora.vantelo', build: '704000', version: '7.4.0' });
    await page.goto('/');

    await phone.showToCamera('https://elsewhere.example/menu');
    await startDineIn(page);
    await expect(page.getByText('Table not found')).toBeVisible();
    await button(page, 'OK').click();

    await phone.showToCamera(tableUrl('grill-2'));
    for (const scan of ['first', 'second']) {
      await page.locator('app-order-now-popup').getByText('Dine In', { exact: true }).click();
      await expect(tablePopup(page)).toContainText('Table: Τραπέζι 2');
      await expect(page.locator('body')).not.toHaveClass(/barcode-scanning-active/);
      await button(page, 'Close').last().click();
      await expect(tablePopup(page)).toBeHidden();
      if (scan === 'first') await button(page, 'NEW ORDER').click();
    }
    await expect(page.locator('video')).toHaveCount(0);
  });
});
