import type { Page } from '@playwright/test';
import { findStore } from '../demo/store-online';
import type { SavedCard } from '../src/core/records/payment';
import { button, expect, test } from './fixture';
import { test as onPhone } from './phone';

const eleni = '6900000000';
const minute = 60_000;
const orderCards = (page: Page) => page.getByRole('article');
const payButton = (page: Page) => button(page, 'ONLINE PAYMENT');
/** Has a field `type`, which the app must not mistake for its own field of this name. */
const unpaidOrder = { status: 'pendingPayment', selectedPaymentMethodID: 'viva', type: 'delivery' } as const;
const tooLateText = 'The time to pay is over.';

async function payByCard(page: Page) {
  await button(page, 'Card Viva').click();
  await page.getByText('I accept the payment terms').click();
  await button(page, /PAY ONLINE/).click();
}

test.use({ signedInAs: eleni });

test('closes the payment popup when the time to pay is over', async ({ page, demo }) => {
  const { order_id, store_id } = demo.addOrder(eleni, { ...unpaidOrder, timestamp: demo.now() - 30 * minute });
  await page.goto(`/#/orders/${store_id}/${order_id}`);
  await button(page, 'Card Viva').click();
  const termsCheckbox = page.getByText('I accept the payment terms');
  await expect(termsCheckbox).toBeVisible();
  // Waits for the WebSocket. If it were still opening, the app would report a lost connection after the jump.
  await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(1);
  await page.clock.fastForward(6 * minute);
  await expect(page.getByText(tooLateText)).toBeVisible();
  await expect(termsCheckbox).toBeHidden();
  await button(page, 'OK').click();
  await expect(payButton(page)).toBeHidden();

  // Opening the order's URL again doesn't show the payment methods, either.
  await page.reload();
  await expect(page.getByText(tooLateText)).toBeVisible();
  await expect(button(page, 'Cash')).toHaveCount(0);
});

test('does not open the bank page again when the time to pay is over', async ({ page, context, demo }) => {
  const { order_id, store_id } = demo.addOrder(eleni, unpaidOrder);
  await page.goto(`/#/orders/${store_id}/${order_id}`);
  const bankPagePromise = context.waitForEvent('page');
  await payByCard(page);
  await (await bankPagePromise).close();
  await page.clock.fastForward(36 * minute);
  await button(page, 'RETRY').click();
  await expect(page.getByRole('alertdialog')).toContainText(tooLateText);
  expect(context.pages()).toHaveLength(1);
});

test('does not open the bank page for an order that is paid already', async ({ page, context, demo }) => {
  const order = demo.addOrder(eleni, unpaidOrder);
  await page.goto('/#/orders');
  await expect(payButton(page)).toBeVisible();
  await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(1);
  demo.blockChannels();
  const paidOrder = { status: 'pending', payment_id: 'bank-7' } as const;
  demo.changeOrder(order, paidOrder);
  await payButton(page).click();
  await expect(page.getByText('There is nothing left to pay')).toBeVisible();
  await button(page, 'OK').click();
  await expect(orderCards(page)).toContainText('Paid via VIVA');

  // Repeats the test with an order that is paid in another way while the payment popup is open.
  demo.changeOrder(order, unpaidOrder);
  await button(page, 'Refresh').click();
  await payButton(page).click();
  await button(page, 'Card Viva').click();
  await page.getByText('I accept the payment terms').click();
  demo.changeOrder(order, paidOrder);
  await button(page, /PAY ONLINE/).click();
  await expect(page.getByText('There is nothing left to pay')).toBeVisible();
  expect(context.pages()).toHaveLength(1);
});

test('shows the order as paid when the customer returns from the bank', async ({ page, context, demo }) => {
  const order = demo.addOrder(eleni, unpaidOrder);
  await page.goto(`/#/orders/${order.store_id}/${order.order_id}`);
  const bankPagePromise = context.waitForEvent('page');
  await payByCard(page);
  const bankPage = await bankPagePromise;
  await expect(page.locator('app-order-item')).toContainText('Your payment is under way');
  await expect(page.locator('app-order-item')).not.toContainText('not completed');
  demo.sendEvent(eleni, { event: 'piraeus_info_popup', comments: 'Wrong code' });
  await button(page, 'OK').click();

  demo.blockChannels();
  await button(bankPage, 'Pay').click();
  await expect.poll(() => demo.state.orders[0].status).toBe('pending');
  await expect(button(page, 'RETRY')).toBeVisible();
  await page.evaluate(() => window.dispatchEvent(new Event('focus')));
  await expect(button(page, 'RETRY')).toBeHidden();
  await expect(orderCards(page)).toContainText('Paid via VIVA');
});

