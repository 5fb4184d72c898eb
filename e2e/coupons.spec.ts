import type { Page } from '@playwright/test';
import { groups } from '../demo/data/groups';
import type { Demo } from '../demo/demo';
import type { Coupon } from '../src/core/records/loyalty';
import { button, expect, runUntil, signIn, test } from './fixture';

const eleni = '6900000000';
const savedLine = (product_id: string, otherFields: object = {}) => ({
  cart_id: product_id,
  product_id,
  quantity: 1,
  store_id: 'pondic-grill',
  name: product_id,
  ...otherFields,
});
/** localStorage for a take-away order of two pizzas, paid in cash. */
const savedData = {
  store_id: 'pondic-grill',
  selectedPaymentMethodID: '"cash"',
  deliveryMethodAddress: JSON.stringify({ orderPickup: true, dineIn: false }),
  cart: JSON.stringify([savedLine('pizza-margherita', { quantity: 2 })]),
};

/** Replaces the customer's coupons. Numbers them by `timestamp`, which is the id of a coupon. */
const setCoupons = (demo: Demo, ...coupons: Partial<Coupon>[]) =>
  demo.state.coupons.set(
    eleni,
    coupons.map((coupon, i) => ({ timestamp: i + 1, status: 'active', ...coupon })),
  );
const threeEurosOff: Partial<Coupon> = { description: '3€ off', discountType: 'fixed', discount: 3 };

const couponCheckbox = (page: Page, name: string) => page.locator('app-coupon-row').getByRole('checkbox', { name });
async function tickCoupon(page: Page, name: string) {
  await couponCheckbox(page, name).click();
  await expect(couponCheckbox(page, name)).toBeChecked();
}
const priceOperation = 'calculateFinalPriceForCustomer';
const total = (page: Page) => page.locator('app-cart-prices .total dd');
const cartLine = (page: Page, name: string) => page.locator('app-cart-list-product-item', { hasText: name });

