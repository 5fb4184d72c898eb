import type { Page } from '@playwright/test';
import { button, expect, test } from './fixture';

const createLine = (store_id: string) => ({ cart_id: '1', product_id: 'pizza-margherita', store_id, quantity: 1 });
const preorderSlot = { date: '04-03-2026', hour: '13:30', selectedMethod: 'takeaway' };
const savedData = {
  store_id: 'pondic-grill',
  cart: JSON.stringify([createLine('pondic-grill')]),
  deliveryMethodAddress: JSON.stringify({ orderPickup: true, dineIn: false, selectedPreorderDate: preorderSlot }),
  selectedPaymentMethodID: '"viva"',
  checkboxPromotions: '[{"promo_id":"1","promoCheckbox":true}]',
};

const cartWarning = (page: Page) => page.getByText('products in cart will be deleted');
const readLocalStorage = (page: Page) => page.evaluate(() => ({ ...localStorage }) as Record<string, string>);

test.describe('with a saved cart', () => {
  test.use({ localStorage: savedData });

  test('keeps cart, order type and payment method when the app is opened again', async ({ page, demo }) => {
    await page.goto('/');
    await expect.poll(() => demo.requestsFor('quenvo-get-preorder-days')).toHaveLength(1);
    expect(await readLocalStorage(page)).toMatchObject({
      ...savedData,
      cart: expect.stringContaining('pizza-margherita'),
    });
  });

  test('asks before a link to another store empties the cart', async ({ page }) => {
    await page.goto('/#/catalog/pondic-market');
    await expect(cartWarning(page)).toBeVisible();
    await button(page, 'Cancel').click();
    await expect(page).toHaveURL(/catalog$/);
    expect(await readLocalStorage(page)).toMatchObject({
      store_id: 'pondic-grill',
      cart: expect.stringContaining('margherita'),
    });

    await page.goto('/#/catalog/pondic-market');
    await button(page, 'Yes').click();
    const expectedData = { store_id: 'pondic-market', cart: '[]', selectedPaymentMethodID: '"cash"' };
    await expect.poll(() => readLocalStorage(page)).toMatchObject(expectedData);
    const { deliveryMethodAddress, ...otherEntries } = await readLocalStorage(page);
    // The market offers no take-away, but the choice of take-away is kept for other stores.
    expect(deliveryMethodAddress).toBe(savedData.deliveryMethodAddress);
    expect(otherEntries).not.toHaveProperty('checkboxPromotions');
  });

  test('closes the warning that another store would empty the cart when the customer goes back to the cart', async ({
    page,
  }) => {
    await page.goto('/#/cart');
    await page.goto('/#/catalog/pondic-market');
    await expect(cartWarning(page)).toBeVisible();
    await page.goto('/#/cart');
    await expect(cartWarning(page)).toBeHidden();
    expect(await readLocalStorage(page)).toMatchObject({
      store_id: 'pondic-grill',
      cart: expect.stringContaining('margherita'),
    });
  });

  test('keeps the cart of a window when another window selects another store', async ({ page, context, demo }) => {
    // Replaces the pizza by a cola, which has no options. The price response then changes only prices in the cart.
    await page.addInitScript(() => (localStorage['cart'] = localStorage['cart'].replace('pizza-margherita', 'cola')));
    const cartLine = page.locator('app-cart-list-product-item');
    const release = demo.nextRequest('calculateFinalPrice', { delay: Infinity });
    await page.goto('/#/cart');
    await expect(cartLine).toHaveCount(1);
    const otherWindow = await context.newPage();
    await otherWindow.goto('/#/catalog/pondic-market');
    await button(otherWindow, 'Yes').click();
    await expect.poll(() => readLocalStorage(otherWindow)).toMatchObject({ store_id: 'pondic-market', cart: '[]' });
    release();
    await expect(page.locator('app-cart-prices .total dd')).toHaveText('1.80€');
    expect(await readLocalStorage(otherWindow), 'the price response does not restore the cart').toMatchObject({
      cart: '[]',
    });
    await page.reload();
    await expect(page.locator('app-cart-prices .total dd')).toHaveText('1.80€');
    await page.getByRole('button', { name: 'More', exact: true }).click();
    await expect.poll(async () => (await readLocalStorage(otherWindow))['cart']).toContain('"quantity":2');
    await expect(cartLine).toHaveCount(1);
  });
});