onPhone.describe(() => {
  onPhone.use({ signedInAs: eleni });

  onPhone('opens the bank page in an external browser when the app cannot show it', async ({ page, phone, demo }) => {
    const order = demo.addOrder(eleni, unpaidOrder);
    phone.plugins['InAppBrowser']['openInSystemBrowser'] = () => {
      throw new Error("Custom Tabs couldn't open the URL");
    };
    await page.goto(`/#/orders/${order.store_id}/${order.order_id}`);
    await payByCard(page);
    await expect.poll(() => phone.calls).toContain('InAppBrowser.openInExternalBrowser');
  });
});

for (const system of ['android', 'ios'] as const) {
  onPhone.describe(`in the ${system} app`, () => {
    onPhone.use({ signedInAs: eleni, system });

    onPhone('offers to reopen a closed bank page only while the order is unpaid', async ({ page, phone, demo }) => {
      const order = demo.addOrder(eleni, unpaidOrder);
      await page.goto(`/#/orders/${order.store_id}/${order.order_id}`);
      await payByCard(page);
      // Closes the bank page before paying, so that "RETRY" can open it again.
      await phone.closeInAppBrowser();
      await page.clock.runFor(2 * minute);
      await expect(page.locator('app-navigation-to-bank-modal')).toContainText('No payment has arrived yet');
      await button(page, 'RETRY').click();

      await expect.poll(() => phone.isInAppBrowserOpen).toBe(true);
      demo.blockChannels();
      demo.changeOrder(order, { status: 'pending', payment_id: 'bank-7' });
      await phone.closeInAppBrowser();
      await expect(button(page, 'RETRY')).toBeHidden();
      await expect(orderCards(page)).toContainText('Paid via VIVA');
    });

    onPhone('closes the bank page once the order is paid', async ({ page, phone, demo }) => {
      const order = demo.addOrder(eleni, unpaidOrder);
      await page.goto(`/#/orders/${order.store_id}/${order.order_id}`);
      await payByCard(page);
      await expect.poll(() => phone.isInAppBrowserOpen).toBe(true);
      demo.changeOrder(order, { status: 'pending', payment_id: 'bank-7' });
      await expect.poll(() => phone.isInAppBrowserOpen).toBe(false);
      await expect(orderCards(page)).toContainText('Paid via VIVA');
    });
  });
}

test('offers to pay again only if the server reports that no payment arrived', async ({ page, context, demo }) => {
  const order = demo.addOrder(eleni, unpaidOrder);
  await page.goto(`/#/orders/${order.store_id}/${order.order_id}`);
  const bankPagePromise = context.waitForEvent('page');
  await payByCard(page);
  await (await bankPagePromise).close();
  const bankPopup = page.locator('app-navigation-to-bank-modal');
  const retryButton = button(page, 'RETRY');
  const requestCount = () => demo.requestsFor('getUserOrders').length;
  const returnToApp = () => page.evaluate(() => window.dispatchEvent(new Event('focus')));

  // First the server reports no payment, then its responses fail.
  await page.clock.pauseAt(demo.now() + minute);
  const previousCount = requestCount();
  await returnToApp();
  await expect.poll(requestCount).toBe(previousCount + 1);
  const endFailure = demo.nextRequest('getUserOrders', { fail: 503, times: Infinity });
  await page.clock.runFor(20_000);
  await expect(bankPopup).toContainText('Your payment is under way');
  await expect(retryButton).toBeDisabled();
  endFailure();
  await page.clock.resume();
  await expect(bankPopup).toContainText('No payment has arrived yet');
  await expect(retryButton).toBeEnabled();

  // The app checks the order twice after each return, because banks may confirm a payment late.
  const countBeforeReturn = requestCount();
  await returnToApp();
  await expect.poll(requestCount).toBe(countBeforeReturn + 2);

  // After the popup is closed, the order itself shows that its payment is being checked.
  demo.nextRequest('getUserOrders', { delay: Infinity, times: Infinity });
  await returnToApp();
  await button(page, 'Close').click();
  await expect(orderCards(page)).toContainText('Your payment is under way');
  await expect(orderCards(page).getByRole('button')).toBeDisabled();
  demo.changeOrder(order, { status: 'pending', payment_id: 'bank-7' });
  await expect(orderCards(page)).toContainText('Paid via VIVA');
});

