import type { Page } from '@playwright/test';
import { expect, test } from './fixture';

const mobile = '6900000000';
const offline = 'No active internet connection!';
const login = (page: Page) => page.getByRole('button', { name: 'LOGIN / REGISTER' });
const exit = (page: Page) => page.getByRole('button', { name: 'Exit' });
const token = (page: Page) => page.evaluate(() => localStorage.getItem('qv_token'));

async function askForCode(page: Page, number: string) {
  await login(page).click();
  await page.getByRole('textbox', { name: 'mobile' }).fill(number);
  await page.getByRole('button', { name: 'OK' }).click();
}

async function enterCode(page: Page, code: string) {
  await page.getByRole('textbox', { name: 'code' }).fill(code);
  await page.getByRole('button', { name: 'OK' }).click();
}

test('a guest signs in with a code, stays signed in, and leaves nothing behind', async ({ page, demo }) => {
  await page.goto('/');
  await askForCode(page, '690 000 0000');
  await enterCode(page, '12345x');
  await expect(page.getByText('Λανθασμένος ή ληγμένος κωδικός!')).toBeVisible();
  expect(await token(page)).toBeNull();

  await askForCode(page, '690 000 0000');
  await expect(page.getByRole('textbox', { name: 'code' })).toBeVisible();
  await enterCode(page, demo.code(mobile));
  await expect(page.getByText(mobile)).toBeVisible();
  await expect.poll(() => demo.asked('renew_token')).toHaveLength(1);

  await page.reload();
  await expect(page.getByText(mobile)).toBeVisible();

  await exit(page).click();
  await page.getByRole('button', { name: 'YES' }).click();
  await expect(login(page)).toBeVisible();
  expect(await token(page)).toBeNull();
});

test.describe('a signed-in customer', () => {
  test.use({ signedInAs: mobile });

  test('is a guest again once the token is refused', async ({ page, demo }) => {
    demo.state.tokens.clear();
    await page.goto('/');
    await expect(login(page)).toBeVisible();
    await expect.poll(() => token(page)).toBeNull();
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
    await page.clock.install();
    await page.goto('/');
    await expect.poll(() => demo.asked('renew_token')).toHaveLength(1);

    demo.holdChannels();
    await page.clock.runFor(4000);
    await expect(page.getByText(offline)).toBeHidden();
    await page.clock.runFor(4000);
    await expect(page.getByText(offline)).toBeVisible();

    demo.holdChannels(false);
    await page.clock.runFor(7000);
    await expect(page.getByText(offline)).toBeHidden();
  });
});
