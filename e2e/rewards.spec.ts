import type { Page } from '@playwright/test';
import { groups } from '../demo/data/groups';
import type { Demo } from '../demo/demo';
import { button, expect, runUntil, signIn, test } from './fixture';

const eleni = '6900000000';
test.use({ signedInAs: eleni, localStorage: { store_id: 'pondic-grill' } });

const rewardPopup = (page: Page) => page.locator('app-kiosk-get-promo-modal');
const couponCount = (demo: Demo) => demo.state.coupons.get(eleni)?.length ?? 0;
const openReward = async (page: Page) => {
  await page.goto('/#/points');
  await page.locator('app-reward-card', { hasText: 'Cola' }).getByRole('button').last().click();
  await expect(rewardPopup(page)).toContainText('Requires 30 points');
};
/** Spends the points on a coupon from one of the group's stores. */
const cashOut = async (page: Page) => {
  await button(page, 'CASH OUT').click();
  await page.locator('app-select-store-popup').getByRole('button', { name: 'Pangrati' }).click();
};

test.describe('when the response to a reward request is lost', () => {
  const couponReadyText = (page: Page) => page.getByText('Your coupon is ready!');
  const connectionError = (page: Page) => page.getByText('There is a connection issue');
  test.beforeEach(async ({ page, demo }) => {
    demo.state.points.get(eleni)![0].points = 100;
    await openReward(page);
  });

  test('finds the coupon that was created, even if the phone was asleep for two hours', async ({ page, demo }) => {
    demo.nextRequest('usepoints', { loseResponse: 'silently' });
    await cashOut(page);
    await expect.poll(() => demo.requestsFor('usepoints')).toHaveLength(1);
    await page.clock.fastForward('02:00:00');
    await runUntil(page, couponReadyText(page));
    await expect(rewardPopup(page).locator('ion-spinner')).toHaveCount(0);
    await button(page, 'SHOW THE COUPON').click();
    await expect(page).toHaveURL(/discount-coupons/);
    await expect(page.locator('app-coupon-card')).toContainText('Cola');
    expect(demo.requestsFor('usepoints')).toMatchObject([{ body: { store_id: 'pondic-cafe' } }]);
  });

  test('checks for an existing coupon before it spends points again', async ({ page, context, demo }) => {
    // Holds back WebSocket events, so that the app doesn't learn of the spent points.
    demo.blockChannels();
    const okButton = page.getByRole('alertdialog').getByRole('button', { name: 'OK' });
    demo.nextRequest('usepoints', { loseResponse: 'silently' });
    await cashOut(page);
    await expect.poll(() => demo.requestsFor('usepoints')).toHaveLength(1);
    const failingOperations = ['fetchcustomerpoints', 'get_customer_coupons'];
    const endFailures = failingOperations.map(name => demo.nextRequest(name, { fail: 500, times: Infinity }));
    await runUntil(page, connectionError(page));
    await okButton.click();
    endFailures.forEach(endFailure => endFailure());
    const secondWindow = await context.newPage();
    await openReward(secondWindow);
    await cashOut(secondWindow);
    await expect(couponReadyText(secondWindow)).toBeVisible();
    expect(demo.requestsFor('usepoints')).toHaveLength(1);

    // After five minutes, the server treats an equal request as a new one. `page` still shows the old number of points,
    // so the first `cashOut()` only updates the number. The second `cashOut()` creates another coupon.
    demo.setTime(demo.now() + 300_000);
    await cashOut(page);
    await expect(page.locator('ion-toast', { hasText: 'Your points: 70' })).toBeVisible();
    await cashOut(page);
    await expect(couponReadyText(page)).toBeVisible();
    await okButton.click();
    await expect(rewardPopup(page)).toHaveCount(0);
    await expect(page.getByText('Your points: 40')).toBeVisible();
    expect(couponCount(demo)).toBe(2);
  });

  test('lets the customer request a reward again when no coupon was created', async ({ page, demo }) => {
    demo.nextRequest('usepoints', { fail: 500 });
    await cashOut(page);
    await expect(connectionError(page)).toBeVisible();
    await button(page, 'OK').click();
    await cashOut(page);
    await expect(couponReadyText(page)).toBeVisible();
    expect([demo.requestsFor('usepoints').length, couponCount(demo)]).toEqual([2, 1]);
  });
});

test('asks a guest to sign in for a reward, then shows their points', async ({ page, demo }) => {
  demo.state.tokens.clear();
  await page.goto('/#/points');
  await page.locator('app-reward-card', { hasText: 'Cola' }).getByRole('button').first().click();
  await rewardPopup(page).getByRole('button', { name: 'LOGIN / REGISTER' }).click();
  await signIn(page, demo, eleni);
  await expect(rewardPopup(page)).toContainText('Your points: 45');
});

test('spends points once when two windows request a reward at the same time', async ({ page, context, demo }) => {
  demo.state.points.get(eleni)![0].points = 100;
  const secondWindow = await context.newPage();
  await openReward(page);
  await openReward(secondWindow);
  const release = demo.nextRequest('usepoints', { delay: Infinity });
  await cashOut(page);
  await expect.poll(() => demo.requestsFor('usepoints')).toHaveLength(1);
  await cashOut(secondWindow);
  // Escape doesn't close the popup while points are being spent.
  await page.keyboard.press('Escape');
  await expect(rewardPopup(page)).toBeVisible();
  release();
  await expect(page.getByText('Your coupon is ready!')).toBeVisible();
  await expect(secondWindow.locator('ion-toast')).toContainText('Your points: 70');
  expect(couponCount(demo)).toBe(1);
});