test.describe('with an address to which only one store delivers', () => {
  const selectedAddress = { address_id: '1', formatted_address: 'Rose Street 1', userLat: 37.965, userLng: 23.75 };
  const deliveryToAddress = { orderPickup: false, dineIn: false, selectedAddress };
  const savedDeliveryOrder = {
    store_id: 'pondic-cafe',
    cart: JSON.stringify([{ ...createLine('pondic-cafe'), product_id: 'filter-coffee' }]),
    deliveryMethodAddress: JSON.stringify(deliveryToAddress),
  };
  test.use({ localStorage: savedDeliveryOrder });

  test('restores the address when the customer switches to another store and back', async ({ page, demo }) => {
    await page.goto('/#/catalog');
    const deliveryMethod = page.locator('app-delivery-method-address');
    const storeButton = (name: string) => page.getByRole('button', { name });
    await expect(deliveryMethod).toContainText('Rose Street 1');
    await storeButton('Koukaki').click();
    await button(page, 'Cancel').click();
    await expect(deliveryMethod).toContainText('Rose Street 1');
    expect(await readLocalStorage(page)).toMatchObject({
      store_id: 'pondic-cafe',
      cart: expect.stringContaining('filter-coffee'),
    });

    await storeButton('Koukaki').click();
    await button(page, 'Yes').click();
    await expect(page.getByText('This store does not deliver to your address.')).toBeVisible();
    await expect(deliveryMethod).not.toContainText('Rose Street 1');
    expect(await readLocalStorage(page)).toMatchObject({ store_id: 'pondic-grill', cart: '[]' });

    await storeButton('Pangrati').click();
    await expect(deliveryMethod).toContainText('Rose Street 1');
    expect(demo.requestsFor('quenvo-check-formatted-address')).toHaveLength(2);
  });
});

test.describe('with a delivery address', () => {
  const address = { address_id: '1', formatted_address: 'Elias Street 12', userLat: 37.964, userLng: 23.7245 };
  const deliveryToAddress = JSON.stringify({ orderPickup: false, dineIn: false, selectedAddress: address });
  test.use({ localStorage: { store_id: 'pondic-grill', deliveryMethodAddress: deliveryToAddress } });

  test('selects take-away at a store without delivery, and restores the address at a store that delivers', async ({
    page,
  }) => {
    const deliveryMethod = page.locator('app-delivery-method-address');
    await page.goto('/#/catalog');
    await expect(deliveryMethod).toContainText('Elias Street 12');
    await page.getByRole('button', { name: 'Kolonaki' }).click();
    await expect(deliveryMethod).toBeHidden();
    await page.goto('/#/cart');
    await expect(deliveryMethod).toContainText('Take Away');
    await page.goBack();
    await page.getByRole('button', { name: 'Koukaki' }).click();
    await expect(deliveryMethod).toContainText('Elias Street 12');
  });
});

test.describe('with a damaged cart in localStorage', () => {
  test.use({ localStorage: { cart: '{broken' }, signedInAs: '6900000000' });

  test('starts the app anyway, and deletes the cart', async ({ page }) => {
    await page.goto('/');
    await expect(page.getByText('Welcome Eleni!')).toBeVisible();
    await expect.poll(() => readLocalStorage(page)).not.toHaveProperty('cart');
  });
});

test.describe('at a table of a store that checks the location of its guests', () => {
  const storePosition = { latitude: 37.968, longitude: 23.7445 };
  const outsidePosition = { ...storePosition, latitude: storePosition.latitude + 0.003 };
  const dineInAtTable = { orderPickup: false, dineIn: true, selectedDineInTable: { table_id: 'cafe-1', name: '1' } };
  const savedDineInOrder = { store_id: 'pondic-cafe', deliveryMethodAddress: JSON.stringify(dineInAtTable) };
  test.use({ localStorage: savedDineInOrder, permissions: ['geolocation'], geolocation: outsidePosition });
  const outsideNotice = (page: Page) => page.getByText('you are outside of the store');

  test('keeps the table selected when the guest is back inside the store', async ({ page, context }) => {
    await page.goto('/');
    await expect(outsideNotice(page)).toBeVisible();
    await context.setGeolocation(storePosition);
    await page.getByRole('button', { name: 'RE-LOCATE' }).click();
    await expect(outsideNotice(page)).toBeHidden();
    expect((await readLocalStorage(page))['deliveryMethodAddress']).toContain('cafe-1');
  });

  test('deselects the table when the guest closes the notice about being outside the store', async ({ page }) => {
    await page.goto('/');
    await page.getByRole('button', { name: 'Close' }).click();
    await expect(outsideNotice(page)).toBeHidden();
    expect((await readLocalStorage(page))['deliveryMethodAddress']).not.toContain('cafe-1');
  });
});
