import type { Locator, Page } from '@playwright/test';
import { button, expect, signIn, test } from './fixture';

const eleni = '6900000000';
const home = { address_id: 'home', formatted_address: '12 Elias Street', userLat: 37.964, userLng: 23.7245 };
const completeAddress = { ...home, doorbellname: 'Marinou', floor: '1' };
const savedLine = (product_id: string, otherFields: object = {}) => ({
  cart_id: product_id,
  product_id,
  quantity: 1,
  store_id: 'pondic-grill',
  name: product_id,
  ...otherFields,
});
const deliveryMethod = (selectedAddress: object | null = completeAddress, otherFields: object = {}) =>
  JSON.stringify({ orderPickup: false, dineIn: false, selectedAddress, ...otherFields });

/** localStorage of most tests: delivery, cash, and a pizza in the cart. */
const savedData = {
  store_id: 'pondic-grill',
  selectedPaymentMethodID: '"cash"',
  // Servers may send the floor as a number.
  deliveryMethodAddress: deliveryMethod({ ...completeAddress, floor: 1 }),
  cart: JSON.stringify([savedLine('pizza-margherita')]),
};
test.use({ localStorage: savedData });

const checkout = (page: Page) => button(page, 'CHECKOUT').click();
const cartLine = (page: Page, name: string) => page.locator('app-cart-list-product-item', { hasText: name });
const total = (page: Page) => page.locator('app-cart-prices .total dd');
/** Summary that opens when the order is ready to be sent. */
const sendOrderPopup = (page: Page) => page.locator('app-send-order-popup');
const savedValue = (page: Page, key: string) => page.evaluate(key => localStorage[key], key);

/**
 * Opens and closes the summary, so that its code is loaded. Otherwise, a test could end before a summary that opens by
 * mistake appears.
 */
async function loadSummary(page: Page) {
  await checkout(page);
  await sendOrderPopup(page).getByRole('button', { name: 'Close' }).click();
}

test('shows a spinner instead of an empty cart until the stores have loaded', async ({ page, demo }) => {
  const releaseResponse = demo.nextRequest('stores.json', { delay: Infinity });
  await page.goto('/#/cart');
  await expect(page.locator('app-cart').getByRole('progressbar')).toBeVisible();
  await expect(page.getByText('Your cart is empty!')).toBeHidden();
  await expect(button(page, 'CHECKOUT')).toBeHidden();
  releaseResponse();
  await expect(cartLine(page, 'Pizza Margherita')).toBeVisible();
  await expect(page.locator('app-cart').getByRole('progressbar')).toBeHidden();
});

test.describe('as a guest', () => {
  test('asks guests to sign in at checkout, and then shows the name fields', async ({ page, demo }) => {
    await page.goto('/#/cart');
    await checkout(page);
    await expect(page.getByText('You must be logged in to complete the order')).toBeVisible();
    await expect(page.locator('ion-modal')).toBeVisible();
    await page.evaluate(token => localStorage.setItem('qv_token', token), demo.signIn(eleni));
    await page.reload();
    await expect(page.getByLabel('First Name')).toHaveValue('Eleni');
  });

  test('moves the focus to a heading after sign-in, so that Tab leads to the name field', async ({ page, demo }) => {
    await page.goto('/#/cart');
    await button(page, 'LOGIN / REGISTER').click();
    await signIn(page, demo, eleni);
    await expect(page.getByRole('heading', { name: eleni })).toBeFocused();
    await page.keyboard.press('Tab');
    await expect(page.getByLabel('First Name')).toBeFocused();
    await expect(page.getByLabel('First Name')).toHaveValue('Eleni');
  });

  test('keeps the focus in the comments field when the guest signs in from another window', async ({
    page,
    context,
    demo,
  }) => {
    await page.goto('/#/cart');
    const login = button(page, 'LOGIN / REGISTER');
    await login.click();
    await expect(page.getByRole('textbox', { name: 'Mobile' })).toBeFocused();
    await page.keyboard.press('Escape');
    await expect(login).toBeFocused();
    const comments = page.getByPlaceholder('Write Here', { exact: true });
    await comments.pressSequentially('No on');

    const secondWindow = await context.newPage();
    await secondWindow.goto('/');
    await secondWindow.evaluate(token => localStorage.setItem('qv_token', token), demo.signIn(eleni));
    await expect(page.getByLabel('First Name')).toHaveValue('Eleni');
    await page.keyboard.type('ions');
    await expect(comments).toHaveValue('No onions');
  });

  test('reports an empty cart before asking a guest to sign in', async ({ page }) => {
    await page.goto('/#/cart');
    await button(page, 'CLEAR ALL').click();
    await button(page, 'Yes').click();
    await expect(page.getByText('Your cart is empty!')).toBeVisible();
    await expect(button(page, 'SHOW THE MENU')).toBeInViewport();
    await checkout(page);
    await expect(page.getByText('Your cart is currently empty!')).toBeVisible();
    await page.reload();
    await expect(page.locator('app-cart .card').first()).toContainText('Your cart is empty!');
  });
});

