import type { Fault } from '../demo/server/faults';
import type { Order } from '../src/core/records/order';
import { type Customer, customers, readCart, stores, quantitiesOf, savedCart } from './customer';
import { expect, runUntil, signIn } from './fixture';

interface Step {
  /** Returns something truthy if the customer can take this step now. */
  when: (customer: Customer) => unknown;
  /** True for a step that can directly follow other quick steps, without waiting for their results. */
  quick?: true;
  do: (customer: Customer) => Promise<unknown>;
}

const always = () => true;
const hasProducts = ({ cart }: Customer) => Object.keys(cart).length > 0;
const isGuest = ({ mobile }: Customer) => !mobile;
const isSignedIn = ({ mobile }: Customer) => !!mobile;
/** Condition of steps that need a single window: several windows may show different stores with different carts. */
const hasOneWindow = ({ windows }: Customer) => windows.length === 1;
const isAtGrill = ({ store }: Customer) => store === 'Koukaki';
const otherStore = (customer: Customer) => (isAtGrill(customer) ? 'Pangrati' : 'Koukaki');
/** Returns an unpaid order that is recent enough to be paid. */
const recentUnpaidOrder = ({ ownOrders, demo }: Customer) =>
  ownOrders.find(
    ({ status, timestamp }) => status === 'pendingPayment' && demo.now() - Number(timestamp) < 30 * 60_000,
  );
const lastPaidOrder = ({ ownOrders }: Customer) => ownOrders.findLast(({ status }) => status !== 'pendingPayment');

