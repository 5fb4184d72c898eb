import type { SavedCard } from '../src/core/records/payment';
import { expect, test } from './fixture';

const eleni = '6900000000';
const createCard = (timestamp: number, number: string, publicKey = 'demo-eurobank'): SavedCard => ({
  timestamp,
  number,
  expiry: Date.parse('2028-09-15'),
  cardType: { Name: 'Visa' },
  paymentGateway: 'eurobank',
  stores: [{ store_id: 'pondic-grill', publicKey, token: number }],
});

test.use({ signedInAs: eleni });

test('deletes a saved card, but keeps the card when the server refuses the deletion', async ({ page, demo }) => {
  const customer = () => demo.customers.get(eleni)!;
  customer().cards = [createCard(1, '•••• 1111'), createCard(2, '•••• 2222', 'closed'), createCard(3, '•••• 3333')];
  await page.goto('/#/payment-cards');
  const cards = page.getByRole('article');
  await expect(cards).toHaveCount(3);
  await expect(cards.first()).toContainText('09/2028');
  await expect(cards.first()).toContainText('Saved for: Grill & Pizza, Koukaki, Pangrati Café, Kypseli Market');
  await expect(cards.nth(1)).toContainText('SHOULD BE SAVED AGAIN');

  const deleteCard = async (number: string) => {
    await cards.filter({ hasText: number }).getByRole('button', { name: 'DELETE' }).click();
    await page.getByRole('button', { name: 'OK', exact: true }).click();
  };
  demo.nextRequest('updateCustomerData', { response: { success: false, comments: 'The vault is closed.' } });
  await deleteCard('1111');
  await expect(page.getByText('The vault is closed.')).toBeVisible();
  await expect(cards).toHaveCount(3);
  await deleteCard('2222');
  await expect(cards).toHaveCount(2);
  // The page determines which stores accept each card. It must not save these stores with the card.
  expect(customer().cards).toEqual([createCard(1, '•••• 1111'), createCard(3, '•••• 3333')]);
});

test('saves a new card for the store and the bank that the customer has selected', async ({ page }) => {
  await page.goto('/#/payment-cards');
  await page.getByRole('button', { name: 'ADD CARD' }).click();
  const storePopup = page.locator('app-select-store-popup');
  await expect(storePopup.getByRole('button', { name: 'Kolonaki' })).toContainText('not supported');
  await storePopup.getByRole('button', { name: 'Kypseli' }).click();
  await page.getByRole('button', { name: 'NBG Simplify' }).click();
  await page.frameLocator('iframe').getByRole('button', { name: 'Save card' }).click();
  await expect(page.getByRole('article')).toContainText('Saved for: Kypseli Market');
  await expect(page.locator('iframe')).toBeHidden();
});

test('closes the bank popup for a new card only when the card is saved, not when an earlier order is paid', async ({
  page,
  context,
  demo,
}) => {
  const order = demo.addOrder(eleni, { status: 'processingPayment', selectedPaymentMethodID: 'paypal' });
  await page.goto('/#/orders');
  await expect(page.getByRole('article')).toBeVisible();
  await page.goto('/#/payment-cards');
  await page.getByRole('button', { name: 'ADD CARD' }).click();
  await page.locator('app-select-store-popup').getByRole('button', { name: 'Koukaki' }).click();
  await page.getByRole('button', { name: 'Piraeus' }).click();
  const addressFields = {
    'CARD HOLDER NAME (LATIN)': 'ELENI MARINOU',
    ADDRESS: 'Elias',
    'ADDRESS NUMBER': '12',
    ZIP: '11741',
  };
  for (const [name, text] of Object.entries(addressFields)) await page.getByLabel(name, { exact: true }).fill(text);
  await page.getByRole('button', { name: 'OK' }).click();
  const bankPagePromise = context.waitForEvent('page');
  await page.getByRole('button', { name: 'CONTINUE' }).click();
  const bankPage = await bankPagePromise;
  const bankPopup = page.locator('app-navigation-to-bank-modal');
  await expect(bankPopup).toBeVisible();
  demo.changeOrder(order, { status: 'pending', payment_id: 'promised' });
  await expect(bankPopup).toBeVisible();
  await bankPage.getByRole('button', { name: 'Save card' }).click();
  await expect(bankPopup).toBeHidden();
  await expect(page.getByRole('article')).toContainText('Saved for');
});

test.describe(() => {
  test.use({ signedInAs: undefined });

  test('redirects guests from the payment cards to the home page', async ({ page }) => {
    await page.goto('/#/payment-cards');
    await expect(page.getByText('First you must login')).toBeVisible();
    await expect(page).toHaveURL(/homepage/);
  });
});