test.describe('with coupons', () => {
  test.use({ localStorage: savedData, signedInAs: eleni });

  test('applies only one coupon per order', async ({ page, demo }) => {
    setCoupons(
      demo,
      { ...threeEurosOff, appliesToOrderGreaterThan: 15 },
      { description: '10%', discountType: 'percent', discount: 10 },
    );
    await page.goto('/#/cart');
    await expect(total(page)).toHaveText('21.00€');
    await tickCoupon(page, '3€ off');
    await expect(total(page)).toHaveText('18.00€');
    // An order can use only one coupon: ticking one unticks the other.
    await tickCoupon(page, '10%');
    await expect(total(page)).toHaveText('18.90€');
    await expect(couponCheckbox(page, '3€ off')).not.toBeChecked();
    await tickCoupon(page, '3€ off');
    await expect(total(page)).toHaveText('18.00€');
  });

  test('rejects a ticked coupon at checkout if the order has become too small for it', async ({ page, demo }) => {
    setCoupons(demo, { ...threeEurosOff, appliesToOrderGreaterThan: 15 });
    await page.goto('/#/cart');
    await expect(total(page)).toHaveText('21.00€');
    await tickCoupon(page, '3€ off');
    await expect(total(page)).toHaveText('18.00€');

    // Clicks CHECKOUT before the app has requested the new price.
    const checkoutButton = await button(page, 'CHECKOUT').elementHandle();
    await cartLine(page, 'Margherita')
      .getByRole('button', { name: 'Less', exact: true })
      .evaluate(
        (less: HTMLElement, checkout) => [less, checkout as HTMLElement].forEach(button => button.click()),
        checkoutButton,
      );
    await expect(page.getByText('The coupon requires a minimum order!')).toBeVisible();
    await expect(total(page)).toHaveText('10.50€');
    await expect(page.locator('app-send-order-popup')).toBeHidden();
    await couponCheckbox(page, '3€ off').click();
    await expect(couponCheckbox(page, '3€ off')).not.toBeChecked();
  });

  test('accepts a coupon as soon as the cart reaches the required amount, even before the new price has loaded', async ({
    page,
    demo,
  }) => {
    setCoupons(demo, { ...threeEurosOff, appliesToOrderGreaterThan: 15 });
    await page.goto('/#/cart');
    await cartLine(page, 'Margherita').getByRole('button', { name: 'Less', exact: true }).click();
    await expect(total(page)).toHaveText('10.50€');
    const requestsBefore = demo.requestsFor(priceOperation).length;
    const releasePrice = demo.nextRequest(priceOperation, { delay: Infinity });
    await cartLine(page, 'Margherita').getByRole('button', { name: 'More', exact: true }).click();
    await expect.poll(() => demo.requestsFor(priceOperation).length).toBeGreaterThan(requestsBefore);
    await tickCoupon(page, '3€ off');
    releasePrice();
    await expect(total(page)).toHaveText('18.00€');
    await expect(couponCheckbox(page, '3€ off')).toBeChecked();
  });

  test('shows immediately why a coupon cannot be used', async ({ page, demo }) => {
    const tomorrow = demo.now() + 24 * 60 * 60_000;
    const cases: [Partial<Coupon>, string][] = [
      [{ delivery_only: true }, 'Valid only for Delivery orders!'],
      [{ online_payment_only: true }, 'Selected coupon is only valid for online payment.'],
      [{ preorder_only: true }, 'Coupon is only valid for pre-order.'],
      [{ only_mobile_apps: true }, 'You must download the mobile App'],
      [{ activeFrom: tomorrow }, 'Your coupon is valid from 04/03/2026. You can select preorder to use it!'],
      [{ activeTo: demo.now() - 1 }, 'The coupon is not valid now!'],
    ];
    setCoupons(demo, ...cases.map(([rules], i) => ({ ...threeEurosOff, description: `Coupon ${i}`, ...rules })), {
      description: 'At the till',
      use_type: 'instore',
    });
    await page.goto('/#/cart');
    await expect(couponCheckbox(page, 'Coupon 0')).toBeEnabled();
    await expect(couponCheckbox(page, 'At the till')).toHaveCount(0);
    for (const [i, [, reason]] of cases.entries()) {
      await couponCheckbox(page, `Coupon ${i}`).click();
      const message = page.locator('ion-toast, ion-alert').filter({ hasText: reason });
      await expect(message).toBeVisible();
      await message.getByRole('button').first().click();
      await expect(message).toHaveCount(0);
    }
    // CHECKOUT opens the order summary without offering a coupon, since none can be used.
    await button(page, 'CHECKOUT').click();
    await expect(page.locator('app-send-order-popup')).toBeVisible();
    expect(demo.requestsFor('calculateFinalPriceForCustomer').length).toBeLessThan(4);
  });

  test('unticks a coupon that is no longer valid for the order type, and shows the reason', async ({ page, demo }) => {
    setCoupons(demo, { ...threeEurosOff, takeaway_only: true });
    await page.goto('/#/cart');
    await tickCoupon(page, '3€ off');
    await expect(total(page)).toHaveText('18.00€');
    demo.state.coupons.get(eleni)![0].takeaway_only = false;
    demo.state.coupons.get(eleni)![0].delivery_only = true;
    await cartLine(page, 'Margherita').getByRole('button', { name: 'More', exact: true }).click();
    await expect(page.getByText('The coupon is valid only for Delivery orders!')).toBeVisible();
    await expect(total(page)).toHaveText('31.50€');
  });

  test('requires the options of a coupon’s product, and unticks the coupon if the customer closes the product', async ({
    page,
    demo,
  }) => {
    setCoupons(demo, { description: 'Pasta on us', product_id: 'pasta-your-way' });
    // Delays the options, so that the customer closes the product before they have loaded.
    const releaseResponse = demo.nextRequest('pasta-your-way.json', { delay: Infinity });
    await page.goto('/#/cart');
    await tickCoupon(page, 'Pasta on us');
    await button(page, 'CHECKOUT').click();
    const details = page.locator('ion-modal.product-details');
    await expect(details).toBeVisible();
    await expect(page.locator('app-send-order-popup, ion-toast')).toHaveCount(0);
    await details.getByRole('button', { name: 'Close' }).click();
    await expect(details).toHaveCount(0);
    await expect(cartLine(page, 'Pasta')).toHaveCount(0);
    await expect(couponCheckbox(page, 'Pasta on us')).not.toBeChecked();
    releaseResponse();

    await tickCoupon(page, 'Pasta on us');
    await expect(details).toBeVisible();
    await page.reload();
    await expect(couponCheckbox(page, 'Pasta on us')).toBeChecked();
    await expect(cartLine(page, 'Pasta')).toContainText('YOU MUST MAKE A CHOICE');
    await expect(total(page)).toHaveText('21.00€');
    await expect(details).toHaveCount(0);
    await button(page, 'CHECKOUT').click();
    await expect(page.locator('ion-toast')).toContainText(/Pasta.*: YOU MUST MAKE A CHOICE/);
    await expect(cartLine(page, 'Pasta').getByRole('button').first()).toBeFocused();
    await expect(page.locator('app-send-order-popup')).toHaveCount(0);
  });

  test('requires the options of a coupon’s product, even if CHECKOUT is tapped before they have loaded', async ({
    page,
    demo,
  }) => {
    setCoupons(demo, { description: 'Pizza on us', product_id: 'pizza-margherita' });
    let releaseScript = () => {};
    const scriptReleased = new Promise<void>(resolve => (releaseScript = resolve));
    await page.route('**/details-*.js', route => scriptReleased.then(() => route.continue()));
    await page.goto('/#/cart');
    await expect(total(page)).toHaveText('21.00€');
    await tickCoupon(page, 'Pizza on us');
    await expect(cartLine(page, 'Margherita')).toHaveCount(2);
    const requestsBefore = demo.requestsFor('calculateFinalPriceForCustomer').length;
    await button(page, 'CHECKOUT').click();
    await expect.poll(() => demo.requestsFor('calculateFinalPriceForCustomer').length).toBeGreaterThan(requestsBefore);
    await expect(button(page, 'CHECKOUT')).toBeEnabled();
    releaseScript();
    await expect(page.locator('ion-modal.product-details')).toBeVisible();
    await expect(page.locator('app-send-order-popup, ion-toast')).toHaveCount(0);
  });

  test('opens a coupon’s product only once if the coupon also gives a discount', async ({ page, demo }) => {
    const discount: Partial<Coupon> = { discountType: 'percent', discount: 10 };
    setCoupons(demo, { description: 'Pasta on us', product_id: 'pasta-your-way', ...discount });
    await page.goto('/#/cart');
    await tickCoupon(page, 'Pasta on us');
    const details = page.locator('ion-modal.product-details');
    await details.getByRole('button', { name: 'Close' }).click();
    await expect(details).toHaveCount(0);
    await button(page, 'CHECKOUT').click();
    await expect(page.locator('ion-toast')).toContainText('YOU MUST MAKE A CHOICE');
    await expect(details).toHaveCount(0);
  });

  test('does not copy a coupon’s product to a second window, where the coupon is not ticked', async ({
    page,
    context,
    demo,
  }) => {
    setCoupons(demo, { description: 'Pasta on us', product_id: 'pasta-your-way' });
    const secondWindow = await context.newPage();
    await secondWindow.goto('/#/cart');
    await expect(couponCheckbox(secondWindow, 'Pasta on us')).toBeEnabled();
    await page.goto('/#/cart');
    await tickCoupon(page, 'Pasta on us');
    await expect(page.locator('ion-modal.product-details')).toBeVisible();
    const requestsBefore = demo.requestsFor('calculateFinalPriceForCustomer').length;
    for (const window of [page, secondWindow, page, secondWindow]) await window.clock.runFor(1000);
    expect(demo.requestsFor('calculateFinalPriceForCustomer')).toHaveLength(requestsBefore);
    await expect(cartLine(secondWindow, 'Pasta')).toHaveCount(0);
  });

  test('marks a coupon as used once the order is sent', async ({ page, demo }) => {
    setCoupons(demo, threeEurosOff);
    await page.goto('/#/cart');
    await expect(total(page)).toHaveText('21.00€');
    await button(page, 'CHECKOUT').click();
    await expect(page.getByText('There is an active coupon in your account')).toBeVisible();
    await button(page, 'Yes').click();
    await expect(total(page)).toHaveText('18.00€');
    await page.reload();
    await expect(total(page), 'the coupon stays ticked').toHaveText('18.00€');
    await button(page, 'CHECKOUT').click();
    await button(page, 'Send').click();
    await expect.poll(() => demo.state.orders).toMatchObject([{ grand_total: '18.00' }]);
    expect(demo.state.coupons.get(eleni)).toMatchObject([{ status: 'used' }]);
  });

  test('shows a single alert if the coupon no longer exists when the order is sent', async ({ page, demo }) => {
    setCoupons(demo, threeEurosOff);
    await page.goto('/#/cart');
    await tickCoupon(page, '3€ off');
    await expect(total(page)).toHaveText('18.00€');
    await button(page, 'CHECKOUT').click();
    await expect(page.locator('app-order-summary')).toContainText('18.00€');
    setCoupons(demo);
    await button(page, 'Send').click();
    await expect(page.getByText('This coupon does not exist!')).toBeVisible();
    await expect(page.locator('app-order-summary')).toContainText('21.00€');
    await page.clock.runFor(2000);
    expect(await page.getByText('This coupon does not exist!').count()).toBe(1);
    await button(page, 'OK').click();
    await button(page, 'Send').click();
    await expect.poll(() => demo.state.orders).toMatchObject([{ grand_total: '21.00' }]);
  });
});

