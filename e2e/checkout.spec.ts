import type { Page } from '@playwright/test';
import type { SavedCard } from '../src/core/records/payment';
import { button, expect, runUntil, test } from './fixture';
import { test as onPhone } from './phone';

const eleni = '6900000000';
const home = {
  address_id: 'home',
  formatted_address: '12 Elias Street, Koukaki 117 41',
  userLat: 37.964,
  userLng: 23.7245,
  doorbellname: 'Marinou',
  floor: '1',
};
const pizza = { cart_id: '1', product_id: 'pizza-margherita', quantity: 1, store_id: 'pondic-grill', name: 'Pizza' };

/** Returns localStorage entries for a delivery order with a pizza in the cart. */
const savedDataFor = (paymentMethod: string, otherEntries: object = {}) => ({
  store_id: 'pondic-grill',
  selectedPaymentMethodID: JSON.stringify(paymentMethod),
  deliveryMethodAddress: JSON.stringify({ orderPickup: false, dineIn: false, selectedAddress: home }),
  cart: JSON.stringify([pizza]),
  ...otherEntries,
});

const orderCard = (page: Page) => page.getByRole('article');
const countSavedLines = (page: Page) => page.evaluate(() => JSON.parse(localStorage['cart'] ?? '[]').length);

async function checkOut(page: Page) {
  await page.goto('/#/cart');
  await expect(page.locator('app-cart-prices .total dd')).toHaveText('13.00€');
  await button(page, 'CHECKOUT').click();
}

test.use({ signedInAs: eleni });
test.beforeEach(({ demo }) => {
  demo.customers.get(eleni)!.addresses = [home];
});

