import type { Page } from '@playwright/test';
import { expect, test } from './fixture';

const mobile = '6900000000';
const day = 24 * 60 * 60_000;
const linesOperation = 'quenvo-fetch-previous-order-products';
const orderAgain = (page: Page) => page.getByRole('button', { name: 'Order again' });
const popup = (page: Page) => page.locator('app-previous-order-modal');
const row = (page: Page, name: string) => popup(page).getByRole('listitem').filter({ hasText: name });
const addToCart = (page: Page) => page.getByRole('button', { name: 'ADD TO CART' });
const savedCart = async (page: Page) => {
  const saved = await page.evaluate(() => localStorage['cart'] as string | undefined);
  return (JSON.parse(saved ?? '[]') as { product_id: string }[]).map(line => line.product_id);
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
  await orderAgain(page).click();
  await expect(row(page, 'Margherita')).toContainText('10.50€');
  await expect(popup(page).getByRole('listitem')).toHaveCount(3);
  await expect(row(page, 'Cola')).toContainText('FREE');
  await expect(row(page, 'Cola').getByRole('checkbox')).toBeDisabled();

  await row(page, 'Margherita').getByRole('checkbox').uncheck();
  await row(page, 'Diavola').getByRole('checkbox').uncheck();
  await addToCart(page).click();
  await expect(page.getByText('You must select at least one product')).toBeVisible();

  // An edited product is ticked again and shows its new price; the other one stays unticked.
  await row(page, 'Margherita').getByRole('button', { name: 'EDIT' }).click();
  const details = page.locator('app-product-details');
  await details.getByRole('button', { name: 'More', exact: true }).click();
  await details.locator('app-details-footer').getByRole('button').last().click();
  await expect(row(page, 'Margherita')).toContainText('21.00€');
  await addToCart(page).dblclick();
  await page.getByRole('button', { name: 'Continue to cart' }).click();
  await expect(page.locator('app-cart-list-product-item')).toHaveCount(1);
  await expect(page.locator('app-cart-list-product-item')).toContainText('21.00€');
  expect(await savedCart(page)).toEqual(['pizza-margherita']);
});

test('ignores a late response with the products of another order', async ({ page, demo }) => {
  demo.addOrder(mobile, { status: 'complete', timestamp: demo.now() - day, lines: { 'pizza-greek': 1 } });
  demo.addOrder(mobile, { status: 'complete', timestamp: demo.now() - 2 * day, lines: { 'pizza-diavola': 1 } });
  const release = demo.nextRequest(linesOperation, { delay: Infinity });
  await page.goto('/#/orders');
  await orderAgain(page).first().click();
  await expect.poll(() => demo.requestsFor(linesOperation)).toHaveLength(1);
  await popup(page).getByRole('button', { name: 'Close' }).click();
  await expect(popup(page)).toBeHidden();

  demo.nextRequest(linesOperation, { fail: 500, times: 2 });
  await orderAgain(page).last().click();
  await popup(page).getByRole('button', { name: 'Refresh' }).click();
  await expect(row(page, 'Diavola')).toBeVisible();
  const lateResponse = page.waitForResponse(`**/${linesOperation}`);
  release();
  await (await lateResponse).finished();
  await expect(row(page, 'Greek')).toHaveCount(0);
  await expect(popup(page).getByRole('listitem')).toHaveCount(1);
});

test.describe('with a pizza in the cart and an address', () => {
  const home = { address_id: 'home', formatted_address: '12 Elias Street, Koukaki', userLat: 37.964, userLng: 23.7245 };
  const pizza = { cart_id: '1', product_id: 'pizza-margherita', store_id: 'pondic-grill', quantity: 1 };
  const saved = {
    store_id: 'pondic-grill',
    cart: JSON.stringify([pizza]),
    deliveryMethodAddress: JSON.stringify({ orderPickup: false, dineIn: false, selectedAddress: home }),
  };
  test.use({ localStorage: saved });

  test('repeats an order of another store after the customer has confirmed the change of store', async ({
    page,
    demo,
  }) => {
    demo.customers.get(mobile)!.addresses = [home];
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
    const question = page.getByText('Products in your cart will be deleted and you will have to select address again');
    await expect(question).toBeVisible();
    await page.getByRole('button', { name: 'Cancel' }).click();
    await expect(question).toBeHidden();
    expect(await savedCart(page)).toEqual(['pizza-margherita']);
    expect(demo.requestsFor(linesOperation)).toEqual([]);

    await details.getByRole('button', { name: 'Order again' }).click();
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect(row(page, 'Freddo')).toContainText('YOU MUST MAKE A CHOICE');
    await expect(popup(page)).toContainText('Pangrati Café');
    await addToCart(page).click();
    // The product can be added once its required choice is made.
    const freddo = page.locator('app-product-details');
    await freddo.getByRole('button', { name: 'Size' }).first().click();
    await page.locator('app-choices-popup').getByRole('radio', { name: 'Regular' }).click();
    await freddo.getByRole('button', { name: /UPDATE/ }).click();
    await expect(freddo).toBeHidden();
    await expect(row(page, 'Freddo')).not.toContainText('Product needs to be edited');
    await addToCart(page).click();
    await page.getByRole('button', { name: 'Continue to catalog' }).click();
    await expect(page).toHaveURL(/catalog/);
    await expect.poll(() => savedCart(page)).toEqual(['freddo-espresso', 'orange-juice']);
    expect(await page.evaluate(() => localStorage['store_id'])).toBe('pondic-cafe');
  });
});