test('keeps the focus in the comments field while the window is resized', async ({ page }) => {
  await page.setViewportSize({ width: 1180, height: 820 });
  await page.goto('/#/cart');
  const comments = page.getByPlaceholder('Write Here', { exact: true });
  await comments.pressSequentially('No on');
  for (const [width, letters, expectedText] of [
    [820, 'ions', 'No onions'],
    [1180, '!', 'No onions!'],
  ] as const) {
    await page.setViewportSize({ width, height: 820 });
    await expect(page.locator('.column').first()).toHaveCSS('display', width > 1050 ? 'flex' : 'contents');
    await expect(comments).toBeFocused();
    await expect(comments).toBeInViewport();
    await page.keyboard.type(letters);
    await expect(comments).toHaveValue(expectedText);
  }
});

test('moves the focus from the login button to the payment methods above it on Shift+Tab', async ({ page }) => {
  await page.setViewportSize({ width: 820, height: 600 });
  await page.goto('/#/cart');
  await expect(total(page)).toHaveText('13.00€');
  await button(page, 'LOGIN / REGISTER').focus();
  await page.keyboard.press('Shift+Tab');
  await expect(page.locator('app-payment-methods :focus')).toBeVisible();
});

test('keeps a focused field in view when the window is resized', async ({ page }) => {
  await page.setViewportSize({ width: 820, height: 600 });
  await page.goto('/#/cart');
  await expect(total(page)).toHaveText('13.00€');
  const couponField = page.getByRole('textbox', { name: 'Add coupon code' });
  await couponField.focus();
  for (const [width, height] of [
    [390, 844],
    [844, 390],
  ]) {
    await page.setViewportSize({ width, height });
    await expect(couponField).toBeInViewport({ ratio: 1 });
    await expect(couponField).toBeFocused();
  }
});

test('reloads the information about allergens after a failed request', async ({ page, demo }) => {
  const endFault = demo.nextRequest('quenvo-get-static-pages', { fail: 500, times: 20 });
  await page.goto('/#/cart');
  await button(page, 'Allergens').click();
  const popup = page.locator('app-store-page');
  await expect(popup.getByText('connection issue')).toBeVisible();
  endFault();
  await popup.getByRole('button', { name: 'Refresh' }).click();
  await expect(popup.getByText('gluten')).toBeVisible();
});

test('updates the total in the cart beside the catalog when the quantity changes', async ({ page }) => {
  await page.goto('/#/catalog');
  const sideCart = page.locator('app-side-cart');
  const continueButton = sideCart.locator('footer ion-button');
  await expect(sideCart.locator('app-cart-list-product-item')).toBeVisible();
  await expect(continueButton).toHaveText(/1\s*CONTINUE\s*13\.00€/);
  await sideCart.getByRole('button', { name: 'Less', exact: true }).click();
  await button(page, 'No').click();
  await sideCart.getByRole('button', { name: 'More', exact: true }).click();
  await expect(continueButton).toHaveText(/2\s*CONTINUE\s*21\.00€/);
  await continueButton.click();
  await expect(total(page)).toHaveText('21.00€');
});

test('opens the cart page from the catalog while a price is loading', async ({ page, demo }) => {
  const priceOperation = 'calculateFinalPrice';
  await page.goto('/#/catalog');
  const sideCart = page.locator('app-side-cart');
  await expect(sideCart.locator('footer ion-button')).toHaveText(/1\s*CONTINUE\s*13\.00€/);
  const requestsBefore = demo.requestsFor(priceOperation).length;
  demo.nextRequest(priceOperation, { delay: Infinity });
  await sideCart.getByRole('button', { name: 'More', exact: true }).click();
  await expect.poll(() => demo.requestsFor(priceOperation).length).toBeGreaterThan(requestsBefore);
  await sideCart.locator('footer ion-button').click({ timeout: 5000 });
  await expect(page).toHaveURL(/cart$/);
});

