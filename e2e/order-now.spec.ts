import type { Page, Request } from '@playwright/test';
import { groups } from '../demo/data/groups';
import { button, expect, signIn, test } from './fixture';

const mobile = '6900000000';
const addressCheckOperation = 'quenvo-check-formatted-address';
const cafePosition = { latitude: 37.968, longitude: 23.7445 };
const marketPosition = { latitude: 37.999, longitude: 23.739 };

const orderTypeSection = (page: Page) => page.locator('app-delivery-method-address');
const storeButtons = (page: Page) => page.locator('app-select-store-popup button[appChoice]');
const storeButton = (page: Page, name: string) => storeButtons(page).filter({ hasText: name });
const savedDeliveryMethod = (page: Page) =>
  page.evaluate(() => JSON.parse(localStorage['deliveryMethodAddress'] ?? 'null'));

/** Waits until the catalog has opened. Returns the section that shows the order type and the address. */
async function orderTypeInCatalog(page: Page) {
  await expect(page).toHaveURL(/catalog/);
  return orderTypeSection(page);
}

async function startOrder(page: Page, orderType: string) {
  await button(page, 'NEW ORDER').click();
  await page.locator('app-order-now-popup').getByText(orderType, { exact: true }).click();
}

test('opens the catalog after one tap on take-away if there is only one store', async ({ page, demo }) => {
  demo.setGroup('talvero');
  await page.goto('/');
  await startOrder(page, 'Take away');
  await expect(await orderTypeInCatalog(page)).toContainText('Take Away');
  expect(await savedDeliveryMethod(page)).toMatchObject({ orderPickup: true, dineIn: false });
});

test('asks guests to sign in before it lists the delivery addresses of their company', async ({ page, demo }) => {
  demo.setGroup('brondica');
  const groupApp = { ...groups['brondica'].groupApp, vatBasedCustomerAddressesActive: true };
  demo.nextRequest('groupapp.json', { response: groupApp });
  demo.customers.get(mobile)!.addresses = [
    { address_id: 'pastry-shop', formatted_address: '4 Alkyonis Street', migration_customer_id: 'SWEETS' },
    { address_id: 'tavern', formatted_address: '18 Glaron Quay', migration_customer_id: 'TAVERN' },
  ];
  await page.goto('/');
  await startOrder(page, 'Delivery');
  await signIn(page, demo, mobile);
  await expect(page.locator('app-order-now-settings-popup button[appChoice]')).toHaveText('4 Alkyonis Street');
});

test('waits until the stores have loaded before it shows the order types', async ({ page, demo }) => {
  const release = demo.nextRequest('stores.json', { delay: Infinity, times: Infinity });
  await page.setViewportSize({ width: 390, height: 844 });
  await page.goto('/');
  await button(page, 'PRICELIST').click();
  await expect(page.locator('app-order-now-popup').getByRole('progressbar')).toBeVisible();
  release();
  await expect(page.locator('app-order-now-popup').getByText('Take away', { exact: true })).toBeVisible();
});