test.describe('with payment in cash', () => {
  test.use({ localStorage: savedDataFor('cash', { orderComments: '"No onions"' }) });

  test('sends the order once although Send is tapped twice, and empties the cart', async ({ page, demo }) => {
    await checkOut(page);
    const releaseResponse = demo.nextRequest('createorder', { delay: Infinity });
    await expect(page.locator('app-order-summary')).toContainText('12 Elias Street');
    await button(page, 'Send').dblclick();
    const sendingMessage = page.getByText('Sending your order');
    await expect(sendingMessage).toBeVisible();
    await page.keyboard.press('Escape');
    await expect(sendingMessage).toBeVisible();
    releaseResponse();

    await expect(page.locator('.orderCompletedAlert')).toContainText('Order sent successfully');
    await button(page, 'OK').click();
    await expect(orderCard(page)).toContainText('Pending');
    await expect(orderCard(page)).toContainText('13.00€');
    expect(demo.requestsFor('createorder')).toHaveLength(1);
    expect(demo.state.orders).toMatchObject([{ generalComments: 'No onions', floor: '1', status: 'pending' }]);
    expect(await countSavedLines(page)).toBe(0);
    expect(await page.evaluate(() => localStorage['orderComments'])).toBeUndefined();
  });

  test('keeps the cart if the server rejects the order, and shows the reason', async ({ page, demo }) => {
    await checkOut(page);
    demo.nextRequest('createorder', { response: { success: false, comments: 'The oven is out.' } });
    await button(page, 'Send').click();
    await expect(page.getByText('The oven is out.')).toBeVisible();
    await button(page, 'OK').click();

    demo.nextRequest('createorder', { refuse: 'the-selected-payment-method-is-must-connect-to-network' });
    await button(page, 'Send').click();
    await expect(page.getByText("Please connect to the store's Wi-Fi network")).toBeVisible();
    await button(page, 'OK').click();

    demo.nextRequest('createorder', { refuse: 'prompt_for_preorder' });
    await button(page, 'Send').click();
    await expect(page.getByText('Would you like to pre-order?')).toBeVisible();
    await expect(button(page, 'Send')).toBeHidden();
    expect(await countSavedLines(page)).toBe(1);
    expect(demo.state.orders).toEqual([]);

    await button(page, 'Preorder').click();
    await page.locator('ion-select').filter({ hasText: 'Select date' }).click();
    await page.getByRole('radio', { name: 'Wed 04-03' }).click();
    await button(page, 'select').click();
    await page.locator('ion-select').filter({ hasText: 'Select hour' }).click();
    await page.getByRole('radio', { name: '13:30' }).click();
    await button(page, 'select').click();
    await button(page, 'CONTINUE').click();
    await button(page, 'CHECKOUT').click();
    await button(page, 'Send').click();
    await expect(page.getByText('Order sent successfully')).toBeVisible();
    expect(demo.state.orders).toMatchObject([{ preorder_day: '04-03-2026', preorder_time: '13:30' }]);
  });

  test('sends the order again only once if the server requests a retry', async ({ page, demo }) => {
    await checkOut(page);
    demo.nextRequest('createorder', { response: { success: false, retry: true, comments: 'Too busy.' }, times: 2 });
    await button(page, 'Send').click();
    await runUntil(page, page.getByText('we keep trying'));
    expect(demo.requestsFor('createorder')).toHaveLength(1);
    await runUntil(page, page.getByText('Too busy.'));
    expect(demo.requestsFor('createorder')).toHaveLength(2);
    expect(await countSavedLines(page)).toBe(1);
  });

  test('lets the customer send the order again after a failed request', async ({ page, demo }) => {
    await checkOut(page);
    demo.nextRequest('createorder', { fail: 503, times: 2 });
    await button(page, 'Send').click();
    await runUntil(page, page.getByText('Sending your order failed!'));
    await button(page, 'OK').click();
    await button(page, 'Send').click();
    await expect(page.getByText('Order sent successfully')).toBeVisible();
    expect(demo.requestsFor('createorder')).toHaveLength(3);
    expect(demo.state.orders).toHaveLength(1);
  });

  for (const [detection, hasWebSocket, canLoadOrders, requestCount] of [
    ['the WebSocket reports the order', true, true, 1],
    ['the list of orders contains the order', false, true, 1],
    ['the server recognises the repeated request', false, false, 2],
  ] as const) {
    test(`creates only one order although its response is lost: ${detection}`, async ({ page, demo }) => {
      await checkOut(page);
      demo.blockChannels(!hasWebSocket);
      if (!canLoadOrders) demo.nextRequest('getUserOrders', { fail: 503, times: Infinity });
      demo.nextRequest('createorder', { loseResponse: 'silently' });
      await button(page, 'Send').click();
      await expect.poll(() => demo.state.orders).toHaveLength(1);
      await page.clock.runFor(20_000);
      await expect.poll(() => demo.state.undeliveredResults).toHaveLength(1);
      const successAlert = page.getByRole('alertdialog', { name: 'Order sent successfully' });
      await runUntil(page, successAlert);
      await successAlert.getByRole('button').click();
      await expect(orderCard(page)).toHaveCount(1);
      expect(demo.requestsFor('createorder')).toHaveLength(requestCount);
      expect(demo.state.orders).toHaveLength(1);
      expect(await countSavedLines(page)).toBe(0);
    });
  }

  test('creates one order although two windows send it and one is reloaded', async ({ page, context, demo }) => {
    const secondWindow = await context.newPage();
    await checkOut(secondWindow);
    await checkOut(page);
    const releaseResponse = demo.nextRequest('createorder', { delay: Infinity });
    await button(page, 'Send').click();
    await expect.poll(() => demo.requestsFor('createorder')).toHaveLength(1);
    await button(secondWindow, 'Send').click();
    await expect(secondWindow.getByText(/^Sending your order|^This is taking/)).toBeVisible();
    await page.reload({ waitUntil: 'commit' });
    releaseResponse();
    await expect(secondWindow).toHaveURL(/orders/);
    // If `secondWindow` completes the order while `page` is reloading, `page` shows an empty cart.
    await expect(orderCard(page).or(page.getByText('Your cart is empty!'))).toBeVisible();
    expect(demo.requestsFor('createorder')).toHaveLength(1);
    expect(demo.state.orders).toHaveLength(1);
    expect(await countSavedLines(page)).toBe(0);
    expect(await page.evaluate(() => localStorage['orderUnderWay'])).toBeUndefined();
  });

  test('repeats a lost order request after a reload, but only for the customer who placed the order', async ({
    page,
    demo,
  }) => {
    await checkOut(page);
    const releaseResponse = demo.nextRequest('createorder', { delay: Infinity, fail: 'connection' });
    await button(page, 'Send').click();
    await expect.poll(() => demo.requestsFor('createorder')).toHaveLength(1);
    const savedOrder = await page.evaluate(() => localStorage['orderUnderWay']);
    await page.reload({ waitUntil: 'commit' });
    releaseResponse();
    await runUntil(page, page.getByText('Order sent successfully'));
    const [firstRequest, secondRequest] = demo.requestsFor('createorder');
    expect(secondRequest.body).toEqual(firstRequest.body);
    expect(demo.state.orders).toHaveLength(1);

    const token = demo.signIn('6911111111');
    await page.evaluate(entries => Object.assign(localStorage, entries), {
      qv_token: token,
      orderUnderWay: savedOrder,
    });
    await page.reload();
    await expect.poll(() => page.evaluate(() => localStorage['orderUnderWay'])).toBeUndefined();
    expect(demo.requestsFor('createorder')).toHaveLength(2);
  });

  test('removes the ordered products in all windows, but keeps those added while the order is being sent', async ({
    page,
    context,
    demo,
  }) => {
    const secondWindow = await context.newPage();
    const comments = secondWindow.getByPlaceholder('Write Here', { exact: true });
    await secondWindow.goto('/#/cart');
    await comments.fill('No onions');
    await checkOut(secondWindow);
    await expect(button(secondWindow, 'Send')).toBeVisible();
    await checkOut(page);
    await button(page, 'Send').click();
    await button(page, 'OK').click();
    await expect(button(secondWindow, 'Send')).toBeHidden();
    await expect(secondWindow.getByText('Your cart is empty!')).toBeVisible();
    await expect(comments).toHaveValue('');

    const saveCart = (...lines: object[]) =>
      secondWindow.evaluate(cart => (localStorage['cart'] = cart), JSON.stringify(lines));
    await saveCart(pizza);
    await page.goto('/#/cart');
    await button(page, 'CHECKOUT').click();
    await button(page, 'Yes').click();
    const releaseResponse = demo.nextRequest('createorder', { delay: Infinity });
    await button(page, 'Send').click();
    await expect.poll(() => demo.requestsFor('createorder')).toHaveLength(2);
    await saveCart(pizza, { ...pizza, cart_id: '2', product_id: 'cola' });
    releaseResponse();
    await expect(page.getByText('Order sent successfully')).toBeVisible();
    expect(await countSavedLines(page)).toBe(1);
    expect(demo.state.orders).toHaveLength(2);
  });
});

