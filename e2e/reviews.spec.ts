import type { Page } from '@playwright/test';
import { button, expect, test } from './fixture';
import { test as onPhone } from './phone';

const mobile = '6900000000';
const day = 24 * 60 * 60_000;
const stars = (page: Page, question: string, count: number) =>
  page
    .getByRole('radiogroup', { name: question })
    .locator('label')
    .nth(count - 1);
const foodQuestion = 'Πόσο σου άρεσε το φαγητό;';
const appQuestion = 'ΕΜΠΕΙΡΙΑ ONLINE ΠΑΡΑΓΓΕΛΙΑΣ';

async function rateOrder(page: Page) {
  await stars(page, foodQuestion, 4).click();
  await page.getByRole('radio', { name: 'Αχνιστό' }).check();
  await button(page, 'Save').click();
}

test.describe(() => {
  test.use({ signedInAs: mobile });

  test('sends a rating once, after all required questions are answered', async ({ page, demo }) => {
    const [firstOrder, secondOrder] = [3, 2].map(days =>
      demo.addOrder(mobile, { status: 'complete', timestamp: demo.now() - days * day }),
    );
    demo.addOrder(mobile, { status: 'complete', timestamp: demo.now() - 40 * day });
    await page.goto('/#/orders');
    await expect(button(page, 'Rate')).toHaveCount(2);
    await button(page, 'Rate').last().click();
    await button(page, 'Save').click();
    await expect(page.getByText('There is a question (stars) that must be completed')).toBeVisible();
    await button(page, 'OK').click();
    await stars(page, foodQuestion, 4).click();
    await button(page, 'Save').click();
    await expect(page.getByText('There is a one-choice question that must be completed')).toBeVisible();
    await button(page, 'OK').click();
    await expect(page.getByRole('radio', { name: 'Αχνιστό' })).toBeFocused();
    expect(demo.requestsFor('sendReview')).toEqual([]);
    await button(page, 'Close').click();
    await button(page, 'Rate').last().click();
    await expect(stars(page, foodQuestion, 4)).toBeChecked();

    demo.nextRequest('sendReview', { refuse: 'invalid_params' });
    // On slow phones, several taps may come before the page is updated.
    await page.getByRole('checkbox').evaluateAll(boxes => boxes.forEach(box => (box as HTMLInputElement).click()));
    await page.getByRole('radio', { name: 'Χλιαρό' }).check();
    await button(page, 'Save').click();
    await expect(page.getByText('Invalid params error')).toBeVisible();
    await button(page, 'OK').click();
    await button(page, 'Save').click();

    // After the first rating on a device, the app asks how to notify the customer of the store's reply.
    await page.getByRole('checkbox', { name: 'SMS' }).check();
    await button(page, 'SAVE').click();
    await expect(page.getByRole('dialog')).toHaveCount(0);
    expect(demo.customers.get(mobile)?.alertReview).toMatchObject({ push: true, sms: true });
    expect(demo.state.reviews.get(mobile)).toMatchObject([
      {
        order_id: firstOrder.order_id,
        questions: [{ stars: 4 }, { answer_id: 'warm' }, { answers: Array(3).fill({ selected: true }) }, {}, {}],
      },
    ]);

    await expect(button(page, 'Rate')).toHaveCount(1);
    await button(page, 'Rate').click();
    await rateOrder(page);
    await expect(page.getByText('The review was submitted!')).toBeVisible();
    await button(page, 'OK').click();
    await expect(page.getByRole('dialog')).toHaveCount(0);
    await expect(button(page, 'Rate')).toHaveCount(0);
    expect(secondOrder.rated).toBe(true);
  });

  test('closes the rating popup when the server already has a rating for the order', async ({ page, demo }) => {
    demo.addOrder(mobile, { status: 'complete' });
    await page.goto('/#/orders');
    await button(page, 'Rate').click();
    demo.nextRequest('sendReview', { refuse: 'οrder_has_review' });
    await rateOrder(page);
    await expect(page.getByText('Order has already been reviewed')).toBeVisible();
    await button(page, 'OK').click();
    await expect(page.getByRole('dialog')).toHaveCount(0);
    await expect(button(page, 'Rate')).toHaveCount(0);
  });
});

test.describe('on a device that has never ordered', () => {
  const pizza = { cart_id: '1', product_id: 'pizza-margherita', quantity: 1, store_id: 'pondic-grill' };
  const savedData = {
    askedForOrdersNotificationPermissions: 'no',
    cart: JSON.stringify([pizza]),
    deliveryMethodAddress: JSON.stringify({ orderPickup: true, dineIn: false }),
    selectedPaymentMethodID: '"cash"',
  };
  test.use({ signedInAs: mobile, localStorage: savedData });

  test('asks about notifications only after the customer has closed the order confirmation', async ({ page, demo }) => {
    await page.goto('/#/cart');
    await button(page, 'CHECKOUT').click();
    await button(page, 'Send').click();
    await expect(page.getByText('Order sent successfully')).toBeVisible();
    const notificationPrompt = page.getByText('Notifications for orders');
    await page.clock.runFor(3000);
    await expect(notificationPrompt).toHaveCount(0);
    await button(page, 'OK').click();
    await expect(notificationPrompt).toBeVisible();
    demo.nextRequest('updateCustomerData', { fail: 500, times: 3 });
    await page.getByRole('checkbox', { name: 'Email' }).uncheck();
    await button(page, 'SAVE').click();
    await expect(page.getByText('There was an error on saving your changes!')).toBeVisible();
    await expect(page.getByRole('checkbox', { name: 'Email' })).not.toBeChecked();
    await button(page, 'SAVE').click();
    await expect(notificationPrompt).toHaveCount(0);
    expect(demo.customers.get(mobile)?.alertOrder).toMatchObject({ email: false, push: true });

    // The app doesn't ask about notifications again after the next order.
    demo.changeOrder(demo.state.orders[0], { status: 'complete' });
    await expect(page.getByText('The order was completed successfully')).toBeVisible();
    demo.addOrder(mobile);
    await expect(page.getByRole('article')).toHaveCount(2);
    await page.clock.runFor(3000);
    await expect(page.getByRole('dialog')).toHaveCount(0);
  });
});

onPhone.describe(() => {
  onPhone.use({ signedInAs: mobile, localStorage: { askedForReviewsNotificationPermissions: 'yes' } });

  onPhone('asks for an app store review after five stars, at most once a year', async ({ page, phone, demo }) => {
    for (const days of [2, 3]) demo.addOrder(mobile, { status: 'complete', timestamp: demo.now() - days * day });
    demo.addOrder(mobile, { status: 'processing' });
    // Push messages that ask for a rating open this URL.
    await page.goto('/#/orders?openReviewFirstOrder=true');
    await expect(page.locator('app-order-rating-modal')).toContainText('#1001');
    await stars(page, appQuestion, 5).click();
    await rateOrder(page);
    await expect(page.getByText('to rate it on Google Play?')).toBeVisible();
    await button(page, 'Review app').click();
    await expect.poll(() => phone.calls).toContain('InAppReview.requestReview');
    await expect.poll(() => demo.customers.get(mobile)?.ratingAppDialogShownTimestamp).toBeTruthy();

    await button(page, 'Rate').click();
    await stars(page, appQuestion, 5).click();
    await rateOrder(page);
    await expect(page.getByText('The review was submitted!')).toBeVisible();
    await button(page, 'OK').click();
    await expect(page.getByRole('dialog')).toHaveCount(0);
  });
});
