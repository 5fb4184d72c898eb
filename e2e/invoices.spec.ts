import type { Page } from '@playwright/test';
import type { InvoiceData } from '../src/core/records/invoice';
import { button, expect, test } from './fixture';

const eleni = '6900000000';

/** Returns the localStorage of a customer with a product in the cart and take-away selected. */
const savedDataFor = (store_id: string, product_id = 'olive-oil') => ({
  store_id,
  selectedPaymentMethodID: '"cash"',
  deliveryMethodAddress: JSON.stringify({ orderPickup: true, dineIn: false }),
  cart: JSON.stringify([{ cart_id: '1', product_id, quantity: 1, store_id, name: product_id }]),
});

const invoiceSection = (page: Page) => page.locator('app-invoice');
const companies = (page: Page) => page.locator('app-invoice-list-modal').getByRole('listitem');
const total = (page: Page) => page.locator('app-cart-prices .total dd');

async function placeOrder(page: Page, { hasOpenOrder = false } = {}) {
  await button(page, 'CHECKOUT').click();
  if (hasOpenOrder) await button(page, 'Yes').click();
  await button(page, 'Send').click();
  await expect(page.getByText('Order sent successfully')).toBeVisible();
  await button(page, 'OK').click();
}

test.use({ signedInAs: eleni });

test.describe('with a cart that requires an invoice', () => {
  test.use({ localStorage: savedDataFor('pondic-cellar') });

  test('requires a company at checkout, and uses it for the next order, too', async ({ page, demo }) => {
    demo.customers.get(eleni)!.invoiceData = [];
    await page.goto('/#/cart');
    await expect(page.getByLabel('First Name')).toHaveValue('Eleni');
    await button(page, 'CHECKOUT').click();
    await expect(page.getByText('Invoice data is required')).toBeVisible();

    const vatNumberField = page.getByLabel('VAT NUMBER');
    await vatNumberField.fill('80123456');
    await button(page, 'SUBMIT').click();
    await expect(page.getByText('Please fill VAT number correctly')).toBeVisible();
    await expect(vatNumberField).toBeFocused();
    await vatNumberField.fill('80123456A');
    await button(page, 'SUBMIT').click();
    await expect(page.getByText('Vat number can contain only digits')).toBeVisible();

    await vatNumberField.fill('801 234 567');
    demo.nextRequest('updateCustomerData', { refuse: 'general_error' });
    await button(page, 'SUBMIT').click();
    await expect(page.getByText('An error occurred while adding invoice data')).toBeVisible();
    await expect(vatNumberField).toHaveValue('801234567');
    await button(page, 'SUBMIT').click();
    await expect(page.getByLabel('VAT OFFICE')).toHaveValue('Α’ Αθηνών');
    await expect(page.getByText('auto check failed')).toBeHidden();
    const addressField = page.getByLabel('COMPANY ADDRESS');
    await addressField.fill('Alkyonis 5');
    // The fields are locked while saving, so that the invoice contains what they show.
    const release = demo.nextRequest('updateCustomerData', { delay: Infinity });
    await button(page, 'SAVE').click();
    await expect(addressField).not.toBeEditable();
    await addressField.press('0');
    await expect(addressField).toHaveValue('Alkyonis 5');
    release();
    await expect(invoiceSection(page)).toContainText('801234567');

    await placeOrder(page);
    await page.evaluate(cart => (localStorage['cart'] = cart), savedDataFor('pondic-cellar').cart);
    await page.goto('/#/cart');
    await page.reload();
    await expect(invoiceSection(page)).toContainText('801234567');
    await placeOrder(page, { hasOpenOrder: true });
    const company = { vatNumber: '801234567', company_address: 'Alkyonis 5', checked: true, enabled: true };
    expect(demo.state.orders).toMatchObject([{ customerInvoice: company }, { customerInvoice: company }]);
  });

  test('deletes only the company whose DELETE button is tapped, even if a second one has its VAT number', async ({
    page,
    demo,
  }) => {
    const customer = () => demo.customers.get(eleni)!;
    const savedCompanies = () => customer().invoiceData?.map(({ vatNumber, activity }) => [vatNumber, activity]);
    // An older version of the app has saved the same VAT number twice.
    const [pastryShop, tavern] = customer().invoiceData!;
    const unfinishedCompany: InvoiceData = { vatNumber: pastryShop.vatNumber, timestamp: 1 };
    customer().invoiceData = [pastryShop, unfinishedCompany, tavern];

    await page.goto('/#/cart');
    await invoiceSection(page).getByRole('checkbox').click();
    await expect(companies(page)).toHaveCount(3);
    await expect(companies(page).nth(1)).toContainText('Please fill all fields');
    await expect(companies(page).nth(1).getByRole('button', { name: 'SELECT' })).toBeDisabled();
    await companies(page).nth(2).getByRole('button', { name: 'SELECT' }).click();
    await expect(invoiceSection(page)).toContainText('Ταβέρνα Το Λιμανάκι');

    await invoiceSection(page).getByRole('button').click();
    const deleteCompany = async (index: number) => {
      await companies(page).nth(index).getByRole('button', { name: 'DELETE' }).click();
      await page.locator('ion-alert').getByRole('button', { name: 'DELETE' }).click();
    };
    demo.nextRequest('updateCustomerData', { refuse: 'general_error' });
    await deleteCompany(2);
    await expect(page.getByText('An error occurred on delete')).toBeVisible();
    await expect(companies(page)).toHaveCount(3);
    await deleteCompany(1);
    await expect(page.getByText('Invoice data deleted successfully!')).toBeVisible();
    await expect(companies(page)).toHaveCount(2);
    expect(savedCompanies()).toEqual([
      ['801234567', 'Ζαχαροπλαστείο'],
      ['807654321', 'Εστιατόριο'],
    ]);

    // The selected company is still selected after another company was deleted.
    await expect(invoiceSection(page)).toContainText('807654321');
    await deleteCompany(1);
    await expect(companies(page)).toHaveCount(1);
    await expect(invoiceSection(page)).not.toContainText('807654321');
    await expect(invoiceSection(page).getByRole('checkbox', { includeHidden: true })).not.toBeChecked();
  });
});