test.describe('with pickup by car', () => {
  const deliveryMethodAddress = JSON.stringify({
    orderPickup: true,
    dineIn: false,
    carTakeAwayPlateNumber: 'ABC 123',
    carTakeAwayComments: 'The blue van',
  });
  const cart = JSON.stringify([{ ...pizza, product_id: 'greek-coffee', store_id: 'pondic-cafe' }]);
  test.use({ localStorage: savedDataFor('cash', { store_id: 'pondic-cafe', deliveryMethodAddress, cart }) });

  test('sends the license plate to the store, and shows it in the order details', async ({ page, demo }) => {
    await page.goto('/#/cart');
    await page.getByRole('radio', { name: 'Paper' }).click();
    await button(page, 'CHECKOUT').click();
    await button(page, 'Send').click();
    await button(page, 'OK').click();
    await expect(orderCard(page)).toContainText('Car Take Away');
    expect(demo.state.orders).toMatchObject([
      { carTakeAwayPlateNumber: 'ABC 123', carTakeAwayComments: 'The blue van' },
    ]);
    await button(page, 'Details').click();
    await expect(page.getByText('Car pickup with vehicle ABC 123')).toBeVisible();
  });
});

/** Simulates old versions of Safari: `window.open` works only during a tap, and `URL.canParse` is missing. */
function simulateOldSafari() {
  const { open } = window;
  const { port1, port2 } = new MessageChannel();
  let isDuringTap = false;
  // The message arrives after all event handlers of the tap have run.
  port1.onmessage = () => (isDuringTap = false);
  document.addEventListener('click', () => port2.postMessage((isDuringTap = true)), { capture: true });
  window.open = (...args) => (isDuringTap ? open.apply(window, args) : null);
  Reflect.deleteProperty(URL, 'canParse');
}