test.describe('with a coupon code', () => {
  test.use({ localStorage: savedData });

  test.describe(() => {
    test.use({ signedInAs: eleni });

    test('applies a coupon as soon as a customer enters its code', async ({ page, demo }) => {
      setCoupons(demo, threeEurosOff);
      await page.goto('/#/cart');
      await expect(couponCheckbox(page, '3€ off')).toBeEnabled();
      const codeField = page.getByRole('textbox', { name: 'Add coupon code' });
      await codeField.fill('welcome');
      const releaseResponse = demo.nextRequest('qv-check-coupon-code', { delay: Infinity });
      for (let i = 0; i < 2; i++) await codeField.press('Enter');
      releaseResponse();
      await expect(page.getByText('Your coupon is ready!')).toBeVisible();
      await button(page, 'OK').click();
      await expect(couponCheckbox(page, '20% off your next order')).toBeChecked();
      await expect(total(page)).toHaveText('16.80€');
    });

    test('keeps a ticked promotion after a code and at CHECKOUT, and says when a ticked coupon ends it', async ({
      page,
    }) => {
      await page.goto('/#/cart');
      await page.getByRole('checkbox', { name: '12% off when you pay online' }).check();
      await expect(total(page)).toHaveText('18.48€');
      const codeField = page.getByRole('textbox', { name: 'Add coupon code' });
      await codeField.fill('summer');
      await codeField.press('Enter');
      await button(page, 'OK').click();
      await expect(couponCheckbox(page, '3€ off')).not.toBeChecked();
      await expect(total(page)).toHaveText('18.48€');
      await button(page, 'CHECKOUT').click();
      await expect(page.locator('app-order-summary')).toContainText('18.48€');
      await button(page, 'Close').click();
      await couponCheckbox(page, '3€ off').click();
      await expect(page.locator('ion-toast')).toContainText('PROMOTION CANNOT BE COMBINED');
      await expect(total(page)).toHaveText('18.00€');

      // The promotion stays unticked after a reload, and doesn't replace the payment method that it would not allow.
      await page.getByRole('radio', { name: 'Cash' }).check();
      await page.reload();
      await expect(total(page)).toHaveText('18.00€');
      await expect(page.getByRole('radio', { name: 'Cash' })).toBeChecked();
    });
  });

  test('applies a coupon after a guest has entered its code and signed in', async ({ page, demo }) => {
    // The device's clock is fast.
    await page.clock.setSystemTime(demo.now() + 59 * 60_000);
    await page.goto('/#/cart');
    const codeField = page.getByRole('textbox', { name: 'Add coupon code' });
    await codeField.fill('nonsense');
    await codeField.press('Enter');
    await expect(page.getByText('This code is not known.')).toBeVisible();
    await button(page, 'OK').click();
    await expect(codeField).toHaveValue('nonsense');

    await codeField.fill('welcome');
    await button(page, 'ADD COUPON').click();
    await expect(page.getByText('Please connect/register in order to get the promotion!')).toBeVisible();
    expect(demo.requestsFor('qv-check-coupon-code').at(-1)?.body).toMatchObject({ coupon_code: 'WELCOME' });
    await page.getByRole('alertdialog').getByRole('button', { name: 'LOGIN / REGISTER' }).click();
    setCoupons(demo, threeEurosOff);
    await signIn(page, demo, eleni);
    await runUntil(page, couponCheckbox(page, '20% off your next order'));
    await expect(couponCheckbox(page, '20% off your next order')).toBeChecked();
    await expect(total(page)).toHaveText('16.80€');
  });
});

