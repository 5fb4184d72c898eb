import { groups } from '../demo/data/groups';
import { allDay, week } from '../demo/data/hours';
import { button, expect, runUntil, test } from './fixture';

const eleni = '6900000000';
const connectionError = 'There is a connection issue that prevents communication with server';
const savedData = {
  store_id: 'pondic-grill',
  selectedPaymentMethodID: '"cash"',
  deliveryMethodAddress: JSON.stringify({ orderPickup: true, dineIn: false }),
  cart: JSON.stringify([{ cart_id: '1', product_id: 'pizza-margherita', store_id: 'pondic-grill', quantity: 1 }]),
};
test.use({ viewport: { width: 390, height: 844 }, localStorage: savedData, signedInAs: eleni });

for (const [path, operation, field] of [
  ['catalog', 'catalog.json', 'catalog'],
  ['orders', 'getUserOrders', 'data'],
  ['ratings', 'getReviews', 'data'],
  ['discount-coupons', 'get_customer_coupons', 'coupons'],
  ['reservations', 'quenvo-fetch-reservations', 'reservations'],
]) {
  test(`shows an error and a retry button if the response to ${operation} contains no list`, async ({ page, demo }) => {
    const errorMessage = page.getByRole('paragraph').filter({ hasText: connectionError });
    const tryAgain = async () => {
      const requestCount = demo.requestsFor(operation).length;
      await button(page, 'Refresh').last().click();
      await expect.poll(() => demo.requestsFor(operation).length).toBeGreaterThan(requestCount);
    };
    let endFailure = demo.nextRequest(operation, { response: { success: true, [field]: { 0: {} } }, times: Infinity });
    await page.goto(`/#/${path}`);
    for (const malformed of [{ success: true }, null]) {
      await expect(errorMessage).toBeVisible();
      endFailure();
      endFailure = demo.nextRequest(operation, { response: malformed, times: Infinity });
      await tryAgain();
    }
    await expect(errorMessage).toBeVisible();
    endFailure();
    await tryAgain();
    await expect(errorMessage).toBeHidden();
    await expect(page.getByRole('progressbar')).toHaveCount(0);
  });
}

test('blocks the checkout while the server responds without a price', async ({ page, demo }) => {
  const endFailure = demo.nextRequest('calculateFinalPriceForCustomer', {
    response: { success: true },
    times: Infinity,
  });
  await page.goto('/#/cart');
  const okButton = button(page, 'OK');
  await runUntil(page, okButton);
  await okButton.click();
  await page.getByRole('button', { name: /^CHECKOUT/ }).click();
  await expect(page.getByRole('alertdialog')).toContainText(connectionError);
  await expect(page.locator('app-send-order-popup')).toBeHidden();
  endFailure();
  await okButton.click();
  await page.getByRole('button', { name: /^CHECKOUT/ }).click();
  await expect(page.locator('app-send-order-popup')).toContainText('10.50€');
});

test('ignores CSS classes in the text of a notice, because some would stretch a link over the whole page', async ({
  page,
  demo,
}) => {
  const { groupApp } = groups['pondic'];
  const text = '<a class="spinner starting" href="https://elsewhere.example/">Read more</a>';
  const notice = {
    id: '1',
    active: true,
    activePeriod: 'permanent',
    schedule: week(allDay),
    page: ['home'],
    view_type: ['alert'],
  };
  demo.nextRequest('groupapp.json', {
    response: { ...groupApp, quenvo_info_messages: [{ ...notice, title: { en: text } }] },
    times: Infinity,
  });
  await page.goto('/');
  const link = page.getByRole('link', { name: 'Read more' });
  await expect(link).toHaveAttribute('target', '_blank');
  expect((await link.boundingBox())!.height).toBeLessThan(60);
});

test('accepts a response that reports success without data, but shows an error if the response is empty', async ({
  page,
  demo,
}) => {
  demo.nextRequest('qv-check-coupon-code', { response: { success: true, data: null } });
  await page.goto('/#/discount-coupons');
  await button(page, 'ADD COUPON').click();
  await page.getByPlaceholder('Write here').fill('welcome');
  await button(page, 'OK').click();
  await expect(page.getByRole('alertdialog')).toContainText('Your coupon will be created in a few minutes!');
  await button(page, 'OK').click();

  demo.nextRequest('quenvo-handle-favorite-product', { response: null, times: 2 });
  await page.goto('/#/catalog');
  await page.getByText('Pizza Margherita').first().click();
  const favouriteButton = page.locator('ion-modal').getByRole('button', { name: /favo/i }).first();
  await favouriteButton.click();
  await expect(page.getByRole('alertdialog')).toContainText(connectionError);
});

test('skips the animation for a completed order if the animation file is malformed', async ({ page, demo }) => {
  const errors: Error[] = [];
  page.on('pageerror', error => errors.push(error));
  demo.nextRequest('success-animation.json', { response: { v: '5.7', fr: 30, ip: 0, op: 60, w: 10, h: 10 } });
  const order = demo.addOrder(eleni);
  await page.goto('/#/orders');
  await expect(page.locator('app-order-item')).toContainText('Pending');
  await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(1);
  demo.changeOrder(order, { status: 'complete' });
  await expect.poll(() => demo.requestsFor('success-animation.json')).toHaveLength(1);
  await expect(page.getByText('The order was completed successfully')).toBeHidden();
  expect(errors).toEqual([]);
});
