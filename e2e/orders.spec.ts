/*
 * Opens the order list in a browser and checks what the signed-in customer sees while orders
 * change, get paid, expire or fail to load. `demo` plays the backend: tests put orders into it,
 * usually before opening the page, and then change them to trigger live updates.
 * `demo.nextRequest` alters the answer to a coming request, so it has to be called before the
 * action that sends that request. Tests also read the requests and orders recorded in `demo`, to
 * tell whether the app fetched data again, reconnected or stayed idle.
 */
import type { Page } from '@playwright/test';
import { expect, switchApp, signIn, test } from './fixture';

/**
 * Signs in the customer and also owns the added orders. Both uses have to agree, or the list stays
 * empty.
 */
const mobile = '6900000000';
const minute = 60_000;
/**
 * Text assertions on this locator fail if it matches several cards, so tests with one order also
 * check that it is shown only once.
 */
const orderCards = (page: Page) => page.getByRole('article');
const payButton = (page: Page) => page.getByRole('button', { name: 'ONLINE PAYMENT' });
/**
 * Without `exact`, a name also matches as part of a longer label and in any letter case.
 */
const paymentMethod = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test.use({ signedInAs: mobile });

test('updates an order live in every window until it is complete', async ({ page, context, demo }) => {
  const order = demo.addOrder(mobile);
  // Pages of one context share localStorage and cookies, but each runs its own copy of the app.
  const secondWindow = await context.newPage();
  for (const window of [page, secondWindow]) {
    await window.goto('/#/orders');
    await expect(orderCards(window)).toContainText('Pending');
  }
  // Expects one `renew_token` request per window, and holds back the first change until both were
  // sent.
  await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(2);

  demo.changeOrder(order, { status: 'processing', deliveryTime: '25', time_accepted_rejected: demo.now() });
  for (const window of [page, secondWindow]) await expect(orderCards(window)).toContainText("Estimated delivery: 25'");

  // The status stays `processing` here. The courier's time alone has to replace the 25-minute
  // estimate on the card.
  demo.changeOrder(order, { ds_status: 'order_picked_up', ds_info: { dropoff_time_eta: demo.now() } });
  await expect(orderCards(page)).toContainText('Delivery at');
  await expect(orderCards(page)).not.toContainText('Estimated delivery');

  demo.changeOrder(order, { status: 'complete', ds_status: 'order_delivered' });
  const successMessage = page.getByText('The order was completed successfully');
  await expect(successMessage).toBeVisible();
  // Nothing is clicked in between, so the message has to disappear by itself.
  await expect(successMessage).toBeHidden();
  await expect(orderCards(page)).toContainText('Complete');
  // Each window has fetched the list once; all updates came through the WebSocket.
  expect(demo.requestsFor('getUserOrders')).toHaveLength(2);
});

test('shows the requested delivery time and the estimate of the courier on the card of a preorder', async ({
  page,
  demo,
}) => {
  const order = demo.addOrder(mobile);
  // The change precedes the page load, so these fields arrive with the first list instead of a
  // live update.
  demo.changeOrder(order, {
    status: 'processing',
    preorder: true,
    preorder_day: '04-03-2026',
    preorder_time: '13:30',
    ds_status: 'order_picked_up',
    ds_info: { dropoff_time_eta: demo.now() },
  });
  await page.goto('/#/orders');
  // Joins `preorder_day` and `preorder_time`. Unlike on the card of a normal order, this line
  // stays when the courier's time appears.
  await expect(orderCards(page)).toContainText('Estimated delivery: 04-03-2026 13:30');
  await expect(orderCards(page)).toContainText('Delivery at');
});

test('opens a short list at the newest order on iPhones, where rendering more cards could scroll the list', async ({
  page,
  demo,
}) => {
  await page.setViewportSize({ width: 390, height: 700 });
  // Turns off scroll anchoring, which iPhones lack. Without it, growing content moves everything below.
  await page.addInitScript(() => {
    // Makes every feature query in the page answer false, while the style below switches the
    // behaviour off in the browser itself.
    CSS.supports = () => false;
    const style = '<style>* { overflow-anchor: none }</style>';
    // An init script runs before the page is parsed, when `document.head` may not exist yet.
    addEventListener('DOMContentLoaded', () => document.head.insertAdjacentHTML('beforeend', style));
  });
  for (let i = 0; i < 3; i++) demo.addOrder(mobile, { status: 'pendingPayment', selectedPaymentMethodID: 'viva' });
  await page.goto('/#/orders');
  // Waits for all three cards before checking the position, since a card that is rendered later
  // could still move the list.
  await expect(payButton(page)).toHaveCount(3);
  await expect(orderCards(page).first()).toBeInViewport({ ratio: 1 });
});

