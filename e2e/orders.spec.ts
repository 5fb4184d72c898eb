import type { Page } from '@playwright/test';
import { expect, switchApp, signIn, test } from './fixture';

const mobile = '6900000000';
const minute = 60_000;
const cards = (page: Page) => page.getByRole('article');
const payButton = (page: Page) => page.getByRole('button', { name: 'ONLINE PAYMENT' });
const paymentMethod = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test.use({ signedInAs: mobile });

test('updates an order live in every window until it is complete', async ({ page, context, demo }) => {
  const order = demo.addOrder(mobile);
  const second = await context.newPage();
  for (const window of [page, second]) {
    await window.goto('/#/orders');
    await expect(cards(window)).toContainText('Pending');
  }
  await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(2);

  demo.changeOrder(order, { status: 'processing', deliveryTime: '25', time_accepted_rejected: demo.now() });
  for (const window of [page, second]) await expect(cards(window)).toContainText("Estimated delivery: 25'");

  demo.changeOrder(order, { ds_status: 'order_picked_up', ds_info: { dropoff_time_eta: demo.now() } });
  await expect(cards(page)).toContainText('Delivery at');
  await expect(cards(page)).not.toContainText('Estimated delivery');

  demo.changeOrder(order, { status: 'complete', ds_status: 'order_delivered' });
  const successMessage = page.getByText('The order was completed successfully');
  await expect(successMessage).toBeVisible();
  await expect(successMessage).toBeHidden();
  await expect(cards(page)).toContainText('Complete');
  // Each window has fetched the list once; all updates came through the WebSocket.
  expect(demo.requestsFor('getUserOrders')).toHaveLength(2);
});

test('shows the ordered time and the estimate of the courier on the card of a preorder', async ({ page, demo }) => {
  const order = demo.addOrder(mobile);
  demo.changeOrder(order, {
    status: 'processing',
    preorder: true,
    preorder_day: '04-03-2026',
    preorder_time: '13:30',
    ds_status: 'order_picked_up',
    ds_info: { dropoff_time_eta: demo.now() },
  });
  await page.goto('/#/orders');
  await expect(cards(page)).toContainText('Estimated delivery: 04-03-2026 13:30');
  await expect(cards(page)).toContainText('Delivery at');
});

test('shows the newest order first, also in browsers without scroll anchoring', async ({ page, demo }) => {
  await page.setViewportSize({ width: 390, height: 700 });
  // Turns off scroll anchoring, which browsers on iPhones lack: growing content then moves everything below it.
  await page.addInitScript(() => {
    CSS.supports = () => false;
    const style = '<style>* { overflow-anchor: none }</style>';
    addEventListener('DOMContentLoaded', () => document.head.insertAdjacentHTML('beforeend', style));
  });
  for (let i = 0; i < 3; i++) demo.addOrder(mobile, { status: 'pendingPayment', selectedPaymentMethodID: 'viva' });
  await page.goto('/#/orders');
  await expect(payButton(page)).toHaveCount(3);
  await expect(cards(page).first()).toBeInViewport({ ratio: 1 });
});

test('updates an order when the customer unlocks the phone, and keeps it up to date', async ({ page, demo }) => {
  let testResponses = 0;
  let disconnect = () => {};
  await page.routeWebSocket(/qvusers/, socket => {
    const server = socket.connectToServer();
    let isDisconnected = false;
    disconnect = () => (isDisconnected = true);
    // After the phone has slept, the WebSocket still looks open, but transfers no messages.
    const forward = (send: (message: string | Buffer) => void) => (message: string | Buffer) =>
      void (isDisconnected || send(message));
    socket.onMessage(forward(message => server.send(message)));
    server.onMessage(
      forward(message => {
        socket.send(message);
        if (String(message).includes('connectionId')) testResponses++;
      }),
    );
  });
  const order = demo.addOrder(mobile);
  await page.goto('/#/orders');
  await expect(cards(page)).toContainText('Pending');
  await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(1);
  await expect.poll(() => testResponses).toBe(1);
  await page.clock.runFor(15_000);

  // After a short visit to another tab, the app sends one message to test the WebSocket.
  // Files are not counted, since other pages are loading in the background.
  const requestNames = () => demo.requests.map(({ name }) => name).filter(name => !name.includes('.'));
  const before = requestNames();
  await switchApp(page, 'away');
  await switchApp(page, 'back');
  await expect.poll(() => testResponses).toBe(2);
  await page.clock.runFor(15_000);
  expect(requestNames()).toEqual([...before, 'user-test-connection']);

  await switchApp(page, 'away');
  disconnect();
  demo.changeOrder(order, { status: 'processing', deliveryTime: '25' });
  await switchApp(page, 'back');
  await expect(cards(page)).toContainText("Estimated delivery: 25'", { timeout: 10_000 });
  await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(2);
  demo.changeOrder(order, { status: 'complete' });
  await expect(cards(page)).toContainText('Complete');
});