async function continueToPayment(page: Page) {
  await checkOut(page);
  await button(page, 'CONTINUE').click();
}

async function payWithNewCard(page: Page) {
  await page.getByText('I accept the payment terms').click();
  await button(page, /PAY ONLINE/).click();
}

test.describe('with payment by card', () => {
  test.use({ localStorage: savedDataFor('viva') });

  test('requires the payment terms, then lets the customer retry a declined payment', async ({
    page,
    context,
    demo,
  }) => {
    await continueToPayment(page);
    await button(page, 'PAY ONLINE 13.00€').click();
    await expect(page.getByText('Please accept the terms of use')).toBeVisible();
    await button(page, 'OK').click();
    expect(demo.requestsFor('createorder')).toEqual([]);

    const openedPage = context.waitForEvent('page');
    await payWithNewCard(page);
    const bank = await openedPage;
    await expect(page.getByText('Navigating to safe bank')).toBeVisible();
    await expect(bank.getByText('13.00€')).toBeVisible();
    await button(bank, 'Decline').click();
    await expect(bank.getByText('declined')).toBeVisible();
    expect(demo.state.orders).toMatchObject([{ status: 'pendingPayment' }]);

    // Back in the app, the customer reads what to do, and can open the bank's page again.
    await page.evaluate(() => window.dispatchEvent(new Event('focus')));
    await expect(page.getByText('No payment has arrived yet. If it was declined, try again')).toBeVisible();
    const reopenedPage = context.waitForEvent('page');
    const secondTapHitsButton = page.evaluate(
      () =>
        new Promise<boolean>(done =>
          window.addEventListener(
            'click',
            ({ clientX, clientY }) => done(!!document.elementFromPoint(clientX, clientY)?.closest('ion-button')),
            { once: true },
          ),
        ),
    );
    await button(page, 'RETRY').click();
    expect(await secondTapHitsButton, 'a double tap opens only one page').toBe(false);
    await button(await reopenedPage, 'Pay').click();
    await expect(page.getByText('Navigating to safe bank')).toBeHidden();
    await expect(orderCard(page)).toContainText('Pending');
    expect(demo.state.orders).toMatchObject([{ status: 'pending', payment_id: 'demo-1001' }]);
    expect(await countSavedLines(page)).toBe(0);
  });

  test('opens no bank page if the server has changed the payment method to cash', async ({ page, context, demo }) => {
    await continueToPayment(page);
    const orderItem = { order_id: '1001', selectedPaymentMethodID: 'cash' };
    demo.nextRequest('createorder', { addedFields: { orderItem } });
    await payWithNewCard(page);
    await expect(page.getByText('Order sent successfully')).toBeVisible();
    expect(context.pages()).toHaveLength(1);
  });

  test('opens the bank page at the second tap if Safari blocks it at the first', async ({ page, context, demo }) => {
    await page.addInitScript(simulateOldSafari);
    const popup = page.locator('app-navigation-to-bank-modal');
    const goToBank = async () => {
      await payWithNewCard(page);
      await expect(popup).toContainText('Your bank’s safe page is ready.');
      await expect(popup).not.toContainText('pop-ups');
      const openedPage = context.waitForEvent('page');
      await popup.getByRole('button', { name: 'PAY ONLINE' }).click();
      return openedPage;
    };
    await continueToPayment(page);
    await button(await goToBank(), 'Decline').click();
    await button(popup, 'Close').click();

    await button(page, 'ONLINE PAYMENT').click();
    await button(page, 'Card Viva').click();
    const bank = await goToBank();
    expect(await bank.evaluate(() => window.opener)).toBeNull();
    // In case the browser has blocked the bank page again, the popup explains how to allow it.
    await expect(popup).toContainText('Make sure you allow pop-ups');
    await button(bank, 'Pay').click();
    await expect(popup).toBeHidden();
    expect(demo.state.orders).toMatchObject([{ status: 'pending', grand_total: '13.00' }]);
  });

  test('opens the bank page in place of the app if the browser opens no tabs', async ({ page }) => {
    await page.addInitScript(() => (window.open = () => null));
    await continueToPayment(page);
    await payWithNewCard(page);
    await page.locator('app-navigation-to-bank-modal').getByRole('button', { name: 'PAY ONLINE' }).click();
    await button(page, 'Pay').click();
    await expect(page.getByText('Paid.')).toBeVisible();
    await page.goBack();
    await expect(orderCard(page)).toContainText('Paid via VIVA');
  });
});

