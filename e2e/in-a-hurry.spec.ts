import type { Page } from '@playwright/test';
import { expect, test } from './fixture';

const product = (page: Page, name: string) => page.getByRole('heading', { name, exact: true }).first();
const line = (page: Page) => page.locator('app-cart-list-product-item');

/** On a phone and its network, by somebody who waits for nothing. */
test.use({ slow: true, viewport: { width: 390, height: 844 } });

test('whoever goes back from the cart for something more finds the menu at once, also without a line', async ({
  page,
  demo,
}) => {
  await page.goto('/#/catalog');
  await product(page, 'Pizza Margherita').click();
  await page.getByRole('button', { name: 'ADD 10.50€' }).click();
  await page.getByRole('link', { name: 'CHECKOUT' }).click();
  await expect(line(page)).toBeVisible();

  const asked = demo.asked('catalog.json').length;
  demo.next('catalog.json', { fail: 500, times: Infinity });
  await page.getByRole('button', { name: 'Back' }).click();
  await expect(product(page, 'Pizza Margherita')).toBeVisible({ timeout: 500 });
  await expect.poll(() => demo.asked('catalog.json').length, 'each attempt fails').toBeGreaterThan(asked + 3);
  await expect(product(page, 'Pizza Margherita')).toBeVisible();
});

test.describe('in the market', () => {
  test.use({ saved: { store_id: 'pondic-market' } });

  test('what is added on the way to the cart gets there', async ({ page, demo }) => {
    const arrives = demo.next('tomato.json', { delay: Infinity });
    await page.goto('/#/catalog');
    const chooser = page.locator('app-hyper-categories-selection-modal');
    await chooser.getByRole('button', { name: 'Food' }).click();
    await chooser.getByRole('button', { name: 'Fruit & vegetables' }).click();
    await page.getByRole('button', { name: 'ADD Tomatoes', exact: true }).click();
    await page.locator('app-cart-icon').click();
    await expect(page.getByText('Your cart is empty')).toBeVisible();
    arrives();
    await expect(line(page)).toContainText('Tomatoes');
  });
});
