import { expect, test } from './fixture';

test.use({ locale: 'de-AT' });

test('an app that cannot read its settings says so and starts on another try', async ({ page }) => {
  await page.route('**/settings.json', route => route.abort());
  await page.goto('/');
  await expect(page.getByRole('alert')).toContainText('Internetverbindung');
  await page.unroute('**/settings.json');
  await page.getByRole('button', { name: 'Noch einmal versuchen' }).click();
  await expect(page.locator('app-root')).not.toBeEmpty();
});