test('changes the payment method of an unpaid order to cash', async ({ page, demo }) => {
  const { order_id, store_id } = demo.addOrder(mobile, { status: 'pendingPayment', selectedPaymentMethodID: 'viva' });
  await page.goto(`/#/orders/${store_id}/${order_id}`);
  const cash = paymentMethod(page, 'Cash');
  await cash.click();
  const question = page.getByText('Do you want to send the order with Cash on delivery?');
  await expect(question).toBeVisible();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect(question).toBeHidden();
  expect(demo.requestsFor('changeOrderPaymentMethod')).toEqual([]);

  await payButton(page).click();
  await cash.click();
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(cards(page)).toContainText('Pending');
  await expect(payButton(page)).toBeHidden();
  expect(demo.state.orders).toMatchObject([{ status: 'pending', selectedPaymentMethodID: 'cash' }]);
});

test('lets customers pay an unpaid order at another bank, and shows the payment', async ({ page, context, demo }) => {
  const order = demo.addOrder(mobile, { status: 'pendingPayment', selectedPaymentMethodID: 'piraeus' });
  await page.goto('/#/orders');
  await payButton(page).click();
  await page.locator('app-select-payment-method-popup .tile', { has: page.locator('img[src*="viva"]') }).click();
  await page.getByRole('checkbox').click();
  const opened = context.waitForEvent('page');
  await page.getByRole('button', { name: `${order.grand_total}€` }).click();
  const bank = await opened;
  const paymentPopup = page.getByRole('dialog', { name: 'Information' });
  await expect(paymentPopup).toBeVisible();
  await expect(bank).toHaveURL(/\/viva\/frame_new\.html/);
  await bank.getByRole('button', { name: 'Pay' }).click();
  await expect(paymentPopup).toBeHidden();
  await expect(cards(page)).toContainText('Pending');
  await expect(cards(page)).toContainText('Paid via VIVA');
});

test.describe('with a cart and an address at another store', () => {
  const home = { address_id: 'home', formatted_address: '12 Elias Street, Koukaki', userLat: 37.964, userLng: 23.7245 };
  const saved = {
    store_id: 'pondic-grill',
    cart: JSON.stringify([{ cart_id: '1', product_id: 'cola', store_id: 'pondic-grill', quantity: 1 }]),
    deliveryMethodAddress: JSON.stringify({ orderPickup: false, dineIn: false, selectedAddress: home }),
  };
  test.use({ localStorage: saved });

  test('uses the payment settings of the order’s store, and keeps the cart and the address', async ({
    page,
    context,
    demo,
  }) => {
    demo.customers.get(mobile)!.addresses = [home];
    const order = {
      store_id: 'pondic-cafe',
      dinein: true,
      status: 'pendingPayment',
      lines: { cappuccino: 1 },
    } as const;
    demo.addOrder(mobile, order);
    await page.goto('/#/orders');
    await payButton(page).click();
    await paymentMethod(page, 'Mobile POS').click();
    await page.getByRole('button', { name: 'Yes' }).click();
    // Guests can use the café's card reader only in the café's Wi-Fi network.
    await expect(page.getByText('Pangrati Guests')).toBeVisible();
    await page.getByRole('button', { name: 'OK' }).click();

    await payButton(page).click();
    await paymentMethod(page, 'Card Viva').click();
    await page.getByRole('checkbox').click();
    const opened = context.waitForEvent('page');
    await page.getByRole('button', { name: 'PAY ONLINE' }).click();
    await (await opened).getByRole('button', { name: 'Pay' }).click();
    await expect(cards(page)).toContainText('Paid via VIVA');

    await expect(page).toHaveURL(/orders/);
    const savedData = await page.evaluate(() => ({ ...localStorage }));
    expect(savedData['store_id']).toBe('pondic-grill');
    expect(JSON.parse(savedData['cart'])).toMatchObject([{ product_id: 'cola' }]);
    expect(JSON.parse(savedData['deliveryMethodAddress'])).toMatchObject({ selectedAddress: { address_id: 'home' } });
  });
});