/** Steps by description. Each one starts on the cart page without popups. */
export const steps: Record<string, Step> = {
  'adds a product': {
    quick: true,
    when: always,
    async do(customer) {
      const name = customer.pick(stores[customer.store].dishes);
      await customer.openPage('catalog');
      await customer.press(name, /^ADD \d/);
      customer.updateExpectedCart({ [name]: 1 });
    },
  },
  'adds a drink with the button on its card': {
    quick: true,
    when: isAtGrill,
    async do(customer) {
      const name = 'Cola 330 ml';
      await customer.openPage('catalog');
      const card = customer.page.locator('app-product-tile').filter({ hasText: name }).first();
      await card.getByRole('button', { name: /^(ADD|More)/ }).click();
      customer.updateExpectedCart({ [name]: 1 });
    },
  },
  'increases a quantity': {
    quick: true,
    when: hasProducts,
    async do(customer) {
      const name = customer.pick(Object.keys(customer.cart));
      await customer.button('More', customer.page.getByRole('group', { name }).first()).click();
      customer.updateExpectedCart({ [name]: 1 });
    },
  },
  'deletes a product': {
    quick: true,
    when: hasProducts,
    async do(customer) {
      const name = customer.pick(Object.keys(customer.cart));
      const line = customer.page.locator('app-cart-list-product-item').filter({ hasText: name }).first();
      const quantity = Number(await line.getByRole('status').innerText());
      await customer.button('Delete Product', line).click();
      await customer.button('Delete Product', customer.page.getByRole('alertdialog')).click();
      customer.updateExpectedCart({ [name]: -quantity });
    },
  },
  'clears the cart': {
    quick: true,
    when: hasProducts,
    async do(customer) {
      await customer.press('CLEAR ALL', 'Yes');
      customer.cart = {};
    },
  },
  'adds a comment': {
    quick: true,
    when: always,
    do: ({ page, mobile }) => page.getByLabel('Order comments').fill(`For ${customers[mobile] ?? 'me'}`),
  },
  'ticks a coupon': {
    quick: true,
    when: customer => hasProducts(customer) && isSignedIn(customer),
    do: ({ page }) => page.locator('app-coupon-row').getByRole('checkbox').first().click(),
  },
  'changes payment method, promotion or tip': {
    when: hasProducts,
    async do(customer) {
      const sections = customer.page.locator('app-payment-methods, app-checkbox-promotions, .tips');
      const choices = sections.locator('input:enabled, [aria-pressed]');
      await choices.first().waitFor();
      await customer.pick(await choices.all()).click();
    },
  },
  'reloads the page': {
    when: always,
    async do(customer) {
      const cartBefore = await readCart(customer.page);
      await customer.page.reload();
      await customer.waitUntilIdle();
      if (hasOneWindow(customer)) expect(await readCart(customer.page), 'a reload changes nothing').toEqual(cartBefore);
    },
  },
  'reopens the app a day later': { when: hasOneWindow, do: customer => reopen(customer, 24 * 60 * 60_000) },
  'switches to another window': {
    quick: true,
    when: always,
    async do(customer) {
      const otherWindow = customer.windows.find(page => page !== customer.page);
      customer.page = otherWindow ?? (await openWindow(customer));
      // Waits until the other window has the current cart, because real customers don't act faster than that.
      await expect.poll(() => savedCart(customer.page)).toEqual(customer.cart);
    },
  },
  'changes the store': {
    when: hasOneWindow,
    async do(customer) {
      const store = otherStore(customer);
      await customer.openRoute(`catalog/${stores[store].store_id}`);
      const choice = hasProducts(customer) ? customer.pick(['Yes', 'Cancel']) : undefined;
      if (choice) await customer.press(choice);
      if (choice !== 'Cancel') Object.assign(customer, { cart: {}, store });
    },
  },
  'selects take-away': { when: always, do: customer => chooseOrderType(customer, 'Take away', customer.store) },
  'selects delivery': {
    when: isAtGrill,
    async do(customer) {
      await chooseOrderType(customer, 'Delivery');
      const field = customer.page.getByPlaceholder('Type your address here');
      await field.or(customer.button('Add new address')).click();
      await field.fill('12 Elias Street, Koukaki');
      await field.press('Enter');
      await customer.press('Save address');
    },
  },
  'signs in': { when: isGuest, do: logIn },
  'signs out': {
    quick: true,
    when: isSignedIn,
    async do(customer) {
      await customer.openRoute('homepage');
      await customer.press(/^menu$/i, 'LOG OUT', 'YES');
      await expect(customer.page.getByRole('alertdialog')).toBeHidden();
      customer.mobile = '';
    },
  },
  'opens the other store and returns immediately': {
    quick: true,
    when: hasOneWindow,
    async do(customer) {
      await customer.openRoute(`catalog/${stores[otherStore(customer)].store_id}`);
      await customer.openRoute(`catalog/${stores[customer.store].store_id}`);
    },
  },
  'loses the WebSocket connection': { when: always, do: async ({ demo }) => demo.dropChannels() },
  orders: { when: hasProducts, do: customer => sendOrder(customer) },
  'orders, and reloads before the response': {
    when: hasProducts,
    do: customer => sendOrder(customer, { meanwhile: () => customer.page.reload() }),
  },
  'orders, and closes the window before the response': {
    when: hasProducts,
    do: customer => sendOrder(customer, { meanwhile: () => reopen(customer) }),
  },
  'orders, and goes back before the response': {
    when: hasProducts,
    do: customer => sendOrder(customer, { meanwhile: () => customer.page.goBack() }),
  },
  'orders, and is offline for a few seconds': {
    when: hasProducts,
    do: customer => sendOrder(customer, { meanwhile: () => goOfflineBriefly(customer) }),
  },
  'orders, and the response is lost': {
    when: hasProducts,
    do: customer => sendOrder(customer, { fault: { loseResponse: true } }),
  },
  'orders, but the server fails': {
    when: hasProducts,
    async do(customer) {
      const { isCash } = await checkOut(customer, { cash: true });
      if (!isCash) return;
      const endFault = customer.demo.nextRequest('createorder', { fail: 503, times: Infinity });
      await customer.press('Send');
      await runUntil(customer.page, customer.page.getByText('Sending your order failed!'));
      endFault();
    },
  },
  'pays for an order later': {
    when: recentUnpaidOrder,
    async do(customer) {
      const unpaidOrder = recentUnpaidOrder(customer)!;
      await clickOnOrderCard(customer, unpaidOrder, 'ONLINE PAYMENT');
      await customer.press('Card Viva');
      await payOnline(customer, `${unpaidOrder.grand_total}`);
    },
  },
  'orders the same products again': {
    when: lastPaidOrder,
    async do(customer) {
      const lastOrder = lastPaidOrder(customer)!;
      customer.demo.changeOrder(lastOrder, { status: 'complete' });
      await clickOnOrderCard(customer, lastOrder, 'Order again');
      await customer.press('ADD TO CART', 'Continue to cart');
      customer.updateExpectedCart(quantitiesOf(lastOrder.products!));
    },
  },
};

async function clickOnOrderCard(customer: Customer, { order_id }: Order, name: string) {
  await customer.openRoute('orders');
  await customer.button(name, customer.page.getByRole('article').filter({ hasText: `#${order_id}` })).click();
}

async function openWindow({ page }: Customer) {
  const window = await page.context().newPage();
  await window.goto('/');
  return window;
}

/** Closes the window and opens the app in a new one, `delay` milliseconds later. */
async function reopen(customer: Customer, delay = 0) {
  const { page, demo } = customer;
  customer.page = await page.context().newPage();
  await page.close();
  if (delay) {
    demo.setTime(demo.now() + delay);
    await customer.page.clock.setSystemTime(demo.now());
  }
  await customer.page.goto('/');
}

