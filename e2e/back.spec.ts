import type { Page } from '@playwright/test';
import { groups } from '../demo/data/groups';
import { expectHistoryEntries, expect, test } from './fixture';

const popup = (page: Page, name: string) =>
  page.locator('ion-modal', { has: page.getByRole('dialog', { name, exact: true }) });

test.use({ viewport: { width: 390, height: 844 }, localStorage: { store_id: 'pondic-cafe' } });

test("closes popups one by one with the browser's Back, then opens the home page, then leaves the app", async ({
  page,
}) => {
  await page.goto('about:blank');
  await page.goto('/#/catalog');
  await page.getByRole('button', { name: 'Freddo espresso', exact: true }).first().click();
  const details = popup(page, 'Freddo espresso');
  await details.getByLabel('Comments').fill('No straw');
  await details.getByRole('button', { name: 'Extras, two are free' }).click();
  const extras = popup(page, 'Extras, two are free');
  await extras.getByRole('checkbox', { name: 'Extra shot' }).check();
  await expectHistoryEntries(page, 3);

  await page.goBack();
  await expect(extras).toBeHidden();
  await expect(details.getByLabel('Comments')).toHaveValue('No straw');
  await expect(details).toContainText('Extra shot');
  await page.goBack();
  await expect(details).toBeHidden();
  await expect(page).toHaveURL(/#\/catalog$/);

  // Closing a popup with its button also removes its history entry.
  await page.getByRole('button', { name: 'Freddo espresso', exact: true }).first().click();
  await expectHistoryEntries(page, 2);
  await details.getByRole('button', { name: 'Close' }).click();
  await expect(details).toBeHidden();
  await page.goBack();
  await expect(page).toHaveURL(/#\/homepage$/);
  await page.goBack();
  await expect(page).toHaveURL('about:blank');
});

test("closes the side menu with the browser's Back, and keeps the page below it", async ({ page }) => {
  const menu = page.getByRole('navigation', { name: 'Menu' });
  const menuButton = page.getByRole('button', { name: /^menu$/i });
  await page.goto('about:blank');
  await page.goto('/');
  await menuButton.click();
  await expectHistoryEntries(page, 1);
  await page.goBack();
  await expect(menu).toBeHidden();

  await menuButton.click();
  await menu.getByRole('link', { name: 'INFORMATION' }).click();
  await expect(page).toHaveURL(/#\/storeSchedule$/);
  await expect(menu).toBeHidden();

  await menuButton.click();
  await expect(menu).toBeVisible();
  await expectHistoryEntries(page, 2);
  await page.goBack();
  await expect(menu).toBeHidden();
  await expect(page, 'the page stays').toHaveURL(/#\/storeSchedule$/);
  await menuButton.click();
  await menu.getByRole('link', { name: 'POINTS' }).click();
  await expect(page).toHaveURL(/#\/points$/);
  await page.reload();
  const pointsHeading = page.getByRole('heading', { name: 'POINTS', exact: true });
  await expect(pointsHeading).toBeVisible();

  await page.goBack();
  await expect(page).toHaveURL(/#\/homepage$/);
  await expect(page.getByRole('button', { name: 'NEW ORDER' })).toBeVisible();
  await page.goForward();
  await expect(pointsHeading).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL(/#\/homepage$/);
  await page.goBack();
  await expect(page).toHaveURL('about:blank');
});

test.describe('with something in the cart', () => {
  const cart = [{ cart_id: '1', product_id: 'freddo-espresso', quantity: 1, store_id: 'pondic-cafe', name: 'Freddo' }];
  test.use({ localStorage: { store_id: 'pondic-cafe', cart: JSON.stringify(cart) } });

  test('goes back from the cart to the catalog, then to the home page, even if the cart was the first page', async ({
    page,
  }) => {
    await page.goto('about:blank');
    await page.goto('/#/cart');
    await page.getByRole('button', { name: 'More', exact: true }).click();
    await expectHistoryEntries(page, 2);
    await page.goBack();
    await expect(page).toHaveURL(/#\/catalog$/);
    await page.goBack();
    await expect(page).toHaveURL(/#\/homepage$/);
    await page.goBack();
    await expect(page).toHaveURL('about:blank');
  });
});

test.describe('on the first visit', () => {
  test.use({ localStorage: {} });

  test('goes back from the catalog of the chosen store to the home page', async ({ page }) => {
    await page.goto('about:blank');
    await page.goto('/');
    await page.getByRole('button', { name: 'SHOW THE MENU' }).click();
    const storePopup = popup(page, 'Choose store');
    await expectHistoryEntries(page, 1);
    await storePopup.getByRole('button').filter({ hasText: 'Café' }).first().click();
    await expect(page).toHaveURL(/#\/catalog/);

    // The first Back closes the popup, the second one leaves the catalog.
    const espresso = page.getByRole('button', { name: 'Freddo espresso', exact: true }).first();
    await espresso.click();
    await expectHistoryEntries(page, 2);
    await page.goBack();
    await expect(popup(page, 'Freddo espresso')).toBeHidden();
    await expect(page).toHaveURL(/#\/catalog/);
    await page.goBack();
    await expect(page).toHaveURL(/#\/homepage$/);
    await expect(page.getByRole('button', { name: 'NEW ORDER' })).toBeVisible();
    await page.goBack();
    await expect(page).toHaveURL('about:blank');
  });
});

test('keeps the notice about paused ordering open when the customer goes back', async ({ page, demo }) => {
  demo.nextRequest('groupapp.json', { response: { ...groups['pondic'].groupApp, onlyOrderAppSuspended: true } });
  await page.goto('/');
  const suspendedNotice = page.locator('app-block-store-modal');
  await suspendedNotice.click();
  await expectHistoryEntries(page, 1);
  await page.goBack();
  await expectHistoryEntries(page, 1);
  await expect(suspendedNotice).toBeVisible();
});
