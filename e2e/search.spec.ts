import type { Page } from '@playwright/test';
import { sampleMobile } from '../demo/customers';
import { expect, test } from './fixture';

const searchPopup = (page: Page) => page.locator('app-catalog-search-modal');
const searchField = (page: Page) => searchPopup(page).getByRole('searchbox');
const resultHeadings = (page: Page) => searchPopup(page).getByRole('heading', { level: 3 });
const buttonNamed = (page: Page, name: string) => searchPopup(page).getByRole('button', { name, exact: true });
const searchOperation = 'quenvo-search-items';

async function openSearch(page: Page, store: string) {
  await page.setViewportSize({ width: 1300, height: 900 });
  await page.goto(`/#/catalog/${store}`);
  await page.getByRole('button', { name: 'Search products' }).click();
}

test('ignores a late response to an earlier search', async ({ page, demo }) => {
  await openSearch(page, 'pondic-grill');
  const release = demo.nextRequest(searchOperation, { delay: Infinity });
  await searchField(page).fill('to');
  await expect.poll(() => demo.requestsFor(searchOperation).length).toBe(1);
  await searchField(page).fill('tomato soup');
  await expect(resultHeadings(page)).toHaveText(['Tomato soup']);

  const lateResponse = page.waitForResponse(`**/${searchOperation}`);
  release();
  await lateResponse;
  await expect(resultHeadings(page)).toHaveText(['Tomato soup']);

  await searchField(page).fill('no such thing');
  await expect(searchPopup(page).getByText('No results found')).toBeVisible();
  await searchField(page).fill('');
  await expect(buttonNamed(page, 'Pizzas')).toBeVisible();
  expect(demo.requestsFor(searchOperation)).toHaveLength(3);
});

test('offers to repeat a failed search', async ({ page, demo }) => {
  await openSearch(page, 'pondic-grill');
  demo.nextRequest(searchOperation, { fail: 500, times: 3 });
  await searchField(page).fill('tomato soup');
  await buttonNamed(page, 'Refresh').click();
  await expect(resultHeadings(page)).toHaveText(['Tomato soup']);
});

test('keeps all letters of a quickly typed search', async ({ page }) => {
  await openSearch(page, 'pondic-grill');
  await expect(searchField(page)).toBeFocused();
  // Types each letter while the app still handles the one before.
  await searchField(page).evaluate(field => {
    const letters = [...'omato soup'];
    const typeNext = () => letters.length && document.execCommand('insertText', false, letters.shift());
    field.closest('ion-searchbar')!.addEventListener('ionInput', () => queueMicrotask(typeNext));
  });
  await page.keyboard.type('t');
  await expect(resultHeadings(page)).toHaveText(['Tomato soup']);
});

test('closes the on-screen keyboard on Enter, so that it does not cover the results', async ({ page }) => {
  await openSearch(page, 'pondic-grill');
  await searchField(page).fill('tomato soup');
  await searchField(page).press('Enter');
  await expect(searchField(page)).not.toBeFocused();
  await expect(resultHeadings(page)).toHaveText(['Tomato soup']);
});

test('scrolls the results by Page Down while the search field has the focus, and by all keys after Enter', async ({
  page,
}) => {
  await openSearch(page, 'pondic-grill');
  await searchField(page).fill('with');
  await expect(resultHeadings(page).nth(5)).toBeVisible();
  const scrollTop = () =>
    searchPopup(page)
      .locator('.list')
      .evaluate(list => list.scrollTop);
  await page.keyboard.press('PageDown');
  await expect.poll(scrollTop).toBeGreaterThan(50);
  await page.keyboard.press('Enter');
  await page.keyboard.press('Home');
  await expect.poll(scrollTop).toBe(0);
});

test('searches only the category group that the customer has opened', async ({ page, demo }) => {
  await openSearch(page, 'pondic-market');
  const searchedCategories = () =>
    demo.requestsFor(searchOperation).map(({ body }) => (body as { search_categories?: string[] }).search_categories);
  // As long as no category group is open, the app searches the whole catalog.
  await searchField(page).fill('cola');
  await resultHeadings(page).first().getByRole('button').click();
  await page.locator('app-product-details').getByRole('button', { name: /^ADD/ }).click();
  await expect(page.locator('app-side-cart')).toContainText('Cola');

  await searchField(page).fill('');
  await buttonNamed(page, 'Food').click();
  await searchField(page).fill('cola');
  await expect(searchPopup(page).getByText('No results found')).toBeVisible();
  expect(searchedCategories()).toEqual([undefined, ['produce', 'cheeses', 'spices']]);

  // The category group "Drinks" contains a single category, so Back returns directly to the list of category groups.
  await buttonNamed(page, 'Back').click();
  await buttonNamed(page, 'Drinks').click();
  await expect(resultHeadings(page).first()).toBeVisible();
  await buttonNamed(page, 'Back').click();
  await expect(buttonNamed(page, 'Drinks')).toBeVisible();
});

