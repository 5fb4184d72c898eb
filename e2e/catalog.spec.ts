import type { Page } from '@playwright/test';
import { sampleMobile } from '../demo/customers';
import { expect, signInOtherCustomer, test } from './fixture';
import { test as onPhone } from './phone';

const home = { address_id: 'home', formatted_address: '12 Elias Street', userLat: 37.964, userLng: 23.7245 };

const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });
const product = heading;
const categoryMenu = (page: Page) => page.locator('app-vertical-categories');
const currentCategory = (page: Page) => categoryMenu(page).locator('[aria-current]');
const storeButton = (page: Page, name: string) => page.locator('app-catalog-title').getByRole('button', { name });
const layoutVariables = (page: Page) =>
  page.evaluate(() => {
    const { style } = document.documentElement;
    return ['--catalogGridMaxWidth', '--catalogScrollHeight'].map(name => style.getPropertyValue(name));
  });

/** Scrolls the list with the mouse wheel until `check` passes. */
const scrollUntil = (page: Page, deltaY: number, check: () => Promise<void>) =>
  expect(async () => {
    await page.locator('#scrollDiv').hover();
    await page.mouse.wheel(0, deltaY);
    await check();
  }).toPass();

test('adapts the layout of the catalog to the width of the window', async ({ page, demo }) => {
  demo.setGroup('plethora');
  await page.setViewportSize({ width: 1550, height: 1000 });
  await page.goto('/#/catalog');
  await expect.poll(() => layoutVariables(page)).toEqual(['1250px', '975px']);
  await expect(page.locator('app-catalog-view.browserCatalogLg')).toBeVisible();
  for (const [width, view] of [
    [1200, 'app-catalog-view.browserCatalogMd'],
    [850, 'app-catalog-view.mobileCatalog'],
  ] as const) {
    await page.setViewportSize({ width, height: 1000 });
    await expect(page.locator(view)).toBeVisible();
  }
});

test('leaves most of the height to products on a phone in landscape', async ({ page }) => {
  await page.setViewportSize({ width: 844, height: 390 });
  await page.goto('/#/catalog/pondic-grill');
  await expect(product(page, 'Pizza Margherita').first()).toBeInViewport({ ratio: 1 });
  await expect(page.locator('app-horizontal-categories').getByRole('button', { name: 'Pizzas' })).toBeInViewport();
  const { height } = (await page.locator('#scrollDiv').boundingBox())!;
  expect(height).toBeGreaterThan(390 * 0.7);
});

test('opens the first group of categories, and lists categories without a group last', async ({ page }) => {
  await page.setViewportSize({ width: 1550, height: 1000 });
  await page.goto('/#/catalog/pondic-market');
  const groups = page.locator('app-vertical-hyper-categories > button');
  await expect(groups).toHaveText(['Food', 'Drinks', 'Others']);
  await expect(groups.first()).toHaveAttribute('aria-current', 'true');
  await expect(heading(page, 'Fruit & vegetables')).toBeVisible();
  expect(await layoutVariables(page)).toEqual(['1250px', '915px']);

  await groups.last().click();
  await expect(heading(page, 'For the home')).toBeVisible();
  await expect(heading(page, 'Fruit & vegetables')).toBeHidden();
});

test('scrolls to the category selected in the menu, and marks the visible category while scrolling', async ({
  page,
}) => {
  await page.setViewportSize({ width: 1300, height: 700 });
  await page.goto('/#/catalog');
  await expect(currentCategory(page)).toHaveText('Most loved');
  await categoryMenu(page).getByRole('button', { name: 'Pizzas' }).click();
  await expect(heading(page, 'Pizzas')).toBeInViewport();
  await expect(currentCategory(page)).toHaveText('Pizzas');

  await scrollUntil(page, 500, () => expect(currentCategory(page)).toHaveText('Wraps', { timeout: 100 }));
  await scrollUntil(page, 5000, () => expect(currentCategory(page)).toHaveText('Order ahead', { timeout: 100 }));
  await expect(currentCategory(page)).toBeInViewport();

  // The last category is too short to reach the top, but stays marked because the customer selected it.
  await categoryMenu(page).getByRole('button', { name: 'For the feast' }).click();
  await expect(currentCategory(page)).toHaveText('For the feast');
  await expect(heading(page, 'For the feast')).toBeInViewport();
});

