import type { Page } from '@playwright/test';
import type { Demo } from '../demo/demo';
import { button, expect, runUntil, test } from './fixture';

const eleni = '6900000000';
const pizzas = { cart_id: '1', product_id: 'pizza-margherita', quantity: 2, store_id: 'pondic-grill', name: 'Pizza' };
const juice = { cart_id: '2', product_id: 'orange-juice', quantity: 1, store_id: 'pondic-cafe', name: 'Juice' };
const takeAway = JSON.stringify({ orderPickup: true, dineIn: false });
const savedData = {
  store_id: 'pondic-grill',
  selectedPaymentMethodID: '"cash"',
  deliveryMethodAddress: takeAway,
  cart: JSON.stringify([pizzas]),
};

const pendingOrderDialog = (page: Page) =>
  page.getByRole('alertdialog').filter({ hasText: 'You already have a pending order!' });
const confirmation = (page: Page) => page.getByText('Order sent successfully');
const orderTotals = ({ state }: Demo) => state.orders.map(({ grand_total }) => grand_total);

async function checkOut(page: Page, total: string) {
  await expect(page.locator('app-cart-prices .total dd')).toHaveText(total);
  await button(page, 'CHECKOUT').click();
}

/** Sends the order, but loses each response and event that would confirm it. */
async function sendWithLostResponses(page: Page, demo: Demo) {
  demo.blockChannels();
  const endFailures = [
    demo.nextRequest('getUserOrders', { fail: 503, times: Infinity }),
    demo.nextRequest('createorder', { loseResponse: true, times: Infinity }),
  ];
  await button(page, 'Send').click();
  const errorDialog = page.getByRole('alertdialog').filter({ hasText: 'Sending your order failed!' });
  await runUntil(page, errorDialog);
  await errorDialog.getByRole('button').click();
  endFailures.forEach(endFailure => endFailure());
}

/** Creates an order on the server, although the app reports that sending has failed. */
async function sendUnconfirmedOrder(page: Page, demo: Demo) {
  await page.goto('/#/cart');
  await checkOut(page, '21.00€');
  await sendWithLostResponses(page, demo);
  expect(orderTotals(demo)).toEqual(['21.00']);
}

async function closeSummary(page: Page) {
  await page.locator('app-send-order-popup').getByRole('button', { name: 'Close' }).click();
  await expect(button(page, 'Send')).toBeHidden();
}

async function decreaseQuantity(page: Page) {
  await page.locator('app-cart-list-product-item').getByRole('button', { name: 'Less' }).click();
}

/** Simulates a busy browser: if another window changes `lastOrder`, this window reads the new value 200 ms later. */
function delayLastOrder() {
  const { getItem } = Storage.prototype;
  let lastOrder = null as string | null;
  Storage.prototype.getItem = function (key) {
    return key === 'lastOrder' ? lastOrder : getItem.call(this, key);
  };
  addEventListener('storage', ({ key, newValue }) => {
    if (key === 'lastOrder') setTimeout(() => (lastOrder = newValue), 200);
  });
}

test.use({ signedInAs: eleni, localStorage: savedData });

test('warns before a second order that the server received the first one, although the app reported a failure', async ({
  page,
  demo,
}) => {
  await sendUnconfirmedOrder(page, demo);
  await closeSummary(page);
  await decreaseQuantity(page);
  await checkOut(page, '10.50€');
  await button(page, 'Send').click();
  await expect(pendingOrderDialog(page)).toContainText('21.00€');
  await button(page, 'Yes').click();
  await expect(confirmation(page)).toBeVisible();
  expect(orderTotals(demo)).toEqual(['21.00', '10.50']);
});

test('sends no second order if the customer declines it after the first one has turned up', async ({ page, demo }) => {
  await sendUnconfirmedOrder(page, demo);
  await closeSummary(page);
  await decreaseQuantity(page);
  await checkOut(page, '10.50€');
  await button(page, 'Send').click();
  await expect(pendingOrderDialog(page)).toContainText('21.00€');
  await button(page, 'No').click();
  await expect(page.locator('app-send-order-popup')).toBeHidden();
  expect(orderTotals(demo)).toEqual(['21.00']);
});

test('asks about a pending order at checkout, but not a second time when the customer sends the order', async ({
  page,
  demo,
}) => {
  await sendUnconfirmedOrder(page, demo);
  await closeSummary(page);
  demo.blockChannels(false);
  // Waits until the app knows about the pending order.
  await runUntil(page, page.getByText('You already have a pending order!'));
  await checkOut(page, '21.00€');
  await expect(pendingOrderDialog(page)).toBeVisible();
  await button(page, 'Yes').click();
  await button(page, 'Send').click();
  await expect(confirmation(page)).toBeVisible();
  expect(orderTotals(demo)).toEqual(['21.00', '21.00']);
});

test('asks about pending orders before the second order, and also before the third one', async ({ page, demo }) => {
  demo.addOrder(eleni, { store_id: 'pondic-grill', lines: { cola: 2 }, status: 'pending' });
  await page.goto('/#/cart');
  await checkOut(page, '21.00€');
  await button(page, 'Yes').click();
  await sendWithLostResponses(page, demo);
  await closeSummary(page);
  demo.blockChannels(false);
  await page.goto('/#/orders');
  await runUntil(page, page.getByRole('article').nth(1));
  await page.goto('/#/cart');
  await checkOut(page, '21.00€');
  await button(page, 'Yes').click();
  await button(page, 'Send').click();
  await expect(confirmation(page)).toBeVisible();
  expect(demo.state.orders).toHaveLength(3);
});

