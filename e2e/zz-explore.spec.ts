import type { Page } from '@playwright/test';
import { expect, runUntil, test } from './fixture';
const eleni = '6900000000';
const home = { address_id: 'home', formatted_address: '12 Elias Street, Koukaki 117 41', userLat: 37.964, userLng: 23.7245, doorbellname: 'Marinou', floor: '1' };
const pizza = { cart_id: '1', product_id: 'pizza-margherita', quantity: 1, store_id: 'pondic-grill', name: 'Pizza' };
const device = (method: string, rest: object = {}) => ({
  store_id: 'pondic-grill', selectedPaymentMethodID: JSON.stringify(method),
  deliveryMethodAddress: JSON.stringify({ orderPickup: false, dineIn: false, selectedAddress: home }),
  cart: JSON.stringify([pizza]), ...rest });
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
async function checkOut(page: Page) {
  await page.goto('/#/cart');
  await expect(page.locator('app-cart-prices .total dd')).toHaveText('13.00€');
  await button(page, 'CHECKOUT').click();
}
test.beforeEach(({ demo }) => { demo.customers.get(eleni)!.addresses = [home]; });
test.use({ signedInAs: eleni, saved: device('cash') });

test('A signed out elsewhere with send order open', async ({ page, demo }) => {
  await checkOut(page);
  await expect(button(page, 'Send')).toBeVisible();
  const other = await page.context().newPage();
  await other.goto('/#/homepage');
  await other.evaluate(() => localStorage.removeItem('qv_token'));
  await page.waitForTimeout(3000);
  await page.clock.runFor(3000);
  await page.waitForTimeout(1500);
  console.log('A send visible', await button(page, 'Send').isVisible());
  await page.screenshot({ path: '/tmp/read-pay/a.png' });
});

test('B signed out while the order is on its way', async ({ page, demo }) => {
  await checkOut(page);
  const answer = demo.next('createorder', { delay: Infinity });
  await button(page, 'Send').click();
  await expect.poll(() => demo.asked('createorder')).toHaveLength(1);
  const other = await page.context().newPage();
  await other.goto('/#/homepage');
  await other.evaluate(() => localStorage.removeItem('qv_token'));
  await page.waitForTimeout(1000);
  answer();
  await page.waitForTimeout(3000);
  console.log('B orders', demo.state.orders.length, 'cart', await page.evaluate(() => localStorage['cart']), page.url());
  await page.screenshot({ path: '/tmp/read-pay/b.png' });
});

test('C price changes under open send order', async ({ page, demo }) => {
  await checkOut(page);
  await expect(button(page, 'Send')).toBeVisible();
  const answer = demo.next('calculateFinalPriceForCustomer', { delay: Infinity });
  const other = await page.context().newPage();
  await other.goto('/#/homepage');
  await other.evaluate(cart => (localStorage['cart'] = cart), JSON.stringify([{ ...pizza, quantity: 2 }]));
  await page.waitForTimeout(1000);
  console.log('C send visible', await button(page, 'Send').isVisible(), await button(page, 'Send').isDisabled().catch(() => 'gone'));
  await page.screenshot({ path: '/tmp/read-pay/c1.png' });
  await page.clock.runFor(1000);
  answer();
  await page.waitForTimeout(2000);
  console.log('C summary', await page.locator('app-order-summary').innerText().catch(() => 'gone'));
  await button(page, 'Send').click({ timeout: 5000 }).catch(() => console.log('no send'));
  await page.waitForTimeout(3000);
  console.log('C orders', demo.state.orders.map(o => [o.grand_total]));
});

test('D no locks: two windows', async ({ page, context, demo }) => {
  await context.addInitScript(() => Object.defineProperty(Navigator.prototype, 'locks', { value: undefined }));
  await context.addInitScript(() => { delete (Navigator.prototype as any).locks; });
  const second = await context.newPage();
  await checkOut(second);
  await checkOut(page);
  const answer = demo.next('createorder', { delay: Infinity });
  await button(page, 'Send').click();
  await expect.poll(() => demo.asked('createorder')).toHaveLength(1);
  await button(second, 'Send').click();
  await second.waitForTimeout(1000);
  answer();
  await page.waitForTimeout(3000);
  await second.clock.runFor(26000);
  await second.waitForTimeout(3000);
  console.log('D locks', await page.evaluate(() => 'locks' in navigator), 'posts', demo.asked('createorder').length, 'orders', demo.state.orders.length, second.url(), page.url());
  await second.screenshot({ path: '/tmp/read-pay/d.png' });
});

test('E checkout, then another store by link', async ({ page, demo }) => {
  await checkOut(page);
  await expect(button(page, 'Send')).toBeVisible();
  await page.evaluate(() => (location.hash = '#/catalog/pondic-market'));
  await page.waitForTimeout(3000);
  await page.screenshot({ path: '/tmp/read-pay/e.png' });
  console.log('E send visible', await button(page, 'Send').isVisible(), page.url());
});