test('shows the products and prices of the selected order type', async ({ page }) => {
  const openWithOrderType = async (orderPickup: boolean) => {
    const deliveryMethod = JSON.stringify({ orderPickup, dineIn: false, selectedAddress: orderPickup ? null : home });
    await page.goto('/#/catalog');
    await page.evaluate(value => localStorage.setItem('deliveryMethodAddress', value), deliveryMethod);
    await page.reload();
  };
  const chicken = page.locator('app-product-items', { has: product(page, 'Grilled chicken') });
  const lunchCategory = page.locator('#category_lunchbox');

  await openWithOrderType(false);
  await expect(chicken).toContainText('9.80€');
  await expect(lunchCategory).toContainText('There are no products for Delivery in this category!');
  await expect(product(page, 'Chicken box')).toHaveCount(0);

  await openWithOrderType(true);
  await expect(chicken).toContainText('8.90€');
  await expect(product(page, 'Chicken box')).toBeVisible();
});

test.describe('with a cart', () => {
  const cartLine = { cart_id: '1', product_id: 'tomato-half', store_id: 'pondic-market', quantity: 2 };
  test.use({ localStorage: { store_id: 'pondic-market', cart: JSON.stringify([cartLine]) } });

  test('asks before changing the store, then shows the new products and an empty cart', async ({ page }) => {
    await page.setViewportSize({ width: 1300, height: 800 });
    await page.goto('/#/catalog');
    const savedCart = () => page.evaluate(() => localStorage['cart'] ?? '[]');
    await storeButton(page, 'Kolonaki').click();
    await expect(page.getByText('If you change the store your products in cart will be deleted')).toBeVisible();
    await page.getByRole('button', { name: 'Cancel' }).click();
    await expect(storeButton(page, 'Kypseli')).toHaveAttribute('aria-pressed', 'true');
    expect(await savedCart()).toContain('tomato-half');

    // Both stores have a group of categories with the same id, but the app must show the products of the new store.
    await storeButton(page, 'Kolonaki').click();
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect(product(page, 'Olive oil, 1 litre')).toBeVisible();
    await expect(heading(page, 'Fruit & vegetables')).toBeHidden();
    await expect.poll(async () => (await savedCart()) ?? '').not.toContain('tomato-half');
  });
});

test('ignores the catalog of the previously selected store if it arrives late', async ({ page, demo }) => {
  await page.setViewportSize({ width: 1300, height: 800 });
  await page.goto('/#/catalog');
  await expect(heading(page, 'Most loved')).toBeVisible();
  const releaseResponse = demo.nextRequest('pondic-market/en/catalog.json', { delay: Infinity });
  await storeButton(page, 'Kypseli').click();
  await expect(heading(page, 'Most loved')).toBeHidden();
  await storeButton(page, 'Kolonaki').click();
  releaseResponse();
  await expect(heading(page, 'Oil & delicacies')).toBeVisible();
  await expect(heading(page, 'Fruit & vegetables')).toBeHidden();
});

test('reloads the catalog after a failed request', async ({ page, demo }) => {
  const endFault = demo.nextRequest('catalog.json', { fail: 500, times: Infinity });
  await page.goto('/#/catalog');
  const refresh = page.getByRole('button', { name: 'Refresh' });
  await refresh.waitFor();
  endFault();
  await refresh.click();
  await expect(heading(page, 'Most loved')).toBeVisible();
});

