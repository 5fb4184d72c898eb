import type { Page } from '@playwright/test';
import { expect, test } from './fixture';

async function openBurger(page: Page) {
  await page.goto('/#/catalog');
  await page.getByRole('button', { name: 'Classic burger', exact: true }).first().click();
  return page.locator('ion-modal', { has: page.getByRole('dialog', { name: 'Classic burger', exact: true }) });
}

test.describe('in a window 800 pixels wide', () => {
  test.use({ viewport: { width: 800, height: 900 } });

  test('shows the options of a product one at a time in a narrow window', async ({ page }) => {
    const burger = await openBurger(page);
    const next = burger.getByRole('button', { name: 'NEXT' });
    const heading = (name: string) => burger.getByRole('heading', { name });
    await expect(burger.locator('app-option-block')).toHaveCount(1);
    await expect(burger.getByRole('radio', { name: 'Bun' })).toBeChecked();

    // "Brioche" is selected already. Tapping it again confirms it and closes the popup.
    await heading('Bun').getByRole('button').click();
    const buns = page.locator('ion-modal', { has: page.getByRole('dialog', { name: 'Bun', exact: true }) });
    await buns.getByRole('radio', { name: 'Brioche' }).click();
    await expect(buns).toBeHidden();
    await next.click();
    await expect(heading('How done')).toBeVisible();

    const swipe = async (distance: number) => {
      const bounds = (await burger.locator('app-option-stepper').boundingBox())!;
      const [x, y] = [bounds.x + bounds.width / 2, bounds.y + 100];
      await page.mouse.move(x, y);
      await page.mouse.down();
      await page.mouse.move(x + distance / 2, y, { steps: 4 });
      await page.mouse.move(x + distance, y, { steps: 4 });
      await page.mouse.up();
    };
    await swipe(-160);
    await expect(heading('Something more')).toBeVisible();
    await swipe(160);
    await expect(heading('How done')).toBeVisible();

    await burger.getByRole('radio', { name: 'How done' }).press('ArrowRight');
    await expect(heading('Something more')).toBeVisible();
    await next.press('Enter');
    await next.press('Enter');
    await expect(burger.getByRole('textbox', { name: 'Comments' })).toBeVisible();
    await expect(next).toBeHidden();
    await expect(heading('Your choices in the product')).toBeVisible();
    await expect(burger.locator('app-option-stepper app-option-summary')).toContainText('Brioche');
    await burger.getByRole('button', { name: /^ADD 7\.50€/ }).click();
    await expect(burger).toBeHidden();
  });
});

test.describe('in a window 801 pixels wide', () => {
  test.use({ viewport: { width: 801, height: 900 } });

  test('shows all options of a product at once in a wide window', async ({ page }) => {
    const burger = await openBurger(page);
    await expect(burger.locator('app-option-block')).toHaveCount(4);
    await expect(burger.locator('app-option-stepper')).toHaveCount(0);
  });
});