test.describe('on the cart page', () => {
  test.use({
    localStorage: savedDataFor('pondic-grill', 'pizza-margherita'),
    viewport: { width: 1280, height: 800 },
  });

  for (const [name, operation] of [
    ['a price', 'calculateFinalPriceForCustomer'],
    ['the customer’s record', 'get-customer-data'],
  ])
    test(`lets customers request an invoice while ${name} is loading`, async ({ page, demo }) => {
      const release = demo.nextRequest(operation, { delay: Infinity, times: Infinity });
      await page.goto('/#/cart');
      await expect.poll(() => demo.requestsFor(operation).length).toBeGreaterThan(0);
      // After 5 seconds, the app no longer waits for the login state.
      await page.clock.runFor(6000);
      await invoiceSection(page).getByRole('checkbox').click();
      if (operation === 'get-customer-data') release();
      await expect(companies(page)).toHaveCount(2);
    });

  test('lets the customer finish and save a new company after the window has become narrower', async ({ page }) => {
    await page.goto('/#/cart');
    await invoiceSection(page).getByRole('checkbox').click();
    await button(page, 'NEW INVOICE DATA').click();
    await page.getByLabel('VAT NUMBER').fill('123456789');
    await page.setViewportSize({ width: 820, height: 1180 });
    await expect(page.locator('.column').first()).toHaveCSS('display', 'contents');
    await expect(page.getByLabel('VAT NUMBER')).toHaveValue('123456789');
    await page.getByLabel('VAT NUMBER').press('Enter');
    await expect(page.getByLabel('COMPANY NAME')).toBeFocused();
    for (const field of ['NAME', 'ADDRESS']) await page.getByLabel(`COMPANY ${field}`).fill('Marinou & Co');
    for (const field of ['VAT OFFICE', 'ACTIVITY']) await page.getByLabel(field).fill('Koukaki');
    await button(page, 'SAVE').click();
    await expect(page.locator('ion-modal')).toHaveCount(0);
    await expect(invoiceSection(page)).toContainText('123456789 Marinou & Co');

    await placeOrder(page);
    await page.goto('/#/cart');
    await expect(invoiceSection(page).getByRole('checkbox'), 'for the next order').not.toBeChecked();
  });
});

const companyItems = (page: Page) => page.locator('app-invoice-data').getByRole('listitem');

test('deletes a company on the account page', async ({ page, demo }) => {
  await page.goto('/#/account-settings');
  await expect(companyItems(page)).toHaveCount(2);
  await companyItems(page).nth(1).getByRole('button', { name: 'DELETE' }).click();
  await button(page, 'OK').click();
  await expect(companyItems(page)).toHaveCount(1);
  await expect.poll(() => demo.customers.get(eleni)?.invoiceData).toMatchObject([{ vatNumber: '801234567' }]);
});

