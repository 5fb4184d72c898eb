import type { Review } from '../src/core/records/review';
import { button, expect, signIn, signInOtherCustomer, test } from './fixture';

const eleni = '6900000000';

test.describe('on the page with store information', () => {
  const address = { address_id: 'home', formatted_address: '12 Elias Street', userLat: 37.964, userLng: 23.7245 };
  const pizza = { cart_id: '1', product_id: 'pizza-margherita', quantity: 1, store_id: 'pondic-grill', name: 'Pizza' };
  test.use({
    localStorage: {
      store_id: 'pondic-grill',
      deliveryMethodAddress: JSON.stringify({ orderPickup: false, dineIn: false, selectedAddress: address }),
      cart: JSON.stringify([pizza]),
    },
  });

  test('shows the opening hours of any store without changing the delivery time in the cart', async ({
    page,
    demo,
  }) => {
    await page.goto('/#/cart');
    const deliveryTime = page.locator('app-cart-preorder-item');
    await expect(deliveryTime).toContainText('30');

    const releaseResponse = demo.nextRequest('store-online', { delay: Infinity });
    await page.goto('/#/storeSchedule');
    await expect.poll(() => demo.requestsFor('store-online').length).toBe(2);
    demo.nextRequest('store-online', {
      response: { success: true, deliveryTime: '77', schedule_comments: 'Here\\nuntil late' },
    });
    await button(page, 'Pangrati').click();
    await expect(page.getByText('Here\nuntil late')).toBeVisible();
    const friday = page.locator('dl div', { hasText: 'FRIDAY' });
    await expect(friday).toContainText('07:00 - 01:00');
    await button(page, 'Take Away').click();
    await expect(friday).toContainText('06:30 - 23:30');
    // The late response for the first store must not replace the information of the selected one.
    releaseResponse();

    // If the request for the store's current status fails, the page still shows the opening hours, and no error.
    demo.nextRequest('store-online', { fail: 500, times: 3 });
    await button(page, 'Kolonaki').click();
    await expect(page.getByRole('alertdialog')).toContainText('Come in through the yard.');
    await button(page, 'OK').click();
    await expect(page.locator('dl div').last()).toHaveText(/SUNDAY\s*CLOSED/);
    await expect(page.locator('dl div').first()).toContainText('09:00 - 15:00, 17:00 - 22:00');
    await expect(page.getByText('Order delivery is not available!')).toBeVisible();

    await page.goto('/#/cart');
    await expect(deliveryTime).toContainText('30');
  });
});

const review = (order_id: string, stars: number[], otherFields: Partial<Review> = {}): Review => ({
  order_id,
  timestamp: Date.parse('2026-03-01T12:00Z') + Number(order_id),
  questions: [
    ...stars.map(rating => ({ type: 'stars' as const, text: 'Food', stars: rating })),
    { type: 'textarea', text: 'Anything else?', inputted_text: 'More lemon' },
    { type: 'radio', text: 'How warm?', answers: [{ id: 'hot', text: 'Hot' }] },
  ],
  ...otherFields,
});

test.describe('reviews page', () => {
  test.use({ signedInAs: eleni });

  test('shows reviews with the replies of the store, and reloads them after a failed request', async ({
    page,
    demo,
  }) => {
    demo.nextRequest('getReviews', { fail: 500, times: 3 });
    await page.goto('/#/ratings');
    await button(page, 'Refresh').click();
    await expect(page.getByText('There are no reviews')).toBeVisible();
    demo.state.reviews.set(eleni, [review('1042', [4, 3]), review('1041', [5], { storeAnswer: 'We thank you!' })]);
    await page.reload();
    const reviewCards = page.locator('app-ratings-item');
    await expect(reviewCards.first().getByRole('img', { name: '3.5 / 5' })).toBeVisible();
    await expect(reviewCards.getByText('Was Answered')).toHaveCount(1);
    await reviewCards.last().click();
    await expect(page.getByRole('dialog', { name: 'Rate order #1041' })).toBeVisible();
    const details = page.locator('app-rating-details');
    await expect(details).toContainText('We thank you!');
    await expect(details).toContainText('More lemon');
    await expect(details.getByText('How warm?')).toBeHidden();
  });
});

