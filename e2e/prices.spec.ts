import type { APIRequestContext, Page } from '@playwright/test';
import { type SentOrder, priceOrder } from '../demo/pricing';
import type { FinalPriceResponse } from '../src/core/records/cart';
import { expect, test } from './fixture';

/** Returns a cart line with wrong prices, which the server must replace. */
const cartLine = (product_id: string, fields: object = {}) => ({
  cart_id: product_id,
  product_id,
  quantity: 1,
  store_id: 'pondic-grill',
  name: product_id,
  price: 0.01,
  productTotal: '0.01',
  ...fields,
});
const savedAddress = { address_id: 'home', formatted_address: '12 Elias Street', userLat: 37.964, userLng: 23.7245 };
const noExtras = { cartCustomOptions: [], coupons: [], preorder_day: '', preorder_time: '' };
const priceOperation = 'calculateFinalPrice';

test.describe('with a saved cart', () => {
  const deliveryMethod = { orderPickup: false, dineIn: false, selectedAddress: savedAddress };
  test.use({
    localStorage: {
      store_id: 'pondic-grill',
      deliveryMethodAddress: JSON.stringify(deliveryMethod),
      cart: JSON.stringify([cartLine('pizza-margherita')]),
    },
  });

  const priceOf = (page: Page, label: string) =>
    page.locator('app-cart-prices dl > div', { hasText: label }).locator('dd');
  const increaseQuantity = (page: Page) => page.getByRole('button', { name: 'More', exact: true }).click();

  test('shows the server’s prices instead of the saved ones, also when a larger order makes the delivery free', async ({
    page,
    demo,
  }) => {
    await page.goto('/#/cart');
    await expect(priceOf(page, 'Subtotal')).toHaveText('10.50€');
    await expect(priceOf(page, 'Delivery Cost')).toHaveText('2.50€');
    await expect(priceOf(page, 'Grand Total')).toHaveText('13.00€');

    await increaseQuantity(page);
    await expect(priceOf(page, 'Grand Total')).toHaveText('21.00€');
    await expect(priceOf(page, 'Delivery Cost')).toHaveText('FREE');
    await expect(priceOf(page, 'Subtotal')).toBeHidden();
    expect(demo.requestsFor(priceOperation).length).toBeLessThan(4);
  });

  test('keeps products that are added while the price is loading', async ({ page, demo }) => {
    const release = demo.nextRequest(priceOperation, { delay: Infinity });
    await page.goto('/#/cart');
    await expect.poll(() => demo.requestsFor(priceOperation)).toHaveLength(1);
    await increaseQuantity(page);
    await increaseQuantity(page);
    await expect(priceOf(page, 'Grand Total')).toHaveText('31.50€');
    release();
    await page.reload();
    await expect(page.locator('app-cart-list-product-item')).toContainText('31.50€');
    await expect(priceOf(page, 'Grand Total')).toHaveText('31.50€');
  });

  test('keeps the cart when the price request fails, and retries on the next change', async ({ page, demo }) => {
    const endFailure = demo.nextRequest(priceOperation, { fail: 500, times: Infinity });
    await page.goto('/#/cart');
    await expect(page.getByRole('alertdialog')).toContainText('connection issue');
    endFailure();
    await page.getByRole('button', { name: 'OK' }).click();
    await increaseQuantity(page);
    const total = priceOf(page, 'Grand Total');
    await expect(total).toHaveText('21.00€');
    await expect(total).toHaveCSS('opacity', '1');

    // The total is faded while it still shows the price of the previous cart.
    demo.nextRequest(priceOperation, { fail: 500, times: Infinity });
    await increaseQuantity(page);
    await page.getByRole('button', { name: 'OK' }).click();
    await expect(total).toHaveCSS('opacity', '0.4');
  });
});

