import { groups } from '../demo/data/groups';
import { gardenNotice } from '../demo/data/messages';
import { expect, test } from './fixture';

test('links to the next and the previous category at the end of each category on a phone', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await page.goto('/#/catalog/pondic-market');
  await page.locator('app-hyper-categories-selection-modal').getByRole('button', { name: 'Close' }).click();
  const categoryHeading = page.locator('#scrollDiv h2');
  const nextLink = page.locator('app-next-categories .next');
  const previousLink = page.locator('app-next-categories .previous');
  const categories = ['Fruit & vegetables', 'Cheese by the kilo', 'Herbs & spices', 'Soft drinks', 'For the home'];

  for (const name of categories.slice(0, -1)) {
    await expect(categoryHeading).toHaveText(name);
    await nextLink.click();
  }
  await expect(categoryHeading).toHaveText(categories.at(-1)!);
  await expect(nextLink).toBeHidden();

  // In the first category of a hyper category, the link leads to the start of the previous hyper category.
  for (const name of ['Drinks', 'Food']) {
    await expect(previousLink).toHaveText(name);
    await previousLink.click();
  }
  await expect(categoryHeading).toHaveText(categories[0]);
  await expect(previousLink).toBeHidden();
});

test('links from the last category to the first one in a wide window', async ({ page }) => {
  await page.setViewportSize({ width: 1300, height: 900 });
  await page.goto('/#/catalog/pondic-cellar');
  await page.locator('app-info-message-modal').getByRole('button', { name: 'Close' }).click();
  const currentGroup = page.locator('app-vertical-hyper-categories > [aria-current]');
  for (const name of ['Delicacies', 'Wines', 'Delicacies']) {
    await expect(currentGroup).toHaveText(name);
    await page.getByRole('button', { name: 'Next Category' }).click();
  }
});

test('shows the formatting of the notice about the catalog, but runs no scripts in it', async ({ page }) => {
  await page.goto('/#/catalog');
  await page.getByRole('button', { name: 'About our pictures and prices' }).click();
  await expect(page.getByRole('dialog', { name: 'About our pictures and prices' })).toBeVisible();
  const popup = page.locator('app-store-page');
  await expect(popup.locator('b')).toHaveText('serving suggestions');
  expect(await page.evaluate(() => 'pastedScriptRan' in window)).toBe(false);

  await popup.getByRole('button', { name: 'Close' }).click();
  await page.goto('/#/catalog/pondic-cafe');
  await expect(page.getByRole('heading', { name: 'Most loved' })).toBeVisible();
  await expect(page.locator('app-catalog-disclaimer-button button')).toBeHidden();
});

test('shows the whole text of long notices in the window of a laptop', async ({ page, demo }) => {
  const en = 'Tonight, deliveries take up to 90 minutes, because half of the town has come to see the match.';
  const notice = { ...gardenNotice, auto_dismiss: false, title: { en } };
  const quenvo_info_messages = [notice, { ...notice, id: 'match', view_type: ['alert' as const] }];
  const response = groups['pondic'].stores.map(store => ({ ...store, quenvo_info_messages }));
  demo.nextRequest('stores.json', { response });
  await page.setViewportSize({ width: 1366, height: 625 });
  await page.goto('/#/catalog');
  const notices = page.locator('app-info-message');
  await expect(notices).toHaveText([en, en]);
  for (const card of await notices.all())
    expect(await card.evaluate(({ scrollHeight, clientHeight }) => scrollHeight - clientHeight)).toBe(0);
});