test.describe('for a signed-in customer', () => {
  test.use({ signedInAs: sampleMobile });

  test('finds only favourites when the filter for favourites is selected', async ({ page, demo }) => {
    const { customer_id } = demo.customers.get(sampleMobile)!;
    demo.state.favourites.push({ store_id: 'pondic-grill', product_id: 'pizza-margherita', customer_id });
    await openSearch(page, 'pondic-grill');
    await searchField(page).fill('tomato');
    await expect(resultHeadings(page).nth(1)).toBeVisible();
    await buttonNamed(page, 'Search filters').click();
    await page.getByRole('checkbox', { name: 'Favorite products' }).click();
    await page.getByRole('button', { name: 'OK' }).click();
    await expect(resultHeadings(page)).toHaveText(['Pizza Margherita']);
  });
});

test('hides the floating search button on a phone while a bar at the bottom has a search button', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await page.goto('/#/catalog');
  const floatingButton = page.locator('app-catalog-view app-catalog-search-component');
  await expect(page.locator('app-menu-footer-tabs').getByRole('button', { name: 'Search products' })).toBeVisible();
  await expect(floatingButton).toHaveAttribute('inert');
  await page.locator('#scrollDiv').evaluate(list => list.scrollTo(0, 800));
  await floatingButton.getByRole('button').click();
  await expect(searchField(page)).toBeFocused();

  // With a product in the cart, the checkout bar appears. Its search button replaces the floating one.
  await searchField(page).fill('tomato soup');
  await resultHeadings(page).getByRole('button').click();
  await page.locator('app-product-details').getByRole('button', { name: /^ADD/ }).click();
  await searchPopup(page).getByRole('button', { name: 'Close' }).click();
  await expect(page.getByRole('link', { name: 'CHECKOUT' })).toBeVisible();
  await expect(floatingButton).toHaveAttribute('inert');
});

test('searches only after the catalog has loaded, and offers a retry if loading fails', async ({ page, demo }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  const catalogFile = 'pondic-grill/en/catalog.json';
  const endFailure = demo.nextRequest(catalogFile, { fail: 500, times: Infinity });
  await page.goto('/#/catalog/pondic-grill');
  await page.locator('app-menu-footer-tabs').getByRole('button', { name: 'Search products' }).click();
  await searchField(page).fill('tomato soup');
  const refreshButton = buttonNamed(page, 'Refresh');
  await expect(refreshButton).toBeVisible();
  endFailure();
  const release = demo.nextRequest(catalogFile, { delay: Infinity });
  await refreshButton.click();
  await expect(refreshButton).toBeHidden();
  await page.clock.runFor(2000);
  await expect(searchPopup(page).getByText('No results found')).toBeHidden();
  expect(demo.requestsFor(searchOperation)).toHaveLength(0);
  release();
  await expect(resultHeadings(page)).toHaveText(['Tomato soup']);
});

test('hides the floating search button at the end of the catalog if it would cover other buttons', async ({ page }) => {
  const floatingButton = page.locator('app-catalog-view app-catalog-search-component');
  await page.setViewportSize({ width: 320, height: 640 });
  await page.goto('/#/catalog');
  await expect(floatingButton).toBeVisible();
  await expect(floatingButton).not.toHaveAttribute('inert');

  await page.setViewportSize({ width: 820, height: 600 });
  await page.goto('/#/catalog/pondic-market');
  const hyperCategoryPopup = page.locator('app-hyper-categories-selection-modal');
  await hyperCategoryPopup.getByRole('button', { name: 'Food' }).click();
  await hyperCategoryPopup.getByRole('button', { name: 'Fruit & vegetables' }).click();
  const scroll = (to: 'middle' | 'end') =>
    page.locator('#scrollDiv').evaluate((list, to) => list.scrollTo(0, to === 'end' ? list.scrollHeight : 300), to);
  for (const [position, isHidden] of [
    ['middle', false],
    ['end', true],
  ] as const) {
    await expect(async () => {
      await scroll(position);
      await expect(floatingButton).toHaveClass(isHidden ? /away/ : /^(?!.*away)/, { timeout: 500 });
    }).toPass();
  }
});
