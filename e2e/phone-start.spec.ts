import type { Locator } from '@playwright/test';
import { groups } from '../demo/data/groups';
import { expect, test } from './phone';

const newOrderText = 'NEW ORDER';

test('shows the download progress of an app update, then starts the updated app', async ({ page, phone }) => {
  let finishDownload!: () => void;
  phone.bundles.latest = 'bundle-2';
  phone.plugins['LiveUpdate']['downloadBundle'] = () => new Promise<void>(done => (finishDownload = done));
  await page.goto('/');
  const progressBar = page.locator('ion-progress-bar');
  await expect(progressBar).toBeVisible();
  await phone.emit('LiveUpdate', 'downloadBundleProgress', { bundleId: 'bundle-2', progress: 0.4 });
  await expect(progressBar).toHaveAttribute('aria-valuenow', '0.4');

  await phone.pressBack();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click();
  expect(phone.calls).not.toContain('App.exitApp');
  finishDownload();
  await expect(page.getByText(newOrderText)).toBeVisible();
  expect(phone.bundles.running).toBe('bundle-2');
});

test('restarts only once if the restart does not apply an update', async ({ page, phone }) => {
  phone.bundles.latest = 'bundle-2';
  // Some iPhones load the former version again. They apply the update only after the customer has closed the app.
  phone.plugins['LiveUpdate']['reload'] = () => void page.reload();
  await page.goto('/');
  await expect(page.getByText(newOrderText)).toBeVisible();
  expect(phone.calls.filter(call => call === 'LiveUpdate.reload')).toHaveLength(1);
});

test('starts the installed version of the app when a downloaded update cannot be unpacked', async ({ page, phone }) => {
  phone.bundles.latest = 'bundle-2';
  phone.plugins['LiveUpdate']['setNextBundle'] = () => {
    throw new Error('No room left');
  };
  await page.goto('/');
  await expect(page.getByText(newOrderText)).toBeVisible();
  await expect(page.locator('ion-progress-bar')).toBeHidden();
  expect(await page.evaluate(() => localStorage.getItem('lumoUpdateErrorFlag'))).toBe('extract-error');
});

test('starts the app after eight failed requests to the update service', async ({ page, phone }) => {
  phone.plugins['LiveUpdate']['fetchLatestBundle'] = () => {
    throw new Error('No connection');
  };
  const requestCount = () => phone.calls.filter(call => call === 'LiveUpdate.fetchLatestBundle').length;
  await page.goto('/');
  await expect.poll(requestCount).toBeGreaterThan(0);
  await expect(page.getByText(newOrderText)).toBeHidden();
  while (requestCount() < 8) await page.clock.runFor(1000);
  await expect(page.getByText(newOrderText)).toBeVisible();
  expect(requestCount()).toBe(8);
});

test('starts the app when the update service is not configured or does not respond', async ({ page, phone }) => {
  phone.plugins['LiveUpdate']['getConfig'] = () => ({ appId: null, autoUpdateStrategy: 'none' });
  await page.goto('/');
  await expect(page.getByText(newOrderText)).toBeVisible();
  expect(phone.calls).not.toContain('LiveUpdate.fetchLatestBundle');
  expect(await page.evaluate(() => localStorage.getItem('lumoUpdateErrorFlag'))).toBeNull();

  phone.plugins['LiveUpdate']['getConfig'] = () => new Promise(() => {});
  await page.reload();
  await expect.poll(() => phone.calls.filter(call => call === 'LiveUpdate.getConfig')).toHaveLength(2);
  await page.clock.runFor(8000);
  await expect(page.getByText(newOrderText)).toBeVisible();
});

test('offers only to update or to exit when the phone app is outdated', async ({ page, phone, demo }) => {
  const newerVersion = {
    androidBundleAppVersion: '3.4.2',
    androidBundleAppVersionSize: 23,
    onlyOrderAppSuspended: true,
  };
  demo.nextRequest('groupapp.json', { response: { ...groups['pondic'].groupApp, ...newerVersion } });
  await page.context().route('https://pondic.example/**', route => route.fulfill({ body: 'The app' }));
  await page.goto('/#/cart');
  await expect(page.getByText('Version: 3.4.2')).toBeVisible();
  // A link must not lead past the update.
  await page.goto('/#/catalog');
  await page.waitForLoadState('networkidle');
  const appStorePagePromise = page.waitForEvent('popup');
  await page.getByRole('button', { name: 'UPDATE NOW' }).click();
  expect((await appStorePagePromise).url()).toBe('https://pondic.example/android');

  await phone.pressBack();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Exit' }).click();
  await expect.poll(() => phone.calls).toContain('App.exitApp');
});

test.describe(() => {
  test.use({ localStorage: { lumoUpdateErrorFlag: 'extract-error' } });

  test('reports a failed app update to the server at the next start, even if the update then succeeds', async ({
    page,
    phone,
    demo,
  }) => {
    phone.bundles.latest = 'bundle-2';
    await page.goto('/');
    await expect.poll(() => JSON.stringify(demo.requestsFor('usage'))).toContain('lumo_update_error');
    expect(phone.bundles.running).toBe('bundle-2');
    expect(await page.evaluate(() => localStorage.getItem('lumoUpdateErrorFlag'))).toBeNull();
  });
});

test('keeps fields and buttons above the on-screen keyboard', async ({ page, phone }) => {
  const popup = page.locator('ion-modal.product-details');
  const commentsField = popup.getByRole('textbox', { name: 'Comments' });
  const addButton = popup.getByRole('button', { name: /^ADD/ });
  const bottom = (locator: Locator) => locator.evaluate(element => element.getBoundingClientRect().bottom);
  await page.goto('/#/catalog');
  await page.getByRole('button', { name: 'OK, got it' }).click();
  await page.getByRole('heading', { name: 'Pizza Margherita' }).first().click();
  await commentsField.tap();
  await phone.emit('Keyboard', 'keyboardDidShow', { keyboardHeight: 400 });
  await expect.poll(() => bottom(addButton)).toBeLessThan(400);
  await expect.poll(() => bottom(commentsField)).toBeLessThan(await bottom(addButton));

  // Before Android 15, the keyboard makes the window itself smaller.
  await page.evaluate(() => Object.defineProperty(screen, 'height', { value: 800 }));
  await page.setViewportSize({ width: 390, height: 400 });
  await expect(page.locator('ion-app')).toHaveCSS('height', '400px');
  await page.setViewportSize({ width: 390, height: 800 });
  await phone.emit('Keyboard', 'keyboardWillHide');
  await expect(page.locator('ion-app')).toHaveCSS('height', '800px');

  // The app goes to the background, where the keyboard closes without an event.
  await phone.emit('Keyboard', 'keyboardDidShow', { keyboardHeight: 300 });
  await expect(page.locator('ion-app')).toHaveCSS('height', '500px');
  await phone.emit('App', 'resume');
  await expect(page.locator('ion-app')).toHaveCSS('height', '800px');
});
