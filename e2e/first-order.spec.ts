import { expect, signIn, test } from './fixture';

test('a stranger orders a pizza to an address, pays by card and watches it come', async ({ page, context, demo }) => {
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
  const mobile = '6900000042';

  await page.goto('/');
  await button('NEW ORDER').click();
  await page.locator('app-order-now-popup').getByText('Delivery', { exact: true }).click();
  await page.getByPlaceholder('Type your address here').fill('12 Elias Street, Koukaki');
  await page.keyboard.press('Enter');
  await button('Save address').click();

  await page.getByText('Pizza Margherita').first().click();
  await button(/^ADD 10.50€/).click();
  await button(/CONTINUE 13.00€/).click();
  await button('LOGIN / REGISTER').click();
  await signIn(page, demo, mobile);

  await expect(page.getByLabel('First name'), 'typing goes on where the button was').toBeFocused();
  await page.getByLabel('First name').fill('Maria');
  await page.getByLabel('Last name').fill('Marinou');
  await page.getByLabel('Doorbell name').fill('Marinou');
  await page.getByLabel('Floor').fill('2');
  await page.getByText('Card online').last().click();
  await button('CHECKOUT').click();
  await button('CONTINUE').click();
  await page.getByText('I accept the payment terms').click();
  const opened = context.waitForEvent('page');
  await button('PAY ONLINE 13.00€').click();
  const bank = await opened;
  await bank.getByRole('button', { name: 'Pay' }).click();

  const card = page.getByRole('article');
  await expect(card).toContainText('Pending');
  const [order, ...more] = demo.state.orders;
  expect(more).toEqual([]);
  demo.changeOrder(order!, { status: 'processing', deliveryTime: '25' });
  await expect(card).toContainText("25'");
  demo.changeOrder(order!, { status: 'complete' });
  await expect(card).toContainText('Complete');
});
