import type { Page } from '@playwright/test';
import { expect, test } from './fixture';

const mobile = '6900000000';
const offline = 'No active internet connection!';
const login = (page: Page) => page.getByRole('button', { name: 'LOGIN / REGISTER' });
const token = (page: Page) => page.evaluate(() => localStorage.getItem('qv_token'));

test.describe('a signed-in customer', () => {
  test.use({ signedInAs: mobile });

  test('is a guest again once the token is refused', async ({ page, demo }) => {
    demo.state.tokens.clear();
    await page.goto('/');
    await expect(login(page)).toBeVisible();
    await expect.poll(() => token(page)).toBeNull();
  });

  test('leaves nothing behind', async ({ page }) => {
    await page.goto('/');
    await page.getByRole('button', { name: 'Menu', exact: true }).click();
    await page.getByRole('button', { name: 'LOG OUT' }).click();
    await page.getByRole('button', { name: 'YES' }).click();
    await expect(login(page)).toBeVisible();
    expect(await token(page)).toBeNull();
  });

  test('hears in every window what the server reports, also after the connection was gone', async ({
    page,
    context,
    demo,
  }) => {
    const second = await context.newPage();
    for (const window of [page, second]) await window.goto('/');
    await expect.poll(() => demo.asked('renew_token')).toHaveLength(2);

    demo.dropChannels();
    await expect.poll(() => demo.asked('renew_token')).toHaveLength(4);
    demo.send(mobile, { event: 'piraeus_info_popup', comments: 'Your bank says yes' });
    for (const window of [page, second]) await expect(window.getByText('Your bank says yes')).toBeVisible();
  });

  test('is told of a lost connection only when it stays away', async ({ page, demo }) => {
    await page.goto('/');
    await expect.poll(() => demo.asked('renew_token')).toHaveLength(1);

    demo.holdChannels();
    await page.clock.runFor(4000);
    await expect(page.getByText(offline)).toHaveCount(0);
    await page.clock.runFor(4000);
    // In the page's head, where it stays, and as a message.
    await expect(page.getByText(offline)).toHaveCount(2);

    demo.holdChannels(false);
    await page.clock.runFor(7000);
    await expect(page.getByText(offline)).toHaveCount(0);
  });
});