test.describe('on the coupons page', () => {
  test.use({ localStorage: savedData, signedInAs: eleni });

  const couponCard = (page: Page, name: string) => page.locator('app-coupon-card', { hasText: name });

  /** Opens the coupons page for a customer whose only coupon is for the kiosk. */
  async function openWithKioskCoupon(page: Page, demo: Demo) {
    const [firstStore, ...otherStores] = groups['pondic'].stores;
    const stores = [{ ...firstStore, vl_kiosk_app_active: true }, ...otherStores];
    // Delays the stores, which contain the setting for the kiosk, until the session is restored.
    const releaseResponse = demo.nextRequest('stores.json', { response: stores, delay: Infinity, times: Infinity });
    setCoupons(demo, {
      description: 'Coffee at the kiosk',
      discountType: 'free_product',
      kiosk: true,
      only_kiosk: true,
    });
    // On a tablet in portrait, ADD COUPON is an icon in the bar at the top, not a wide button below.
    await page.setViewportSize({ width: 820, height: 1180 });
    await page.goto('/#/discount-coupons');
    await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(1);
    releaseResponse();
    await expect(page.getByText('There are no coupons found!')).toBeVisible();
  }

  test('lists the coupons of two quickly entered codes with those for the app, not with those for the kiosk', async ({
    page,
    demo,
  }) => {
    await openWithKioskCoupon(page, demo);
    await button(page, 'ADD COUPON').click();
    await expect(page.getByPlaceholder('Write here')).toBeFocused();
    await page.keyboard.type('welcme');
    await button(page, 'OK').click();
    await expect(page.locator('ion-toast')).toBeVisible();
    await expect(page.getByPlaceholder('Write here')).toHaveValue('welcme');
    await button(page, 'Cancel').click();
    demo.blockChannels();
    for (const code of ['welcome', 'summer']) {
      await button(page, 'ADD COUPON').click();
      await page.getByPlaceholder('Write here').fill(code);
      await page.getByPlaceholder('Write here').press('Enter');
      const confirmation = page.getByRole('alertdialog').filter({ hasText: 'Your coupon will be created' });
      await confirmation.getByRole('button', { name: 'OK' }).click();
      await expect(page.locator('ion-alert')).toHaveCount(0);
    }
    demo.blockChannels(false);
    await runUntil(page, couponCard(page, '20% off your next order'));
    await runUntil(page, couponCard(page, '3€ off from 15€'));

    await button(page, 'Kiosk').click();
    await expect(couponCard(page, '20% off')).toHaveCount(0);
  });

  test('shows the code of a coupon for the till', async ({ page, demo }) => {
    setCoupons(demo, { description: 'A coffee', use_type: 'instore', short_coupon_code: 'K7M2' });
    await page.goto('/#/discount-coupons');
    await expect(couponCard(page, 'A coffee')).toContainText(/Coupon code: K7M2.*instore/);
  });

  test('shows a QR code for a kiosk coupon until the code expires after five minutes', async ({ page, demo }) => {
    await openWithKioskCoupon(page, demo);
    await button(page, 'Kiosk').click();
    await page.getByRole('button', { name: 'Coupon scan: Coffee at the kiosk' }).click();
    const popup = page.locator('app-kiosk-coupon-qr-display-modal');
    await expect(popup.locator('app-scan-code img')).toBeVisible();
    await expect(popup.getByRole('timer')).toHaveText(/^0[45]:/);
    const code = await popup.locator('app-kiosk-code b').textContent();
    // This event makes the app request the coupons again, which creates new codes and invalidates the old ones.
    demo.sendEvent(eleni, { event: 'coupon-created' });
    await expect(popup.locator('app-kiosk-code b')).not.toHaveText(code!);
    await page.clock.fastForward(301_000);
    await popup.getByRole('button', { name: 'Renew QR' }).click();
    await expect(popup).toHaveCount(0);
  });

  test.describe(() => {
    test.use({ signedInAs: undefined });

    test('redirects guests from the coupons page to the home page', async ({ page }) => {
      await page.goto('/#/discount-coupons');
      await expect(page.getByText('First you must login to your account')).toBeVisible();
      await expect(page).toHaveURL(/homepage/);
    });
  });
});