test('redirects guests from the reviews page to the home page', async ({ page }) => {
  await page.goto('/#/ratings');
  await expect(page.getByText('First you must login to your account to see your reviews')).toBeVisible();
  await expect(page).toHaveURL(/#\/homepage$/);
});

test('shows the payment terms of the selected store', async ({ page }) => {
  await page.goto('/#/payment-terms');
  await button(page, 'Pangrati').click();
  await expect(page.getByText("Store's VAT: 990000201")).toBeVisible();
  await expect(page.getByText('return your purchases within 14 days')).toBeVisible();
  await expect(page.locator('figure', { hasText: 'Worldline eCommerce' }).getByRole('img')).toHaveCount(3);
  await button(page, 'Koukaki').click();
  await expect(page.getByText('Whatever you did not like')).toBeVisible();
  await expect(page.getByText(`Email: help@velmora.example`)).toBeVisible();
});

test.describe('account settings', () => {
  test.use({ signedInAs: eleni });
  test.beforeEach(({ page }) => page.goto('/#/account-settings'));

  test('saves a changed name even if the customer leaves the page immediately', async ({ page, demo }) => {
    const releaseResponse = demo.nextRequest('updateCustomerData', { delay: Infinity });
    await page.getByLabel('Name *', { exact: true }).fill('Elena');
    await page.getByLabel('Last Name').fill('Marinova');
    demo.dropChannels();
    // Simulates another window that has saved an address meanwhile. Saving the name must not remove that address.
    const { addresses = [], ...customer } = demo.customers.get(eleni)!;
    demo.customers.set(eleni, { ...customer, addresses: [...addresses, { address_id: 'new' }] });
    await page.goto('/#/homepage');
    releaseResponse();
    await expect.poll(() => demo.customers.get(eleni)).toMatchObject({ firstName: 'Elena', lastName: 'Marinova' });
    expect(demo.customers.get(eleni)?.addresses).toMatchObject([{ address_id: 'new' }]);
    expect(demo.requestsFor('updateCustomerData')).toHaveLength(1);
  });

  test('saves e-mail address, notification settings and dark theme', async ({ page, demo }) => {
    const email = page.getByLabel('Email', { exact: true }).first();
    await email.fill('elena@example');
    await button(page, 'SAVE').click();
    await expect(page.getByText('Please enter a valid email!')).toBeVisible();
    await page.goto('/#/homepage');
    await expect(page.getByText('Welcome Eleni!')).toBeVisible();
    await page.goto('/#/account-settings');
    await expect(email).toHaveValue('elena@example');
    await email.fill('Elena@example.com');
    await button(page, 'SAVE').click();
    await expect(page.getByText('Your information was saved successfully!')).toBeVisible();

    const toggle = (name: string) => page.locator('ion-toggle', { hasText: name });
    await toggle('SMS').click();
    await button(page, 'POINTS').first().click();
    await toggle('Viber').click();
    await expect
      .poll(() => demo.customers.get(eleni))
      .toMatchObject({
        email: 'Elena@example.com',
        alertOrder: { email: true, push: true, sms: true },
        alertExpirationPoints: { email: true, push: false, sms: false, viber: true },
      });
    await toggle('Dark theme').click();
    await page.reload();
    await expect(page.locator('body')).toHaveClass(/dark/);
    await expect(toggle('Dark theme')).toHaveAttribute('aria-checked', 'true');
  });

  test('requests the deletion of the account', async ({ page, demo }) => {
    await button(page, 'Request delete account').click();
    await button(page, 'Yes').click();
    await expect(page.getByText('You will soon receive an SMS')).toBeVisible();
    expect([...demo.state.deletionRequests]).toEqual([eleni]);
  });

  test('closes the question about deletion when another customer signs in', async ({ page, demo }) => {
    await button(page, 'Request delete account').click();
    await expect(button(page, 'Yes')).toBeVisible();
    await signInOtherCustomer(page, demo, '6911111111');
    await expect(button(page, 'Yes')).toBeHidden();
  });

  test('reports a failed deletion request even after the customer has left the page', async ({ page, demo }) => {
    await button(page, 'Request delete account').click();
    const releaseResponse = demo.nextRequest('quenvo-trigger-delete-customer', {
      fail: 500,
      delay: Infinity,
      times: 3,
    });
    await button(page, 'Yes').click();
    await expect.poll(() => demo.requestsFor('quenvo-trigger-delete-customer')).toHaveLength(1);
    await page.goto('/#/homepage');
    releaseResponse();
    await expect(page.getByText('There is a connection issue')).toBeVisible();
    expect([...demo.state.deletionRequests]).toEqual([]);
  });

  test('crops and uploads a profile picture, and rejects an unreadable file', async ({ page, demo }) => {
    await button(page, 'Edit Image').click();
    const popup = page.locator('app-edit-profile-image-modal');
    const photo = { name: 'me.png', mimeType: 'image/png', buffer: await page.screenshot() };
    await popup.locator('input').setInputFiles(photo);
    await expect(popup.locator('.tools img')).toBeVisible();
    await popup.locator('input').setInputFiles({ ...photo, name: 'broken.png', buffer: Buffer.from('broken') });
    await expect(page.getByText('This photo can’t be read')).toBeVisible();
    await expect(popup.locator('image-cropper img')).toBeVisible();
    const endFault = demo.nextRequest('quenvo-customer-upload-profile-image', { fail: 500, times: 3 });
    await button(page, 'Crop').click();
    await button(page, 'OK').click();
    endFault();
    await button(page, 'Crop').click();
    await expect(popup).toBeHidden();
    await expect(page.locator('app-profile-picture img')).toBeVisible();
    await button(page, 'Delete photo').click();
    await expect(page.locator('app-profile-picture img')).toBeHidden();
  });
});

test('restores an account that is scheduled for deletion, so that the customer can sign in', async ({ page, demo }) => {
  demo.state.deletionRequests.add(eleni);
  await page.goto('/');
  await button(page, 'LOGIN / REGISTER').click();
  await page.getByRole('textbox', { name: 'Mobile' }).fill(eleni);
  await button(page, 'Add mobile').click();
  const popup = page.locator('app-deleted-user-info-modal');
  await expect(popup).toContainText(`for mobile ${eleni} have been scheduled for deletion`);
  await button(page, 'Restore account').click();
  await button(page, 'Yes').click();
  await expect(page.getByText('You will soon receive an SMS with instructions to restore your account')).toBeVisible();
  expect([...demo.state.deletionRequests]).toEqual([]);
  await button(page, 'OK').click();
  await popup.getByRole('button', { name: 'Close' }).click();
  await signIn(page, demo, eleni);
  await expect(page.getByRole('heading', { name: 'Welcome Eleni!' })).toBeVisible();
});