test('shows the payment as processing when the bank page is closed after paying', async ({ page, demo }) => {
  const order = demo.addOrder(eleni, { ...unpaidOrder, selectedPaymentMethodID: 'paypal' });
  await page.goto(`/#/orders/${order.store_id}/${order.order_id}`);
  await button(page, 'Paypal').click();
  await page.getByText('I accept the payment terms').click();
  await button(page, /PAY ONLINE/).click();
  const bankPage = page.frameLocator('iframe');
  await expect(bankPage.getByRole('button', { name: 'Pay' })).toBeVisible();
  await page.setViewportSize({ width: 667, height: 331 });
  await expect(page.locator('iframe')).toBeInViewport({ ratio: 0.99 });
  demo.blockChannels();
  demo.dropChannels();
  await bankPage.getByRole('button', { name: 'Pay' }).click();
  await expect(bankPage.getByText('Paid.')).toBeVisible();
  await button(page, 'Close').click();
  await expect(orderCards(page)).toContainText('Processing your payment');
});

for (const [width, height] of [
  [375, 553],
  [1440, 900],
]) {
  test(`fits the frame of a bank page to the size in the page URL, in ${width} × ${height} px`, async ({
    page,
    demo,
  }) => {
    await page.setViewportSize({ width, height });
    demo.addOrder(eleni, { ...unpaidOrder, store_id: 'pondic-market', lines: { tomato: 5 } });
    await page.goto('/#/orders');
    await payButton(page).click();
    await page.getByRole('button', { name: 'Card Ethniki' }).click();
    await page.getByText('I accept the payment terms').click();
    await button(page, /PAY ONLINE/).click();
    const frame = page.locator('iframe');
    const { searchParams } = new URL((await frame.getAttribute('src'))!);
    const frameSize = () => frame.evaluate(({ clientWidth, clientHeight }) => [clientWidth, clientHeight]);
    // The bank's page is 20 px narrower and 40 px lower than its frame.
    const expectedSize = [Number(searchParams.get('frame_width')) + 20, Number(searchParams.get('frame_height')) + 40];
    await expect.poll(frameSize).toEqual(expectedSize);
  });
}

/** Returns the stored charges, which prevent a second payment of the same order. */
const recentCharges = (page: Page) => page.evaluate(() => localStorage['recentCharges']);

const savedCard: SavedCard = {
  timestamp: 1,
  number: '**** 4242',
  paymentGateway: 'ethniki',
  stores: [{ store_id: 'pondic-market', publicKey: 'demo-ethniki', token: 'kept' }],
};

test('closes the alert about a failed connection during a card payment once the server reports the order as paid', async ({
  page,
  demo,
}) => {
  demo.customers.get(eleni)!.cards = [savedCard];
  const order = demo.addOrder(eleni, { ...unpaidOrder, store_id: 'pondic-market', lines: { tomato: 5 } });
  await page.goto(`/#/orders/pondic-market/${order.order_id}`);
  await page.getByRole('button', { name: 'Card' }).first().click();
  demo.nextRequest('createCardRecurringTransaction', { fail: 'connection', times: Infinity });
  // The request before the charge gets a response. Later requests get none until `release()` is called.
  demo.nextRequest('getUserOrders', {});
  const release = demo.nextRequest('getUserOrders', { delay: Infinity, times: Infinity });
  await button(page, /PAY ONLINE/).click();
  const connectionError = page.getByText('There is a connection issue');
  await expect(connectionError).toBeVisible();
  // Without a response, the card may have been charged.
  expect(await recentCharges(page)).toContain(order.order_id);
  demo.changeOrder(order, { status: 'pending', payment_id: 'bank-7' });
  release();
  await expect(connectionError).toBeHidden();
});

test('shows no connection error if the customer signs out in another window during a card payment', async ({
  page,
  context,
  demo,
}) => {
  demo.customers.get(eleni)!.cards = [savedCard];
  const { order_id } = demo.addOrder(eleni, { ...unpaidOrder, store_id: 'pondic-market', lines: { tomato: 5 } });
  await page.goto(`/#/orders/pondic-market/${order_id}`);
  await page.getByRole('button', { name: 'Card' }).first().click();
  const release = demo.nextRequest('createCardRecurringTransaction', { delay: Infinity });
  await button(page, /PAY ONLINE/).click();
  await expect.poll(() => demo.requestsFor('createCardRecurringTransaction')).toHaveLength(1);
  const secondWindow = await context.newPage();
  await secondWindow.goto('/');
  await secondWindow.evaluate(() => localStorage.removeItem('qv_token'));
  await expect(page.getByText('LOGIN / REGISTER')).toBeVisible();
  release();
  await expect(page.getByText('Loading...')).toBeHidden();
  await page.clock.runFor(1000);
  await expect(page.getByText('There is a connection issue')).toBeHidden();
});

