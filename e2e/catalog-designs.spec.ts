import type { Locator, Page } from '@playwright/test';
import { groups } from '../demo/data/groups';
import { expect, test } from './fixture';

const category = (page: Page, id: string) => page.locator(`#category_${id}`);
const headings = (area: Locator) => area.locator('h3').allTextContents();
const productCard = (page: Page, name: string) =>
  page.locator('app-product-tile', { has: page.getByRole('heading', { name, exact: true }) });
const popup = (page: Page, name: string) =>
  page.locator('ion-modal', { has: page.getByRole('dialog', { name, exact: true }) });
const button = (area: Page | Locator, name: string | RegExp) => area.getByRole('button', { name });

const cardsInFirstRow = (area: Locator) => async () => {
  const cards = area.locator('app-product-tile');
  const tops = await cards.evaluateAll(cards => cards.map(card => Math.round(card.getBoundingClientRect().top)));
  return tops.filter(top => top === tops[0]).length;
};

for (const [device, viewport] of Object.entries({
  phone: { width: 390, height: 844 },
  desktop: { width: 1440, height: 900 },
})) {
  test.describe(`on a ${device}`, () => {
    test.use({ viewport });

    test('shows the products of each category in the design that is configured for it', async ({ page }) => {
      await page.goto('/#/catalog');
      const mostLoved = category(page, 'loved').locator('app-strip app-product-tile');
      await expect(mostLoved.first()).toContainText(/Pizza Margherita.*10\.50€/);
      await mostLoved.first().click();
      await button(popup(page, 'Pizza Margherita'), 'Close').click();

      await expect.poll(cardsInFirstRow(category(page, 'burgers'))).toBe(2);
      await expect.poll(cardsInFirstRow(category(page, 'drinks'))).toBe(device === 'phone' ? 2 : 3);
      await expect(category(page, 'pizzas').locator('app-product-items').first()).toContainText('Pizza Margherita');

      // If the first product of a category has no subcategory, all products without a subcategory come first.
      await expect(category(page, 'starters').getByRole('heading', { name: 'Warm' })).toBeVisible();
      const starters = (await headings(category(page, 'starters'))).map(name => name.trim());
      expect(starters.indexOf('Greek salad')).toBe(0);
      expect(starters.indexOf('Dips')).toBeLessThan(starters.indexOf('Tzatziki'));
      expect(starters.indexOf('Tzatziki')).toBeLessThan(starters.indexOf('Warm'));

      await category(page, 'desserts').locator('app-picture-slide').first().click();
      await expect(page.locator('app-product-details')).toBeVisible();
    });
  });
}

for (const olvaneCatalogHeader of [false, true])
  test(`shows the store's name beside a wide logo on a phone if "olvaneCatalogHeader" is ${olvaneCatalogHeader}`, async ({
    page,
    demo,
  }) => {
    const wideLogo = 'the-finest-pizza-in-town.png';
    const design_settings = { enableMenuHeaderLogos: true, sideMenuHeaderLogo: true, olvaneCatalogHeader };
    const header = { store_change_catalog_buttons: false, headerLogo: wideLogo, olvaneMenuHeaderLogo: wideLogo };
    demo.nextRequest('groupapp.json', { response: { ...groups['pondic'].groupApp, ...header, design_settings } });
    await page.setViewportSize({ width: 390, height: 844 });
    await page.goto('/#/catalog');
    const title = page.locator('app-catalog-title');
    await expect.poll(async () => (await title.locator('img').boundingBox())?.width).toBeGreaterThan(100);
    expect((await title.getByRole('heading').boundingBox())!.height, 'two lines').toBeLessThan(50);
  });

test('opens a popup with the unavailable products of a category', async ({ page }) => {
  await page.goto('/#/catalog');
  const soups = category(page, 'soups');
  await expect(soups.getByRole('heading', { name: 'Lentil soup' })).toBeVisible();
  expect(await headings(soups)).toHaveLength(3);
  await button(soups, '+2 unavailable').click();
  const unavailable = popup(page, 'Unavailable products');
  await expect(unavailable.getByRole('heading', { level: 3 })).toHaveText(['Fisherman’s soup', 'Pumpkin soup']);
  await button(unavailable, 'Pumpkin soup').click();
  await expect(popup(page, 'Pumpkin soup')).toBeVisible();
});

