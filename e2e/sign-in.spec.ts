import type { Page } from '@playwright/test';
import { expect, test } from './fixture';

const mobile = '6900000000';
const token = (page: Page) => page.evaluate(() => localStorage.getItem('qv_token'));

async function askForCode(page: Page, typed = mobile) {
  await page.getByRole('button', { name: 'LOGIN / REGISTER' }).click();
  await page.getByRole('textbox', { name: 'Mobile' }).fill(typed);
  await page.getByRole('button', { name: 'Add mobile' }).click();
  return page.getByRole('textbox', { name: '6-digit code' });
}

test('a guest signs in with number and code, and still is after a reload', async ({ page, demo }) => {
  await page.goto('/');
  const code = await askForCode(page, '690 000 0000');
  await expect(code).toBeFocused();
  expect(demo.asked('create_one_time_password')).toMatchObject([{ body: { mobile, platform: 'browser' } }]);

  await code.pressSequentially('12345');
  await expect(page.getByRole('button', { name: 'OK' })).toBeDisabled();
  await code.fill(demo.code(mobile));
  await code.press('Enter');
  await expect(page.getByText(mobile)).toBeVisible();
  await expect(page.getByRole('dialog')).toBeHidden();
  await expect.poll(() => demo.asked('renew_token')).toHaveLength(1);
  expect(demo.state.tokens.has((await token(page)) ?? '')).toBe(true);

  await page.reload();
  await expect(page.getByText(mobile)).toBeVisible();
});

test('a wrong code signs nobody in', async ({ page, demo }) => {
  await page.goto('/');
  const code = await askForCode(page);
  await code.fill(demo.code(mobile) === '000000' ? '111111' : '000000');
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(page.getByText('Λανθασμένος ή ληγμένος κωδικός!')).toBeVisible();
  expect(await token(page)).toBeNull();
});
