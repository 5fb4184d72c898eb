import type { Page } from '@playwright/test';
import type { Store } from '../src/core/records/store';
import { expect, test } from './fixture';

const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });
const currentCategory = (page: Page) => page.locator('[data-category][aria-current]');
/** Returns the distance in pixels between the top of the list and the top of a category. */
const distanceFromTop = async (page: Page, category: string) => {
  const [list, section] = await Promise.all(
    ['#scrollDiv', `#category_${category}`].map(selector => page.locator(selector).boundingBox()),
  );
  return Math.abs(section!.y - list!.y);
};
const changeStores = (page: Page, change: (store: Store) => Store) =>
  page.route('**/stores.json', async route => {
    const stores: Store[] = await (await route.fetch()).json();
    await route.fulfill({ json: stores.map(change) });
  });

test('keeps the current category in view when a tablet is rotated', async ({ page }) => {
  await page.setViewportSize({ width: 820, height: 1180 });
  await page.goto('/#/catalog');
  await page.locator('[data-category=pasta]').click();
  await expect.poll(() => distanceFromTop(page, 'pasta')).toBeLessThan(2);

  for (const [width, height] of [
    [1180, 820],
    [1300, 820],
    [820, 1180],
  ]) {
    await page.setViewportSize({ width, height });
    await expect(page.locator('app-side-cart')).toBeVisible({ visible: width > 850 });
    await expect.poll(() => distanceFromTop(page, 'pasta')).toBeLessThan(80);
    await expect(currentCategory(page)).toHaveText('Pasta');
  }
});

test('keeps the search and its text when a tablet is rotated', async ({ page }) => {
  await page.setViewportSize({ width: 1180, height: 820 });
  await page.goto('/#/catalog');
  await page.getByRole('button', { name: 'Search products' }).click();
  const searchField = page.getByRole('searchbox');
  await searchField.fill('pasta');
  await page.setViewportSize({ width: 820, height: 1180 });
  await expect(page.locator('app-side-cart-place')).toBeHidden();
  await expect(searchField).toHaveValue('pasta');
});

test.describe('on a phone', () => {
  const mobile = '6900000000';
  const savedData = {
    store_id: 'pondic-grill',
    deliveryMethodAddress: JSON.stringify({ orderPickup: true, dineIn: false }),
    selectedPaymentMethodID: '"cash"',
  };
  test.use({ viewport: { width: 390, height: 844 }, signedInAs: mobile, localStorage: savedData });

  const checkoutLink = (page: Page) => page.getByRole('link', { name: 'CHECKOUT' });
  async function addDrink(page: Page) {
    await page.goto('/#/catalog');
    await page.locator('[data-category=drinks]').click();
    const addButton = page.locator('#category_drinks').getByRole('button', { name: 'ADD Cola' });
    // iPhones send `touchmove` even if the finger moves only slightly during a tap.
    await addButton.dispatchEvent('touchmove');
    await addButton.click();
    await expect(checkoutLink(page)).toBeVisible();
  }

  test('keeps the CHECKOUT link visible after the customer selects a category and adds a product', async ({ page }) => {
    await addDrink(page);
    await page.clock.runFor(3000);
    await expect(checkoutLink(page)).toBeVisible();
  });

  test('returns from the cart to the category viewed before, but to the first one after an order', async ({ page }) => {
    await addDrink(page);
    await checkoutLink(page).click();
    await page.getByRole('button', { name: 'Back' }).click();
    await expect.poll(() => distanceFromTop(page, 'drinks')).toBeLessThan(2);
    await expect(currentCategory(page)).toHaveText('Soft drinks');

    await checkoutLink(page).click();
    await page.getByRole('button', { name: 'CHECKOUT' }).click();
    await page.getByRole('button', { name: 'Send', exact: true }).click();
    await expect(page.getByText('Order sent successfully')).toBeVisible();
    await page.goto('/#/catalog');
    await expect(currentCategory(page)).toHaveText('Most loved');
    expect(await page.locator('#scrollDiv').evaluate(list => list.scrollTop)).toBe(0);
  });
});

