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