test('keeps checking an order after a card payment until the server reports the order as paid', async ({
  page,
  demo,
}) => {
  demo.customers.get(eleni)!.cards = [savedCard];
  const order = demo.addOrder(eleni, { ...unpaidOrder, store_id: 'pondic-market', lines: { tomato: 5 } });
  await page.goto(`/#/orders/pondic-market/${order.order_id}`);
  await page.getByRole('button', { name: 'Card' }).first().click();
  await expect(button(page, /PAY ONLINE/)).toBeVisible();
  // Waits for the WebSocket. If it opened only after the jump of the clock, the app would load the orders once more.
  await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(1);
  const requestCount = () => demo.requestsFor('getUserOrders').length;
  const previousCount = requestCount();
  demo.nextRequest('createCardRecurringTransaction', { response: { success: true } });
  await page.clock.pauseAt(demo.now() + minute);
  await button(page, /PAY ONLINE/).click();
  // The app checks the order once before the charge and once after it.
  await expect.poll(requestCount).toBe(previousCount + 2);
  // The app keeps checking, although the server has twice listed the order as unpaid.
  await expect(async () => {
    await page.clock.runFor(1000);
    expect(requestCount()).toBe(previousCount + 4);
  }).toPass();
  await expect(orderCards(page)).toContainText('Your payment is under way');
  demo.changeOrder(order, { status: 'pending', payment_id: 'bank-7' });
  await page.clock.resume();
  await expect(orderCards(page)).toContainText('Paid via');
});

test('offers no second payment for a minute after a saved card was charged', async ({ page, context, demo }) => {
  demo.customers.get(eleni)!.cards = [savedCard];
  const order = demo.addOrder(eleni, { ...unpaidOrder, store_id: 'pondic-market', lines: { tomato: 5 } });
  const secondWindow = await context.newPage();
  for (const window of [page, secondWindow]) await window.goto(`/#/orders/pondic-market/${order.order_id}`);
  await page.getByRole('button', { name: 'Card' }).first().click();
  const cashButton = secondWindow.getByRole('button', { name: 'Cash' });
  await expect(cashButton).toBeVisible();

  // The bank has charged the card, but the server doesn't list the order as paid yet.
  demo.nextRequest('createCardRecurringTransaction', { response: { success: true } });
  await button(page, /PAY ONLINE/).click();
  await expect.poll(() => demo.requestsFor('createCardRecurringTransaction')).toHaveLength(1);

  // The app must refuse a payment in cash now, although `secondWindow` still offers it.
  const paymentPending = 'Your payment is under way';
  await cashButton.click();
  await button(secondWindow, 'Yes').click();
  await expect(secondWindow.getByRole('alertdialog')).toContainText(paymentPending);
  const methodChanges = demo.requestsFor('changeOrderPaymentMethod');
  expect(methodChanges).toMatchObject([{ body: { selectedPaymentMethodID: 'ethniki' } }]);
  await button(secondWindow, 'OK').click();

  await page.clock.fastForward(30_000);
  await page.reload();
  await expect(page.getByRole('alertdialog')).toContainText(paymentPending);
  await button(page, 'OK').click();
  for (const window of [page, secondWindow]) {
    await expect(orderCards(window)).toContainText(paymentPending);
    await expect(payButton(window)).toHaveCount(0);
  }

  await page.clock.fastForward(45_000);
  await expect(payButton(page)).toBeEnabled();
  demo.changeOrder(order, { status: 'pending', payment_id: 'bank-7' });
  await expect(orderCards(page)).toContainText('Paid via');
});

test('charges a saved card once when two windows pay at the same time', async ({ page, context, demo }) => {
  demo.customers.get(eleni)!.cards = [savedCard];
  const { order_id } = demo.addOrder(eleni, { ...unpaidOrder, store_id: 'pondic-market', lines: { tomato: 5 } });
  const secondWindow = await context.newPage();
  for (const window of [page, secondWindow]) {
    await window.goto(`/#/orders/pondic-market/${order_id}`);
    await window.getByRole('button', { name: 'Card' }).first().click();
    await expect(button(window, /PAY ONLINE/)).toBeVisible();
  }
  const charges = () => demo.requestsFor('createCardRecurringTransaction');
  const release = demo.nextRequest('createCardRecurringTransaction', { delay: Infinity });
  await button(page, /PAY ONLINE/).click();
  await expect.poll(charges).toHaveLength(1);
  // The charge is stored before its response, because the customer may close the app meanwhile.
  expect(await recentCharges(page)).toContain(order_id);
  await button(secondWindow, /PAY ONLINE/).click();
  release();
  await expect(page.getByText('Your payment went through.')).toBeVisible();
  await expect(secondWindow.getByText('There is nothing left to pay')).toBeVisible();
  expect(charges()).toHaveLength(1);
});

