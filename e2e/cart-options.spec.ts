import type { Page } from '@playwright/test';
import { straws } from '../demo/data/cart-options';
import { button, expectHistoryEntries, expect, test } from './fixture';

const eleni = '6900000000';
const home = {
  address_id: 'home',
  formatted_address: '12 Elias Street',
  userLat: 37.964,
  userLng: 23.7245,
  doorbellname: 'Marinou',
  floor: '1',
};
const cartLine = (product_id: string, store_id: string, quantity = 1) => ({
  cart_id: product_id,
  product_id,
  quantity,
  store_id,
});
const takeaway = JSON.stringify({ orderPickup: true, dineIn: false });

const total = (page: Page) => page.locator('app-cart-prices .total dd');
const cartOptions = (page: Page) => page.locator('app-cart-custom-options');
const savedOptions = (page: Page) => page.evaluate(() => JSON.parse(localStorage['cartCustomOptions'] ?? 'null'));

test.use({ signedInAs: eleni });
test.beforeEach(({ demo }) => {
  demo.customers.get(eleni)!.addresses = [home];
});

test.describe('with a pizza in the cart', () => {
  test.use({
    localStorage: {
      store_id: 'pondic-grill',
      selectedPaymentMethodID: '"paypal"',
      deliveryMethodAddress: JSON.stringify({ orderPickup: false, dineIn: false, selectedAddress: home }),
      cart: JSON.stringify([cartLine('pizza-margherita', 'pondic-grill')]),
    },
  });

  test('offers a tip only while an online payment method is selected', async ({ page }) => {
    await page.goto('/#/cart');
    await expect(total(page)).toHaveText('13.00€');
    await button(page, '2€ +').click();
    await expect(total(page)).toHaveText('15.00€');
    await page.reload();
    await expect(button(page, '2€ x')).toBeVisible();
    await expect(total(page)).toHaveText('15.00€');

    await page.getByRole('radio', { name: 'Cash on delivery' }).check();
    await expect(cartOptions(page)).not.toContainText('Tip');
    await expect(total(page)).toHaveText('13.00€');
  });

  test('disables cash while a discount for online payment is ticked', async ({ page, demo }) => {
    await page.goto('/#/cart');
    const cash = page.getByRole('radio', { name: 'Cash on delivery' });
    await cash.check();
    const promotion = page.getByRole('checkbox', { name: '12% off when you pay online' });
    await promotion.check();
    await expect(total(page)).toHaveText('11.74€');
    await expect(cash).toBeDisabled();
    await expect(cash).not.toBeChecked();
    await page.getByRole('checkbox', { name: '2% off for friends' }).check();
    await expect(total(page)).toHaveText('11.53€');
    await promotion.uncheck();
    await expect(cash).toBeEnabled();
    await cash.check();
    await expect(total(page)).toHaveText('12.79€');

    await button(page, 'CHECKOUT').click();
    await button(page, 'Send').click();
    await expect(page.getByText('Order sent successfully')).toBeVisible();
    expect(demo.state.orders).toMatchObject([{ grand_total: '12.79' }]);
    // The next order starts without discounts.
    expect(await page.evaluate(() => localStorage['checkboxPromotions'])).toBeUndefined();
    await page.evaluate(
      cart => (localStorage['cart'] = cart),
      JSON.stringify([cartLine('pizza-margherita', 'pondic-grill')]),
    );
    await page.reload();
    await page.goto('/#/cart');
    await expect(page.getByRole('checkbox', { name: '2% off for friends' })).not.toBeChecked();
  });

  test('rejects a choice that requires a larger order', async ({ page }) => {
    await page.goto('/#/cart');
    await page.getByRole('radio', { name: 'Cash on delivery' }).check();
    const candle = page.getByRole('checkbox', { name: 'Birthday candle - 0.60€' });
    await candle.check();
    await button(page, 'CHECKOUT').click();
    await expect(page.getByText('*In the bag: Your choice has minimum order 20.00€')).toBeVisible();
    await expect(candle).toBeFocused();
    await expect(cartOptions(page)).toContainText('Minimum order 20.00€');
  });

  test('applies the new extras of a store while the app is open', async ({ page, demo }) => {
    await page.goto('/#/cart');
    await page.getByRole('radio', { name: 'Cash on delivery' }).check();
    await page.getByRole('checkbox', { name: 'Birthday candle - 0.60€' }).check();
    await expect(total(page)).toHaveText('13.60€');
    const addedFields = { storeUpdatedAttributes: { cartCustomOptions: [straws] } };
    demo.nextRequest('calculateFinalPriceForCustomer', { addedFields, times: Infinity });
    await button(page, 'CHECKOUT').click();
    await expect(page.getByText('*A straw?: You have to select')).toBeVisible();
    await expect(total(page)).toHaveText('13.00€');
    await page.getByRole('radio', { name: 'Paper' }).check();
    await button(page, 'CHECKOUT').click();
    await button(page, 'Send').click();
    await expect(page.getByText('Order sent successfully')).toBeVisible();
    expect(demo.requestsFor('createorder')[0].body).toMatchObject({ cartCustomOptions: [{ title: straws.title }] });
  });

  test('keeps the extras selected in another window when other settings of the store change', async ({
    page,
    context,
    demo,
  }) => {
    const otherWindow = await context.newPage();
    for (const window of [page, otherWindow]) {
      await window.goto('/#/cart');
      await expect(total(window)).toHaveText('13.00€');
    }
    await page.getByRole('checkbox', { name: 'Cutlery' }).check();
    const addedFields = { storeUpdatedAttributes: { paymentGateways: { cash: { active: true } } } };
    demo.nextRequest('calculateFinalPriceForCustomer', { addedFields, times: Infinity });
    await otherWindow.getByRole('radio', { name: 'Cash on delivery' }).check();
    await expect(otherWindow.getByRole('radio', { name: 'Paypal' })).toBeHidden();
    await page.reload();
    await expect(page.getByRole('checkbox', { name: 'Cutlery' })).toBeChecked();
  });

  test('sends the whole text of an option, even if the customer taps CHECKOUT immediately after typing it', async ({
    page,
    demo,
  }) => {
    await page.goto('/#/cart');
    await expect(total(page)).toHaveText('13.00€');
    await page.getByRole('radio', { name: 'Cash on delivery' }).check();
    await page.getByLabel('What shall we write?').pressSequentially('Happy birthday');
    await button(page, 'CHECKOUT').click();
    await button(page, 'Send').click();
    await expect(page.getByText('Order sent successfully')).toBeVisible();
    expect(demo.state.orders).toMatchObject([
      { grand_total: '13.00', cartCustomOptions: [{ choices: [{ text: 'Happy birthday' }] }] },
    ]);
    // The next order starts without these options.
    expect(await savedOptions(page)).toEqual([]);
  });
});

