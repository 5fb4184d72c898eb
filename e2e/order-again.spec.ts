import type { Page } from '@playwright/test';
import type { CartProduct } from '../src/core/records/product';
import { expect, test } from './fixture';

const mobile = '6900000000';
const day = 24 * 60 * 60_000;
const productsOperation = 'quenvo-fetch-previous-order-products';
const orderAgainButton = (page: Page) => page.getByRole('button', { name: 'Order again' });
const popup = (page: Page) => page.locator('app-previous-order-modal');
const productRow = (page: Page, name: string) => popup(page).getByRole('listitem').filter({ hasText: name });
const addToCartButton = (page: Page) => page.getByRole('button', { name: 'ADD TO CART' });
const savedProductIds = async (page: Page) => {
  const savedCart = await page.evaluate(() => localStorage['cart'] as string | undefined);
  return (JSON.parse(savedCart ?? '[]') as { product_id: string }[]).map(line => line.product_id);
};

test.use({ signedInAs: mobile });

test('adds the ticked products of an earlier order at current prices', async ({ page, demo }) => {
  const order = demo.addOrder(mobile, {
    status: 'complete',
    timestamp: demo.now() - 3 * day,
    lines: { 'pizza-margherita': 1, 'pizza-diavola': 1, cola: 1, 'pizza-greek': 1 },
  });
  const [margherita, , cola, greek] = order.products!;
  Object.assign(margherita, { productTotal: '7.00', price: '7.00' });
  cola.gift = true;
  greek.product_id = 'no-longer-made';

  await page.goto('/#/orders');
  await orderAgainButton(page).click();
  await expect(productRow(page, 'Margherita')).toContainText('10.50€');
  await expect(popup(page).getByRole('listitem')).toHaveCount(3);
  await expect(productRow(page, 'Cola')).toContainText('FREE');
  await expect(productRow(page, 'Cola').getByRole('checkbox')).toBeDisabled();

  await productRow(page, 'Margherita').getByRole('checkbox').uncheck();
  await productRow(page, 'Diavola').getByRole('checkbox').uncheck();
  await addToCartButton(page).click();
  await expect(page.getByText('You must select at least one product')).toBeVisible();

  // An edited product is ticked again and shows its new price. The other unticked product stays unticked.
  await productRow(page, 'Margherita').getByRole('button', { name: 'EDIT' }).click();
  const details = page.locator('app-product-details');
  await details.getByRole('button', { name: 'More', exact: true }).click();
  await details.locator('app-details-footer').getByRole('button').last().click();
  await expect(productRow(page, 'Margherita')).toContainText('21.00€');
  await addToCartButton(page).dblclick();
  await page.getByRole('button', { name: 'Continue to cart' }).click();
  await expect(page.locator('app-cart-list-product-item')).toHaveCount(1);
  await expect(page.locator('app-cart-list-product-item')).toContainText('21.00€');
  expect(await savedProductIds(page)).toEqual(['pizza-margherita']);
});

