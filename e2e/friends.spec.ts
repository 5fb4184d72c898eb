import type { Page } from '@playwright/test';
import { button, expect, test } from './fixture';
import { test as onPhone } from './phone';

const [eleni, nikos] = ['6900000000', '6911111111'];
const friendList = (page: Page) => page.locator('app-affiliate-receivers-coupons');

test.describe('a customer who invites a friend', () => {
  test.use({ signedInAs: eleni });

  test('gets a coupon after the friend has used the invitation coupon', async ({ page, browser, demo }) => {
    const code = demo.customers.get(eleni)!.affiliate_coupon_code!;
    const token = demo.signIn(nikos);
    await page.goto('/#/affiliate');
    await expect(friendList(page)).toContainText('No friend has used your code yet!');

    const friendContext = await browser.newContext({ baseURL: demo.url });
    await friendContext.addInitScript(entries => Object.assign(localStorage, entries), {
      default_language: '"en"',
      askedForOrdersNotificationPermissions: 'yes',
      qv_token: token,
    });
    const friendPage = await friendContext.newPage();
    await friendPage.goto('/#/affiliate');
    await button(friendPage, "Add friend's code").click();
    await friendPage.getByPlaceholder('Write here').fill(code.toLowerCase());
    await button(friendPage, 'OK').click();
    await expect(friendPage.getByText('Valid code from: Eleni')).toBeVisible();
    await expect.poll(() => demo.state.coupons.get(nikos)?.length).toBe(1);
    await button(friendPage, 'OK').click();
    await button(friendPage, "Add friend's code").click();
    await friendPage.getByPlaceholder('Write here').fill(code);
    await button(friendPage, 'OK').click();
    await expect(friendPage.getByText('already been created and is ready to be used')).toBeVisible();
    await friendContext.close();

    await page.reload();
    await expect(friendList(page)).toContainText('15% off, from a friend');
    await expect(button(page, 'Create coupon')).toBeDisabled();
    demo.state.coupons.get(nikos)![0].status = 'used';
    await page.reload();

    await button(page, 'Create coupon').click();
    await button(page, 'Yes').click();
    await page.getByRole('radio', { name: 'Grill & Pizza' }).click();
    await button(page, 'CASH OUT').click();
    await expect(page.getByText('Your coupon is ready.')).toBeVisible();
    await button(page, 'OK').click();
    await expect(button(page, 'Created')).toBeDisabled();
    expect(demo.state.coupons.get(eleni)).toMatchObject([{ discount: 5, store_id: 'pondic-grill' }]);
  });

  test('sends the invitation by email, and keeps the typed address when sending fails', async ({ page, demo }) => {
    await page.goto('/#/affiliate');
    const emailField = page.getByRole('textbox', { name: 'Email' });
    const sendButton = button(page, 'Send invitation via email');
    await expect(sendButton).toBeDisabled();
    await emailField.fill('nikos@example.com');
    demo.nextRequest('quenvo-affiliate-email-sharing', { fail: 500 });
    await sendButton.click();
    await expect(page.getByText('There is a connection issue')).toBeVisible();
    await expect(emailField).toHaveValue('nikos@example.com');
    await sendButton.click();
    await expect(page.getByText('Sent', { exact: true })).toBeVisible();
    await expect(emailField).toHaveValue('');
    expect(demo.state.outbox).toMatchObject([{ to: 'nikos@example.com' }]);
  });
});

onPhone.describe('on a phone', () => {
  onPhone.use({ signedInAs: eleni });

  onPhone('shares the invitation code with other apps', async ({ page, phone, demo }) => {
    const sharedContents: object[] = [];
    phone.plugins['Share']['share'] = content => void sharedContents.push(content);
    await page.goto('/#/affiliate');
    await button(page, 'Share your code').click();
    const { affiliate_coupon_code: code, affiliate_bitly: url } = demo.customers.get(eleni)!;
    const text = `Με τον κωδικό ${code} κερδίζεις 15% στην πρώτη σου παραγγελία!`;
    await expect.poll(() => sharedContents).toEqual([{ title: 'Invitation from a friend', text, url }]);
  });
});