test('keeps a draft of a new company on the account page until the company is saved', async ({ page, demo }) => {
  const customer = demo.customers.get(eleni)!;
  customer.invoiceData = customer.invoiceData!.slice(0, 1);
  await page.goto('/#/account-settings');
  await expect(companyItems(page)).toHaveCount(1);
  await button(page, 'NEW INVOICE DATA').click();
  await page.getByLabel('VAT NUMBER').fill('123456789');
  await button(page, 'SUBMIT').click();
  await expect(page.getByText('auto check failed')).toBeVisible();
  await button(page, 'SAVE').click();
  await expect(page.getByLabel('COMPANY NAME')).toBeFocused();
  await expect(page.getByText('Required').first()).toBeVisible();
  await page.getByLabel('COMPANY NAME').fill('Marinou & Co');
  await button(page, 'Close').click();
  // The unfinished company is not saved, but the form keeps its data as a draft.
  await expect(companyItems(page)).toHaveCount(1);
  await expect.poll(() => demo.customers.get(eleni)?.invoiceData).toMatchObject([{ vatNumber: '801234567' }]);
  await button(page, 'NEW INVOICE DATA').click();
  await expect(page.getByLabel('VAT NUMBER')).toHaveValue('123456789');
  await button(page, 'SUBMIT').click();
  await expect(page.getByLabel('COMPANY NAME')).toHaveValue('Marinou & Co');
  for (const field of ['COMPANY ADDRESS', 'VAT OFFICE', 'ACTIVITY']) await page.getByLabel(field).fill('Koukaki');
  await button(page, 'SAVE').click();
  await expect(companyItems(page).nth(1)).toContainText('Marinou & Co');
  await button(page, 'NEW INVOICE DATA').click();
  await expect(page.getByLabel('VAT NUMBER')).toHaveValue('');
});

test('does not move the focus by autofocus if the customer has already selected a field', async ({ page }) => {
  await page.goto('/#/account-settings');
  await button(page, 'NEW INVOICE DATA').click();
  await page.getByLabel('VAT NUMBER').fill('094014201');
  const addressFocused = page.evaluate(
    () =>
      new Promise<void>(done =>
        new MutationObserver((_, observer) => {
          const address = document.querySelector<HTMLInputElement>('ion-modal ion-input:nth-of-type(2) input');
          if (!address) return;
          observer.disconnect();
          address.focus();
          address.select();
          done();
        }).observe(document, { childList: true, subtree: true }),
      ),
  );
  await button(page, 'SUBMIT').click();
  await addressFocused;
  await page.clock.runFor(500);
  await page.keyboard.type('Alkyonis 5');
  await expect(page.getByLabel('COMPANY ADDRESS')).toHaveValue('Alkyonis 5');
  await expect(page.getByLabel('COMPANY NAME')).toHaveValue('Γραφεία Ορίζοντας Α.Ε.');
});

test.describe('at a store whose prices depend on the company', () => {
  test.use({ localStorage: savedDataFor('brondica-cafe') });
  test.beforeEach(({ demo }) => demo.setGroup('brondica'));

  test('updates the prices after a change of company, and keeps the company after a reload', async ({ page, demo }) => {
    // Only the store can complete this company, so the customer can select it as it is.
    delete demo.customers.get(eleni)!.invoiceData![1]!.vatOffice;
    await page.goto('/#/cart');
    await expect(total(page)).toHaveText('8.00€');
    await expect(invoiceSection(page).getByRole('checkbox')).toBeDisabled();
    await invoiceSection(page).getByRole('button').click();
    await companies(page).nth(1).getByRole('button', { name: 'Select' }).click();
    await page.getByText('Your cart will be changed').waitFor();
    await button(page, 'Yes').click();
    await expect(total(page)).toHaveText('7.00€');

    await page.reload();
    await expect(invoiceSection(page)).toContainText('807654321');
    await expect(total(page)).toHaveText('7.00€');
    await placeOrder(page);
    await page.goto('/#/catalog');
    await expect(page.locator('app-company-choice')).toContainText('807654321');
    expect(demo.state.orders).toMatchObject([
      {
        migration_customer_id: 'TAVERN',
        customerInvoice: { vatNumber: '807654321', enabled: true },
        grand_total: '7.00',
      },
    ]);
  });
});