test.describe('on a slow network', () => {
  test.use({ slow: true });

  test('creates one order when two windows send the same cart at the same time', async ({ page, demo }) => {
    await page.context().addInitScript(delayLastOrder);
    const windows = [page, await page.context().newPage()];
    for (const window of windows) {
      await window.goto('/#/cart');
      await checkOut(window, '21.00€');
      await expect(button(window, 'Send')).toBeEnabled();
    }
    const release = demo.nextRequest('createorder', { delay: Infinity });
    for (const window of windows) await button(window, 'Send').click();
    const pendingLocks = () => page.evaluate(async () => (await navigator.locks.query()).pending);
    await expect.poll(pendingLocks).toHaveLength(1);
    release();
    for (const window of windows) await expect(window.locator('app-order-item')).toContainText('21.00€');
    expect(orderTotals(demo)).toEqual(['21.00']);
  });

  test('empties the cart after an order that was interrupted by a reload', async ({ page, demo }) => {
    const readLocalStorage = (key: string) => page.evaluate(key => localStorage.getItem(key), key);
    await page.goto('/#/cart');
    await checkOut(page, '21.00€');
    demo.nextRequest('createorder', { loseResponse: 'silently' });
    await button(page, 'Send').click();
    await expect.poll(() => orderTotals(demo)).toEqual(['21.00']);
    const release = demo.nextRequest('stores.json', { delay: Infinity });
    await page.reload();
    await expect.poll(() => readLocalStorage('orderUnderWay')).toBeNull();
    release();
    await expect(page.locator('app-order-item')).toContainText('21.00€');
    expect(await readLocalStorage('cart')).toBeNull();
  });
});

for (const isReceived of [true, false]) {
  test.describe(`when one of two windows is closed ${isReceived ? 'after' : 'before'} its order reaches the server`, () => {
    /**
     * Opens `page` with the store and cart in `savedCart`. Then sends an order from a second window, and closes that
     * window before the response arrives.
     */
    async function closeWhileSending(page: Page, demo: Demo, savedCart: { store_id: string; cart: string }) {
      const closingWindow = await page.context().newPage();
      await closingWindow.goto('/#/cart');
      await expect(closingWindow.locator('app-cart-prices .total dd')).toHaveText('21.00€');
      await page.addInitScript(saved => {
        if (!sessionStorage['begun']) Object.assign(localStorage, saved);
        sessionStorage['begun'] = 'yes';
      }, savedCart);
      await page.goto('/#/cart');
      await expect(page.locator('app-cart-prices .total dd')).toBeVisible();
      // Blocks WebSocket events once both windows are connected, so that `page` has to request the orders.
      await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(2);
      demo.blockChannels();
      const release = demo.nextRequest(
        'createorder',
        isReceived ? { loseResponse: 'silently' } : { delay: Infinity, fail: 503 },
      );
      await button(closingWindow, 'CHECKOUT').click();
      await button(closingWindow, 'Send').click();
      await expect.poll(() => demo.requestsFor('createorder')).toHaveLength(1);
      await closingWindow.close();
      release();
    }

    test('creates the orders of both windows exactly once, and warns the customer before the second one', async ({
      page,
      demo,
    }) => {
      await closeWhileSending(page, demo, { store_id: 'pondic-cafe', cart: JSON.stringify([juice]) });
      await page.getByRole('radio', { name: 'None' }).click();
      await checkOut(page, '3.00€');
      await button(page, 'Send').click();
      await runUntil(page, pendingOrderDialog(page));
      await expect(pendingOrderDialog(page)).toContainText('21.00€');
      await button(page, 'Yes').click();
      await expect(confirmation(page)).toBeVisible();
      expect(orderTotals(demo)).toEqual(['21.00', '3.00']);
    });

    test('keeps comments typed in the remaining window when the order of the closed window is confirmed', async ({
      page,
      demo,
    }) => {
      await closeWhileSending(page, demo, { store_id: 'pondic-cafe', cart: JSON.stringify([juice]) });
      // Changes the cart, so that `page` keeps it after the reload: localStorage contains only the cart changed last.
      await page.locator('app-cart-list-product-item').getByRole('button', { name: 'More' }).click();
      await expect(page.locator('app-cart-prices .total dd')).toHaveText('6.00€');
      const comments = page.getByPlaceholder('Write Here', { exact: true });
      await comments.fill('No ice');
      await comments.blur();
      await expect.poll(() => page.evaluate(() => localStorage['orderComments'])).toBe('"No ice"');
      await page.reload();
      await runUntil(page, confirmation(page));
      await page.goto('/#/cart');
      await expect(comments).toHaveValue('No ice');
    });

    test('sends the reduced quantity after the customer has changed the cart in the remaining window', async ({
      page,
      demo,
    }) => {
      await closeWhileSending(page, demo, { store_id: 'pondic-grill', cart: JSON.stringify([pizzas]) });
      await decreaseQuantity(page);
      await checkOut(page, '10.50€');
      await button(page, 'Send').click();
      if (isReceived) {
        await runUntil(page, pendingOrderDialog(page));
        await expect(pendingOrderDialog(page)).toContainText('21.00€');
        await button(page, 'Yes').click();
      }
      await runUntil(page, confirmation(page));
      expect(orderTotals(demo)).toEqual(isReceived ? ['21.00', '10.50'] : ['10.50']);
    });
  });
}
