import type { Page } from '@playwright/test';
import { sampleMobile } from '../demo/customers';
import { expect, test } from './fixture';

const serviceButton = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const popup = (page: Page) => page.locator('ion-modal');
/** Popup to select the member of staff for the service. */
const staffPopup = (page: Page) => page.locator('.artistModalCss');
const appointmentsTab = (page: Page) => page.getByRole('link', { name: 'My Appointments' });

test.use({ viewport: { width: 390, height: 844 } });
test.beforeEach(({ demo }) => demo.setGroup('orlinda'));

test('opens the services of a store from its card on the home page', async ({ page }) => {
  await page.route('**/en/catalog.json', async route => {
    const response = await route.fetch();
    const promotions = [{ description: 'Half price for staff', exclusiveMobilesActive: true }];
    const tastingId = '"product_id":"wine-tasting"';
    const body = (await response.text()).replace(tastingId, `"promotions":${JSON.stringify(promotions)},${tastingId}`);
    await route.fulfill({ response, body });
  });
  await page.goto('/');
  await expect(page.getByRole('heading', { name: 'Welcome to Orlinda' })).toBeVisible();
  await expect(appointmentsTab(page)).toBeVisible();
  await page.getByRole('button', { name: 'Wine school, Thissio' }).click();

  await expect(page.getByRole('heading', { name: 'Wine school, Thissio' })).toBeVisible();
  await expect(page.getByText('9 Moustou Street, Thissio')).toBeVisible();
  const tastingItem = page.locator('app-reservation-product-item', { has: serviceButton(page, 'Five wines') });
  await expect(tastingItem).toContainText('22.00€');
  await expect(tastingItem).toContainText("60'");
  await expect(tastingItem, 'the promotion is for other customers').not.toContainText('Half price for staff');
  await expect(appointmentsTab(page)).toBeHidden();
  await expect(page.getByRole('navigation')).toHaveCount(0);

  await page.getByRole('button', { name: 'You will find us' }).click();
  await expect(popup(page).getByRole('button', { name: 'Store directions' })).toBeVisible();
  await popup(page).getByRole('button', { name: 'Close' }).first().click();
  await page.getByRole('button', { name: 'Information' }).click();
  await expect(popup(page)).toContainText('17:00');
  await popup(page).getByRole('button', { name: 'Close' }).click();

  await page.getByRole('button', { name: 'Back' }).click();
  await expect(appointmentsTab(page)).toBeVisible();
  await expect(page.getByRole('link', { name: 'Home' })).toHaveAttribute('aria-current', 'page');
});

test('starts a booking when a service is selected, and cancels it on Back', async ({ page, demo }) => {
  await page.goto('/#/reservationSystem/reservation-catalog/orlinda-cafe');
  const groupButton = (name: string) => page.locator('app-next-categories').getByRole('button', { name });
  await groupButton('For children').press('Enter');
  await expect(groupButton('For adults'), 'the focus stays on the button').toBeFocused();
  await groupButton('For adults').press('Enter');

  const endFailure = demo.nextRequest('barista-lesson.json', { fail: 500, times: Infinity });
  await serviceButton(page, 'Barista lesson').click();
  await page.getByRole('button', { name: 'OK' }).click();
  endFailure();
  await serviceButton(page, 'Barista lesson').dblclick();
  await expect(staffPopup(page)).toBeVisible();
  const lastPriceRequest = () => demo.requestsFor('calculateFinalPrice').at(-1)?.body;
  await expect
    .poll(lastPriceRequest, 'the second tap is ignored')
    .toMatchObject({ cart: [{ product_id: 'barista-lesson' }] });
  await staffPopup(page).getByRole('button', { name: 'Back' }).click();
  await expect(staffPopup(page)).toBeHidden();

  await groupButton('For children').click();
  // A service with options shows its details before the choice of staff.
  await serviceButton(page, 'Cookies').click();
  const details = popup(page);
  await details.getByRole('radio', { name: 'Animals' }).check();
  await details.getByRole('button', { name: 'Add' }).click();
  await expect(staffPopup(page)).toBeVisible();
  await page.reload();
  await expect(serviceButton(page, 'Cookies'), 'the last selected group is open').toBeEnabled();
  await expect(staffPopup(page)).toBeHidden();
});

test.describe('for a customer with a coupon', () => {
  test.use({ signedInAs: sampleMobile });

  test('offers the coupon in a popup, and shows a button for it as long as the coupon is not selected', async ({
    page,
    demo,
  }) => {
    const coupon = { status: 'active', discountType: 'fixed', discount: 5, description: '5€ off' } as const;
    const instoreCoupon = { ...coupon, timestamp: 2, use_type: 'instore' } as const;
    demo.state.coupons.set(sampleMobile, [{ ...coupon, timestamp: 1 }, instoreCoupon]);
    await page.goto('/#/reservationSystem/reservation-catalog/orlinda-cellar?showCouponsModal=true');
    await expect(popup(page).getByRole('checkbox')).toHaveCount(1);
    await popup(page).getByRole('button', { name: 'Continue' }).click();
    await page.getByRole('button', { name: 'Active coupons: 1' }).click();
    // The checkbox is disabled while the coupons are being checked.
    await expect(() => popup(page).getByRole('checkbox').check({ timeout: 1000 })).toPass();
    await popup(page).getByRole('button', { name: 'Continue' }).click();
    await expect(page.getByRole('button', { name: 'Active coupons' })).toBeHidden();
    await expect(serviceButton(page, 'Five wines')).toBeEnabled();
  });
});
