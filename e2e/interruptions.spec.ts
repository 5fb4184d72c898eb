import type { Page } from '@playwright/test';
import { button, expect, runUntil, test } from './fixture';

const eleni = '6900000000';
const pizza = { cart_id: '1', product_id: 'pizza-margherita', quantity: 1, store_id: 'pondic-grill', name: 'Pizza' };
const coffee = { cart_id: '2', product_id: 'filter-coffee', quantity: 2, store_id: 'pondic-cafe', name: 'Coffee' };
const savedDataWith = (cartLine: typeof pizza, paymentMethod = 'cash') => ({
  store_id: cartLine.store_id,
  selectedPaymentMethodID: JSON.stringify(paymentMethod),
  deliveryMethodAddress: JSON.stringify({ orderPickup: true, dineIn: false }),
  cart: JSON.stringify([cartLine]),
});

const readLocalStorage = (page: Page, key: string) => page.evaluate(key => localStorage.getItem(key), key);

/** Taps CHECKOUT once the cart shows the expected total. The summary of the order then opens. */
async function checkOut(page: Page, total: string) {
  await expect(page.locator('app-cart-prices .total dd')).toHaveText(total);
  await button(page, 'CHECKOUT').click();
}

test.use({ signedInAs: eleni, localStorage: savedDataWith(pizza) });

test('sends an order although the localStorage is full', async ({ page, demo }) => {
  await page.goto('/#/cart');
  await checkOut(page, '10.50€');
  await page.evaluate(() => {
    for (let length = 2 ** 22, i = 0; length >= 1; i++)
      try {
        localStorage.setItem(`of another app ${i}`, 'x'.repeat(length));
      } catch {
        length /= 2;
      }
  });
  await button(page, 'Send').click();
  await expect(page.getByText('Order sent successfully')).toBeVisible();
  expect(demo.state.orders).toHaveLength(1);
});

test.describe('on a phone network', () => {
  test.use({ slow: true });

  test('does not show the reminder of an unfinished order while that order is being sent', async ({ page }) => {
    await page.goto('/#/cart');
    await checkOut(page, '10.50€');
    const reminders = await page.evaluateHandle(() => {
      const texts = new Set<string>();
      const readReminder = () => texts.add(document.querySelector('app-open-order')?.textContent ?? '');
      new MutationObserver(readReminder).observe(document.body, { childList: true, subtree: true });
      return texts;
    });
    await button(page, 'Send').click();
    await expect(page.getByText('Order sent successfully')).toBeVisible();
    expect(await reminders.evaluate(texts => [...texts])).toEqual(['']);
  });
});

test.describe('during a happy hour', () => {
  test.use({ time: '2026-03-03T16:50+02:00', localStorage: savedDataWith(coffee) });

  test('shows the regular price before sending if the happy hour ends while the order summary is open', async ({
    page,
    demo,
  }) => {
    await page.goto('/#/cart');
    await page.getByRole('radio', { name: 'None' }).click();
    await checkOut(page, '3.00€');
    await expect(button(page, 'Send')).toBeVisible();
    const hour = 3_600_000;
    demo.setTime(demo.now() + hour);
    await page.clock.fastForward(hour);
    await button(page, 'Send').click();
    await expect(page.getByText('Something has changed meanwhile.')).toBeVisible();
    await expect(page.locator('app-order-summary')).toContainText('4.80€');
    expect(demo.state.orders).toEqual([]);
    await button(page, 'Send').click();
    await expect(page.getByText('Order sent successfully')).toBeVisible();
    expect(demo.state.orders).toMatchObject([{ grand_total: '4.80' }]);
  });
});

test.describe('after a sign-out in another window', () => {
  /** Signs out in a second window, and waits until `page` offers the login. */
  async function signOutElsewhere(page: Page) {
    const otherWindow = await page.context().newPage();
    await otherWindow.goto('/');
    await otherWindow.evaluate(() => localStorage.removeItem('qv_token'));
    await expect(page.getByText('LOGIN / REGISTER')).toBeAttached();
  }

  test.describe('with online payment', () => {
    test.use({ localStorage: savedDataWith(pizza, 'viva') });

    test('keeps the products in the cart when the sign-out interrupts the order', async ({ page, demo }) => {
      await page.goto('/#/cart');
      await checkOut(page, '10.50€');
      await button(page, 'CONTINUE').click();
      await page.getByText('I accept the payment terms').click();
      const release = demo.nextRequest('createorder', { delay: Infinity });
      await button(page, /PAY ONLINE/).click();
      await expect.poll(() => demo.requestsFor('createorder')).toHaveLength(1);
      await signOutElsewhere(page);
      release();
      await expect(page.getByText('Sending your order')).toBeHidden();
      await expect(page.locator('app-cart-list-product-item')).toHaveCount(1);
      await expect(page.getByText('I accept the payment terms')).toBeHidden();
      expect(await readLocalStorage(page, 'cart')).toContain('pizza-margherita');
    });
  });

  test('removes the former customer’s order from localStorage, even if the app does not know yet whether it was sent', async ({
    page,
    demo,
  }) => {
    await page.goto('/#/cart');
    await checkOut(page, '10.50€');
    demo.blockChannels();
    const endFailure = demo.nextRequest('createorder', { fail: 503, times: 2 });
    await button(page, 'Send').click();
    const errorDialog = page.getByRole('alertdialog').filter({ hasText: 'Sending your order failed!' });
    await runUntil(page, errorDialog);
    await errorDialog.getByRole('button').click();
    endFailure();
    await page.locator('app-send-order-popup').getByRole('button', { name: 'Close' }).click();
    await button(page, 'More').click();
    await checkOut(page, '21.00€');
    const requestCount = demo.requestsFor('getUserOrders').length;
    const release = demo.nextRequest('getUserOrders', { delay: Infinity });
    await button(page, 'Send').click();
    await expect.poll(() => demo.requestsFor('getUserOrders').length).toBeGreaterThan(requestCount);
    await signOutElsewhere(page);
    release();
    await runUntil(page, errorDialog);
    expect(await readLocalStorage(page, 'orderUnderWay')).toBeNull();
  });
});
