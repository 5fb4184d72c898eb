import { readFile } from 'node:fs/promises';
import type { BrowserContext } from '@playwright/test';
import { expect, test } from './fixture';

/** Hash in the names of the built scripts. In the simulated newer version, each hash begins with "new". */
const hashPattern = /-([\w-]{8}\.js)/g;
const newHashPattern = /-new([\w-]{8}\.js)$/;

/** Replaces the app on the server by a newer version. Requests for old scripts then get `oldScriptResponse`. */
async function deploy(context: BrowserContext, oldScriptResponse: { status: number; contentType: string }) {
  const readNewVersion = async (file: string) =>
    (await readFile(`dist/app/${file}`, 'utf8')).replaceAll(hashPattern, '-new$1');
  await context.route(/\/$/, async route =>
    route.fulfill({ contentType: 'text/html; charset=utf-8', body: await readNewVersion('index.html') }),
  );
  await context.route('**/*-*.js', async route => {
    const [file] = new URL(route.request().url()).pathname.split('/').slice(-1);
    if (!newHashPattern.test(file))
      return route.fulfill({ ...oldScriptResponse, body: '<!doctype html><title>App</title>' });
    return route.fulfill({
      contentType: 'text/javascript',
      body: await readNewVersion(file.replace(newHashPattern, '-$1')),
    });
  });
}

test.use({
  viewport: { width: 390, height: 844 },
  signedInAs: '6900000000',
  localStorage: {
    store_id: 'pondic-grill',
    selectedPaymentMethodID: '"cash"',
    deliveryMethodAddress: JSON.stringify({ orderPickup: true, dineIn: false }),
    cart: JSON.stringify([
      { cart_id: 'a', product_id: 'pizza-margherita', quantity: 2, store_id: 'pondic-grill', name: 'Pizza Margherita' },
    ]),
  },
  // Without this permission, the browser blocks requests from a page that the test serves by `fulfill`.
  permissions: ['local-network-access'],
});

for (const [response, oldScriptResponse] of [
  ['status 404', { status: 404, contentType: 'text/html' }],
  ['an HTML page', { status: 200, contentType: 'text/html' }],
] as const) {
  test(`keeps the order when the app restarts after an update: requests for old scripts return ${response}`, async ({
    page,
    context,
  }) => {
    await page.goto('/#/cart');
    const commentsField = page.getByPlaceholder('Write Here', { exact: true });
    await commentsField.fill('No onions');
    const checkoutButton = page.getByRole('button', { name: 'CHECKOUT', exact: true });
    await expect(checkoutButton).toBeEnabled();
    await deploy(context, oldScriptResponse);

    await checkoutButton.click();
    const restartDialog = page.getByRole('alertdialog');
    await expect(restartDialog).toContainText('A newer version of the app is out.');
    await restartDialog.getByRole('button', { name: 'Restart app' }).click();
    await expect(restartDialog).toBeHidden();
    await expect(commentsField).toHaveValue('No onions');
    await checkoutButton.click();
    await expect(page.locator('app-send-order-popup')).toContainText('21.00€');
  });
}

test('offers a restart if an update has deleted the script of a page, and then opens the page', async ({
  page,
  context,
}) => {
  // Blocks the preload of the page's script, so that the app requests the old script only after the update.
  await context.route('**/points-*.js', route => route.abort());
  await page.goto('/');
  const pointsButton = page.getByRole('navigation', { name: 'Quick access' }).getByRole('button', { name: 'POINTS' });
  await expect(pointsButton).toBeVisible();
  await deploy(context, { status: 404, contentType: 'text/html' });
  await pointsButton.click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Restart app' }).click();
  await expect(page.locator('app-rewards')).toBeVisible();
});
