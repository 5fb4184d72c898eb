import type { Page } from '@playwright/test';
import { expect, test } from './fixture';

async function openBurger(page: Page) {
  await page.goto('/#/catalog');
  await page.getByRole('button', { name: 'Classic burger', exact: true }).first().click();
  return page.locator('ion-modal', { has: page.getByRole('dialog', { name: 'Classic burger', exact: true }) });
}

test.describe('in a window 800 pixels wide', () => {
  test.use({ viewport: { width: 800, height: 900 } });

  test('shows the options of a product one at a time', async ({ page }) => {
    const burgerDetails = await openBurger(page);
    const nextButton = burgerDetails.getByRole('button', { name: 'NEXT' });
    const heading = (name: string) => burgerDetails.getByRole('heading', { name });
    await expect(burgerDetails.locator('app-option-block')).toHaveCount(1);
    await expect(burgerDetails.getByRole('radio', { name: 'Bun' })).toBeChecked();

    // "Brioche" is selected already. Tapping it again confirms it and closes the popup.
    await heading('Bun').getByRole('button').click();
    const bunPopup = page.locator('ion-modal', { has: page.getByRole('dialog', { name: 'Bun', exact: true }) });
    await bunPopup.getByRole('radio', { name: 'Brioche' }).click();
    await expect(bunPopup).toBeHidden();
    await nextButton.click();
    await expect(heading('How done')).toBeVisible();

    const swipe = async (distance: number) => {
      const bounds = (await burgerDetails.locator('app-option-stepper').boundingBox())!;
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

    await burgerDetails.getByRole('radio', { name: 'How done' }).press('ArrowRight');
    await expect(heading('Something more')).toBeVisible();
    await nextButton.press('Enter');
    await nextButton.press('Enter');
    await expect(burgerDetails.getByRole('textbox', { name: 'Comments' })).toBeVisible();
    await expect(nextButton).toBeHidden();
    await expect(heading('Your choices in the product')).toBeVisible();
    await expect(burgerDetails.locator('app-option-stepper app-option-summary')).toContainText('Brioche');
    await burgerDetails.getByRole('button', { name: /^ADD 7\.50€/ }).click();
    await expect(burgerDetails).toBeHidden();
  });
});

test.describe('in a window 801 pixels wide', () => {
  test.use({ viewport: { width: 801, height: 900 } });

  test('shows all options of a product at once', async ({ page }) => {
    const burgerDetails = await openBurger(page);
    await expect(burgerDetails.locator('app-option-block')).toHaveCount(4);
    await expect(burgerDetails.locator('app-option-stepper')).toHaveCount(0);
  });
});