test('keeps an order up to date after the customer has unlocked the phone', async ({ page, demo }) => {
  let connectionTestResponses = 0;
  // Does nothing until a WebSocket opens. Each new one replaces it and has its own
  // `isDisconnected`, so a connection made after the cut forwards messages normally.
  let disconnect = () => {};
  // Has to be registered before the page loads, because only WebSockets opened afterwards are
  // routed.
  await page.routeWebSocket(/qvusers/, socket => {
    const server = socket.connectToServer();
    let isDisconnected = false;
    disconnect = () => (isDisconnected = true);
    // Forwards messages until `disconnect` is called. After that, the WebSocket looks open, but transfers nothing, as
    // on a phone that was locked for some time.
    const forward = (send: (message: string | Buffer) => void) => (message: string | Buffer) =>
      void (isDisconnected || send(message));
    // Once a message handler is set, Playwright no longer forwards that direction by itself, so
    // both handlers have to send.
    socket.onMessage(forward(message => server.send(message)));
    server.onMessage(
      forward(message => {
        socket.send(message);
        // Counts inside `forward`, so a response that is dropped after the cut is not counted.
        if (String(message).includes('connectionId')) connectionTestResponses++;
      }),
    );
  });
  const order = demo.addOrder(mobile);
  await page.goto('/#/orders');
  await expect(orderCards(page)).toContainText('Pending');
  await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(1);
  await expect.poll(() => connectionTestResponses).toBe(1);
  // Runs the timers of the page through 15 seconds, so that requests scheduled within that time
  // are already in the snapshot taken below.
  await page.clock.runFor(15_000);

  // Leaves out requests for files, since other pages are loading in the background.
  const requestNames = () => demo.requests.map(({ name }) => name).filter(name => !name.includes('.'));
  const previousRequests = requestNames();
  // After a short visit to another tab, the app only tests the WebSocket, as it did at the start.
  await switchApp(page, 'away');
  await switchApp(page, 'back');
  await expect.poll(() => connectionTestResponses).toBe(2);
  await page.clock.runFor(15_000);
  // Compares the whole sequence, so a repeated `renew_token` or a reload of the list would fail
  // here, even if it came up to 15 seconds later.
  expect(requestNames()).toEqual([...previousRequests, 'user-test-connection']);

  await switchApp(page, 'away');
  // Cuts the connection before the order changes, so the event is lost and the app has to find the
  // new status by itself.
  disconnect();
  demo.changeOrder(order, { status: 'processing', deliveryTime: '25' });
  await switchApp(page, 'back');
  // Allows more time than usual, because the app first has to notice that the silent WebSocket is
  // dead.
  await expect(orderCards(page)).toContainText("Estimated delivery: 25'", { timeout: 10_000 });
  // The second `renew_token` request shows that the app has reconnected. The next change then
  // checks that the new connection delivers events.
  await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(2);
  demo.changeOrder(order, { status: 'complete' });
  await expect(orderCards(page)).toContainText('Complete');
});

test('changes the payment method of an unpaid order to cash', async ({ page, demo }) => {
  const { order_id, store_id } = demo.addOrder(mobile, { status: 'pendingPayment', selectedPaymentMethodID: 'viva' });
  // The address of an unpaid order opens the choice of payment methods without a click. After the
  // cancellation, the test opens it with the button instead.
  await page.goto(`/#/orders/${store_id}/${order_id}`);
  const cashButton = paymentMethod(page, 'Cash');
  await cashButton.click();
  const question = page.getByText('Do you want to send the order with Cash on delivery?');
  await expect(question).toBeVisible();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect(question).toBeHidden();
  expect(demo.requestsFor('changeOrderPaymentMethod')).toEqual([]);

  await payButton(page).click();
  await cashButton.click();
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(orderCards(page)).toContainText('Pending');
  await expect(payButton(page)).toBeHidden();
  // `toMatchObject` also compares the length of arrays, so this rules out a second order created
  // by the change.
  expect(demo.state.orders).toMatchObject([{ status: 'pending', selectedPaymentMethodID: 'cash' }]);
});

