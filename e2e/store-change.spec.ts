import type { Page } from '@playwright/test';
import { expect, test } from './fixture';

const line = (store_id: string) => ({ cart_id: '1', product_id: 'margherita', store_id, quantity: 1 });
const slot = { date: '05-01-2026', hour: '13:30', selectedMethod: 'takeaway' };
const visit = {
  store_id: 'pondic-grill',
  cart: JSON.stringify([line('pondic-grill')]),
  deliveryMethodAddress: JSON.stringify({ orderPickup: true, dineIn: false, selectedPreorderDate: slot }),
  selectedPaymentMethodID: '"cash"',
  checkboxPromotions: '[{"promo_id":"1","promoCheckbox":true}]',
};

const kept = (page: Page) => page.evaluate(() => ({ ...localStorage }) as Record<string, string>);

test.describe('an app that is opened again', () => {
  test.use({ saved: visit });

  test('keeps what was chosen at its store', async ({ page, demo }) => {
    await page.goto('/');
    await expect.poll(() => demo.asked('quenvo-get-preorder-days')).toHaveLength(1);
    expect(await kept(page)).toMatchObject(visit);
  });

  test('at another store leaves the cart behind, and the choices that belong to it', async ({ page }) => {
    await page.goto('/#/catalog/pondic-market');
    await expect.poll(() => kept(page)).not.toHaveProperty('cart');
    const { store_id, deliveryMethodAddress, ...others } = await kept(page);
    expect(store_id).toBe('pondic-market');
    // The market does not hand over at the door; elsewhere the choice still holds.
    expect(deliveryMethodAddress).toBe(visit.deliveryMethodAddress);
    expect(others).not.toHaveProperty('selectedPaymentMethodID');
    expect(others).not.toHaveProperty('checkboxPromotions');
  });
});

test('a store that only hands over at the door needs no choice', async ({ page }) => {
  await page.goto('/#/catalog/pondic-cellar');
  const method = async () => JSON.parse((await kept(page))['deliveryMethodAddress'] ?? 'null');
  await expect.poll(method).toMatchObject({ orderPickup: true, dineIn: false });
});