test('returns from the cart to the selected group of categories', async ({ page }) => {
  await page.setViewportSize({ width: 1300, height: 800 });
  await page.goto('/#/catalog/pondic-market');
  const groups = page.locator('app-vertical-hyper-categories > button');
  await groups.filter({ hasText: 'Drinks' }).click();
  await expect(heading(page, 'Soft drinks')).toBeVisible();
  await page.getByRole('button', { name: 'CONTINUE' }).click();
  await page.getByRole('button', { name: 'Back' }).click();
  await expect(heading(page, 'Soft drinks')).toBeVisible();
  await expect(groups.and(page.locator('[aria-current]'))).toHaveText('Drinks');
});

test('opens the first category of another store even if both stores use the same category ids', async ({ page }) => {
  await page.route('**/pondic-cafe/en/catalog.json', async route =>
    route.fulfill({ response: await route.fetch({ url: route.request().url().replace('cafe', 'grill') }) }),
  );
  await page.setViewportSize({ width: 1300, height: 800 });
  await page.goto('/#/catalog');
  // Switches the store while the list is still scrolling to the category of wraps.
  const otherStore = page.locator('app-catalog-title').getByRole('button', { name: 'Pangrati' });
  await otherStore.evaluate((store: HTMLElement) =>
    addEventListener('scroll', () => store.click(), { capture: true, once: true }),
  );
  await page.locator('[data-category=wraps]').click();
  await expect(otherStore).toHaveAttribute('aria-pressed', 'true');
  await expect(currentCategory(page)).toHaveText('Most loved');
  await expect(heading(page, 'Most loved')).toBeInViewport();
});

test.describe('with something in the cart', () => {
  const cartLine = { cart_id: '1', product_id: 'pizza-margherita', store_id: 'pondic-grill', quantity: 2, options: [] };
  test.use({ localStorage: { store_id: 'pondic-grill', cart: JSON.stringify([cartLine]) } });

  test('lets customers reach a category and the cart by keyboard', async ({ page }) => {
    await page.setViewportSize({ width: 1300, height: 800 });
    await page.goto('/#/catalog');
    await expect(heading(page, 'Most loved')).toBeVisible();
    await page.locator('[data-category=burgers]').focus();
    await page.keyboard.press('Tab');
    await page.keyboard.press('Shift+Tab');
    await page.keyboard.press('Enter');
    await expect(heading(page, 'Burgers')).toBeFocused();
    const firstBurger = page.locator('#category_burgers h3 button').first();
    await expect(firstBurger).toBeInViewport();
    await page.keyboard.press('Tab');
    await expect(firstBurger).toBeFocused();

    await page.locator('#category_pizzas').getByRole('button', { name: 'Pizza Margherita' }).focus();
    const cartLink = page.getByRole('link', { name: 'YOUR CART' });
    await page.keyboard.press('Tab');
    await expect(cartLink).toBeFocused();
    await cartLink.press('Enter');
    await expect(page).toHaveURL(/cart$/);
  });

  test('shows light text on a dark background picture of the catalog, but dark text in the cart', async ({ page }) => {
    const catalogBackgroundImage = { fileName: 'night.png', textColor: 'light' as const };
    await changeStores(page, store => ({
      ...store,
      design_settings: { ...store.design_settings, catalogBackgroundImage },
    }));
    await page.setViewportSize({ width: 1300, height: 800 });
    await page.goto('/#/catalog');
    await expect(page.locator('app-product-items h3').first()).toHaveCSS('color', 'rgb(255, 255, 255)');
    // The colour behind the picture, which shows until the picture has loaded.
    await expect(page.locator('app-catalog app-page')).toHaveCSS('background-color', 'rgb(0, 0, 0)');
    await expect(page.locator('app-side-cart')).toHaveCSS('color', 'rgb(42, 36, 32)');
  });
});

test('shows either the side menu or the button that opens it after a wider window has changed the layout', async ({
  page,
  demo,
}) => {
  demo.setGroup('plethora');
  await page.setViewportSize({ width: 1400, height: 900 });
  await page.goto('/#/catalog');
  const menu = page.getByRole('button', { name: 'Menu', exact: true });
  await expect(menu).toBeVisible();
  await page.setViewportSize({ width: 1500, height: 900 });
  await expect.poll(() => page.evaluate(() => document.documentElement.style.cssText)).toContain('875px');
  await expect(menu.or(page.locator('app-side-menu')).first()).toBeVisible();
});