test('asks for another drink if the drink of a set menu is sold out', async ({ page, demo }) => {
  const part = (option: string, id: string) => ({
    option_id: `menu-for-one-${option}`,
    choices: [
      { choice_id: id, bundled_with_product_id: id, is_preselected: true, bundled_product: { product_id: id } },
    ],
  });
  const menu = {
    cart_id: '1',
    product_id: 'menu-for-one',
    options: [part('main', 'wrap-kebab'), part('drink', 'cola')],
  };
  demo.addOrder(mobile, { status: 'complete', products: [menu] as CartProduct[] });
  await page.route(`**/${productsOperation}`, async route => {
    const response = (await (await route.fetch()).json()) as { products: CartProduct[] };
    const drinks = response.products[0].options!.find(({ option_id }) => option_id === 'menu-for-one-drink')!;
    drinks.choices![0].bundled_product!.availableTotal = false;
    await route.fulfill({ json: response });
  });
  await page.goto('/#/orders');
  await orderAgainButton(page).click();
  await expect(productRow(page, 'Menu for one')).toContainText('Product needs to be edited');
  await addToCartButton(page).click();
  const updateButton = page.getByRole('button', { name: /^UPDATE/ });
  await updateButton.click();
  await expect(page.getByText('Cola 330 ml: Not Available')).toBeVisible();

  const cola = page.locator('app-bundle-product-item', { hasText: 'Cola' });
  await cola.getByRole('button', { name: 'Delete' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete Product' }).click();
  await page.getByRole('heading', { name: 'The drink' }).getByRole('button').click();
  await page.getByRole('button', { name: 'Peach iced tea' }).click();
  await updateButton.click();
  await expect(productRow(page, 'Menu for one')).toContainText('Peach iced tea');
  await addToCartButton(page).click();
  await expect(page.getByRole('button', { name: 'Continue to cart' })).toBeVisible();
});

test('ignores a late response with the products of another order', async ({ page, demo }) => {
  demo.addOrder(mobile, { status: 'complete', timestamp: demo.now() - day, lines: { 'pizza-greek': 1 } });
  demo.addOrder(mobile, { status: 'complete', timestamp: demo.now() - 2 * day, lines: { 'pizza-diavola': 1 } });
  const release = demo.nextRequest(productsOperation, { delay: Infinity });
  await page.goto('/#/orders');
  await orderAgainButton(page).first().click();
  await expect.poll(() => demo.requestsFor(productsOperation)).toHaveLength(1);
  await popup(page).getByRole('button', { name: 'Close' }).click();
  await expect(popup(page)).toBeHidden();

  demo.nextRequest(productsOperation, { fail: 500, times: 2 });
  await orderAgainButton(page).last().click();
  await popup(page).getByRole('button', { name: 'Refresh' }).click();
  await expect(productRow(page, 'Diavola')).toBeVisible();
  const lateResponse = page.waitForResponse(`**/${productsOperation}`);
  release();
  await (await lateResponse).finished();
  await expect(productRow(page, 'Greek')).toHaveCount(0);
  await expect(popup(page).getByRole('listitem')).toHaveCount(1);
});

test.describe('with a pizza in the cart and an address', () => {
  const homeAddress = {
    address_id: 'home',
    formatted_address: '12 Elias Street, Koukaki',
    userLat: 37.964,
    userLng: 23.7245,
  };
  const pizza = { cart_id: '1', product_id: 'pizza-margherita', store_id: 'pondic-grill', quantity: 1 };
  const savedData = {
    store_id: 'pondic-grill',
    cart: JSON.stringify([pizza]),
    deliveryMethodAddress: JSON.stringify({ orderPickup: false, dineIn: false, selectedAddress: homeAddress }),
  };
  test.use({ localStorage: savedData });

  test('repeats an order of another store after the customer has confirmed the change of store', async ({
    page,
    demo,
  }) => {
    demo.customers.get(mobile)!.addresses = [homeAddress];
    const order = {
      store_id: 'pondic-cafe',
      pickup: true,
      status: 'complete',
      lines: { 'freddo-espresso': 1, 'orange-juice': 2 },
    } as const;
    demo.addOrder(mobile, { ...order, timestamp: demo.now() - day });
    await page.goto('/#/orders');
    await page.getByRole('button', { name: 'Details' }).click();
    const details = page.locator('app-order-item-details');
    await details.getByRole('button', { name: 'Order again' }).click();
    const storeChangeWarning = page.getByText(
      'Products in your cart will be deleted and you will have to select address again',
    );
    await expect(storeChangeWarning).toBeVisible();
    await page.getByRole('button', { name: 'Cancel' }).click();
    await expect(storeChangeWarning).toBeHidden();
    expect(await savedProductIds(page)).toEqual(['pizza-margherita']);
    expect(demo.requestsFor(productsOperation)).toEqual([]);

    await details.getByRole('button', { name: 'Order again' }).click();
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect(productRow(page, 'Freddo')).toContainText('YOU MUST MAKE A CHOICE');
    await expect(popup(page)).toContainText('Pangrati Café');
    await addToCartButton(page).click();
    // The product can be added once its required choice is made.
    const freddoDetails = page.locator('app-product-details');
    await freddoDetails.getByRole('button', { name: 'Size' }).first().click();
    await page.locator('app-choices-popup').getByRole('radio', { name: 'Regular' }).click();
    await freddoDetails.getByRole('button', { name: /UPDATE/ }).click();
    await expect(freddoDetails).toBeHidden();
    await expect(productRow(page, 'Freddo')).not.toContainText('Product needs to be edited');
    await addToCartButton(page).click();
    await page.getByRole('button', { name: 'Continue to catalog' }).click();
    await expect(page).toHaveURL(/catalog/);
    await expect.poll(() => savedProductIds(page)).toEqual(['freddo-espresso', 'orange-juice']);
    expect(await page.evaluate(() => localStorage['store_id'])).toBe('pondic-cafe');
  });
});