test('disables a reward that costs more points than the customer has, or that can only be taken in the cart of a store', async ({
  page,
  demo,
}) => {
  demo.state.points.get(eleni)![0].points = 996;
  await page.goto('/');
  await page.getByRole('link', { name: 'CASH OUT POINTS' }).click();
  const expensiveReward = page.locator('app-reward-card', { hasText: 'Barbecue' });
  await expect(expensiveReward).toContainText('99%');
  await expect(expensiveReward.getByRole('button', { name: 'Get the coupon' })).toBeDisabled();
  await expensiveReward.getByRole('button', { name: 'Notification' }).click();
  await expect(rewardPopup(page)).toContainText('Valid only for Takeaway orders!');
  await expect(button(page, 'CASH OUT')).toBeDisabled();
  await button(page, 'Close').click();
  const unavailableReward = page.locator('app-reward-card', { hasText: 'Burger Party' });
  await unavailableReward.getByRole('button', { name: 'Get the coupon' }).click();
  await expect(rewardPopup(page)).toContainText(/Grill & Pizza.*when you order from this store/);
  await expect(button(page, 'CASH OUT')).toBeDisabled();
});

test('asks for missing customer data before a reward if the group requires it', async ({ page, demo }) => {
  demo.setGroup('vantelo');
  demo.customers.set(eleni, { ...demo.customers.get(eleni)!, lastName: '' });
  await page.goto('/#/points');
  await page.locator('app-reward-card').first().getByRole('button').first().click();
  const form = page.locator('app-submit-user-data-modal');
  await expect(form.getByLabel('Name', { exact: true })).toHaveValue('Eleni');
  await button(page, 'Save').click();
  await expect(page.getByText('Please fill all required fields')).toBeVisible();
  await form.getByLabel('Last Name').fill('Marinou');
  demo.nextRequest('updateCustomerData', { refuse: 'general_error' });
  await button(page, 'Save').click();
  await expect(page.getByText('Wrong data sent')).toBeVisible();
  await expect(form.getByLabel('Last Name')).toHaveValue('Marinou');
  await button(page, 'Save').click();
  await expect(rewardPopup(page)).toBeVisible();
  expect(demo.customers.get(eleni)?.lastName).toBe('Marinou');
});

test.describe('in the cart', () => {
  const juice = { cart_id: '1', product_id: 'orange-juice', quantity: 3, store_id: 'pondic-cafe' };
  test.use({
    localStorage: {
      store_id: 'pondic-cafe',
      cart: JSON.stringify([juice]),
      deliveryMethodAddress: JSON.stringify({ orderPickup: true, dineIn: false }),
    },
  });

  test('shows how many points the order earns, and explains the number', async ({ page }) => {
    await page.goto('/#/cart');
    await expect(page.locator('app-points-lines')).toContainText('You will earn 8 points!');
    await button(page, 'Information').click();
    await expect(page.getByRole('alertdialog')).toContainText('For Take Away from website points factor used 150%');
  });

  test('shows the limits of each reward before the customer exchanges points', async ({ page, demo }) => {
    const { groupApp } = groups['pondic'];
    const rewards = [
      { only_kiosk: true, appliesToOrderGreaterThan: '10,00' },
      { dinein_only: true, appliesToOrderGreaterThan: '0' },
      { store_id: 'pondic-grill', product_id: 'cola' },
      { store_id: 'pondic-grill' },
      { store_id: 'pondic-cafe' },
    ].map(limits => ({ title: 'Cola', points: 30, active: true, ...limits }));
    demo.nextRequest('groupapp.json', { response: { ...groupApp, points: { ...groupApp.points, rewards } } });
    await page.goto('/#/cart');
    await button(page, 'CASH OUT POINTS').click();
    const rewardCards = page.locator('app-cart-points-rewards-modal app-reward-card');
    await expect(rewardCards).toHaveText([
      /KIOSK device.*order greater than: 10,00€/,
      /points\s+Valid only for Dine-in orders!.*Get the coupon/,
      /Valid for store:\s+Grill & Pizza.*Store does not participate/,
      /Valid for store:\s+Grill & Pizza.*Store does not participate/,
      /Valid for store:\s+Pangrati Café.*Get the coupon/,
    ]);
    await expect(rewardCards.getByRole('button')).toHaveCount(2);
  });

  test('lists a coupon as soon as the customer has exchanged points for it', async ({ page, demo }) => {
    demo.state.points.get(eleni)![0].points = 100;
    await page.goto('/#/cart');
    const pointsSection = page.locator('app-cart-points');
    await expect(pointsSection).toContainText('Active points: 100');
    await button(page, 'CASH OUT POINTS').click();
    const reward = page.locator('app-reward-card', { hasText: 'Cola' });
    await reward.getByRole('button', { name: 'Get the coupon' }).click();
    await button(page, 'Yes').click();
    await expect(page.getByText('Your coupon is ready!')).toBeVisible();
    await button(page, 'OK').click();
    await expect(reward).toBeHidden();
    await expect(pointsSection).toContainText('Active points: 70');
    await expect(page.locator('app-cart-active-coupons')).toContainText('Cola');
  });
});
