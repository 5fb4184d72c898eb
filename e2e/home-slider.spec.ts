import type { Page } from '@playwright/test';
import { groups } from '../demo/data/groups';
import { button, expect, runUntil, test } from './fixture';

const mobile = '6900000000';
const offer = (page: Page, number: number) => page.getByRole('button', { name: `Offer ${number}`, exact: true });
const offers = (page: Page) => page.locator('app-homepage-upper-slider button');
const details = (page: Page) => page.locator('app-product-details');

test.beforeEach(({ demo }) => demo.setGroup('vantelo'));

test('opens the product of an offer once the customer has selected a store', async ({ page }) => {
  await page.goto('/');
  await offer(page, 1).click();
  await page.locator('app-select-store-popup').getByRole('button', { name: 'Koukaki' }).click();
  await expect(page).toHaveURL(/#\/catalog/);
  await expect(details(page)).toContainText('Pizza Margherita');
});

test('opens the product of an offer after a retry when the menu fails to load', async ({ page, demo }) => {
  const endFault = demo.nextRequest('catalog.json', { fail: 500, times: Infinity });
  await page.goto('/');
  await offer(page, 1).click();
  await page.locator('app-select-store-popup').getByRole('button', { name: 'Koukaki' }).click();
  await button(page, 'Refresh').waitFor();
  await expect(page.locator('app-loading-indicator .spinner')).toBeHidden();
  endFault();
  await button(page, 'Refresh').click();
  await expect(details(page)).toContainText('Pizza Margherita');
});

test.describe('with a cart and an address', () => {
  const cartLine = { cart_id: '1', product_id: 'pizza-margherita', store_id: 'pondic-grill', quantity: 1 };
  const selectedAddress = { formatted_address: 'Elias Street 20', userLat: 37.9652, userLng: 23.7251 };
  const savedData = {
    store_id: 'pondic-grill',
    cart: JSON.stringify([cartLine]),
    deliveryMethodAddress: JSON.stringify({ orderPickup: false, dineIn: false, selectedAddress }),
  };
  test.use({ localStorage: savedData });

  test('asks for confirmation before an offer of another store clears the cart and the address', async ({ page }) => {
    await page.goto('/');
    await expect(button(page, 'CONTINUE ORDER Delivery: Elias Street 20')).toBeVisible();
    await offer(page, 2).click();
    const storePopup = page.locator('app-select-store-popup');
    await storePopup.getByRole('button', { name: 'Koukaki' }).click();
    await button(page, 'OK').click();

    const cafeButton = storePopup.getByRole('button', { name: 'Pangrati' });
    for (const buttonName of ['Cancel', 'Yes']) {
      await cafeButton.click();
      await expect(page.getByRole('alertdialog')).toContainText('you will have to select address again');
      expect(await page.evaluate(() => localStorage['cart'])).toContain('margherita');
      await button(page, buttonName).click();
    }
    await expect(details(page)).toContainText('Freddo espresso');
    const savedCartAndAddress = () =>
      page.evaluate(() => [localStorage['cart'], localStorage['deliveryMethodAddress']].map(v => JSON.parse(v)));
    await expect.poll(savedCartAndAddress).toMatchObject([[], { orderPickup: null, selectedAddress: null }]);
  });
});

test.describe('a customer', () => {
  test.use({ signedInAs: mobile });

  test('sees offers for new customers until the first order', async ({ page, demo }) => {
    await page.goto('/');
    await expect(offers(page)).toHaveCount(4);
    await offer(page, 3).click();
    await expect(page).toHaveURL(/#\/discount-coupons/);
    demo.addOrder(mobile);
    await page.goto('/');
    await expect(offers(page)).toHaveCount(3);
  });

  test('sees no discount for new customers, and the logo instead of the offers, if the network blocks WebSockets', async ({
    page,
    demo,
  }) => {
    demo.blockChannels();
    await page.goto('/');
    await button(page, 'NEW ORDER').click();
    const orderTypes = page.locator('app-order-now-popup');
    await expect(orderTypes).toContainText('Take away');
    await expect(orderTypes).not.toContainText('-10%');
    await runUntil(page, page.locator('.logo'));
  });
});

for (const [store_id, product_id, name, nextPopup] of [
  ['pondic-cellar', 'olive-oil', 'Olive oil', 'app-info-message-modal'],
  ['pondic-market', 'cola', 'Cola', null],
] as const) {
  test.describe(`on a phone, at a store ${nextPopup ? 'with a notice' : 'without notices'}`, () => {
    const deliveryMethodAddress = JSON.stringify({ orderPickup: store_id === 'pondic-cellar', dineIn: false });
    test.use({ viewport: { width: 390, height: 844 }, localStorage: { store_id, deliveryMethodAddress } });

    test('opens no popup before the product of the tapped offer', async ({ page, demo }) => {
      demo.setGroup('pondic');
      const slide = { fileName: 'offer.png', type: 'products', storesProducts: { [store_id]: product_id } } as const;
      const groupApp = {
        ...groups['pondic'].groupApp,
        homepage_upper_slider_active: true,
        homeUpperSliderImages: [slide],
      };
      demo.nextRequest('groupapp.json', { response: groupApp });
      const releaseResponse = demo.nextRequest(`${store_id}/en/catalog.json`, { delay: Infinity });
      const popups = page.locator('ion-modal');

      await page.goto('/');
      await offer(page, 1).click();
      await expect(page).toHaveURL(/#\/catalog/);
      await page.clock.runFor(3000);
      await expect(popups).toHaveCount(0);
      releaseResponse();
      await expect(details(page)).toContainText(name);
      await page.clock.runFor(3000);
      await expect(popups).toHaveCount(1);
      await details(page).getByRole('button', { name: 'Close' }).click();
      if (nextPopup) return runUntil(page, page.locator(nextPopup));
      await page.clock.runFor(3000);
      await expect(popups).toHaveCount(0);
    });
  });
}
