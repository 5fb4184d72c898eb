import type { Page } from '@playwright/test';
import { expect, secondTapHits, test } from './fixture';

const eleni = '6900000000';
const home = {
  address_id: 'home',
  formatted_address: '12 Elias Street',
  userLat: 37.964,
  userLng: 23.7245,
  doorbellname: 'Marinou',
  floor: '1',
};
const pizza = { cart_id: '1', product_id: 'pizza-margherita', quantity: 1, store_id: 'pondic-grill', name: 'Pizza' };
const savedData = {
  store_id: 'pondic-grill',
  selectedPaymentMethodID: '"cash"',
  deliveryMethodAddress: JSON.stringify({ orderPickup: false, dineIn: false, selectedAddress: home }),
  cart: JSON.stringify([pizza]),
};
test.use({ localStorage: savedData });
test.beforeEach(({ demo }) => {
  demo.customers.get(eleni)!.addresses = [home];
});

const checkoutButton = (page: Page) => page.getByRole('button', { name: 'CHECKOUT', exact: true });
const sendButton = (page: Page) => page.locator('app-send-order-popup ion-button');
const total = (page: Page) => page.locator('app-cart-prices .total dd');
const priceOperation = 'calculateFinalPriceForCustomer';

test('requires another tap on CHECKOUT after the first one has asked a guest to sign in', async ({ page, demo }) => {
  await page.goto('/#/cart');
  await checkoutButton(page).click();
  await page.getByRole('textbox', { name: 'Mobile' }).fill(eleni);
  await page.getByRole('button', { name: 'Add mobile' }).click();
  const code = page.getByRole('textbox', { name: '6-digit code' });
  await expect(code).toBeFocused();
  const releasePrice = demo.nextRequest(priceOperation, { delay: Infinity });
  await code.fill(demo.code(eleni));
  await code.press('Enter');
  await expect(page.getByLabel('First Name')).toHaveValue('Eleni');
  await expect.poll(() => demo.requestsFor(priceOperation).length).toBeGreaterThan(0);
  releasePrice();
  await expect(checkoutButton(page)).toBeFocused();
  await expect(sendButton(page)).toBeHidden();

  await page.keyboard.press('Enter');
  await expect(sendButton(page)).toBeVisible();
});

