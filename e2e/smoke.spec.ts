import type { Page } from '@playwright/test';
import type { Demo } from '../demo/demo';
import { button, expect, signIn, test } from './fixture';

const day = 24 * 60 * 60_000;
const mobile = '6900000042';

const checkoutLink = (page: Page, amount: string) => page.getByRole('link', { name: `CHECKOUT ${amount}` });
const orderCards = (page: Page) => page.getByRole('article');

/** A new customer on a phone. Only Chromium simulates a slow network, to save time. */
test.use({
  slow: ({ browserName }, use) => use(browserName === 'chromium'),
  storageState: { cookies: [], origins: [] },
  viewport: { width: 390, height: 844 },
  permissions: ['geolocation'],
  geolocation: { latitude: 37.968, longitude: 23.7445 },
});

/** Closes the app and opens it again on the same phone a day later. */
async function reopenNextDay(page: Page, demo: Demo) {
  const context = page.context();
  await page.close();
  demo.setTime(demo.now() + day);
  await context.clock.setSystemTime(demo.now());
  const reopenedPage = await context.newPage();
  await reopenedPage.goto('/');
  return reopenedPage;
}

async function startOrder(page: Page, orderType: 'Delivery' | 'Take away' | 'Dine In') {
  await page.goto('/');
  await button(page, 'English').click();
  await button(page, 'NEW ORDER').click();
  await page.locator('app-order-now-popup').getByText(orderType, { exact: true }).click();
}

async function addProduct(page: Page, product: string, price: string) {
  await page.getByRole('button', { name: product }).first().click();
  await page.getByRole('button', { name: `ADD ${price}` }).click();
}

/** Signs in at the cart and enters the name, which the first order requires. */
async function signInWithName(page: Page, demo: Demo) {
  await button(page, 'LOGIN / REGISTER').click();
  await signIn(page, demo, mobile);
  await expect(page.getByLabel('First name'), 'the focus moves to the first field').toBeFocused();
  await page.getByLabel('First name').fill('Maria');
  await page.getByLabel('Last name').fill('Marinou');
}

async function sendOrder(page: Page) {
  await button(page, 'CHECKOUT').click();
  await button(page, 'Send').click();
  await expect(page.getByText('Order sent successfully')).toBeVisible();
  await button(page, 'OK').click();
}

test('sends a delivery order paid by card, and remembers the address the next day', async ({ page, demo }) => {
  const pay = async (amount: string) => {
    await button(page, 'CHECKOUT').click();
    await button(page, 'CONTINUE').click();
    await page.getByText('I accept the payment terms').click();
    const bankPagePromise = page.context().waitForEvent('page');
    await button(page, `PAY ONLINE ${amount}`).click();
    await (await bankPagePromise).getByRole('button', { name: 'Pay' }).click();
    await expect(orderCards(page).first()).toContainText('Pending');
  };

  await startOrder(page, 'Delivery');
  await page.getByPlaceholder('Type your address here').fill('12 Elias Street, Koukaki');
  await page.keyboard.press('Enter');
  await button(page, 'Save address').click();
  await addProduct(page, 'Pizza Margherita', '10.50€');
  await checkoutLink(page, '13.00€').click();
  await signInWithName(page, demo);
  await page.getByLabel('Doorbell name').fill('Marinou');
  await page.getByLabel('Floor').fill('2');
  await page.getByText('Card online').last().click();
  await pay('13.00€');
  demo.changeOrder(demo.state.orders[0]!, { status: 'processing', deliveryTime: '25' });
  await expect(orderCards(page)).toContainText("25'");
  demo.changeOrder(demo.state.orders[0]!, { status: 'complete' });
  await expect(orderCards(page)).toContainText('Complete');

  page = await reopenNextDay(page, demo);
  await expect(page.getByText('Welcome Maria!')).toBeVisible();
  await button(page, /CONTINUE TO CATALOG.*Elias Street 12/).click();
  await addProduct(page, 'Pizza Special', '12.50€');
  await checkoutLink(page, '15.00€').click();
  await expect(page.getByLabel('Doorbell name')).toHaveValue('Marinou');
  await expect(page.getByLabel('Floor')).toHaveValue('2');
  await pay('15.00€');
  await expect(orderCards(page)).toHaveCount(2);
  const address = { formatted_address: 'Elias Street 12, Koukaki 117 41', doorbellname: 'Marinou', floor: '2' };
  expect(demo.state.orders).toMatchObject([address, address]);
});

test('sends a take-away order paid in cash, and remembers the order type the next day', async ({ page, demo }) => {
  await startOrder(page, 'Take away');
  await button(page, /Koukaki/).click();
  await addProduct(page, 'Pizza Margherita', '10.50€');
  await checkoutLink(page, '10.50€').click();
  await signInWithName(page, demo);
  const checkoutBar = page.locator('.checkout');
  await expect(checkoutBar).toContainText('10.50€');
  expect((await checkoutBar.boundingBox())!.height, 'the total stands beside the button').toBeLessThan(80);
  await page.getByText('Cash').click();
  await sendOrder(page);
  await button(page, 'Close').click();
  await expect(orderCards(page)).toContainText('10.50€');
  demo.changeOrder(demo.state.orders[0]!, { status: 'complete' });

  page = await reopenNextDay(page, demo);
  await button(page, /CONTINUE TO CATALOG.*Take Away/).click();
  await addProduct(page, 'Pizza Special', '12.50€');
  await checkoutLink(page, '12.50€').click();
  await sendOrder(page);
  await expect(orderCards(page)).toHaveText([/12.50€/, /10.50€/]);
});