async function goOfflineBriefly({ page }: Customer) {
  await page.context().setOffline(true);
  await page.clock.runFor(5000);
  await page.context().setOffline(false);
}

async function chooseOrderType(customer: Customer, orderType: string, store?: string) {
  const { page } = customer;
  await page.locator('app-delivery-method-address').locator('.way, ion-button').first().click();
  await page.locator('app-order-now-popup').getByText(orderType, { exact: true }).click();
  if (store) await page.locator('app-select-store-popup').getByRole('button', { name: store }).click();
}

async function logIn(customer: Customer) {
  customer.mobile = customer.pick(Object.keys(customers));
  await customer.press('LOGIN / REGISTER');
  await signIn(customer.page, customer.demo, customer.mobile);
  await customer.waitUntilIdle();
}

/** Fills in missing fields and opens the order summary. Resolves with the order that the cart shows. */
async function checkOut(customer: Customer, { cash = false } = {}) {
  const { page, store } = customer;
  if (isGuest(customer)) await logIn(customer);
  if (await customer.button('DELIVERY METHOD').count()) await chooseOrderType(customer, 'Take away', store);
  if (store === 'Pangrati') await page.getByRole('radio', { name: 'None' }).check();
  for (const name of ['First Name', 'Last Name', 'Doorbell name', 'Floor'])
    if (await page.getByLabel(name).isVisible()) await page.getByLabel(name).fill(customers[customer.mobile]!);

  const cashOption = page.getByRole('radio', { name: 'Cash', disabled: false });
  const isCash = (await cashOption.count()) > 0 && (cash || customer.pick([true, false]));
  await (isCash ? cashOption : page.getByRole('radio', { name: 'Viva' })).check();
  await customer.waitUntilIdle();
  const { lines, total = '', comment, deliveryMethod } = await readCart(page);

  await customer.press('CHECKOUT');
  // The app may ask about a pending order or an unused coupon.
  const question = page.getByRole('alertdialog');
  await expect(page.locator('app-send-order-popup').or(question)).toBeVisible();
  while (await question.isVisible()) {
    const openQuestion = await question.elementHandle();
    await customer.press((await question.getByText('coupon').count()) ? 'No' : 'Yes');
    // The next question may open while this one is closing.
    await openQuestion?.waitForElementState('hidden');
    await customer.waitUntilIdle();
  }
  return { isCash, deliveryMethod, shownOrder: { lines, total, comment } };
}

interface Interruption {
  /** Runs before the response to the order arrives. */
  meanwhile?: () => unknown;
  fault?: Fault;
}

/** Sends the order, and checks that exactly one is created, with the content that the customer saw. */
async function sendOrder(customer: Customer, { meanwhile, fault = {} }: Interruption = {}) {
  const { page, demo } = customer;
  const { isCash, deliveryMethod, shownOrder } = await checkOut(customer, { cash: !!meanwhile });
  const request = page.waitForRequest('**/createorder');
  demo.nextRequest('createorder', fault);
  await customer.press(isCash ? 'Send' : 'CONTINUE');
  customer.orders++;
  customer.cart = {};
  if (!isCash) await payOnline(customer, shownOrder.total);
  await request;
  if (isCash) await meanwhile?.();
  await expect(async () => {
    await customer.waitUntilIdle();
    expect(await savedCart(customer.page), 'the ordered products are no longer in the cart').toEqual({});
  }).toPass({ timeout: 60_000 });

  expect(demo.state.orders).toHaveLength(customer.orders);
  const created = demo.state.orders.at(-1)!;
  const { grand_total: total, generalComments: comment = '', products = [] } = created;
  expect({ lines: quantitiesOf(products), total, comment }, 'the order is what the customer saw').toEqual(shownOrder);
  expect(deliveryMethod).toContain(created.pickup ? 'Take Away' : created.formatted_address);
  expect(created.selectedPaymentMethodID).toBe(isCash ? 'cash' : 'viva');
}

/** Opens the bank's page. Then pays, declines the payment or closes the page, chosen at random. */
async function payOnline(customer: Customer, total: string) {
  const { page } = customer;
  await page.getByText('I accept the payment terms').click();
  const openedPage = page.context().waitForEvent('page');
  await customer.button(/^PAY ONLINE/).click();
  const bank = await openedPage;
  await expect(bank.locator('body'), 'the bank shows the same total').toContainText(total);
  const action = customer.pick(['Pay', 'Pay', 'Decline', '']);
  if (action) await customer.button(action, bank).click();
  await expect(bank.getByRole('button')).toHaveCount(action ? 0 : 2);
  await bank.close();
}