test.describe('as a customer', () => {
  test.use({ signedInAs: eleni });

  test('cancels the checkout if the customer leaves the cart while a field is being saved', async ({ page, demo }) => {
    await page.goto('/#/cart');
    await expect(total(page)).toHaveText('13.00€');
    const releaseResponse = demo.nextRequest('updateCustomerData', { delay: Infinity });
    await page.getByLabel('First Name').fill('Elena');
    await checkoutButton(page).click();
    await expect.poll(() => demo.requestsFor('updateCustomerData')).toHaveLength(1);
    await page.getByRole('button', { name: 'back' }).click();
    await expect(page).toHaveURL(/catalog/);
    releaseResponse();
    await expect.poll(() => demo.customers.get(eleni)?.firstName).toBe('Elena');

    const requestsBefore = demo.requestsFor(priceOperation).length;
    await page.goto('/#/cart');
    await expect.poll(() => demo.requestsFor(priceOperation).length).toBeGreaterThan(requestsBefore);
    await expect(checkoutButton(page)).toBeEnabled();
    await expect(sendButton(page)).toBeHidden();
  });

  test('ignores a second tap on CHECKOUT, because it would hit the Send button that appears there', async ({
    page,
    demo,
  }) => {
    // On a small phone, Send appears where CHECKOUT was, so that a second tap could hit Send.
    await page.setViewportSize({ width: 375, height: 553 });
    await page.goto('/#/cart');
    await expect(checkoutButton(page)).toBeEnabled();
    demo.nextRequest(priceOperation, { delay: 700 });
    const secondTapHitsPopup = secondTapHits(page, 'app-send-order-popup', 'Present');
    await checkoutButton(page).click();
    expect(await secondTapHitsPopup).toBe(false);
    await sendButton(page).click();
    await expect(page.getByText('Order sent successfully')).toBeVisible();
  });

  test('allows checkout while a price is loading, and shows the new total before sending', async ({ page, demo }) => {
    await page.goto('/#/cart');
    await expect(total(page)).toHaveText('13.00€');
    const more = page.getByRole('button', { name: 'More', exact: true });
    const changeCart = async () => {
      const requestsBefore = demo.requestsFor(priceOperation).length;
      demo.nextRequest(priceOperation, { delay: Infinity });
      await more.click();
      await expect.poll(() => demo.requestsFor(priceOperation).length).toBeGreaterThan(requestsBefore);
      await expect(page.getByText(/^Grand Total: /)).toBeHidden();
    };
    await changeCart();
    await checkoutButton(page).click({ timeout: 5000 });
    await expect(page.locator('app-order-summary')).toContainText('21.00€');
    await page.getByRole('button', { name: 'Close' }).click();
    await expect(sendButton(page)).toBeHidden();

    await changeCart();
    demo.nextRequest(priceOperation, { response: { success: false, comments: 'The oven is out.' } });
    await checkoutButton(page).click({ timeout: 5000 });
    await expect(page.getByText('The oven is out.')).toBeVisible();
    await page.getByRole('button', { name: 'OK' }).click();
    await expect(checkoutButton(page)).toBeEnabled();
    await expect(sendButton(page)).toBeHidden();
  });

  test('blocks sending until the new price has loaded if another window changes the cart', async ({ page, demo }) => {
    await page.goto('/#/cart');
    await expect(total(page)).toHaveText('13.00€');
    // A double click opens only one popup.
    await checkoutButton(page).dblclick();
    await expect(sendButton(page)).toHaveCount(1);
    await expect(sendButton(page)).toHaveText('Send');

    const releasePrice = demo.nextRequest(priceOperation, { delay: Infinity });
    await page.evaluate(
      cart => {
        localStorage['cart'] = cart;
        window.dispatchEvent(new StorageEvent('storage', { key: 'cart', newValue: cart }));
      },
      JSON.stringify([{ ...pizza, quantity: 2 }]),
    );
    await expect(sendButton(page)).toHaveAttribute('disabled');
    releasePrice();
    await expect(sendButton(page)).toHaveText('Send');
    await expect(page.locator('app-order-summary')).toContainText('21.00€');

    // If the server returns no price, the order summary closes.
    demo.nextRequest(priceOperation, { response: { success: false, comments: 'The oven is out.' } });
    await page.evaluate(
      cart => {
        localStorage['cart'] = cart;
        window.dispatchEvent(new StorageEvent('storage', { key: 'cart', newValue: cart }));
      },
      JSON.stringify([{ ...pizza, quantity: 3 }]),
    );
    await expect(page.getByText('The oven is out.')).toBeVisible();
    await expect(sendButton(page)).toBeHidden();
    expect(demo.requestsFor('createorder')).toEqual([]);
  });

  test.describe('at a table', () => {
    const deliveryMethod = { orderPickup: false, dineIn: true, selectedDineInTable: { table_id: 'cafe-1', name: '1' } };
    test.use({
      localStorage: {
        ...savedData,
        store_id: 'pondic-cafe',
        deliveryMethodAddress: JSON.stringify(deliveryMethod),
        cart: JSON.stringify([{ ...pizza, store_id: 'pondic-cafe', product_id: 'filter-coffee' }]),
      },
    });

    test('does not warn guests that they are too far from the store if they have already left the cart', async ({
      page,
    }) => {
      // Reports a position near the store. If `isSlow` is true, stores the callback instead, so that the test can
      // report another position later.
      await page.addInitScript(() => {
        const nearbyPosition = { coords: { latitude: 37.968, longitude: 23.7445 } } as GeolocationPosition;
        const pendingCallbacks: PositionCallback[] = [];
        Object.assign(window, { isSlow: false, pendingCallbacks, nearbyPosition });
        navigator.geolocation.getCurrentPosition = onPosition =>
          (window as unknown as { isSlow: boolean }).isSlow
            ? void pendingCallbacks.push(onPosition)
            : onPosition(nearbyPosition);
      });
      await page.goto('/#/cart');
      await expect(total(page)).toBeVisible();
      await expect(checkoutButton(page)).toBeEnabled();
      await page.evaluate(() => Object.assign(window, { isSlow: true }));
      await checkoutButton(page).click();
      const pendingCount = () =>
        page.evaluate(() => (window as unknown as { pendingCallbacks: unknown[] }).pendingCallbacks.length);
      await expect.poll(pendingCount).toBe(1);
      await page.getByRole('button', { name: 'back' }).click();
      await expect(page).toHaveURL(/catalog/);
      await page.evaluate(() => {
        const { pendingCallbacks, nearbyPosition } = window as unknown as {
          pendingCallbacks: PositionCallback[];
          nearbyPosition: GeolocationPosition;
        };
        const distantPosition = { ...nearbyPosition, coords: { ...nearbyPosition.coords, latitude: 37.99 } };
        pendingCallbacks.forEach(callback => callback(distantPosition));
      });
      await expect(page.locator('app-side-cart')).toBeVisible();
      await expect(page.locator('ion-modal')).toHaveCount(0);
    });
  });
});