test('lets the customer pay an unpaid order at a different bank than the one selected at checkout', async ({
  page,
  context,
  demo,
}) => {
  const order = demo.addOrder(mobile, { status: 'pendingPayment', selectedPaymentMethodID: 'piraeus' });
  await page.goto('/#/orders');
  await payButton(page).click();
  // Finds the tile by its image. The order was placed with `piraeus`, so the final "Paid via VIVA"
  // proves that the new choice was used.
  await page.locator('app-select-payment-method-popup .tile', { has: page.locator('img[src*="viva"]') }).click();
  await page.getByRole('checkbox').click();
  // Starts waiting before the click, since the bank page could otherwise open before anyone
  // listens for it. The promise must not be awaited here.
  const bankPagePromise = context.waitForEvent('page');
  await page.getByRole('button', { name: `${order.grand_total}€` }).click();
  const bankPage = await bankPagePromise;
  const paymentPopup = page.getByRole('dialog', { name: 'Information' });
  await expect(paymentPopup).toBeVisible();
  await expect(bankPage).toHaveURL(/\/viva\/frame_new\.html/);
  await bankPage.getByRole('button', { name: 'Pay' }).click();
  await expect(paymentPopup).toBeHidden();
  await expect(orderCards(page)).toContainText('Pending');
  await expect(orderCards(page)).toContainText('Paid via VIVA');
});

test.describe('with a cart and an address at the grill', () => {
  const homeAddress = {
    address_id: 'home',
    formatted_address: '12 Elias Street, Koukaki',
    userLat: 37.964,
    userLng: 23.7245,
  };
  // localStorage holds only strings, so the cart and the address are serialized. Both belong to
  // the grill, while the order below belongs to the café.
  const savedData = {
    store_id: 'pondic-grill',
    cart: JSON.stringify([{ cart_id: '1', product_id: 'cola', store_id: 'pondic-grill', quantity: 1 }]),
    deliveryMethodAddress: JSON.stringify({ orderPickup: false, dineIn: false, selectedAddress: homeAddress }),
  };
  test.use({ localStorage: savedData });

  test('offers the café’s payment methods for an unpaid order at the café, and keeps the cart and the address', async ({
    page,
    context,
    demo,
  }) => {
    demo.customers.get(mobile)!.addresses = [homeAddress];
    const order = {
      store_id: 'pondic-cafe',
      dinein: true,
      status: 'pendingPayment',
      lines: { cappuccino: 1 },
    } as const;
    demo.addOrder(mobile, order);
    await page.goto('/#/orders');
    await payButton(page).click();
    // This attempt ends with a notice about the Wi-Fi and leaves the order unpaid, so the payment
    // button can be used again below.
    await paymentMethod(page, 'Mobile POS').click();
    await page.getByRole('button', { name: 'Yes' }).click();
    // Guests can use the café's card reader only in the café's Wi-Fi network.
    await expect(page.getByText('Pangrati Guests')).toBeVisible();
    await page.getByRole('button', { name: 'OK' }).click();

    await payButton(page).click();
    await paymentMethod(page, 'Card Viva').click();
    await page.getByRole('checkbox').click();
    const bankPagePromise = context.waitForEvent('page');
    await page.getByRole('button', { name: 'PAY ONLINE' }).click();
    await (await bankPagePromise).getByRole('button', { name: 'Pay' }).click();
    await expect(orderCards(page)).toContainText('Paid via VIVA');

    await expect(page).toHaveURL(/orders/);
    // Copies the entries into a plain object, which can be passed from the page to the test.
    const currentData = await page.evaluate(() => ({ ...localStorage }));
    expect(currentData['store_id']).toBe('pondic-grill');
    expect(JSON.parse(currentData['cart'])).toMatchObject([{ product_id: 'cola' }]);
    expect(JSON.parse(currentData['deliveryMethodAddress'])).toMatchObject({ selectedAddress: { address_id: 'home' } });
  });
});