test.describe('the demo server', () => {
  const requestPrice = async (
    request: APIRequestContext,
    body: object,
    token?: string,
  ): Promise<FinalPriceResponse> => {
    const order = { selectedLanguage: 'en', pickup: true, dinein: false, ...noExtras };
    const response = await request.post(`/api/qvv5/${token ? 'calculateFinalPriceForCustomer' : priceOperation}`, {
      data: { store_id: 'pondic-grill', ...order, ...body },
      headers: token ? { Authorization: token } : {},
    });
    return response.json();
  };
  const selectedOption = (option: string, choice_id: string) => ({
    option_id: option,
    choices: [{ choice_id, is_preselected: true, quantity: 1, price: -5 }],
  });
  const deliveryOrder = {
    pickup: false,
    selectedAddress: savedAddress,
    deliveryCost: '0',
    freeDeliveryCostOverAmount: true,
  };
  const tip = { timestamp: '1700000001001', choices: [{ timestamp: '1700000001002', qty: 4, price: 0 }] };

  test('calculates prices from the menu and ignores those in the request', async ({ request }) => {
    const cases: [string, object, Partial<FinalPriceResponse>][] = [
      ['a wrong price', { cart: [cartLine('pizza-margherita')] }, { grand_total: '10.50' }],
      ['a negative quantity', { cart: [cartLine('pizza-margherita', { quantity: -3 })] }, { grand_total: '10.50' }],
      ['a gift', { cart: [cartLine('pizza-margherita', { gift: true })] }, { grand_total: '10.50' }],
      [
        'a choice with a negative price',
        { cart: [cartLine('pizza-margherita', { options: [selectedOption('pizza-margherita-size', 'family')] })] },
        { grand_total: '16.50' },
      ],
      [
        'a choice that no longer exists',
        { cart: [cartLine('pizza-margherita', { options: [selectedOption('pizza-margherita-size', 'giant')] })] },
        {
          grand_total: '10.50',
          cart: [{ cart_id: 'pizza-margherita', product_id: 'pizza-margherita', needsEdit: true }],
        },
      ],
      [
        'promotional products, which earn no points',
        { cart: [cartLine('pizza-margherita'), cartLine('euro-skewer', { quantity: 5 })] },
        { grand_total: '15.50', points: 5 },
      ],
      ['an unknown product', { cart: [cartLine('caviar')] }, { grand_total: '0.00', cart: [] }],
      [
        'an invalid coupon',
        {
          cart: [cartLine('pizza-margherita')],
          coupons: [{ timestamp: 1, couponCheckbox: true, discountType: 'percent', discount: 100 }],
        },
        { grand_total: '10.50', coupons: [] },
      ],
      [
        'a free delivery',
        { ...deliveryOrder, cart: [cartLine('pizza-margherita')] },
        { grand_total: '13.00', freeDeliveryCostOverAmount: false },
      ],
      [
        'a tip without a price',
        { ...deliveryOrder, cart: [cartLine('pizza-margherita')], cartCustomOptions: [tip] },
        { grand_total: '15.00', deliveryTipsTotal: '2.00', grand_total_without_delivery_tips: '13.00' },
      ],
    ];
    for (const [name, order, expected] of cases)
      expect(await requestPrice(request, order), name).toMatchObject(expected);

    const response = await request.post('/api/qvv5/calculateFinalPriceForCustomer', { data: {} });
    expect(response.status()).toBe(401);
    expect(await requestPrice(request, { store_id: 'elsewhere', cart: [] })).toMatchObject({ success: false });
  });

  test('calculates prices by time, order type, table and customer, and checks stock', async ({ request, demo }) => {
    const priceAtCafe = (product_id: string, order: object = {}) =>
      requestPrice(request, { store_id: 'pondic-cafe', cart: [cartLine(product_id)], ...order });
    demo.setTime('2026-05-12T15:00+03:00');
    expect(await priceAtCafe('filter-coffee')).toMatchObject({ grand_total: '1.50' });
    demo.setTime('2026-05-12T18:00+03:00');
    expect(await priceAtCafe('filter-coffee')).toMatchObject({ grand_total: '2.40' });
    expect(await priceAtCafe('greek-coffee')).toMatchObject({ grand_total: '1.60' });
    expect(await priceAtCafe('greek-coffee', { pickup: false, dinein: true })).toMatchObject({ grand_total: '1.90' });

    const wrapOrder = { cart: [cartLine('wrap-pork-gyros')], pickup: false, dinein: true };
    expect(await requestPrice(request, { ...wrapOrder, dinein_table_id: 'grill-1' })).toMatchObject({
      grand_total: '4.50',
    });
    expect(await requestPrice(request, { ...wrapOrder, dinein_table_id: 'grill-roof' })).toMatchObject({
      grand_total: '4.90',
    });

    const oilOrder = { store_id: 'pondic-cellar', cart: [cartLine('olive-oil')] };
    expect(await requestPrice(request, oilOrder)).toMatchObject({
      subtotal: '10.00',
      vat_total: '1.30',
      grand_total: '11.30',
    });
    expect(await requestPrice(request, oilOrder, demo.signIn('6900000000'))).toMatchObject({ subtotal: '9.00' });

    const cart = [cartLine('pasta-shrimp', { quantity: 6 }), cartLine('euro-skewer', { quantity: 5 })];
    const [shrimps, skewers] = (await requestPrice(request, { cart })).cart ?? [];
    expect(shrimps).toMatchObject({ availableTotal: false, notValidMaxQuantity: true, maxQuantityInCart: 5 });
    expect(skewers).toMatchObject({ availableTotal: true, productTotal: '5.00' });
  });

  test('returns the reason when an order cannot be accepted', async ({ demo }) => {
    const now = Date.parse('2026-05-12T04:00+03:00');
    const context = { state: demo.state, now, sendEvent: () => undefined, log: () => undefined };
    const pizza = { cart: [cartLine('pizza-margherita')] };
    const unreachableAddress = { address_id: '', userLat: 37.99, userLng: 23.73 };
    const cases: [string, Partial<SentOrder>, Record<string, unknown> | undefined][] = [
      ['a valid order', pizza, undefined],
      ['an empty cart', { cart: [] }, { comment_id: 'cart.please-add-products-to-cart' }],
      [
        'a product that is not available',
        { cart: [cartLine('whole-lamb')] },
        { comment_id: expect.stringContaining('needs-to-be-edited') },
      ],
      [
        'an address outside the delivery areas',
        { ...pizza, pickup: false, address: unreachableAddress },
        { comment_id: expect.stringContaining('select-an-address') },
      ],
      [
        'an order below the minimum',
        { cart: [cartLine('water')], pickup: false, address: savedAddress },
        { comments: 'You need 9.50€ in order to reach the minimum order' },
      ],
      [
        'a closed store',
        { store_id: 'pondic-cafe', cart: [cartLine('greek-coffee')] },
        { comment_id: 'prompt_for_preorder' },
      ],
      [
        'a time that is not offered',
        { ...pizza, preorder_day: '12-05-2026', preorder_time: '03:30' },
        { comment_id: 'prompt_for_preorder' },
      ],
    ];
    for (const [name, order, expectedError] of cases) {
      const defaults = { store_id: 'pondic-grill', selectedLanguage: 'en', pickup: true, dinein: false, ...noExtras };
      const result = priceOrder({ ...defaults, cart: [], address: null, ...order }, context);
      if (expectedError) expect(result?.error, name).toMatchObject(expectedError);
      else expect(result?.error, name).toBeUndefined();
    }
  });
});

test.describe('with the cart beside the catalog', () => {
  const deliveryMethod = { orderPickup: false, dineIn: false, selectedAddress: savedAddress };
  test.use({
    viewport: { width: 1440, height: 900 },
    localStorage: { store_id: 'pondic-grill', deliveryMethodAddress: JSON.stringify(deliveryMethod) },
  });

  test('shows no total when the price of the first product fails to load', async ({ page, demo }) => {
    await page.goto('/#/catalog');
    await expect(page.getByText('in order to reach the minimum order')).toBeVisible();
    const endFailure = demo.nextRequest(priceOperation, { fail: 500, times: Infinity });
    await page.getByRole('button', { name: 'Pizza Margherita' }).first().click();
    await page.getByRole('button', { name: 'ADD 10.50€' }).click();
    await page.getByRole('button', { name: 'OK', exact: true }).click();
    await expect(page.locator('app-side-cart > footer')).toHaveText('1 CONTINUE');
    endFailure();
  });
});