test('updates prices and products immediately when the order type changes', async ({ page }) => {
  await page.setViewportSize({ width: 1440, height: 900 });
  await page.goto('/#/catalog');
  const chicken = page.locator('app-product-items', {
    has: page.getByRole('heading', { name: 'Grilled chicken' }),
  });
  await expect(chicken).toContainText('9.80€');
  await button(page, 'Delivery method').click();
  await page.getByRole('button', { name: 'Take away', exact: true }).click();
  await button(popup(page, 'Select store'), /Koukaki/).click();
  await expect(chicken).toContainText('8.90€');
  await expect(page.getByRole('heading', { name: 'Chicken box' })).toBeVisible();
});

test.describe('with ADD buttons on product cards', () => {
  test.use({ viewport: { width: 1440, height: 900 }, localStorage: { store_id: 'pondic-market' } });

  test('adds a product by keyboard after the first attempt has failed', async ({ page, demo }) => {
    await page.goto('/#/catalog');
    const tomatoes = productCard(page, 'Tomatoes');
    const addButton = button(tomatoes, 'ADD');
    const endFault = demo.nextRequest('tomato.json', { fail: 500, times: Infinity });
    await addButton.click();
    await page.getByRole('alertdialog').getByText('There is a connection issue').waitFor();
    await button(page, 'OK').click();
    endFault();

    await addButton.focus();
    await page.keyboard.press('Enter');
    await expect(tomatoes.locator('output')).toHaveText('0.5 kg');
    await expect(button(tomatoes, 'More')).toBeFocused();
    await page.keyboard.press('Enter');
    await expect(tomatoes.locator('output')).toHaveText('1 kg');

    const cart = page.locator('app-side-cart');
    await expect(cart).toContainText('2.40€');
    await button(cart, 'CLEAR ALL').click();
    await button(page, 'Yes').click();
    await expect(addButton).toBeVisible();
  });

  test('counts every tap on a product card while the price of the cart is loading', async ({ page, demo }) => {
    const releasePrice = demo.nextRequest('calculateFinalPrice', { delay: Infinity, times: Infinity });
    const releaseProduct = demo.nextRequest('tomato.json', { delay: Infinity });
    await page.goto('/#/catalog');
    const [tomatoes, carrots] = [productCard(page, 'Tomatoes'), productCard(page, 'Carrots')];
    await button(tomatoes, 'ADD').click();
    await expect(tomatoes.locator('.spinner')).toBeVisible();
    releaseProduct();
    await expect(tomatoes.locator('output')).toHaveText('0.5 kg');
    await button(tomatoes, 'More').click();
    await expect(tomatoes.locator('output')).toHaveText('1 kg');
    await button(carrots, 'ADD').click();
    await expect(carrots.locator('output')).toHaveText('0.5 kg');
    releasePrice();
    await expect(button(page.locator('app-side-cart'), /CONTINUE 3.05€/)).toBeVisible();
  });
});

test.describe('with promotions for members', () => {
  const memberPromotion = 'For members: a bowl of olives from our garden.';
  const categoriesWithPromotion = (page: Page) =>
    page.locator('app-category-item', { hasText: memberPromotion }).locator('h2');

  test('hides the promotions from guests', async ({ page }) => {
    await page.goto('/#/catalog');
    await expect(category(page, 'burgers').getByText('Every Tuesday the second burger is half price.')).toBeVisible();
    await expect(categoriesWithPromotion(page)).toHaveCount(0);
  });

  test.describe('as a signed-in customer', () => {
    test.use({ signedInAs: '6900000001' });

    test('shows the promotions once the first price has loaded, because the price response contains them', async ({
      page,
      demo,
    }) => {
      const releasePrice = demo.nextRequest('calculateFinalPriceForCustomer', { delay: Infinity });
      await page.goto('/#/catalog');
      await expect(category(page, 'burgers').locator('h2')).toBeVisible();
      await expect.poll(() => demo.requestsFor('calculateFinalPriceForCustomer')).toHaveLength(1);
      await expect(categoriesWithPromotion(page)).toHaveCount(0);
      releasePrice();
      await expect(categoriesWithPromotion(page)).toHaveText(['Pizzas', 'Pasta']);
    });
  });
});
