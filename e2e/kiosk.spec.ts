import type { Page } from '@playwright/test';
import { groups } from '../demo/data/groups';
import { expect, runUntil, signIn, test } from './fixture';

const mobile = '6900000000';
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const code = (page: Page) => page.locator('app-member-code b');

test.beforeEach(({ demo }) => demo.group('mirandel'));

test('a guest sees what there is to be had, and how to get it', async ({ page }) => {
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

  test('gets another code once theirs has run out', async ({ page, demo }) => {
    await page.goto('/#/kiosk');
    const about = page.locator('app-kiosk-qr-info-modal');
    await runUntil(page, about);
    await about.getByRole('button', { name: 'Close' }).click();
    await expect(about).toHaveCount(0);
    const first = await code(page).textContent();

    // In steps that leave a slow channel alive: a customer who is connected anew gets another code, too.
    await runUntil(page, button(page, 'Renew QR'), 2000);
    await expect(code(page)).toBeHidden();
    demo.at(await page.evaluate(() => Date.now()));
    await button(page, 'Renew QR').click();
    await expect(code(page)).not.toHaveText(first!);

    // A customer who knows the card isn't told again.
    await page.reload();
    await expect(code(page)).toBeVisible();
    await page.clock.runFor(3000);
    await expect(about).toBeHidden();
  });

  test('takes an offer once, in whatever window, and holds its code up to the kiosk', async ({ page, context }) => {
    await page.addInitScript(() => localStorage.setItem('kioskInfoModalOpened', 'yes'));
    const second = await context.newPage();
    for (const window of [page, second]) {
      await window.goto('/#/kiosk');
      await window.getByRole('button', { name: '1€ έκπτωση στον καφέ' }).click();
    }
    const scan = (window: Page) => window.locator('app-kiosk-coupon-qr-display-modal');
    await button(page, 'GET COUPON').click();
    await button(page, 'OK').click();
    await expect(scan(page)).toContainText('1€ έκπτωση στον καφέ');

    await button(second, 'GET COUPON').click();
    await button(second, 'OK').click();
    await expect(scan(second)).toContainText('1€ έκπτωση στον καφέ');
    await scan(second).getByRole('button', { name: 'Close' }).click();
    await expect(second.locator('app-coupon-card')).toHaveCount(1);
  });

  test('finds the coupon of an offer taken before, also by signing in for that offer', async ({ page, demo }) => {
    await page.addInitScript(() => localStorage.setItem('kioskInfoModalOpened', 'yes'));
    await page.goto('/#/kiosk');
    const offer = page.getByRole('button', { name: '1€ έκπτωση στον καφέ' });
    await offer.click();
    await button(page, 'GET COUPON').click();
    await button(page, 'OK').click();
    const scan = page.locator('app-kiosk-coupon-qr-display-modal');
    await expect(scan).toBeVisible();

    await page.evaluate(() => localStorage.removeItem('qv_token'));
    await page.reload();
    await button(page, 'Offers').click();
    await offer.click();
    await page.locator('app-kiosk-get-promo-modal').getByRole('button', { name: 'Login' }).click();
    await signIn(page, demo, mobile);
    // It opens by itself, as the customer's own.
    await button(page, 'SHOW THE COUPON').click();
    await expect(scan).toContainText('1€ έκπτωση στον καφέ');
  });

  test('finds what came while nothing could reach them', async ({ page, demo }) => {
    await page.addInitScript(() => localStorage.setItem('kioskInfoModalOpened', 'yes'));
    await page.goto('/#/kiosk');
    await button(page, 'Coupons').click();
    await expect.poll(() => demo.asked('renew_token')).toHaveLength(1);
    demo.holdChannels();
    demo.state.coupons.set(mobile, [{ timestamp: 1, status: 'active', description: 'A cake', kiosk: true }]);
    demo.holdChannels(false);
    await runUntil(page, page.getByText('A cake'));
  });

  test('has their reward scanned at once', async ({ page }) => {
    await page.addInitScript(() => localStorage.setItem('kioskInfoModalOpened', 'yes'));
    await page.goto('/#/points');
    await button(page, 'Kiosk').click();
    await page.locator('app-reward-card').getByRole('button').last().click();
    await button(page, 'CASH OUT').click();
    await button(page, 'OK').click();
    await expect(page).toHaveURL(/kiosk/);
    await expect(page.locator('app-kiosk-coupon-qr-display-modal')).toContainText('Ένας καφές από το μηχάνημα');
  });

  test('shows the coupon of a reward for the app among the coupons for orders', async ({ page, demo }) => {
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

  test.describe('across the street', () => {
    const { mapCenterStoreLat: lat, mapCenterStoreLng: lng } = groups['mirandel'].stores[0];
    const store = { latitude: Number(lat), longitude: Number(lng) };
    test.use({ permissions: ['geolocation'], geolocation: { ...store, latitude: store.latitude + 0.002 } });

    test('gets what is for who is in the store as soon as they are', async ({ page, context, demo }) => {
      await page.addInitScript(() => localStorage.setItem('kioskInfoModalOpened', 'yes'));
      await page.goto('/#/kiosk');
      await page.getByRole('button', { name: '2€ έκπτωση για όσους είναι εδώ' }).click();
      await button(page, 'GET COUPON').click();
      await expect(page.getByText('you need to be inside the store')).toBeVisible();
      expect(demo.asked('quenvo-use-coupon-rule')).toHaveLength(0);
      await context.setGeolocation(store);
      await button(page, 'FIND LOCATION').click();
      await expect(page.getByText('Your coupon is ready!')).toBeVisible();
    });
  });

  test('tries again when nothing can be had', async ({ page, demo }) => {
    await page.addInitScript(() => localStorage.setItem('kioskInfoModalOpened', 'yes'));
    const mend = demo.next('quenvo-fetch-customer-coupon-rules', { fail: 500, times: Infinity });
    await page.goto('/#/kiosk');
    const understood = page.getByRole('alertdialog').getByRole('button', { name: 'OK' });
    await runUntil(page, understood);
    mend();
    await understood.click();
    await button(page, 'Refresh').click();
    await expect(page.locator('app-offer-card')).toHaveCount(3);
    // In the place of a picture that there is none of.
    await expect(page.locator('app-offer-card').last().locator('app-icon')).toBeVisible();
  });
});
