import type { Coupon } from '../src/core/records/loyalty';
import { expect, runUntil, test } from './fixture';

const mobile = '6900000000';
const coupon = (timestamp: number, rules: Partial<Coupon>): Coupon => ({
  timestamp,
  status: 'active',
  store_id: 'pondic-grill',
  description: `Coupon ${timestamp}`,
  discountType: 'fixed',
  discount: 2,
  ...rules,
});

test.use({ signedInAs: mobile, localStorage: { store_id: 'pondic-grill' } });

test('announces a new coupon in the catalog, but only after an open product is closed', async ({ page, demo }) => {
  demo.setGroup('vantelo');
  const unusableCoupons = [
    coupon(1, { only_kiosk: true }),
    coupon(2, { store_id: 'pondic-cafe' }),
    coupon(3, { status: 'used' }),
    coupon(5, { use_type: 'instore' }),
  ];
  demo.state.coupons.set(mobile, unusableCoupons);
  await page.goto('/#/catalog');
  // Waits until the coupons have loaded. None of them can be used for this order, so no popup opens.
  await expect(async () => {
    await page.clock.runFor(1000);
    expect(demo.requestsFor('get_customer_coupons')).toHaveLength(1);
  }).toPass();
  await page.clock.runFor(1000);
  const popup = page.locator('app-active-coupons-promo-modal');
  await expect(popup).toBeHidden();

  await page.getByRole('button', { name: 'Pizza Margherita', exact: true }).first().click();
  const details = page.locator('app-product-details');
  await expect(details).toContainText('Size');
  demo.state.coupons.set(mobile, [...unusableCoupons, coupon(4, {})]);
  demo.sendEvent(mobile, { event: 'coupon-created' });
  await expect(async () => {
    await page.clock.runFor(1000);
    expect(demo.requestsFor('get_customer_coupons')).toHaveLength(2);
  }).toPass();
  await page.clock.runFor(3000);
  // The coupon popup waits, because it would cover the product that the customer is composing.
  await expect(popup).toBeHidden();
  await details.getByRole('button', { name: 'Close' }).click();
  await runUntil(page, popup);
  await expect(popup.locator('app-coupon-card')).toHaveText(/Coupon 4/);
  await popup.getByRole('button', { name: 'SHOW CART' }).click();
  await expect(page).toHaveURL(/#\/cart/);
});