test('does not open the payment popup for the URL of an order that is not awaiting payment', async ({ page, demo }) => {
  const { order_id, store_id } = demo.addOrder(mobile, { status: 'processing' });
  await page.goto(`/#/orders/${store_id}/${order_id}`);
  await expect(cards(page)).toContainText('Preparing');
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('allows the payment of an order only until it is 36 minutes old', async ({ page, demo }) => {
  const unpaidFor = (minutes: number) => ({
    status: 'pendingPayment' as const,
    timestamp: demo.now() - minutes * minute,
  });
  const payable = demo.addOrder(mobile, unpaidFor(34.5));
  const expired = demo.addOrder(mobile, unpaidFor(36));
  await page.goto('/#/orders');
  await expect(cards(page)).toHaveCount(2);
  await expect(cards(page).filter({ has: payButton(page) })).toContainText(`#${payable.order_id}`);
  const expiredCard = cards(page).filter({ hasText: `#${expired.order_id}` });
  await expect(expiredCard).not.toContainText('ONLINE PAYMENT');
  await expect(expiredCard).toContainText('the store never got it');
  await expect(expiredCard.getByRole('button', { name: 'Order again' })).toBeVisible();
});

test('renders only the newest orders of a long list until the End key is pressed', async ({ page, demo }) => {
  const day = 24 * 60 * minute;
  const earlierOrders = Array.from({ length: 120 }, (_, i) => ({
    status: 'complete' as const,
    timestamp: demo.now() - i * day,
  }));
  const [newest, oldest] = [earlierOrders[0], earlierOrders.at(-1)!].map(
    order => demo.addOrder(mobile, order).order_id,
  );
  for (const order of earlierOrders.slice(1, -1)) demo.addOrder(mobile, order);
  await page.goto('/');
  const initialCount = page.evaluate(
    () =>
      new Promise<number>(done => {
        const count = () => document.querySelectorAll('app-order-item').length;
        new MutationObserver(() => count() && done(count())).observe(document, { childList: true, subtree: true });
        location.hash = '/orders';
      }),
  );
  await expect(cards(page).first()).toContainText(`#${newest}`);
  expect(await initialCount).toBeLessThan(40);
  await page.keyboard.press('End');
  await expect(cards(page).last()).toContainText(`#${oldest}`);
  await expect(cards(page).last()).toBeInViewport();
});

test('does not show the orders of the previous customer to the next one', async ({ page, demo }) => {
  const [order, nextMobile] = [demo.addOrder(mobile), '6911111111'];
  await page.goto('/#/orders');
  await expect(cards(page)).toContainText(`#${order.order_id}`);

  // The response for the first customer arrives after the second one has signed in.
  const release = demo.nextRequest('getUserOrders', { delay: Infinity });
  await page.getByRole('button', { name: 'Refresh' }).click();
  await page.getByRole('button', { name: 'Menu' }).click();
  await page.getByRole('button', { name: 'LOG OUT' }).click();
  await page.getByRole('button', { name: 'YES' }).click();
  await page.getByRole('button', { name: 'LOGIN / REGISTER' }).click();
  await signIn(page, demo, nextMobile);
  await expect(page.getByText('LOGIN / REGISTER')).toHaveCount(0);
  release();
  await page.goto('/#/orders');
  await expect(page.getByText('There are no saved orders')).toBeVisible();
  await expect(cards(page)).toHaveCount(0);
});

test('shows products, prices, payment and timeline in the details of an order', async ({ page, demo }) => {
  const now = demo.now();
  const paid = demo.addOrder(mobile, {
    status: 'processing',
    lines: { 'pizza-margherita': 2, cola: 1 },
    selectedPaymentMethodID: 'viva',
    payment_id: 'bank-7',
    payment_timestamp: now,
    time_accepted_rejected: now,
    coupons: [{ timestamp: 1, description: 'Welcome back', discountType: 'percent', discount: '10' }],
  });
  await page.goto('/#/orders');
  await page.getByRole('button', { name: 'Details' }).click();
  await expect(page.getByRole('dialog', { name: `#${paid.order_id}` })).toBeVisible();
  const details = page.locator('app-order-item-details');
  for (const text of ['2 X Pizza Margherita', 'Cola', 'Welcome back', '-10%', `${paid.grand_total}€`, 'VIVA bank-7']) {
    await expect(details).toContainText(text);
  }
  await details.getByRole('button', { name: 'ORDER TIMELINE' }).click();
  await expect(page.getByRole('term')).toHaveText(['Created:', 'Payment:', 'Accepted:']);
  await page.keyboard.press('Escape');

  demo.changeOrder(paid, { status: 'complete' });
  await expect(details).toContainText('Complete');
  await expect(details).toContainText('Pizza Margherita');
});

test('shows a new order from a WebSocket event although the list has failed to load', async ({ page, demo }) => {
  demo.nextRequest('getUserOrders', { fail: 500, times: Infinity });
  await page.goto('/#/orders');
  await page.getByText('There is a connection issue').waitFor();
  const order = demo.addOrder(mobile);
  await expect(cards(page)).toContainText('Pending');
  demo.changeOrder(order, { status: 'processing', deliveryTime: '25' });
  await expect(cards(page)).toContainText('Preparing');
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('offers a retry when the list fails to load, and keeps the list when a refresh fails', async ({ page, demo }) => {
  demo.addOrder(mobile);
  demo.nextRequest('getUserOrders', { fail: 500, times: 3 });
  await page.goto('/#/orders');
  await page.getByText('There is a connection issue').waitFor();
  await page.getByRole('button', { name: 'Refresh' }).last().click();
  await expect(cards(page)).toHaveCount(1);

  demo.nextRequest('getUserOrders', { response: { success: false, comments: 'The kitchen is counting' } });
  await page.getByRole('button', { name: 'Refresh' }).click();
  await expect(page.getByText('The kitchen is counting')).toBeVisible();
  await expect(cards(page)).toHaveCount(1);
});
