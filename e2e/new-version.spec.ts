import { readFile } from 'node:fs/promises';
import type { BrowserContext } from '@playwright/test';
import { expect, test } from './fixture';

/** The build writes a hash into the names of its scripts; the newer app's all differ. */
const hash = /-([\w-]{8}\.js)/g;
const newHash = /-new([\w-]{8}\.js)$/;

/** A newer app takes the place of the open one, whose files are gone: for them comes a refusal, or the page itself. */
async function deploy(context: BrowserContext, missing: { status: number; contentType: string }) {
  const serve = async (file: string) => (await readFile(`dist/app/${file}`, 'utf8')).replaceAll(hash, '-new$1');
  await context.route(/\/$/, async route =>
    route.fulfill({ contentType: 'text/html; charset=utf-8', body: await serve('index.html') }),
  );
  await context.route('**/*-*.js', async route => {
    const [file] = new URL(route.request().url()).pathname.split('/').slice(-1);
    if (!newHash.test(file)) return route.fulfill({ ...missing, body: '<!doctype html><title>App</title>' });
    return route.fulfill({ contentType: 'text/javascript', body: await serve(file.replace(newHash, '-$1')) });
  });
}

test.use({
  viewport: { width: 390, height: 844 },
  signedInAs: '6900000000',
  saved: {
    store_id: 'pondic-grill',
    selectedPaymentMethodID: '"cash"',
    deliveryMethodAddress: JSON.stringify({ orderPickup: true, dineIn: false }),
    cart: JSON.stringify([
      { cart_id: 'a', product_id: 'pizza-margherita', quantity: 2, store_id: 'pondic-grill', name: 'Pizza Margherita' },
    ]),
  },
  // A page that the test itself hands over doesn't count as one of this machine.
  permissions: ['local-network-access'],
});

for (const [server, missing] of [
  ['refuses old files', { status: 404, contentType: 'text/html' }],
  ['sends its page for them', { status: 200, contentType: 'text/html' }],
] as const) {
  test(`an order goes on in a newer app whose server ${server}`, async ({ page, context }) => {
    await page.goto('/#/cart');
    const comments = page.getByPlaceholder('Write Here', { exact: true });
    await comments.fill('No onions');
    const checkout = page.getByRole('button', { name: 'CHECKOUT', exact: true });
    await expect(checkout).toBeEnabled();
    await deploy(context, missing);

    await checkout.click();
    const question = page.getByRole('alertdialog');
    await expect(question).toContainText('A newer version of the app is out.');
    await question.getByRole('button', { name: 'Restart app' }).click();
    await expect(question).toBeHidden();
    await expect(comments).toHaveValue('No onions');
    await checkout.click();
    await expect(page.locator('app-send-order-popup')).toContainText('21.00€');
  });
}

test('a page that only the newer app has left shows after a restart', async ({ page, context }) => {
  // It hasn't come in the background.
  await context.route('**/points-*.js', route => route.abort());
  await page.goto('/');
  const points = page.getByRole('navigation', { name: 'Quick access' }).getByRole('button', { name: 'POINTS' });
  await expect(points).toBeVisible();
  await deploy(context, { status: 404, contentType: 'text/html' });
  await points.click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Restart app' }).click();
  await expect(page.locator('app-rewards')).toBeVisible();
});