test('shows a loading indicator after a tap on NEW ORDER until the popup has loaded', async ({ page }) => {
  let release: () => void;
  const released = new Promise<void>(resolve => (release = resolve));
  await page.route('**/*.js', async route => {
    const response = await route.fetch();
    if (/\[\[.app-order-now-popup/.test(await response.text())) await released;
    await route.fulfill({ response });
  });
  await page.goto('/');
  await button(page, 'NEW ORDER').click();
  const indicator = page.locator('app-loading-indicator').getByRole('progressbar', { name: 'Loading' });
  await expect(indicator).toBeVisible();
  release!();
  await expect(page.locator('app-order-now-popup')).toBeVisible();
  await expect(indicator).toBeHidden();
  // Ignores errors of the removed request handler, because other scripts are still loading in the background.
  await page.unrouteAll({ behavior: 'ignoreErrors' });
});

for (const hasPictures of [false, true]) {
  test(`requires a plate number for car take-away before it lists the stores ${hasPictures ? 'with' : 'without'} pictures`, async ({
    page,
    demo,
  }) => {
    if (hasPictures) demo.setGroup('vantelo');
    await page.goto('/');
    await startOrder(page, 'Car Take Away');
    const plateField = page.getByPlaceholder('Car plate number');
    await plateField.fill(' ABC ');
    await button(page, 'Continue').click();
    await expect(page.getByText('Please add a valid car plate number')).toBeVisible();
    await plateField.fill('ABC 123');
    await button(page, 'Continue').click();
    await page.getByRole('button', { name: 'Pangrati' }).click();
    await expect(await orderTypeInCatalog(page)).toContainText('Car Take Away');
    await expect(orderTypeSection(page)).toContainText('ABC 123');
    expect(await savedDeliveryMethod(page)).toMatchObject({ orderPickup: true, carTakeAwayPlateNumber: 'ABC 123' });
  });
}

test.describe('a customer', () => {
  test.use({ signedInAs: mobile, localStorage: { store_id: 'pondic-grill' } });

  test('sees their addresses even if they select delivery before their record has loaded', async ({ page, demo }) => {
    demo.customers.get(mobile)!.addresses = [{ address_id: 'home', formatted_address: '12 Elias Street' }];
    demo.nextRequest('get-customer-data', { delay: 3000 });
    await page.goto('/#/catalog');
    await button(page, 'Delivery method').click();
    await page.locator('app-order-now-popup').getByText('Delivery', { exact: true }).click();
    await expect(page.getByRole('button', { name: '12 Elias Street' })).toBeVisible();
  });
});

test('opens the menu of a delivery-only store after a tap on its picture', async ({ page, demo }) => {
  demo.setGroup('vantelo');
  await page.setViewportSize({ width: 390, height: 844 });
  await page.goto('/');
  await button(page, 'SHOW THE MENU').click();
  await page.locator('app-select-store-image-popup').getByRole('button', { name: 'Kypseli' }).click();
  await expect(page).toHaveURL(/catalog/);
});

test.describe('a customer with addresses', () => {
  const createAddress = (address_id: string, userLat: number, userLng: number) => ({
    address_id,
    formatted_address: `${address_id} Street`,
    userLat,
    userLng,
  });
  const pizza = { cart_id: '1', product_id: 'pizza-margherita', store_id: 'pondic-grill', quantity: 1 };
  test.use({ signedInAs: mobile, localStorage: { store_id: 'pondic-grill', cart: JSON.stringify([pizza]) } });

  test.beforeEach(async ({ page, demo }) => {
    const eleni = demo.customers.get(mobile);
    if (eleni) eleni.addresses = [createAddress('Café', 37.965, 23.75), createAddress('Middle', 37.9745, 23.736)];
    await page.goto('/');
    await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(1);
    await startOrder(page, 'Delivery');
  });

  const savedCart = (page: Page) => page.evaluate(() => localStorage['cart']);

  test('must confirm an address to which only a different store delivers, because the cart would be lost', async ({
    page,
  }) => {
    await page.getByRole('button', { name: 'Café Street' }).click();
    await expect(page.getByText('Change of current store is required')).toBeVisible();
    await button(page, 'Cancel').click();
    await expect(page.locator('app-order-now-settings-popup')).toBeHidden();
    expect(await savedCart(page)).toContain('margherita');
    expect(await savedDeliveryMethod(page)).toBeNull();

    await startOrder(page, 'Delivery');
    await page.getByRole('button', { name: 'Café Street' }).click();
    await button(page, 'Yes').click();
    await expect(await orderTypeInCatalog(page)).toContainText('Café Street');
    await expect.poll(() => savedCart(page)).toBe('[]');
  });

  test('can choose between the stores that deliver to the address, or cancel', async ({ page }) => {
    await page.getByRole('button', { name: 'Middle Street' }).click();
    await expect(storeButtons(page)).toHaveCount(2);
    await page.locator('app-select-store-popup').getByRole('button', { name: 'Close', exact: true }).click();
    await expect(page.locator('app-order-now-settings-popup')).toBeHidden();
    expect(await savedDeliveryMethod(page)).toBeNull();

    await startOrder(page, 'Delivery');
    await page.getByRole('button', { name: 'Middle Street' }).click();
    await storeButton(page, 'Grill').click();
    await expect(await orderTypeInCatalog(page)).toContainText('Grill & Pizza, Koukaki');
    await expect(orderTypeSection(page)).toContainText('Middle Street');
  });

  test('can choose a store that only delivers', async ({ page, demo }) => {
    const validStores = [{ store_id: 'pondic-grill' }, { store_id: 'pondic-market' }];
    demo.nextRequest(addressCheckOperation, { response: { success: true, validStores } });
    await page.getByRole('button', { name: 'Middle Street' }).click();
    await storeButton(page, 'Kypseli Market').click();
    await button(page, 'Yes').click();
    await expect(await orderTypeInCatalog(page)).toContainText('Kypseli Market');
  });

  test('keeps the selected address and the cart after refusing to change the store for a new address', async ({
    page,
    demo,
  }) => {
    await page.getByRole('button', { name: 'Middle Street' }).click();
    await storeButton(page, 'Grill').click();
    await (await orderTypeInCatalog(page)).getByRole('button', { name: 'Change', exact: true }).last().click();
    await page.getByRole('button', { name: 'Café Street' }).click();
    await button(page, 'Cancel').click();
    await expect(page.getByRole('alertdialog')).toHaveCount(0);
    await page.goto('/#/cart');
    await expect.poll(() => demo.requestsFor(addressCheckOperation)).toHaveLength(3);
    await expect(orderTypeSection(page)).toContainText('Middle Street');
    await expect(storeButtons(page)).toHaveCount(0);
    expect(await savedCart(page)).toContain('margherita');
  });

  test('deletes an address', async ({ page, demo }) => {
    await button(page, 'DELETE').click();
    await page.getByRole('button', { name: 'Middle Street' }).click();
    await button(page, 'Yes').click();
    await expect(page.getByRole('button', { name: 'Middle Street' })).toBeHidden();
    expect(demo.customers.get(mobile)?.addresses).toMatchObject([{ address_id: 'Café' }]);
  });

  test('keeps an address that the server refuses to delete', async ({ page, demo }) => {
    await page.getByRole('button', { name: 'Middle Street' }).click();
    await storeButton(page, 'Grill').click();
    await (await orderTypeInCatalog(page)).getByRole('button', { name: 'Change', exact: true }).last().click();
    await button(page, 'DELETE').click();
    await page.getByRole('button', { name: 'Middle Street' }).click();
    demo.nextRequest('updateCustomerData', { response: { success: false, comments: 'Not now' } });
    await button(page, 'Yes').click();
    await expect(page.getByText('Not now')).toBeVisible();
    await page.keyboard.press('Escape');
    await expect(orderTypeSection(page)).toContainText('Middle Street');
    expect(await savedDeliveryMethod(page)).toMatchObject({ selectedAddress: { address_id: 'Middle' } });
  });

  test.describe('while the server checks the selected address', () => {
    let release: () => void;
    let checkRequest: Request;

    test.beforeEach(async ({ page, demo }) => {
      release = demo.nextRequest(addressCheckOperation, { delay: Infinity });
      const checkRequestPromise = page.waitForRequest(`**/${addressCheckOperation}`);
      await page.getByRole('button', { name: 'Middle Street' }).click();
      checkRequest = await checkRequestPromise;
    });

    test('keeps take-away if the customer selects it before the response arrives', async ({ page }) => {
      await page.goto('/#/catalog');
      await orderTypeSection(page).getByRole('button', { name: 'delivery method' }).click();
      await page.locator('app-order-now-popup').getByText('Take away', { exact: true }).click();
      await storeButton(page, 'Grill').click();
      await expect(orderTypeSection(page)).toContainText('Take Away');
      release();
      await checkRequest.response();
      await page.getByRole('button', { name: 'More', exact: true }).first().click();
      await expect(orderTypeSection(page)).toContainText('Take Away');
      await expect(storeButtons(page)).toHaveCount(0);
      expect(await savedDeliveryMethod(page)).toMatchObject({ orderPickup: true, selectedAddress: null });
    });

    test('can open the list of take-away stores, which stays open when the response arrives', async ({ page }) => {
      await page.goto('/#/catalog');
      await orderTypeSection(page).getByRole('button', { name: 'delivery method' }).click();
      await page.locator('app-order-now-popup').getByText('Take away', { exact: true }).click();
      await expect(storeButton(page, 'Grill')).toBeVisible();
      release();
      await checkRequest.response();
      await page.clock.runFor(1000);
      await storeButton(page, 'Grill').click();
      await expect(orderTypeSection(page)).toContainText('Take Away');
    });

    test('can open the points page, and stays on it after selecting a store for the address', async ({ page }) => {
      await page.goto('/#/points');
      release();
      await storeButton(page, 'Grill').click();
      await expect.poll(() => savedDeliveryMethod(page)).toMatchObject({ selectedAddress: { address_id: 'Middle' } });
      await expect(page.locator('app-select-store-popup')).toBeHidden();
      await expect(page).toHaveURL(/points/);
    });
  });

  test('no longer sees the question about a store for their address after signing out in a second window', async ({
    page,
    context,
  }) => {
    await page.getByRole('button', { name: 'Café Street' }).click();
    const confirmation = page.getByText('Change of current store is required');
    await expect(confirmation).toBeVisible();
    const otherWindow = await context.newPage();
    await otherWindow.goto('/');
    await otherWindow.evaluate(() => localStorage.removeItem('qv_token'));
    await expect(confirmation).toBeHidden();
    await expect(page.getByRole('button', { name: 'LOGIN / REGISTER' })).toBeVisible();
    expect(await savedDeliveryMethod(page)).toBeNull();
    expect(await savedCart(page)).toContain('margherita');
  });
});

test.describe('a guest with an address', () => {
  const selectedAddress = { address_id: 'rose', formatted_address: 'Rose Street 1', userLat: 37.965, userLng: 23.75 };
  const deliveryToAddress = { orderPickup: false, dineIn: false, selectedAddress };
  test.use({ localStorage: { store_id: 'pondic-cafe', deliveryMethodAddress: JSON.stringify(deliveryToAddress) } });

  test('can start a new order while the server does not respond to the address check', async ({ page, demo }) => {
    demo.nextRequest(addressCheckOperation, { delay: Infinity, times: 9 });
    await page.goto('/');
    await expect.poll(() => demo.requestsFor(addressCheckOperation)).toHaveLength(1);
    await button(page, 'NEW ORDER').click();
    await expect(page.locator('app-order-now-popup')).toBeVisible();
  });
});

test.describe('a preorder', () => {
  const takeaway = { orderPickup: true, dineIn: false };
  const preorderTime = { date: '06-03-2026', hour: '13:30', selectedMethod: 'takeaway' };

  test.describe('at a store that accepts preorders only for tomorrow', () => {
    test.use({ localStorage: { store_id: 'pondic-cafe', deliveryMethodAddress: JSON.stringify(takeaway) } });

    test('needs no date, and keeps the selected hour after a reload', async ({ page }) => {
      await page.goto('/#/cart');
      await button(page, 'PRE ORDER').click();
      await expect(page.getByText('Wed 04-03')).toBeVisible();
      await expect(page.getByLabel('Select date')).toBeHidden();
      await expect(button(page, 'CONTINUE')).toBeDisabled();
      await page.locator('ion-select').filter({ hasText: 'Select hour' }).click();
      await page.getByRole('radio', { name: '13:30' }).click();
      await button(page, 'select').click();
      await button(page, 'CONTINUE').click();
      await expect(page.getByText('04-03-2026 13:30')).toBeVisible();
      await page.reload();
      await expect(page.getByText('04-03-2026 13:30')).toBeVisible();
    });
  });

  test.describe('at a store that accepts no preorders for take-away', () => {
    test.use({ localStorage: { store_id: 'pondic-grill', deliveryMethodAddress: JSON.stringify(takeaway) } });

    test('shows that no hours are available', async ({ page, demo }) => {
      const store_schedule_status = { preorder_status: false, schedule_comments: 'No preorders\\nuntil May' };
      const response = { success: true, preorder_delivery_days: [], store_schedule_status };
      demo.nextRequest('quenvo-get-preorder-days', { response });
      await page.goto('/#/cart');
      await button(page, 'PRE ORDER').click();
      await expect(page.getByText('No preorders\nuntil May')).toBeVisible();
      await button(page, 'OK').click();
      await expect(page.getByText('there are no available hours for preorder')).toBeVisible();
    });

    test('cannot be confirmed if the only day is closed', async ({ page, demo }) => {
      const closedDay = {
        day: '03-03-2026',
        time_slots: ['18:00'],
        day_schedule: { active: false, schedule_comment: 'Order before 10:00' },
        preorderAcceptPickupDefaultTime: '18:00',
      };
      const response = { success: true, preorderAcceptDisablePickupTime: true, preorder_pickup_days: [closedDay] };
      demo.nextRequest('quenvo-get-preorder-days', { response });
      await page.goto('/#/cart');
      await button(page, 'PRE ORDER').click();
      await expect(page.getByText('Order before 10:00')).toBeVisible();
      await expect(page.getByText('there are no available hours for preorder')).toBeVisible();
      await expect(button(page, 'CONTINUE')).toBeDisabled();
    });
  });

  test.describe('for tonight', () => {
    const tonight = { date: '03-03-2026', hour: '20:00', selectedMethod: 'takeaway' };
    const pizza = { cart_id: '1', product_id: 'pizza-margherita', quantity: 1, store_id: 'pondic-grill' };
    const savedData = {
      store_id: 'pondic-grill',
      selectedPaymentMethodID: '"cash"',
      deliveryMethodAddress: JSON.stringify({ ...takeaway, selectedPreorderDate: tonight }),
      cart: JSON.stringify([pizza]),
    };
    test.use({ localStorage: savedData, signedInAs: mobile });

    test('is sent with the selected time if the available times fail to load', async ({ page, demo }) => {
      await page.goto('/#/cart');
      await expect(button(page, 'CHECKOUT')).toBeEnabled();
      await expect.poll(() => demo.requestsFor('quenvo-get-preorder-days').length).toBeGreaterThan(0);
      demo.nextRequest('quenvo-get-preorder-days', { fail: 503, times: 9 });
      await button(page, 'CHECKOUT').click();
      await button(page, 'Send').click();
      await expect(page.getByText('Order sent successfully')).toBeVisible();
      expect(demo.state.orders).toMatchObject([{ preorder_time: '20:00' }]);
      expect(await savedDeliveryMethod(page), 'for the next order').toMatchObject({ selectedPreorderDate: null });
    });

    test('is removed with a notice at checkout if the store stops taking preorders', async ({ page, demo }) => {
      await page.goto('/#/cart');
      await expect(page.getByText('03-03-2026 20:00')).toBeVisible();
      const addedFields = { storeUpdatedAttributes: { preorderActive: false } };
      demo.nextRequest('calculateFinalPriceForCustomer', { addedFields, times: Infinity });
      await button(page, 'CHECKOUT').click();
      await expect(page.getByText('There is no pre-order option')).toBeVisible();
      await expect(page.getByText('03-03-2026 20:00')).toBeHidden();
      await expect(button(page, 'Send')).toBeHidden();
    });

    test('can no longer be changed in the open popup if the store stops taking preorders', async ({ page, demo }) => {
      const addedFields = { storeUpdatedAttributes: { preorderActive: false } };
      const release = demo.nextRequest('calculateFinalPriceForCustomer', { addedFields, delay: Infinity });
      await page.goto('/#/cart');
      await button(page, 'PRE ORDER').click();
      await expect(page.locator('ion-select').filter({ hasText: 'Select hour' })).toBeVisible();
      await expect.poll(() => demo.requestsFor('calculateFinalPriceForCustomer')).toHaveLength(1);
      release();
      await expect(page.getByText('There is no pre-order option')).toBeVisible();
      await button(page, 'OK').click();
      await expect(page.locator('app-preorder-popup')).toBeHidden();
    });

    test('requires another time if the selected one has passed before checkout', async ({ page, demo }) => {
      await page.goto('/#/cart');
      await expect(page.getByText('03-03-2026 20:00')).toBeVisible();
      demo.setTime('2026-03-03T20:30+02:00');
      await button(page, 'CHECKOUT').click();
      await expect(page.getByText('is no longer available')).toBeVisible();
      await expect(page.getByLabel('Select date')).toBeVisible();
      await expect(button(page, 'Send')).toBeHidden();
    });
  });

  test.describe('after a change of store', () => {
    const savedData = {
      store_id: 'pondic-grill',
      deliveryMethodAddress: JSON.stringify({ ...takeaway, selectedPreorderDate: preorderTime }),
    };
    test.use({ localStorage: savedData });

    test('requires another time if the new store does not offer the selected one', async ({ page }) => {
      await page.goto('/#/cart');
      await expect(page.getByText('06-03-2026 13:30')).toBeVisible();
      await button(page, 'Change').click();
      await storeButton(page, 'Café').click();
      await expect(page.getByText('is no longer available')).toBeVisible();
      await button(page, 'OK').click();
      await expect(page.getByLabel('Select hour')).toBeVisible();
      expect(await savedDeliveryMethod(page)).toMatchObject({ ...takeaway, selectedPreorderDate: null });
    });
  });
});

test.describe('the list of stores', () => {
  test.use({ permissions: ['geolocation'], geolocation: cafePosition });

  test.beforeEach(async ({ page }) => {
    await page.goto('/');
    await button(page, 'SHOW THE MENU').click();
    // Waits for the animation that covers the list while it is sorted by distance.
    await page.locator('app-select-store-popup app-animation').waitFor();
    await expect(storeButtons(page)).toHaveCount(4);
  });

  test('begins with the nearest store if the position of the customer is known', async ({ page }) => {
    await expect(storeButtons(page).first()).toContainText('Pangrati Café');
    await expect(storeButtons(page).first()).toContainText('km');
  });

  test('begins with another store after the customer has moved', async ({ page, context }) => {
    await page.keyboard.press('Escape');
    await context.setGeolocation(marketPosition);
    await button(page, 'SHOW THE MENU').click();
    await expect(storeButtons(page).first()).toContainText('Kypseli Market');
  });

  test.describe('while the café takes only take-away orders', () => {
    test.use({ time: '2026-03-03T06:45+02:00' });

    test('shows as closed only stores that take no orders at all', async ({ page }) => {
      await expect(storeButton(page, 'Cellar')).toContainText('Closed, opens 09:00');
      await expect(storeButton(page, 'Café')).not.toContainText('Closed');
    });
  });

  test('finds a store by its Greek name although the app is in English', async ({ page }) => {
    await page.getByPlaceholder('Search store').fill('καφε');
    await expect(storeButtons(page)).toHaveCount(1);
    await storeButtons(page).click();
    await expect.poll(() => page.evaluate(() => localStorage['store_id'])).toBe('pondic-cafe');
  });
});

test('selects take-away by keyboard in the cart, and stays on the cart page', async ({ page, demo }) => {
  demo.setGroup('talvero');
  await page.goto('/#/cart');
  await button(page, 'DELIVERY METHOD').press('Enter');
  await expect(button(page, 'Take away')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(button(page, 'Take away')).toBeHidden();
  await button(page, 'DELIVERY METHOD').press('Enter');
  await button(page, 'Take away').press('Enter');
  await expect(orderTypeSection(page).getByRole('button', { name: 'Take Away' })).toBeFocused();
  await expect(page).toHaveURL(/cart/);
});
