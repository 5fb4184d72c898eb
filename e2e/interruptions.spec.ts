import type { Page } from '@playwright/test';
import { expect, test } from './fixture';

const eleni = '6900000000';
const pizza = { cart_id: '1', product_id: 'pizza-margherita', quantity: 1, store_id: 'pondic-grill', name: 'Pizza' };
const device = (line: typeof pizza, method = 'cash') => ({
  store_id: line.store_id,
  selectedPaymentMethodID: JSON.stringify(method),
  deliveryMethodAddress: JSON.stringify({ orderPickup: true, dineIn: false }),
  cart: JSON.stringify([line]),
});

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });

/** From the cart to the last look at the order. */
async function checkOut(page: Page, total: string) {
  await expect(page.locator('app-cart-prices .total dd')).toHaveText(total);
  await button(page, 'CHECKOUT').click();
}

test.use({ signedInAs: eleni, saved: device(pizza) });

test('an order is sent from a device that can keep nothing more', async ({ page, demo }) => {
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