test.describe('with a required option in the cart', () => {
  test.use({
    time: '2026-03-03T17:58+02:00',
    localStorage: {
      store_id: 'pondic-cafe',
      selectedPaymentMethodID: '"cash"',
      deliveryMethodAddress: takeaway,
      cart: JSON.stringify([cartLine('orange-juice', 'pondic-cafe')]),
    },
  });

  test('deselects a choice when it is no longer available, and then requires another one', async ({ page }) => {
    await page.goto('/#/cart');
    await expect(total(page)).toHaveText('3.00€');
    await expect(cartOptions(page)).toContainText('A straw? You have to select');
    const pasta = page.getByRole('radio', { name: 'Pasta, until 18:00 - 0.10€' });
    await pasta.check();
    await expect(total(page)).toHaveText('3.10€');

    // Uses `fastForward`, because with `runFor` the request for the new price would time out.
    await page.clock.fastForward('03:00');
    await expect(pasta).toBeDisabled();
    await expect(pasta).not.toBeChecked();
    await expect(total(page)).toHaveText('3.00€');
    await button(page, 'CHECKOUT').click();
    await expect(page.getByText('*A straw?: You have to select')).toBeVisible();
    await expect(page.getByRole('radio', { name: 'Paper' })).toBeFocused();
    // The space bar selects the focused choice, and deselects it when pressed again.
    await page.keyboard.press('Space');
    await expect(page.getByRole('radio', { name: 'Paper' })).toBeChecked();
    await page.keyboard.press('Space');
    await expect(cartOptions(page)).toContainText('You have to select');
  });

  test.describe('on the smallest phone', () => {
    test.use({ viewport: { width: 375, height: 553 } });

    test('shows the message about the missing choice above the CHECKOUT button', async ({ page }) => {
      await page.goto('/#/cart');
      await expect(total(page)).toHaveText('3.00€');
      await button(page, 'CHECKOUT').click();
      await expect(page.getByText('*A straw?: You have to select')).toBeVisible();
      const toast = await page.locator('ion-toast .toast-wrapper').boundingBox();
      const checkout = await button(page, 'CHECKOUT').boundingBox();
      expect(toast!.y + toast!.height).toBeLessThan(checkout!.y);
    });
  });
});