test.describe('with a payment page within the app', () => {
  test.use({ localStorage: savedDataFor('paypal') });

  test('closes the payment page once the payment is being processed', async ({ page, demo }) => {
    await continueToPayment(page);
    await payWithNewCard(page);
    await page.frameLocator('iframe').getByRole('button', { name: 'Pay' }).click();
    await expect(page.locator('iframe')).toBeHidden();
    await expect(orderCard(page)).toContainText('Processing your payment');
    expect(demo.state.orders).toMatchObject([{ status: 'processingPayment', grand_total: '13.00' }]);
  });
});

onPhone.describe('in the phone app', () => {
  onPhone.use({ signedInAs: eleni, localStorage: savedDataFor('paypal') });

  onPhone('offers no second payment while the first one is being processed', async ({ page, demo }) => {
    await continueToPayment(page);
    await payWithNewCard(page);
    const retryButton = button(page, 'RETRY');
    await expect(retryButton).toBeVisible();
    demo.changeOrder(demo.state.orders[0], { status: 'processingPayment', payment_id: 'promised' });
    await expect(retryButton).toBeHidden();
  });
});

/** Returns a saved card with complete billing details. */
const savedCard = (paymentGateway: SavedCard['paymentGateway'], publicKey: string): SavedCard => ({
  timestamp: 1,
  number: '**** 4242',
  cardType: { Name: 'Visa' },
  paymentGateway,
  stores: [
    {
      store_id: 'pondic-cafe',
      publicKey,
      token: 'kept',
      billingInfo: {
        CardHolderName: 'ELENI MARINOU',
        billAddress: 'Elias Street',
        billAddressNumber: '12',
        billZip: '117 41',
        billCountry: 'Greece',
      },
    },
  ],
});

