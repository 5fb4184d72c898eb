import type { Page } from '@playwright/test';
import type { Demo } from '../demo/demo';
import { button, expect, runUntil, test } from './fixture';

const mobile = '6900000000';
const favourites = (page: Page) => page.locator('app-favourites-list app-product-items');
const earlierOrders = (page: Page) => page.locator('app-previous-orders-slider button');

function addFavourites(demo: Demo, store_id: string, ...productIds: string[]) {
  const { customer_id } = demo.customers.get(mobile)!;
  demo.state.favourites.push(...productIds.map(product_id => ({ store_id, product_id, customer_id })));
}

test.use({ signedInAs: mobile, localStorage: { store_id: 'pondic-grill' } });

test('shows favourites and earlier orders at the top of the catalog', async ({ page, demo }) => {
  addFavourites(demo, 'pondic-grill', 'cola', 'pizza-diavola');
  demo.addOrder(mobile, { status: 'complete', lines: { 'pizza-margherita': 2, cola: 1 } });
  await page.goto('/#/catalog');
  await expect(favourites(page).locator('h3')).toHaveText(['Pizza Diavola', 'Cola 330 ml']);
  await expect(earlierOrders(page)).toHaveText(/#\d+\s*2 x Pizza Margherita\s*1 x Cola 330 ml\s*22.80€/);

  // A tap on the first category scrolls past the earlier orders.
  const heading = page.locator('#scrollDiv section h2').first();
  await expect(earlierOrders(page)).toBeInViewport();
  await page.locator('[data-category]').first().click();
  await expect(earlierOrders(page)).not.toBeInViewport();
  await expect(heading).toBeInViewport();

  await earlierOrders(page).click();
  const orderPopup = page.locator('app-previous-order-modal');
  await expect(orderPopup).toContainText('Re-order');
  await button(page, 'ADD').click();
  await expect(orderPopup).toBeHidden();
  await expect(page.locator('app-side-cart')).toContainText('Pizza Margherita');
});

test('updates the price for repeating an earlier order when the customer switches from delivery to take-away', async ({
  page,
  demo,
}) => {
  demo.addOrder(mobile, { status: 'complete', lines: { 'grilled-chicken': 1 } });
  await page.setViewportSize({ width: 1440, height: 900 });
  await page.goto('/#/catalog');
  await expect(earlierOrders(page)).toContainText('9.80€');
  await button(page, 'Delivery method').click();
  await button(page, 'Take away').click();
  await page
    .locator('app-select-store-popup')
    .getByRole('button', { name: /Koukaki/ })
    .click();
  await expect(earlierOrders(page)).toContainText('8.90€');
});

for (const hasScrolled of [false, true]) {
  const catalogPosition = hasScrolled ? 'its scroll position' : 'the top';
  test(`keeps the catalog at ${catalogPosition} when the favourites load late`, async ({ page, demo }) => {
    addFavourites(demo, 'pondic-grill', 'cola', 'pizza-diavola');
    const releaseResponse = demo.nextRequest('quenvo-fetch-customer-favorite-products', { delay: Infinity });
    await page.goto('/#/catalog');
    const product = page.locator('#scrollDiv section h3').nth(6);
    const position = async () => Math.round((await product.boundingBox())!.y);
    await expect(product).toBeVisible();
    await page.clock.runFor(1500);
    if (hasScrolled) await product.evaluate(element => element.scrollIntoView());
    const positionBefore = await position();
    releaseResponse();
    await expect(favourites(page)).toHaveCount(2);
    if (hasScrolled) await expect.poll(position).toBe(positionBefore);
    else await expect(favourites(page).first()).toBeInViewport();
  });
}

test('keeps the favourites visible while they reload, even if the catalog contains nothing else', async ({
  page,
  demo,
}) => {
  await page.route('**/stores.json', async route => {
    const stores = (await (await route.fetch()).json()) as object[];
    await route.fulfill({ json: stores.map(store => ({ ...store, showOnlyFavoritesCatalog: true })) });
  });
  addFavourites(demo, 'pondic-grill', 'cola');
  await page.goto('/#/catalog');
  const cola = page.locator('#scrollDiv').getByRole('heading', { name: 'Cola 330 ml' });
  await expect(cola).toBeVisible();
  await page.goto('/#/cart');
  await expect(cola).toBeHidden();
  const favouritesOperation = 'quenvo-fetch-customer-favorite-products';
  const requestsBefore = demo.requestsFor(favouritesOperation).length;
  const releaseResponse = demo.nextRequest(favouritesOperation, { delay: Infinity, refuse: 'general_error' });
  await page.goBack();
  await expect.poll(() => demo.requestsFor(favouritesOperation).length).toBeGreaterThan(requestsBefore);
  await expect(cola).toBeVisible();
  releaseResponse();
  await page.clock.runFor(1000);
  await expect(cola, 'after a failed reload').toBeVisible();
});

test.describe('at a store that sells to companies', () => {
  test.use({ localStorage: { store_id: 'brondica-cafe' } });

  test('shows the favourites of the selected company', async ({ page, demo }) => {
    demo.setGroup('brondica');
    const { customer_id, invoiceData = [] } = demo.customers.get(mobile)!;
    const companyFavourites = invoiceData.map(({ migration_customer_id }, i) => ({
      store_id: 'brondica-cafe',
      product_id: ['olive-oil', 'thyme-honey'][i],
      customer_id,
      migration_customer_id,
    }));
    demo.state.favourites.push(...companyFavourites);
    await page.goto('/#/favoriteProducts');
    const cards = page.locator('app-favourites-list app-product-tile');
    await expect(cards).toHaveText(/Olive oil/);

    const endFault = demo.nextRequest('quenvo-fetch-customer-favorite-products', { fail: 500, times: Infinity });
    await page.locator('app-company-choice button').click();
    await page.locator('app-invoice-list-modal').getByRole('button', { name: 'Select' }).last().click();
    const okButton = page.getByRole('alertdialog').getByRole('button', { name: 'OK' });
    await runUntil(page, okButton);
    endFault();
    await okButton.click();
    await page.getByRole('button', { name: 'Refresh' }).click();
    await expect(cards).toHaveText(/Thyme honey/);
  });
});

test.describe('the favourites page', () => {
  const cartLine = { cart_id: '1', product_id: 'pizza-margherita', store_id: 'pondic-grill', quantity: 1 };
  const selectedAddress = { formatted_address: 'Elias Street 20', userLat: 37.9652, userLng: 23.7251 };
  test.use({
    localStorage: {
      store_id: 'pondic-grill',
      cart: JSON.stringify([cartLine]),
      deliveryMethodAddress: JSON.stringify({ orderPickup: false, dineIn: false, selectedAddress }),
    },
  });

  test('shows only favourites that match the search text, but all of them after a change of store', async ({
    page,
    demo,
  }) => {
    const pizzas = ['margherita', 'special', 'greek', 'diavola', 'four-cheese', 'prosciutto', 'garden'];
    addFavourites(demo, 'pondic-grill', ...pizzas.map(name => `pizza-${name}`), 'cola', 'tzatziki', 'fava');
    addFavourites(demo, 'pondic-cafe', 'freddo-espresso');
    await page.goto('/#/favoriteProducts');
    await expect(favourites(page)).toHaveCount(10);
    await page.getByPlaceholder('Search in favorite products').fill('DIAVOLA');
    await expect(favourites(page)).toHaveCount(10);
    await page.clock.runFor(1200);
    await expect(favourites(page)).toHaveText([/Spicy salami/]);
    await page.getByPlaceholder('Search in favorite products').fill('sushi');
    await runUntil(page, page.getByText('No favorite products found!'));

    const storeSelect = page.locator('app-favorite-products ion-select');
    const selectStore = async (store: string) => {
      await storeSelect.click();
      await page.getByRole('radio', { name: store }).click();
      await button(page, 'select').click();
    };
    for (const [buttonName, store] of [
      ['Cancel', 'Koukaki'],
      ['Yes', 'Pangrati'],
    ]) {
      await selectStore('Pangrati');
      await expect(page.getByText('you will have to select address again')).toBeVisible();
      await button(page, buttonName).click();
      await expect(storeSelect).toContainText(store);
    }
    await expect(favourites(page)).toHaveText([/Freddo espresso/]);

    // The menu of Koukaki arrives only after the customer has selected Pangrati again.
    const releaseResponse = demo.nextRequest('pondic-grill/en/catalog.json', { delay: Infinity });
    await selectStore('Koukaki');
    await selectStore('Pangrati');
    releaseResponse();
    await expect(favourites(page)).toHaveText([/Freddo espresso/]);
  });

  test('offers a retry when loading fails', async ({ page, demo }) => {
    addFavourites(demo, 'pondic-grill', 'cola');
    const endFault = demo.nextRequest('quenvo-fetch-customer-favorite-products', { fail: 500, times: Infinity });
    await page.goto('/#/favoriteProducts');
    const okButton = page.getByRole('alertdialog').getByRole('button', { name: 'OK' });
    await runUntil(page, okButton);
    endFault();
    await okButton.click();
    await page.getByRole('button', { name: 'Refresh' }).click();
    await expect(favourites(page)).toHaveCount(1);
  });

  test('closes when the customer signs out', async ({ page, demo }) => {
    addFavourites(demo, 'pondic-grill', 'cola');
    await page.goto('/#/favoriteProducts');
    await expect(favourites(page)).toHaveCount(1);
    await page.getByRole('button', { name: 'Menu' }).click();
    await page.getByRole('button', { name: 'LOG OUT' }).click();
    await page.getByRole('alertdialog').getByRole('button').last().click();
    await expect(page).toHaveURL(/#\/homepage/);
  });
});