test.describe(() => {
  const [pizza, wraps, cola] = [
    cartLine('pizza-margherita', 'brimola-cafe'),
    cartLine('wrap-pork-gyros', 'brimola-cafe', 3),
    cartLine('cola', 'brimola-cafe'),
  ];
  test.use({
    localStorage: {
      store_id: 'brimola-cafe',
      deliveryMethodAddress: takeaway,
      cart: JSON.stringify([pizza, wraps, cola]),
    },
  });

  test('calculates the number of plastic bags and the environmental fee from the products in the cart', async ({
    page,
    demo,
  }) => {
    demo.setGroup('brimola');
    await page.goto('/#/cart');
    await expect(total(page)).toHaveText('25.16€');
    await expect(cartOptions(page)).toContainText('It was estimated that you need 2 plastic bags');
    await expect(cartOptions(page)).toContainText('Environmental fee was calculated from 3 products');
    await page
      .locator('app-cart-list-product-item', { hasText: 'Pizza' })
      .getByRole('button', { name: 'Delete' })
      .click();
    await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click();
    await expect(cartOptions(page)).toContainText('1 plastic bag');
    await expect(total(page)).toHaveText('14.59€');
  });

  test.describe('at a store that recommends products', () => {
    test.use({
      localStorage: { store_id: 'brimola-cafe', deliveryMethodAddress: takeaway, cart: JSON.stringify([wraps]) },
    });

    test('does not open the popup with recommendations if the cart is empty', async ({ page, demo }) => {
      demo.setGroup('brimola');
      await page.addInitScript(() => localStorage.removeItem('cart'));
      await page.goto('/#/cart');
      await expect.poll(() => demo.requestsFor('calculateFinalPriceForCustomer')).not.toEqual([]);
      await page.clock.runFor(3000);
      await expect(page.getByText('Your cart is empty!')).toBeVisible();
      await expect(page.locator('app-recommended-products-popup')).toBeHidden();
    });

    test('opens the popup with recommendations only once until the page is reloaded', async ({ page, demo }) => {
      demo.setGroup('brimola');
      await page.goto('/#/cart');
      const popup = page.locator('app-recommended-products-popup');
      await expect(popup).toContainText('Cola 330 ml');
      await expectHistoryEntries(page, 3);
      await page.goBack();
      await expect(popup).toBeHidden();
      const requestsBefore = demo.requestsFor('calculateFinalPriceForCustomer').length;
      await button(page, 'More').click();
      await expect
        .poll(() => demo.requestsFor('calculateFinalPriceForCustomer').length)
        .toBeGreaterThan(requestsBefore);
      await expect(total(page)).toHaveText('17.03€');
      await expect(popup).toBeHidden();

      await page.reload();
      await popup.getByRole('button', { name: 'Cola 330 ml' }).click();
      await page.getByRole('button', { name: /ADD/ }).click();
      await popup.getByRole('button', { name: 'CONTINUE', exact: true }).click();
      await expect(total(page)).toHaveText('18.83€');
    });
  });
});

test.describe('at a store that adds a plastic bag for every 25€', () => {
  const addressNearMarket = { ...home, userLat: 37.999, userLng: 23.739 };
  test.use({
    localStorage: {
      store_id: 'pondic-market',
      selectedPaymentMethodID: '"cash"',
      deliveryMethodAddress: JSON.stringify({ orderPickup: false, dineIn: false, selectedAddress: addressNearMarket }),
      cart: JSON.stringify([cartLine('grapes-crate', 'pondic-market', 4)]),
    },
  });

  test('sends the order with the number of bags and the total that the cart shows', async ({ page, demo }) => {
    demo.customers.get(eleni)!.addresses = [addressNearMarket];
    await page.goto('/#/cart');
    await expect(cartOptions(page)).toContainText('2 plastic bags');
    await button(page, 'Less').click();
    await expect(cartOptions(page)).toContainText('1 plastic bag 0.07€');
    const totalBeforeCheckout = await total(page).textContent();
    await button(page, 'CHECKOUT').click();
    await button(page, 'Send').click();
    await expect(page.getByText('Order sent successfully')).toBeVisible();
    expect(demo.requestsFor('createorder')[0].body).toMatchObject({ cartCustomOptions: [{ choices: [{ qty: 1 }] }] });
    expect(`${demo.state.orders[0].grand_total}€`).toBe(totalBeforeCheckout);
  });
});