test('sends an order if the browser denies access to localStorage, as it may in a frame of another site', async ({
  page,
  demo,
}) => {
  await page.addInitScript(() => {
    const refuse = () => {
      throw new DOMException('Access is denied for this document.', 'SecurityError');
    };
    for (const name of ['localStorage', 'sessionStorage']) Object.defineProperty(window, name, { get: refuse });
    Object.defineProperty(navigator.locks, 'request', { value: refuse });
  });
  await startOrder(page, 'Take away');
  await button(page, /Koukaki/).click();
  await addProduct(page, 'Pizza Margherita', '10.50€');
  await checkoutLink(page, '10.50€').click();
  await signInWithName(page, demo);
  await sendOrder(page);
  expect(demo.state.orders).toMatchObject([{ mobile, grand_total: '10.50' }]);
});

test('sends two dine-in orders of a guest, and forgets the table by the next day', async ({ page, demo }) => {
  const selectTable = async () => {
    await button(page, /Store/).click();
    await button(page, /Pangrati Café/).click();
    await page.locator('app-dine-in-modal ion-select').click();
    await page.getByRole('radio', { name: 'Στην μπάρα' }).click();
    await button(page, 'select').click();
    await button(page, 'CONTINUE').click();
  };
  const send = async () => {
    await button(page, 'CHECKOUT').click();
    await button(page, 'Send').click();
    await expect(page.getByText('Your order will start being prepared soon').last()).toBeVisible();
    await button(page, 'OK').click();
  };

  await startOrder(page, 'Dine In');
  await selectTable();
  await addProduct(page, 'Fresh orange juice', '3.00€');
  await checkoutLink(page, '3.00€').click();
  await send();
  await startOrder(page, 'Dine In');
  await selectTable();
  await addProduct(page, 'Greek coffee', '1.90€');
  await checkoutLink(page, '1.90€').click();
  await send();
  expect(demo.state.orders).toMatchObject([{ grand_total: '3.00' }, { grand_total: '1.90' }]);

  page = await reopenNextDay(page, demo);
  await button(page, 'English').click();
  await expect(button(page, 'NEW ORDER')).toBeVisible();
  await expect(button(page, /CONTINUE/)).toBeHidden();
});

test('books an appointment for a new customer, and a second one the next day', async ({ page, demo }) => {
  const selectLesson = async (time: string) => {
    await page.getByText('Coffee school').click();
    await page.getByText('Barista lesson').click();
    await page.getByRole('radio', { name: 'Mara' }).check();
    await page.locator('.artistModalCss').getByRole('button', { name: 'Continue' }).click();
    await button(page, /Tomorrow/).click();
    await page.getByRole('radio', { name: time }).check();
    await page.locator('.reservation-select-date').getByRole('button', { name: 'Continue' }).click();
  };
  const send = async () => {
    await button(page, 'Submit Appointment').click();
    await button(page, 'Send').click();
    await button(page, 'No').click();
  };

  const bookingCards = () => page.locator('app-booking-card');

  demo.setGroup('orlinda');
  await page.goto('/');
  await button(page, 'English').click();
  await selectLesson('10:30');
  await signInWithName(page, demo);
  await send();
  await expect(bookingCards()).toContainText('Wednesday 4 March, 10:30');

  page = await reopenNextDay(page, demo);
  await selectLesson('16:00');
  await send();
  await expect(bookingCards()).toHaveText([/Wednesday 4 March, 10:30/, /Thursday 5 March, 16:00/]);
});

test('collects stamps for a new customer, and creates a gift coupon when the card is full the next day', async ({
  page,
  demo,
}) => {
  const stamps = () => page.locator('app-stamp-card', { hasText: 'Eight coffees' }).getByRole('group');
  /** Waits until the WebSocket has connected `times` times, because it delivers the stamps from the till. */
  const waitForWebSocket = (times: number) =>
    expect.poll(() => demo.requestsFor('renew_token').length).toBeGreaterThanOrEqual(times);

  demo.setGroup('zelmira');
  await page.goto('/');
  await button(page, 'English').click();
  await button(page, 'Login').click();
  await signIn(page, demo, mobile);
  await button(page, 'Cancel').click();
  await expect(stamps()).toHaveAccessibleName('0 / 8');
  await waitForWebSocket(1);
  demo.addStamps(mobile, 'coffee-card', 5);
  await expect(stamps()).toHaveAccessibleName('5 / 8');

  page = await reopenNextDay(page, demo);
  await expect(stamps()).toHaveAccessibleName('5 / 8');
  await waitForWebSocket(2);
  demo.addStamps(mobile, 'coffee-card', 3);
  await button(page, 'Get your GIFT').click();
  await button(page, 'Create coupon').click();
  await button(page, 'OK').click();
  await expect(page.locator('app-loyalty-coupon-item')).toContainText('GIFT: 1');
  await expect(stamps()).toHaveAccessibleName('0 / 8');
});