test.describe('with a pizza in the cart', () => {
  const pizza = { cart_id: '1', product_id: 'pizza-margherita', quantity: 1, store_id: 'pondic-grill', name: 'Pizza' };
  const savedData = {
    store_id: 'pondic-grill',
    selectedPaymentMethodID: '"viva"',
    deliveryMethodAddress: JSON.stringify({ orderPickup: true, dineIn: false }),
    cart: JSON.stringify([pizza]),
  };
  const total = (page: Page) => page.locator('app-cart-prices .total dd');
  test.use({ localStorage: savedData });

  test('does not allow cash for an order with a discount for online payment', async ({ page, context }) => {
    await page.goto('/#/cart');
    await expect(total(page)).toHaveText('10.50€');
    await page.getByRole('checkbox', { name: '12% off when you pay online' }).check();
    await expect(total(page)).toHaveText('9.24€');
    await button(page, 'CHECKOUT').click();
    await button(page, 'CONTINUE').click();
    await page.getByText('I accept the payment terms').click();
    const bankPagePromise = context.waitForEvent('page');
    await button(page, 'PAY ONLINE 9.24€').click();
    const bankPage = await bankPagePromise;
    const orderCard = page.locator('app-order-item');
    await expect(orderCard).toContainText('Your payment is under way');
    await expect(orderCard).not.toContainText('Order again');
    await button(bankPage, 'Decline').click();
    await button(page, 'Close').click();

    await payButton(page).click();
    const cashButton = page.getByRole('button', { name: 'Cash' });
    await expect(cashButton).toBeDisabled();
    await expect(cashButton).toContainText('Not with your discount');
    await cashButton.press('Enter');
    await expect(page.getByText('To pay like this, order or book again without it!')).toBeVisible();
    await button(page, 'OK').click();
    await expect(button(page, 'Card Viva')).toBeEnabled();
    await button(page, 'Close').click();

    await button(page, 'Order again').click();
    await expect(page.getByRole('checkbox', { name: /Pizza Margherita/ })).toBeVisible();
  });

  test('accepts a payment although the clock of the device is ahead by more than the time allowed for paying', async ({
    page,
    context,
    demo,
  }) => {
    await page.clock.setSystemTime(demo.now() + 40 * minute);
    await page.goto('/#/cart');
    await button(page, 'CHECKOUT').click();
    await button(page, 'CONTINUE').click();
    const goToBank = async () => {
      await page.getByText('I accept the payment terms').click();
      const bankPagePromise = context.waitForEvent('page');
      await button(page, /PAY ONLINE/).click();
      return bankPagePromise;
    };
    await button(await goToBank(), 'Decline').click();
    await button(page, 'Close').click();

    await payButton(page).click();
    await button(page, 'Card Viva').click();
    await button(await goToBank(), 'Pay').click();
    await expect(orderCards(page)).toContainText('Paid via VIVA');
  });

  test('sends a free order without payment, even if the store takes no cash', async ({ page, demo }) => {
    const { cash } = findStore('pondic-grill')!.paymentGateways!;
    cash!.active = false;
    try {
      const freeCoupon = {
        description: 'On the house',
        discountType: 'percent',
        discount: 100,
        status: 'active',
      } as const;
      demo.state.coupons.set(eleni, [{ ...freeCoupon, timestamp: 1 }]);
      await page.goto('/#/cart');
      await expect(total(page)).toHaveText('10.50€');
      await expect(() => page.getByRole('checkbox', { name: 'On the house' }).check()).toPass();
      await expect(total(page)).toHaveText('0.00€');
      await expect(page.getByRole('radio', { name: 'Cash' })).toHaveCount(0);
      await button(page, 'CHECKOUT').click();
      await button(page, 'Send').click();
      await expect(page.getByText('Order sent successfully')).toBeVisible();
      await button(page, 'OK').click();
      await expect(orderCards(page)).toContainText('Pending');
      expect(demo.state.orders).toMatchObject([{ status: 'pending', grand_total: '0.00' }]);
    } finally {
      cash!.active = true;
    }
  });
});