test('updates the dish of the day on a page that stays open overnight', async ({ page, demo }) => {
  await page.goto('/#/catalog');
  await page.locator('[data-category=daily]').click();
  await expect(product(page, 'Stuffed vegetables')).toBeInViewport();
  demo.setTime(demo.now() + 24 * 60 * 60_000);
  await page.clock.setSystemTime(demo.now());
  await page.clock.runFor(15_000);
  await expect(product(page, 'Pastitsio')).toBeInViewport();
  await expect(product(page, 'Stuffed vegetables')).toBeHidden();
});

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 } });

  test('shows the prices of the customer who signs in', async ({ page, demo }) => {
    await page.goto('/#/catalog/pondic-cellar');
    await page.locator('app-info-message-modal').getByRole('button', { name: 'Close' }).click();
    const oil = page.locator('app-product-tile', { has: product(page, 'Olive oil, 1 litre') });
    await expect(oil).toContainText('10.00€');

    await signInOtherCustomer(page, demo, sampleMobile);
    await expect(oil).toContainText('9.00€');
  });

  test.describe('after a failed request for the prices of the customer', () => {
    test.use({ signedInAs: sampleMobile });

    test('loads the prices of the customer again after reconnecting', async ({ page, demo }) => {
      const endFault = demo.nextRequest('quenvo-fetch-customer-prices', { fail: 500, times: 99 });
      await page.goto('/#/catalog/pondic-cellar');
      await page
        .getByRole('alertdialog')
        .filter({ hasText: 'There is a connection issue' })
        .getByRole('button')
        .click();
      await page.locator('app-info-message-modal').getByRole('button', { name: 'Close' }).click();
      const oil = page.locator('app-product-tile', { has: product(page, 'Olive oil, 1 litre') });
      await expect(oil).toContainText('10.00€');
      await page.clock.runFor(15_000);
      endFault();
      demo.dropChannels();
      await expect(oil).toContainText('9.00€');
    });
  });

  test('asks only once which group of categories to show, even if the customer visits another store in between', async ({
    page,
  }) => {
    await page.goto('/#/catalog/pondic-market');
    const groupDialog = page.getByRole('dialog', { name: 'Please select category' });
    const groups = page.locator('app-hyper-categories-selection-modal');
    await expect(groups.getByRole('button', { name: 'Food' })).toBeVisible();
    await groups.getByRole('button', { name: 'Drinks' }).click();
    await expect(groupDialog).toBeHidden();
    await expect(heading(page, 'Soft drinks')).toBeVisible();

    await storeButton(page, 'Koukaki').click();
    await expect(heading(page, 'Most loved')).toBeVisible();
    await storeButton(page, 'Kypseli').click();
    await expect(heading(page, 'Fruit & vegetables')).toBeVisible();
    await expect(groupDialog).toBeHidden();
  });

  test.describe('with something in the cart', () => {
    const cartLine = {
      cart_id: '1',
      product_id: 'pizza-margherita',
      store_id: 'pondic-grill',
      quantity: 2,
      options: [],
    };
    test.use({ localStorage: { store_id: 'pondic-grill', cart: JSON.stringify([cartLine]) } });

    test('shows the CHECKOUT bar until the customer scrolls down', async ({ page }) => {
      await page.goto('/#/catalog');
      const checkoutLink = page.getByRole('link', { name: 'CHECKOUT 21.00€' });
      await expect(checkoutLink).toBeVisible();
      await expect(page.getByRole('button', { name: 'YOUR CART' })).toHaveText('2');
      await expect(page.locator('app-product-items', { has: product(page, 'Pizza Margherita') }).first()).toContainText(
        'x2',
      );
      await scrollUntil(page, 300, () => expect(checkoutLink).toBeHidden({ timeout: 1500 }));
    });

    test('opens the cart while its price is loading', async ({ page, demo }) => {
      demo.nextRequest('calculateFinalPrice', { delay: Infinity, times: Infinity });
      await page.goto('/#/catalog');
      await page.locator('app-cart-icon ion-spinner').waitFor();
      await page.getByRole('button', { name: 'YOUR CART' }).click();
      await expect(page.locator('app-cart-list')).toContainText('Your cart');
    });
  });
});

onPhone('explains once that a swipe with one finger changes the category', async ({ page, phone, demo }) => {
  await page.goto('/#/catalog');
  const hint = page.getByText('You can swipe to change category');
  await expect(hint).toBeVisible();
  await phone.pressBack();
  await expect(hint).toBeHidden();
  await expect(page).toHaveURL(/catalog/);

  const currentCategory = page.locator('app-horizontal-categories [aria-current]');
  await expect(currentCategory).toHaveText('Most loved');
  const devTools = await page.context().newCDPSession(page);
  /** Touches the screen. Each key of `xs` is a finger, each value its position. */
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', xs: Record<number, number> = {}) => {
    const touchPoints = Object.entries(xs).map(([id, x]) => ({ id: Number(id), x, y: 500 }));
    return devTools.send('Input.dispatchTouchEvent', { type, touchPoints });
  };
  // The fake clock makes the swipe fast enough on a busy machine, too.
  await page.clock.pauseAt(demo.now() + 60_000);
  const move = async (...positions: number[][]) => {
    for (const xs of positions) {
      await page.clock.runFor(20);
      await touch('touchMove', xs);
    }
  };
  // Two fingers zoom. The second one leaves first.
  await touch('touchStart', [180, 210]);
  await move([160, 230], [120, 270], [80, 310]);
  await touch('touchEnd', { 1: 310 });
  await touch('touchEnd');
  await touch('touchStart', [300]);
  await move([280], [240], [200]);
  await touch('touchEnd');
  await page.clock.resume();
  await expect(currentCategory).toHaveText('Set menus & deals');

  await page.reload();
  await expect(currentCategory).toBeVisible();
  await expect(hint).toBeHidden();
});
