import type { Page } from '@playwright/test';
import { button, expect, test } from './fixture';

const eleni = '6900000000';
const morePage = '/#/reservationSystem/reservation-more-info';
const tab = (page: Page, name: string) => page.getByRole('navigation').getByRole('link', { name, exact: true });

test.use({ viewport: { width: 390, height: 844 } });
test.beforeEach(({ demo }) => demo.setGroup('orlinda'));

test.describe('for a signed-in customer', () => {
  test.use({ signedInAs: eleni });

  test('exchanges points for a reward and shows its coupon above the services', async ({ page, demo }) => {
    const earnedPoints = { type: 'order', order_id: '7', points: 60, status: 'active' } as const;
    demo.state.points.set(eleni, [{ ...earnedPoints, timestamp: demo.now() - 1000 }]);
    await page.goto('/');
    await tab(page, 'Points').click();
    await expect(page.getByText('60 points', { exact: true })).toBeVisible();
    await expect(page.locator('app-booking-member-card')).toContainText('Friend');
    await expect(page.getByText('*You need 100 points to win the Regular')).toBeVisible();

    await button(page, 'Πέντε κρασιά').click();
    await expect(page.getByText('You have to collect 100 points in order to get the coupon.')).toBeVisible();
    await button(page, 'OK').click();

    const reward = page.locator('app-reward-card', { hasText: 'Ένα σακουλάκι καφέ' });
    await expect(reward).toContainText('Minimum amount: 20.00€');
    const takeReward = async () => {
      await reward.getByRole('button').click();
      await page.getByRole('alertdialog').getByRole('button', { name: 'Yes' }).click();
      await page.locator('app-select-store-popup').getByText('Coffee school, Petralona').click();
    };
    demo.nextRequest('usepoints', { fail: 500 });
    await takeReward();
    // A spinner above the alert would end only after 30 seconds.
    await button(page, 'OK').click({ timeout: 15_000 });
    await takeReward();
    await button(page, 'Active coupons').click();
    await expect(page).toHaveURL(/reservation-catalog\/orlinda-cafe/);
    const couponPopup = page.locator('app-reservation-coupons-selection-modal');
    await expect(couponPopup.getByRole('checkbox', { name: 'Ένα σακουλάκι καφέ' })).toBeVisible();
    await couponPopup.getByRole('button', { name: 'Continue' }).click();

    await page.goto('/#/reservationSystem/reservation-points-page');
    await expect(page.getByText('20 points', { exact: true })).toBeVisible();
    await button(page, 'Points analysis').click();
    const pointsPopup = page.locator('app-reservation-points-profile-modal');
    await expect(pointsPopup).toContainText('Total valid points for reward tiers: 60');
    await pointsPopup.getByRole('button', { name: 'DETAILS' }).click();
    await expect(pointsPopup).toContainText('Appointment #7');
    await expect(pointsPopup).toContainText('Used 40 points');
  });

  test('shows 0 points when the response contains no points', async ({ page, demo }) => {
    demo.nextRequest('fetchcustomerpoints', { response: { success: true, data: { records: [] } }, times: Infinity });
    await page.goto('/#/reservationSystem/reservation-points-page');
    await expect(page.getByText('0 points', { exact: true })).toBeVisible();
  });

  test('keeps a coupon in the list of active coupons when the selected service does not accept it', async ({
    page,
    demo,
  }) => {
    const coupon = {
      status: 'active',
      description: 'Bread for free',
      product_id: 'bread-lesson',
      timestamp: 1,
    } as const;
    demo.state.coupons.set(eleni, [coupon]);
    await page.goto('/#/reservationSystem/reservation-catalog/orlinda-cafe?showCouponsModal=true');
    const couponPopup = page.locator('app-reservation-coupons-selection-modal');
    await couponPopup.getByRole('checkbox', { name: 'Bread for free' }).click();
    await expect(couponPopup.getByRole('checkbox')).toBeChecked();
    await couponPopup.getByRole('button', { name: 'Continue' }).click();
    await button(page, 'Barista lesson').click();
    await page.getByRole('radio', { name: 'Mara' }).check();
    await expect(page.getByText('Cost: 35.00€')).toBeVisible();
    await button(page, 'Continue').click();
    await page.locator('.reservation-select-date').getByRole('button', { name: 'Back' }).click();
    await page.locator('.artistModalCss').getByRole('button', { name: 'Back' }).click();
    await expect(button(page, 'Active coupons: 1')).toBeVisible();
  });

  async function openProfile(page: Page) {
    await page.goto(morePage);
    await button(page, 'User Profile').click();
    return page.locator('app-user-info');
  }

  test('saves the profile only if the email is valid', async ({ page, demo }) => {
    const profilePopup = await openProfile(page);
    await profilePopup.getByRole('textbox', { name: 'Last Name' }).fill('Bookings');
    await profilePopup.getByRole('textbox', { name: 'Email' }).fill('eleni@nowhere');
    await profilePopup.getByRole('button', { name: 'Save' }).click();
    await expect(page.getByText('Please enter a valid email!')).toBeVisible();
    await profilePopup.getByRole('textbox', { name: 'Email' }).fill('eleni@orlinda.example');
    await profilePopup.getByRole('button', { name: 'Save' }).click();
    await expect(page.getByText('Your information was saved successfully!')).toBeVisible();
    expect(demo.state.customers.get(eleni)).toMatchObject({ lastName: 'Bookings', email: 'eleni@orlinda.example' });
  });

  test('keeps text that the customer types while the profile is being saved', async ({ page, demo }) => {
    const profilePopup = await openProfile(page);
    const release = demo.nextRequest('updateCustomerData', { delay: Infinity });
    await profilePopup.getByRole('textbox', { name: 'Last Name' }).fill('Bookings');
    await profilePopup.getByRole('button', { name: 'Save' }).click();
    await profilePopup.getByRole('textbox', { name: 'Name', exact: true }).fill('Lena');
    release();
    await expect(profilePopup.getByRole('button', { name: 'Save' })).toBeEnabled();
    await expect(profilePopup.getByRole('textbox', { name: 'Name', exact: true })).toHaveValue('Lena');
    await profilePopup.getByRole('button', { name: 'Close' }).click();
    await expect(profilePopup).toBeHidden();
  });

  test('shows address, telephone and opening hours of each store under "Contact"', async ({ page }) => {
    await page.goto(morePage);
    await button(page, 'Contact').click();
    const groupPopup = page.locator('app-group-info');
    await expect(groupPopup).toContainText('9 Moustou Street, Thissio');
    await expect(groupPopup.locator('a[href="tel:2100000501"]')).toContainText('Coffee school, Petralona');
    await expect(groupPopup.locator('a[href="tel:2100000502"]')).toContainText('Wine school, Thissio');
    await button(page, 'Information: Wine school, Thissio').click();
    const storePopup = page.locator('app-store-schedule');
    await expect(storePopup).toContainText('17:00 - 23:00');
    await storePopup.getByRole('button', { name: 'Wine school, Thissio' }).click();
    await expect(storePopup.getByText('9 Moustou Street')).toBeVisible();
    await storePopup.getByRole('button', { name: 'Close' }).first().click();
    await groupPopup.getByRole('button', { name: 'Close' }).click();
    await expect(groupPopup).toBeHidden();
  });

  test('returns from the list of coupons to the page "More" on Back', async ({ page }) => {
    await page.goto(morePage);
    await button(page, 'My coupons').click();
    await expect(page.getByText('There are no coupons')).toBeVisible();
    await button(page, 'Back').click();
    await expect(button(page, 'Logout')).toBeVisible();
  });

  test('opens the home page after the customer has signed out', async ({ page }) => {
    await page.goto(morePage);
    await button(page, 'Logout').click();
    await button(page, 'YES').click();
    await expect(tab(page, 'Home')).toHaveAttribute('aria-current', 'page');
    await tab(page, 'More').click();
    await expect(button(page, 'Login / Register')).toBeVisible();
    await expect(page.getByRole('listitem')).toHaveCount(3);
  });

  test('offers only coupons for the selected service, and applies one at a time', async ({ page, demo }) => {
    const coupons = [
      { description: 'Lesson on us', product_id: 'barista-lesson' },
      { description: 'Wine on us', product_id: 'wine-tasting' },
      { description: '10% off', discountType: 'percent', discount: 10 },
    ] as const;
    demo.state.coupons.set(
      eleni,
      coupons.map((coupon, i) => ({ ...coupon, timestamp: i + 1, status: 'active' })),
    );
    await page.goto('/#/reservationSystem/reservation-catalog/orlinda-cafe');
    await button(page, 'Barista lesson').click();
    await page.getByRole('radio', { name: 'Mara' }).check();
    await page.locator('.artistModalCss').getByRole('button', { name: 'Continue' }).click();
    await page.getByRole('button', { name: 'Tomorrow' }).click();
    await page.getByRole('radio', { name: '10:30', exact: true }).check();
    await page.locator('.reservation-select-date').getByRole('button', { name: 'Continue' }).click();

    const total = page.locator('app-cart-prices .total dd');
    const couponCheckbox = (name: string) => page.locator('app-booking-coupons').getByRole('checkbox', { name });
    await expect(total).toHaveText('35.00€');
    await expect(couponCheckbox('Wine on us')).toHaveCount(0);
    await expect(() => couponCheckbox('Lesson on us').check()).toPass();
    await expect(total).toHaveText('0.00€');
    await expect(() => couponCheckbox('10% off').check()).toPass();
    await expect(total).toHaveText('31.50€');
    await expect(couponCheckbox('Lesson on us')).not.toBeChecked();
  });
});

test('offers the selected reward after the login, once the points have loaded', async ({ page, demo }) => {
  await page.goto('/#/reservationSystem/reservation-points-page');
  const release = demo.nextRequest('fetchcustomerpoints', { delay: Infinity, times: Infinity });
  await button(page, 'Ένα σακουλάκι καφέ').click();
  const field = (autocomplete: string) => page.locator(`input[autocomplete=${autocomplete}]`);
  await field('tel').fill(eleni);
  await field('tel').press('Enter');
  await expect(field('one-time-code')).toBeFocused();
  await field('one-time-code').fill(demo.code(eleni));
  await field('one-time-code').press('Enter');
  await expect(page.getByText('Loading')).toBeVisible();
  release();
  await expect(page.getByRole('alertdialog')).toContainText('Ένα σακουλάκι καφέ');
});