test('does not open the payment popup for the URL of an order that is not awaiting payment', async ({ page, demo }) => {
  const { order_id, store_id } = demo.addOrder(mobile, { status: 'processing' });
  await page.goto(`/#/orders/${store_id}/${order_id}`);
  // Waits for the card first. Without this, the check for no dialog could pass before the app has
  // rendered anything.
  await expect(orderCards(page)).toContainText('Preparing');
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('offers the payment of an order for only 36 minutes, because stores then cancel unpaid orders', async ({
  page,
  demo,
}) => {
  // The two ages enclose the limit: 34.5 minutes give a timestamp 2,070,000 ms ago, which is still
  // payable, and 36 minutes give 2,160,000 ms, which is expired.
  const unpaidFor = (minutes: number) => ({
    status: 'pendingPayment' as const,
    timestamp: demo.now() - minutes * minute,
  });
  const payableOrder = demo.addOrder(mobile, unpaidFor(34.5));
  const expiredOrder = demo.addOrder(mobile, unpaidFor(36));
  await page.goto('/#/orders');
  await expect(orderCards(page)).toHaveCount(2);
  // Fails if both cards have the button, since the filter would then match two elements.
  await expect(orderCards(page).filter({ has: payButton(page) })).toContainText(`#${payableOrder.order_id}`);
  const expiredCard = orderCards(page).filter({ hasText: `#${expiredOrder.order_id}` });
  await expect(expiredCard).not.toContainText('ONLINE PAYMENT');
  await expect(expiredCard).toContainText('the store never got it');
  await expect(expiredCard.getByRole('button', { name: 'Order again' })).toBeVisible();
});

test('renders the oldest orders of a long list only when the customer scrolls to its end', async ({ page, demo }) => {
  const day = 24 * 60 * minute;
  // The orders are one day apart: index 0 is from now, index 119 is 119 days old.
  const earlierOrders = Array.from({ length: 120 }, (_, i) => ({
    status: 'complete' as const,
    timestamp: demo.now() - i * day,
  }));
  // Adds the newest and the oldest order first and the other 118 afterwards, so the order of
  // insertion differs from the order by time that the list has to show.
  const [newestId, oldestId] = [earlierOrders[0], earlierOrders.at(-1)!].map(
    order => demo.addOrder(mobile, order).order_id,
  );
  for (const order of earlierOrders.slice(1, -1)) demo.addOrder(mobile, order);
  await page.goto('/');
  // Not awaited yet, because the promise resolves only when cards appear. Changing the hash keeps
  // the document, so the observer survives the navigation and reports the count at the first
  // change that adds cards.
  const initialCount = page.evaluate(
    () =>
      new Promise<number>(done => {
        const count = () => document.querySelectorAll('app-order-item').length;
        new MutationObserver(() => count() && done(count())).observe(document, { childList: true, subtree: true });
        location.hash = '/orders';
      }),
  );
  await expect(orderCards(page).first()).toContainText(`#${newestId}`);
  expect(await initialCount).toBeLessThan(40);
  await page.keyboard.press('End');
  await expect(orderCards(page).last()).toContainText(`#${oldestId}`);
  await expect(orderCards(page).last()).toBeInViewport();
});

test('does not show the orders of the previous customer to the next one', async ({ page, demo }) => {
  // The next customer has no orders, so any card shown at the end would belong to the first one.
  const [order, nextMobile] = [demo.addOrder(mobile), '6911111111'];
  await page.goto('/#/orders');
  await expect(orderCards(page)).toContainText(`#${order.order_id}`);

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
  await expect(orderCards(page)).toHaveCount(0);
});

test('shows products, prices, payment and timeline in the details of an order', async ({ page, demo }) => {
  const now = demo.now();
  const paidOrder = demo.addOrder(mobile, {
    status: 'processing',
    lines: { 'pizza-margherita': 2, cola: 1 },
    selectedPaymentMethodID: 'viva',
    payment_id: 'bank-7',
    payment_timestamp: now,
    time_accepted_rejected: now,
    coupons: [{ timestamp: 1, description: 'Welcome back', discountType: 'percent', discount: '10' }],
    cartCustomOptionsTotalPrice: '0.50',
    cartCustomOptions: [
      { timestamp: 'age', type: 'checkbox', choices: [{ timestamp: 'adult', title: 'I am over 18' }] },
    ],
  });
  await page.goto('/#/orders');
  await page.getByRole('button', { name: 'Details' }).click();
  await expect(page.getByRole('dialog', { name: `#${paidOrder.order_id}` })).toBeVisible();
  const details = page.locator('app-order-item-details');
  // The texts combine several fields: quantity 2 and the product give "2 X Pizza Margherita", the
  // discount of 10 percent gives "-10%", and payment method and `payment_id` give "VIVA bank-7".
  for (const text of [
    '2 X Pizza Margherita',
    'Cola',
    'Welcome back',
    '-10%',
    `${paidOrder.grand_total}€`,
    'VIVA bank-7',
  ]) {
    await expect(details).toContainText(text);
  }
  await expect(details.getByText('I am over 18', { exact: true })).toBeVisible();
  await details.getByRole('button', { name: 'ORDER TIMELINE' }).click();
  // An array requires exactly these entries in this order, so steps that have not happened must
  // not be listed.
  await expect(page.getByRole('term')).toHaveText(['Created:', 'Payment:', 'Accepted:']);
  await page.keyboard.press('Escape');

  // The details stay open during this change. They have to take over the new status without losing
  // the products.
  demo.changeOrder(paidOrder, { status: 'complete' });
  await expect(details).toContainText('Complete');
  await expect(details).toContainText('Pizza Margherita');
});

test('shows the latest status in the details and on the card of an order although its event was lost', async ({
  page,
  demo,
}) => {
  const order = demo.addOrder(mobile);
  await page.goto('/#/orders');
  await expect(orderCards(page)).toContainText('Pending');
  // Writes to the stored order directly instead of calling `demo.changeOrder`, so no event tells
  // the page about it.
  Object.assign(order, { status: 'processing', updated_timestamp: demo.now() });
  // All fields of the response are optional.
  demo.nextRequest('getUserOrderDetails', { response: { success: true, data: { status: 'processing' } } });
  await page.getByRole('button', { name: 'Details' }).click();
  await expect(page.locator('app-order-item-details')).toContainText('Preparing');
  await page.getByRole('button', { name: 'Close' }).click();
  // The list is not refreshed, so the card has to take its status from the response for the
  // details.
  await expect(orderCards(page)).toContainText('Preparing');
});

test('does not call a preordered product unavailable because it can only be preordered', async ({ page, demo }) => {
  demo.addOrder(mobile, {
    lines: { 'whole-lamb': 1 },
    preorder: true,
    preorder_day: '04-03-2026',
    preorder_time: '13:30',
  });
  await page.goto('/#/orders');
  await page.getByRole('button', { name: 'Details' }).click();
  const details = page.locator('app-order-item-details');
  await expect(details).toContainText('Lamb on the spit');
  // Checked after the product name has appeared, since empty details would pass as well.
  await expect(details).not.toContainText('NOT AVAILABLE');
});

test('shows a new order from a WebSocket event although the list has failed to load', async ({ page, demo }) => {
  // Every request for the list fails, so the card can come only from the event that
  // `demo.addOrder` causes.
  demo.nextRequest('getUserOrders', { fail: 500, times: Infinity });
  await page.goto('/#/orders');
  await page.getByText('There is a connection issue').waitFor();
  const order = demo.addOrder(mobile);
  await expect(orderCards(page)).toContainText('Pending');
  demo.changeOrder(order, { status: 'processing', deliveryTime: '25' });
  await expect(orderCards(page)).toContainText('Preparing');
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('offers a retry when the list fails to load, and keeps the list when a refresh fails', async ({ page, demo }) => {
  demo.addOrder(mobile);
  // All three failures have to be used up before the order can appear, although the test clicks
  // only once. The app therefore has to repeat failed requests by itself.
  demo.nextRequest('getUserOrders', { fail: 500, times: 3 });
  await page.goto('/#/orders');
  await page.getByText('There is a connection issue').waitFor();
  // Several buttons can match while the error is shown, so the test picks the last one.
  await page.getByRole('button', { name: 'Refresh' }).last().click();
  await expect(orderCards(page)).toHaveCount(1);

  // Here the request itself succeeds, but its content reports a failure. The customer has to see
  // the text from `comments`, and the loaded card has to stay.
  demo.nextRequest('getUserOrders', { response: { success: false, comments: 'The kitchen is counting' } });
  await page.getByRole('button', { name: 'Refresh' }).click();
  await expect(page.getByText('The kitchen is counting')).toBeVisible();
  await expect(orderCards(page)).toHaveCount(1);
});