test.describe('as a customer', () => {
  test.use({ signedInAs: eleni });
  test.beforeEach(({ demo }) => {
    demo.customers.get(eleni)!.addresses = [completeAddress];
  });

  test('does not shift the layout while the session is being restored', async ({ page, demo }) => {
    await page.setViewportSize({ width: 820, height: 1180 });
    const releaseToken = demo.nextRequest('renew_token', { delay: Infinity });
    const releaseCustomer = demo.nextRequest('get-customer-data', { delay: Infinity });
    await page.goto('/#/cart');
    const deliveryInfo = page.locator('app-delivery-info');
    await expect(deliveryInfo.getByLabel('Floor')).toHaveValue('1');
    await expect(deliveryInfo).toHaveAttribute('inert');
    const paymentMethodsTop = async () => Math.round((await page.getByText('Payment Methods').boundingBox())!.y);
    const topBefore = await paymentMethodsTop();
    releaseToken();
    releaseCustomer();
    await expect(page.getByLabel('First Name')).toHaveValue('Eleni');
    await expect(deliveryInfo).not.toHaveAttribute('inert');
    expect(await paymentMethodsTop()).toBe(topBefore);
  });

  test('changes and deletes products in the cart', async ({ page, demo }) => {
    await page.goto('/#/cart');
    const pizza = cartLine(page, 'Pizza Margherita');
    await expect(total(page)).toHaveText('13.00€');

    // A late price response must not undo taps made meanwhile.
    const releaseResponse = demo.nextRequest('calculateFinalPriceForCustomer', { delay: Infinity });
    const more = pizza.getByRole('button', { name: 'More', exact: true });
    await more.click();
    await expect.poll(() => demo.requestsFor('calculateFinalPriceForCustomer').length).toBeGreaterThan(1);
    await more.click();
    await more.click();
    releaseResponse();
    await expect(total(page)).toHaveText('42.00€');
    await page.reload();
    await expect(total(page)).toHaveText('42.00€');

    await pizza.getByRole('button', { name: /Pizza Margherita/ }).click();
    const details = page.locator('ion-modal', { has: page.getByRole('dialog', { name: 'Pizza Margherita' }) });
    await details.getByRole('radio', { name: 'Family, 50 cm' }).check();
    await details.locator('ion-button', { hasText: 'UPDATE' }).click();
    await expect(pizza).toContainText('66.00€');
    await pizza.getByRole('button', { name: 'More Details' }).click();
    await expect(pizza).toContainText('Family');

    await pizza.getByRole('button', { name: 'Delete Product' }).click();
    await page.getByRole('alertdialog').getByRole('button', { name: 'Delete Product' }).click();
    await expect(pizza).toBeHidden();
    expect(JSON.parse((await savedValue(page, 'cart')) ?? '[]')).toEqual([]);
  });

  test('keeps the focused field above the CHECKOUT bar', async ({ page }) => {
    await page.setViewportSize({ width: 390, height: 844 });
    await page.goto('/#/cart');
    await expect(total(page)).toHaveText('13.00€');
    const checkoutButton = button(page, 'CHECKOUT');
    const comments = page.getByLabel('address comments');
    await page.getByLabel('Alternative Phone').focus();
    await page.keyboard.press('Tab');
    await expect(comments).toBeFocused();
    const bottom = async (field: Locator) => field.boundingBox().then(box => box!.y + box!.height);
    expect(await bottom(comments)).toBeLessThan((await checkoutButton.boundingBox())!.y);
    // The CHECKOUT bar is always visible, so the page must not scroll when its button is focused.
    const bottomBefore = await bottom(comments);
    await checkoutButton.focus();
    expect(await bottom(comments)).toBe(bottomBefore);
  });

  test('announces the new total to screen readers', async ({ page }) => {
    await page.setViewportSize({ width: 390, height: 844 });
    await page.goto('/#/cart');
    await expect(total(page)).toHaveText('13.00€');
    await cartLine(page, 'Pizza').getByRole('button', { name: 'More', exact: true }).click();
    await expect(page.getByRole('status').filter({ hasText: '21.00€' })).toHaveText('Grand Total: 21.00€');
    await expect(button(page, 'DIRECT DELIVERY')).toHaveAttribute('aria-pressed', 'true');
  });

  test('moves the focus from the last name to the address fields on Tab', async ({ page }) => {
    await page.setViewportSize({ width: 820, height: 1180 });
    await page.goto('/#/cart');
    await expect(total(page)).toHaveText('13.00€');
    await page.getByLabel('Last Name').focus();
    await page.keyboard.press('Tab');
    await expect(page.getByLabel('Doorbell name')).toBeFocused();
  });

  test('keeps the focus in a field when a tablet is rotated', async ({ page }) => {
    await page.setViewportSize({ width: 820, height: 1180 });
    await page.goto('/#/cart');
    await expect(total(page)).toHaveText('13.00€');
    const company = page.getByLabel('Company', { exact: true });
    await company.focus();
    for (const [letters, width, expectedText] of [
      ['Alky', 1180, 'Alky'],
      ['onis', 820, 'Alkyonis'],
    ] as const) {
      await page.keyboard.type(letters);
      await page.setViewportSize({ width, height: 820 });
      await expect(page.locator('app-delivery-info + .method')).toBeAttached({ attached: width === 820 });
      await expect(company).toBeFocused();
      await expect(company).toHaveValue(expectedText);
    }
  });

  test('shares one cart between two windows', async ({ page, context }) => {
    await page.goto('/#/cart');
    const otherWindow = await context.newPage();
    await otherWindow.goto('/#/cart');
    await cartLine(page, 'Pizza').getByRole('button', { name: 'More', exact: true }).click();
    await expect(total(otherWindow)).toHaveText('21.00€');
    await cartLine(otherWindow, 'Pizza').getByRole('button', { name: 'More', exact: true }).click();
    await expect(total(page)).toHaveText('31.50€');
    // If another window deletes a product, the popup of that product closes, because UPDATE would add it again.
    await cartLine(page, 'Pizza').getByRole('heading').getByRole('button').click();
    const details = page.locator('app-product-details');
    await expect(details.getByRole('button', { name: /^UPDATE/ })).toBeVisible();
    await button(otherWindow, 'CLEAR ALL').click();
    await button(otherWindow, 'Yes').click();
    await expect(details).toHaveCount(0);
    await expect(page.getByText('Your cart is empty!')).toBeInViewport();
  });

  test.describe('with a small order', () => {
    test.use({ localStorage: { ...savedData, cart: JSON.stringify([savedLine('water')]) } });

    test('shows the missing amount below the minimum order, and prevents checkout', async ({ page, demo }) => {
      await page.goto('/#/cart');
      const missingAmountText = 'You need 9.50€ in order to reach the minimum order';
      const notice = page.locator('app-minimum-order');
      await expect(notice).toContainText(missingAmountText);
      await checkout(page);
      await expect(page.locator('ion-toast')).toContainText(missingAmountText);

      const releasePrice = demo.nextRequest('calculateFinalPriceForCustomer', { delay: Infinity });
      await cartLine(page, 'water').getByRole('button', { name: 'More', exact: true }).click();
      await expect(notice).toHaveClass('former');
      await expect(notice).toContainText(missingAmountText);
      releasePrice();
      await expect(notice).toContainText('You need 9.00€');
      await expect(notice).not.toHaveClass('former');

      // A coupon can waive the minimum order.
      demo.nextRequest('calculateFinalPriceForCustomer', { addedFields: { ignoreMinOrder: true } });
      await cartLine(page, 'water').getByRole('button', { name: 'More', exact: true }).click();
      await expect(notice).toBeEmpty();
    });

    test.describe('on a slow phone network', () => {
      test.use({ slow: true, viewport: { width: 390, height: 844 } });

      test('keeps the plus button of a product in place while the customer taps it repeatedly', async ({ page }) => {
        await page.goto('/#/cart');
        await expect(page.locator('app-minimum-order')).toContainText('You need 9.50€');
        // Scrolls almost to the end. At the very end, the browser itself would keep the button in place.
        const cart = page.getByRole('region', { name: 'Cart', exact: true });
        await cart.evaluate(content => content.scrollTo(0, content.scrollHeight - content.clientHeight - 40));
        const more = (await cartLine(page, 'water').getByRole('button', { name: 'More', exact: true }).boundingBox())!;
        for (let presses = 0; presses < 4; presses++) {
          await page.mouse.click(more.x + more.width / 2, more.y + more.height / 2);
          // Waits two frames, so that the browser has rendered all changes of the layout.
          await page.evaluate(() => new Promise(drawn => requestAnimationFrame(() => requestAnimationFrame(drawn))));
        }
        await expect(cartLine(page, 'water').getByRole('heading')).toContainText('5 x');
        await expect(page.locator('app-minimum-order')).toContainText('You need 7.50€');
      });
    });
  });

  test.describe('with a take-away order', () => {
    test.use({
      localStorage: { ...savedData, cart: '', deliveryMethodAddress: deliveryMethod(null, { orderPickup: true }) },
    });

    test('empties the cart after a tap on CLEAR ALL, and after an order is sent', async ({ page }) => {
      const confirmButtons = { 'CLEAR ALL': 'Yes', CHECKOUT: 'Send' };
      for (const [buttonName, confirmButton] of Object.entries(confirmButtons)) {
        await page.goto('/#/catalog');
        await button(page, 'Pizza Margherita').first().click();
        await page.getByRole('button', { name: 'ADD 10.50€' }).click();
        await page.getByRole('button', { name: 'CONTINUE' }).click();
        await expect(total(page)).toHaveText('10.50€');
        await button(page, buttonName).click();
        await button(page, confirmButton).click();
        await expect(cartLine(page, 'Pizza')).toBeHidden();
        // Repeats the check, because the app may still be opening the orders page after it has sent the order.
        await expect(async () => {
          await page.goto('/#/cart');
          await page.reload();
          await expect(page.getByText('Your cart is empty!')).toBeVisible({ timeout: 5000 });
        }).toPass();
      }
    });
  });

  test.describe('without a doorbell name', () => {
    test.use({ localStorage: { ...savedData, deliveryMethodAddress: deliveryMethod(home) } });
    test.beforeEach(({ demo }) => {
      demo.customers.get(eleni)!.addresses = [home];
    });

    test('requires the doorbell name at checkout, and then saves all fields', async ({ page, demo }) => {
      await page.goto('/#/cart');
      const doorbellName = page.getByLabel('Doorbell name');
      await expect(doorbellName, 'no error before the first checkout').not.toHaveAttribute('aria-invalid', 'true');
      await checkout(page);
      await expect(page.getByText('Please fill the doorbell name!')).toBeVisible();
      await expect(doorbellName).toBeFocused();
      await expect(doorbellName).toHaveAttribute('aria-invalid', 'true');

      await doorbellName.fill('Marinou');
      await page.getByLabel('Floor').fill('3');
      await page.getByLabel('address comments').fill('The blue door');
      await page.getByLabel('Last Name').fill('Marinou-Papa');
      await page.getByPlaceholder('Write Here', { exact: true }).fill('No onions');
      await checkout(page);
      await expect(sendOrderPopup(page)).toBeVisible();
      expect(demo.customers.get(eleni)).toMatchObject({
        lastName: 'Marinou-Papa',
        addresses: [{ doorbellname: 'Marinou', floor: '3', comments: 'The blue door' }],
      });
      expect(JSON.parse(await savedValue(page, 'deliveryMethodAddress')).selectedAddress).toMatchObject({ floor: '3' });

      await page.reload();
      await expect(page.getByLabel('Floor')).toHaveValue('3');
      const comments = page.getByPlaceholder('Write Here', { exact: true });
      await expect(comments).toHaveValue('No onions');
      await comments.fill('');
      await page.reload();
      await expect(page.getByLabel('Floor')).toHaveValue('3');
      await expect(comments).toHaveValue('');
    });
  });

  test('keeps a changed name that could not be saved, and saves it at the next checkout', async ({ page, demo }) => {
    await page.goto('/#/cart');
    await loadSummary(page);
    const name = page.getByLabel('First Name');
    demo.nextRequest('updateCustomerData', { fail: 500, times: 3 });
    await name.fill('Elena');
    await checkout(page);
    await expect(page.getByText('There was an error on saving your changes!')).toBeVisible();
    await expect(button(page, 'CHECKOUT')).toBeEnabled();
    await expect(page.locator('ion-modal')).toHaveCount(0);
    // After reconnecting, the app loads the customer record again. The typed name must stay in the field.
    demo.dropChannels();
    await page.setViewportSize({ width: 500, height: 800 });
    await expect(name).toHaveValue('Elena');
    await checkout(page);
    await expect(sendOrderPopup(page)).toBeVisible();
    expect(demo.customers.get(eleni)?.firstName).toBe('Elena');
  });

  test('opens no order summary if only a different store delivers to the address, and the customer keeps the cart', async ({
    page,
    demo,
  }) => {
    await page.goto('/#/cart');
    await loadSummary(page);
    const response = { success: true, validStores: [{ store_id: 'pondic-market' }] };
    demo.nextRequest('quenvo-check-formatted-address', { response });
    await checkout(page);
    await button(page, 'Cancel').click();
    await expect(button(page, 'CHECKOUT')).toBeEnabled();
    await expect(page.locator('ion-modal')).toHaveCount(0);
  });

  test.describe('with a take-away order', () => {
    const takeAway = deliveryMethod(null, { orderPickup: true });
    test.use({
      localStorage: { ...savedData, selectedPaymentMethodID: '"mobilePOS"', deliveryMethodAddress: takeAway },
    });

    test('selects cash if the saved payment method is not available for take-away', async ({ page }) => {
      await page.goto('/#/cart');
      const cardReader = page.getByRole('radio', { name: 'POS checkout counter' });
      await expect(cardReader).toBeDisabled();
      await expect(page.getByText('Only for Delivery')).toBeVisible();
      await expect(cardReader).not.toBeChecked();
      await expect.poll(() => savedValue(page, 'selectedPaymentMethodID')).toBe('"cash"');
      await expect(page.getByRole('radio', { name: 'Cash', exact: true })).toBeChecked();
      await page.getByRole('radio', { name: 'Paypal' }).check();
      expect(await savedValue(page, 'selectedPaymentMethodID')).toBe('"paypal"');
    });
  });

  test('shows a notice while an earlier order is pending', async ({ page, demo }) => {
    const order = demo.addOrder(eleni, { status: 'pending' });
    await page.goto('/#/cart');
    await expect(page.getByText('You already have a pending order!')).toBeVisible();
    demo.changeOrder(order, { status: 'complete' });
    await expect(page.getByText('You already have a pending order!')).toBeHidden();
  });

  test('warns about a pending order at checkout, even if the list of orders loads late', async ({ page, demo }) => {
    demo.addOrder(eleni, { status: 'pending' });
    demo.nextRequest('renew_token', { delay: Infinity });
    const releaseOrders = demo.nextRequest('getUserOrders', { delay: Infinity, times: Infinity });
    await page.goto('/#/cart');
    await expect(total(page)).toBeVisible();
    const priceResponse = page.waitForResponse(/calculateFinalPrice/);
    await checkout(page);
    await priceResponse;
    await page.clock.runFor(1000);
    releaseOrders();
    await expect(page.getByRole('alertdialog')).toContainText('You already have a pending order!');
    await expect(sendOrderPopup(page)).toBeHidden();
  });
});

test.describe('at a table', () => {
  const table = { table_id: 'cafe-1', name: '1' };
  test.use({
    signedInAs: eleni,
    permissions: ['geolocation'],
    geolocation: { latitude: 37.968, longitude: 23.7445 },
    localStorage: {
      ...savedData,
      store_id: 'pondic-cafe',
      deliveryMethodAddress: deliveryMethod(null, { dineIn: true, selectedDineInTable: table }),
      cart: JSON.stringify([savedLine('filter-coffee', { store_id: 'pondic-cafe' })]),
    },
  });

  test('allows checkout only while the guest is at the store', async ({ page, context }) => {
    await page.goto('/#/cart');
    await expect(total(page)).toBeVisible();
    await context.setGeolocation({ latitude: 37.9695, longitude: 23.7445 });
    await checkout(page);
    await expect(page.getByText('you are outside of the store')).toBeVisible();
    await button(page, 'RE-LOCATE').click();
    await expect(sendOrderPopup(page)).toBeVisible();
  });
});
