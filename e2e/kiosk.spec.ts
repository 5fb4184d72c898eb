import type { Page } from '@playwright/test';
import { groups } from '../demo/data/groups';
import { button, expect, runUntil, signIn, test } from './fixture';

const mobile = '6900000000';
const memberCode = (page: Page) => page.locator('app-member-code b');

test.beforeEach(({ demo }) => demo.setGroup('mirandel'));

test('lets guests look at rewards and offers, but requires a login to take one', async ({ page }) => {
  await page.goto('/#/kiosk');
  await expect(page.getByText('Login/Register to get your membership card!')).toBeVisible();
  await expect(button(page, 'Coupons')).toBeHidden();
  await button(page, 'Rewards').click();
  await expect(page.locator('app-reward-card').first()).toBeVisible();
  await expect(page.getByRole('progressbar')).toHaveCount(0);
  await button(page, 'Offers').click();
  await page.getByRole('button', { name: 'Πρωινό με -20%' }).click();
  await expect(page.locator('app-kiosk-get-promo-modal').getByRole('button', { name: 'Login' })).toBeVisible();
});

test.describe('a customer', () => {
  test.use({ signedInAs: mobile });

  test('can renew the membership code once it has expired', async ({ page, demo }) => {
    await page.goto('/#/kiosk');
    const infoPopup = page.locator('app-kiosk-qr-info-modal');
    await runUntil(page, infoPopup);
    await infoPopup.getByRole('button', { name: 'Close' }).click();
    await expect(infoPopup).toHaveCount(0);
    const firstCode = await memberCode(page).textContent();

    // Advances the clock in short steps, which keep the WebSocket connected. Reconnecting would also bring a new code.
    await runUntil(page, button(page, 'Renew QR'), 2000);
    await expect(memberCode(page)).toBeHidden();
    demo.setTime(await page.evaluate(() => Date.now()));
    await button(page, 'Renew QR').click();
    await expect(memberCode(page)).not.toHaveText(firstCode!);

    // The explanation of the membership card opens only once.
    await page.reload();
    await expect(memberCode(page)).toBeVisible();
    await page.clock.runFor(3000);
    await expect(infoPopup).toBeHidden();
  });

  test('gets the same coupon in both windows when they take the same offer', async ({ page, context }) => {
    await page.addInitScript(() => localStorage.setItem('kioskInfoModalOpened', 'yes'));
    const secondWindow = await context.newPage();
    for (const window of [page, secondWindow]) {
      await window.goto('/#/kiosk');
      await window.getByRole('button', { name: '1€ έκπτωση στον καφέ' }).click();
    }
    const qrPopup = (window: Page) => window.locator('app-kiosk-coupon-qr-display-modal');
    await button(page, 'GET COUPON').click();
    await button(page, 'OK').click();
    await expect(qrPopup(page)).toContainText('1€ έκπτωση στον καφέ');

    await button(secondWindow, 'GET COUPON').click();
    await button(secondWindow, 'OK').click();
    await expect(qrPopup(secondWindow)).toContainText('1€ έκπτωση στον καφέ');
    await qrPopup(secondWindow).getByRole('button', { name: 'Close' }).click();
    await expect(secondWindow.locator('app-coupon-card')).toHaveCount(1);
  });

  test('sees their existing coupon when they sign in to take the same offer again', async ({ page, demo }) => {
    await page.addInitScript(() => localStorage.setItem('kioskInfoModalOpened', 'yes'));
    await page.goto('/#/kiosk');
    const offer = page.getByRole('button', { name: '1€ έκπτωση στον καφέ' });
    await offer.click();
    await button(page, 'GET COUPON').click();
    await button(page, 'OK').click();
    const qrPopup = page.locator('app-kiosk-coupon-qr-display-modal');
    await expect(qrPopup).toBeVisible();

    await page.evaluate(() => localStorage.removeItem('qv_token'));
    await page.reload();
    await button(page, 'Offers').click();
    await offer.click();
    await page.locator('app-kiosk-get-promo-modal').getByRole('button', { name: 'Login' }).click();
    await signIn(page, demo, mobile);
    // The offer opens again by itself and now leads to the customer's coupon.
    await button(page, 'SHOW THE COUPON').click();
    await expect(qrPopup).toContainText('1€ έκπτωση στον καφέ');
  });

  test('sees a coupon that was created while the WebSocket was disconnected', async ({ page, demo }) => {
    await page.addInitScript(() => localStorage.setItem('kioskInfoModalOpened', 'yes'));
    await page.goto('/#/kiosk');
    await button(page, 'Coupons').click();
    await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(1);
    demo.blockChannels();
    demo.state.coupons.set(mobile, [{ timestamp: 1, status: 'active', description: 'A cake', kiosk: true }]);
    demo.blockChannels(false);
    await runUntil(page, page.getByText('A cake'));
  });

  test('sees the QR code of a kiosk coupon immediately after spending points on it', async ({ page }) => {
    await page.addInitScript(() => localStorage.setItem('kioskInfoModalOpened', 'yes'));
    await page.goto('/#/points');
    await button(page, 'Kiosk').click();
    await page.locator('app-reward-card').getByRole('button').last().click();
    await button(page, 'CASH OUT').click();
    await button(page, 'OK').click();
    await expect(page).toHaveURL(/kiosk/);
    await expect(page.locator('app-kiosk-coupon-qr-display-modal')).toContainText('Ένας καφές από το μηχάνημα');
  });

  test('sees a coupon for online orders on the coupons page after spending points on it', async ({ page, demo }) => {
    await page.addInitScript(() => localStorage.setItem('kioskInfoModalOpened', 'yes'));
    demo.state.coupons.set(mobile, [{ timestamp: 1, status: 'active', description: 'A cake', kiosk: true }]);
    await page.goto('/#/kiosk');
    await button(page, 'Rewards').click();
    await page.locator('app-reward-card', { hasText: 'Κρουασάν' }).getByRole('button').last().click();
    await button(page, 'CASH OUT').click();
    await button(page, 'SHOW THE COUPON').click();
    await expect(page).toHaveURL(/discount-coupons/);
    await expect(page.locator('app-coupon-card', { hasText: 'Κρουασάν' })).toBeVisible();
    await expect(page.locator('app-kiosk-coupon-qr-display-modal')).toHaveCount(0);
  });

  test.describe('near the store', () => {
    const { mapCenterStoreLat: lat, mapCenterStoreLng: lng } = groups['mirandel'].stores[0];
    const storePosition = { latitude: Number(lat), longitude: Number(lng) };
    test.use({
      permissions: ['geolocation'],
      geolocation: { ...storePosition, latitude: storePosition.latitude + 0.002 },
    });

    test('gets the coupon of an in-store offer only after entering the store', async ({ page, context, demo }) => {
      await page.addInitScript(() => localStorage.setItem('kioskInfoModalOpened', 'yes'));
      await page.goto('/#/kiosk');
      await page.getByRole('button', { name: '2€ έκπτωση για όσους είναι εδώ' }).click();
      await button(page, 'GET COUPON').click();
      await expect(page.getByText('you need to be inside the store')).toBeVisible();
      expect(demo.requestsFor('quenvo-use-coupon-rule')).toHaveLength(0);
      await context.setGeolocation(storePosition);
      await button(page, 'FIND LOCATION').click();
      await expect(page.getByText('Your coupon is ready!')).toBeVisible();
    });
  });

  test('can retry when the offers fail to load', async ({ page, demo }) => {
    await page.addInitScript(() => localStorage.setItem('kioskInfoModalOpened', 'yes'));
    const endFailure = demo.nextRequest('quenvo-fetch-customer-coupon-rules', { fail: 500, times: Infinity });
    await page.goto('/#/kiosk');
    const okButton = page.getByRole('alertdialog').getByRole('button', { name: 'OK' });
    await runUntil(page, okButton);
    endFailure();
    await okButton.click();
    await button(page, 'Refresh').click();
    await expect(page.locator('app-offer-card')).toHaveCount(3);
    // The last offer has no picture and shows an icon instead.
    await expect(page.locator('app-offer-card').last().locator('app-icon')).toBeVisible();
  });
});