test.describe('with a bank that requires billing details', () => {
  test.use({ localStorage: savedDataFor('eurobank') });

  test('requests e-mail and billing address, and saves the card', async ({ page, context, demo }) => {
    demo.customers.get(eleni)!.email = '';
    await continueToPayment(page);
    await page.getByText('Save card for future').click();
    await payWithNewCard(page);

    const emailField = page.getByPlaceholder('Enter your email here');
    await emailField.fill('eleni@Example');
    await button(page, 'OK').click();
    await expect(page.getByText('Please enter a valid email!')).toBeVisible();
    const [toastBox, fieldBox] = [
      await page.locator('ion-toast .toast-wrapper').boundingBox(),
      await emailField.boundingBox(),
    ];
    expect(toastBox!.y + toastBox!.height).toBeLessThan(fieldBox!.y);
    await emailField.fill('eleni@example.com');
    const releaseResponse = demo.nextRequest('updateCustomerData', { delay: Infinity });
    await button(page, 'OK').click();
    await expect(page.getByText('Loading...')).toBeVisible();
    releaseResponse();

    const sameAddressOption = page.getByText('The billing address is the same');
    await sameAddressOption.click();
    const numberField = page.getByLabel('ADDRESS NUMBER');
    const addressField = page.getByLabel('ADDRESS', { exact: true });
    await addressField.focus();
    const boxBefore = await numberField.boundingBox();
    await addressField.fill('Α & Β');
    expect((await numberField.boundingBox())!.y, 'the fields stay where they are').toBeCloseTo(boxBefore!.y, 0);
    await numberField.fill('#3');
    await button(page, 'OK').click();
    await expect(page.getByText('Please fill all the billing address fields')).toBeVisible();
    await page.getByLabel('ZIP').fill('117 41');
    await button(page, 'OK').click();
    await expect(page.getByText('VERIFICATION')).toBeVisible();
    // The message closes together with the form. Otherwise it would stay for 20 seconds.
    await expect(page.getByText('Please fill all the billing address fields')).toBeHidden({ timeout: 10_000 });

    const openedPage = context.waitForEvent('page');
    await button(page, 'CONTINUE').click();
    const bank = await openedPage;
    const bankParameters = new URL(bank.url()).searchParams;
    expect([bankParameters.get('billAddress'), bankParameters.get('order_id')]).toEqual(['Α & Β #3', '1001']);
    await button(bank, 'Pay').click();
    await expect(orderCard(page)).toContainText('Pending');
    expect(demo.customers.get(eleni)).toMatchObject({
      email: 'eleni@example.com',
      cards: [{ paymentGateway: 'eurobank' }],
    });
  });
});

test.describe(() => {
  test.use({ localStorage: savedDataFor('piraeus') });

  test('charges a card saved at a different store after the customer has confirmed on the bank’s page', async ({
    page,
    demo,
  }) => {
    demo.customers.get(eleni)!.cards = [savedCard('piraeus', 'demo-piraeus')];
    await continueToPayment(page);
    await expect(page.getByRole('radio', { name: '4242' })).toBeChecked();
    await button(page, /PAY ONLINE/).click();
    const bank = page.frameLocator('iframe');
    await bank.getByRole('button', { name: 'Pay' }).click();
    await expect(page.locator('iframe')).toBeHidden();
    await expect(orderCard(page)).toContainText('Pending');
  });
});

test('pays an unpaid order with a saved card, even if a different bank was selected at checkout', async ({
  page,
  demo,
}) => {
  const unpaidOrder = { store_id: 'pondic-market', status: 'pendingPayment', lines: { tomato: 5 } } as const;
  demo.customers.get(eleni)!.cards = [savedCard('ethniki', 'demo-ethniki')];
  const { order_id } = demo.addOrder(eleni, { ...unpaidOrder, selectedPaymentMethodID: 'eurobank' });
  await page.goto(`/#/orders/pondic-market/${order_id}`);
  // The first button belongs to `ethniki`, since the payment methods are sorted by name.
  await page.getByRole('button', { name: 'Card' }).first().click();
  await button(page, /PAY ONLINE/).dblclick();
  await expect(page.getByText('Your payment went through.')).toBeVisible();
  expect(demo.requestsFor('createCardRecurringTransaction')).toMatchObject([
    { body: { selectedPaymentMethodID: 'ethniki', order_id, token: 'kept', viva3ds: false } },
  ]);
  expect(demo.state.orders).toMatchObject([{ status: 'pending', selectedPaymentMethodID: 'ethniki' }]);
});
