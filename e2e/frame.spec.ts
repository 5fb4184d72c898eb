import type { Page } from '@playwright/test';
import { knownMobile } from '../demo/customers';
import { expect, signIn, test } from './fixture';

const menuButton = (page: Page) => page.getByRole('button', { name: /^menu$/i });
const menu = (page: Page) => page.getByRole('navigation', { name: 'Menu' });
const entry = (page: Page, name: string) => menu(page).getByRole('link', { name });

const loyalty = '/loyaltySystem/loyalty-home';
const bookings = '/reservationSystem/reservation-home';

/** By group: where an address leads, for guests and for customers who may only order at a table. */
for (const [group, ways, atTheTable] of [
  [
    'pondic',
    {
      '': '/homepage',
      '/app/cart': '/cart',
      '/app/categoriesBrowser': '/catalog',
      '/homepage/summer': '/homepage/summer',
      '/nowhere': '/homepage',
      '/catalog/pondic-cafe': '/catalog/pondic-cafe',
      '/reservations/new-reservation': '/reservations/new-reservation',
      '/account-settings': '/homepage',
      '/kiosk': '/homepage',
      [loyalty]: '/homepage',
      [bookings]: '/homepage',
    },
    { '/points': '/catalog', '/account-settings': '/catalog', '/orders': '/orders', '/affiliate': '/catalog' },
  ],
  [
    'zelmira',
    { '/cart': loyalty, '/kiosk': loyalty, '/points': '/points', '/bundle-update': '/bundle-update' },
    { '/catalog': loyalty, '/points': '/points' },
  ],
  [
    'orlinda',
    { '/homepage': bookings, '/catalog': bookings, '/cart': bookings, '/points': bookings, '/affiliate': '/affiliate' },
    { '/orders': bookings },
  ],
] as const) {
  test(`the addresses of ${group} lead where its customers may go`, async ({ page, demo, context }) => {
    const follow = async (list: object) => {
      for (const [from, to] of Object.entries(list)) {
        await page.goto(`/?x=1#${from}`);
        await expect(page, `from "${from}"`).toHaveURL(`${demo.url}/?x=1#${to}`);
        // An address that changes while the router still ends the last change may be lost on it.
        await page.waitForFunction(() => history.state?.navigationId);
      }
    };
    demo.group(group);
    await follow(ways);

    demo.customers.get(knownMobile)!.only_dinein = true;
    const token = demo.signIn(knownMobile);
    await context.addInitScript(value => localStorage.setItem('qv_token', value), token);
    await page.reload();
    await expect.poll(() => demo.asked('get-customer-data')).toHaveLength(1);
    await follow(atTheTable);
  });
}

test('a guest at a table is led away from what is not theirs once it is known who they are', async ({
  page,
  context,
  demo,
}) => {
  demo.customers.get(knownMobile)!.only_dinein = true;
  const token = demo.signIn(knownMobile);
  await context.addInitScript(value => localStorage.setItem('qv_token', value), token);
  const arrives = demo.next('get-customer-data', { delay: Infinity });
  await page.goto('/#/points');
  await expect.poll(() => demo.asked('get-customer-data')).toHaveLength(1);
  await expect(page).toHaveURL(/points/);
  arrives();
  await expect(page).toHaveURL(/catalog/);
});

test('who taps twice to see the menu has it open', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await page.goto('/#/catalog');
  // The second tap comes as soon as the menu is there, however busy the machine is.
  const closes = page.evaluate(
    () =>
      new Promise(done =>
        document.addEventListener('click', ({ clientX, clientY }) => {
          const tapAgain = () =>
            document.querySelector('app-side-menu.above') &&
            done(!!document.elementFromPoint(clientX, clientY)?.closest('app-side-menu'));
          new MutationObserver(tapAgain).observe(document.body, { subtree: true, attributeFilter: ['class'] });
        }),
      ),
  );
  await menuButton(page).click();
  expect(await closes).toBe(false);
});

test('the menu stands beside the page in wide windows and opens above it in others', async ({ page }) => {
  await page.setViewportSize({ width: 1500, height: 800 });
  await page.goto('/');
  await expect(entry(page, 'INFORMATION')).toBeVisible();
  await expect(menuButton(page)).toBeHidden();

  await page.setViewportSize({ width: 1499, height: 800 });
  await expect(entry(page, 'INFORMATION')).toBeHidden();
  await menuButton(page).click();
  await expect(menu(page).getByRole('button', { name: 'Close' })).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(menuButton(page)).toBeFocused();

  await page.keyboard.press('Enter');
  await entry(page, 'INFORMATION').click();
  await expect(page).toHaveURL(/#\/storeSchedule$/);
  await expect(menu(page)).toBeHidden();
  await menuButton(page).click();
  await expect(entry(page, 'INFORMATION')).toHaveAttribute('aria-current', 'page');
  await page.mouse.click(1000, 400);
  await expect(menu(page)).toBeHidden();
});

test.describe('a customer', () => {
  const cart = [
    { product_id: 'pizza-margherita', quantity: 3 },
    { product_id: 'lamb-chops', quantity: 1.5, enable_quantity_step: true, quantity_step: 0.5 },
    { product_id: 'skewers', quantity: 12, disable_qty: true },
  ].map((line, i) => ({ ...line, cart_id: `${i}`, store_id: 'pondic-grill' }));
  test.use({
    signedInAs: knownMobile,
    saved: { store_id: 'pondic-grill', cart: JSON.stringify(cart) },
    viewport: { width: 390, height: 844 },
  });

  test('reads in the menu what waits where', async ({ page, demo }) => {
    await page.goto('/');
    await expect.poll(() => demo.asked('calculateFinalPriceForCustomer')).toHaveLength(1);
    await menuButton(page).click();
    await expect(menu(page)).toContainText('Eleni Marinou');
    await expect(entry(page, 'YOUR CART')).toContainText('5');
    await expect(entry(page, 'POINTS')).toContainText('45');
    await expect(entry(page, 'POINTS').locator('ion-badge')).toHaveClass(/ion-color-success/);

    await menu(page).getByRole('button', { name: 'LOG OUT' }).click();
    await page.getByRole('button', { name: 'YES' }).click();
    await menuButton(page).click();
    await expect(entry(page, 'INFORMATION')).toBeVisible();
    await expect(entry(page, 'ORDERS')).toBeHidden();
    await expect(menu(page)).not.toContainText('45');
  });

  test('gets around with the tabs of a phone', async ({ page }) => {
    const tab = (name: string) => page.getByRole('navigation', { name: 'Quick access' }).getByRole('button', { name });
    await page.goto('/');
    await tab('POINTS').click();
    await expect(page).toHaveURL(/#\/points$/);
    await expect(tab('POINTS')).toHaveAttribute('aria-current', 'page');
    await tab('ACCOUNT').click();
    await expect(page).toHaveURL(/#\/account-settings$/);
    await page.setViewportSize({ width: 900, height: 844 });
    await expect(tab('POINTS')).toBeHidden();
  });
});

test.describe('a guest with a phone', () => {
  test.use({ viewport: { width: 390, height: 844 } });

  test('signs in for the account, and finds it', async ({ page, demo }) => {
    await page.goto('/');
    await page.getByRole('button', { name: 'ACCOUNT' }).click();
    await signIn(page, demo, knownMobile);
    await expect(page.getByLabel('Last Name')).toHaveValue('Marinou');
  });

  test('who gave that up stays on the page when another window signs in', async ({ page, context, demo }) => {
    await page.goto('/');
    await page.getByRole('button', { name: 'ACCOUNT' }).click();
    await expect(page.getByRole('textbox', { name: 'Mobile' })).toBeFocused();
    await page.keyboard.press('Escape');
    await expect(page.getByRole('textbox', { name: 'Mobile' })).toBeHidden();

    const second = await context.newPage();
    await second.goto('/');
    await second.evaluate(token => localStorage.setItem('qv_token', token), demo.signIn(knownMobile));
    await expect(page.getByRole('button', { name: 'LOGIN / REGISTER' })).toBeHidden();
    await expect(page.getByRole('button', { name: 'NEW ORDER' })).toBeVisible();
  });
});

test('the bar parts from what slides under it', async ({ page }) => {
  for (const path of ['cart', 'catalog']) {
    await page.goto(`/#/${path}`);
    const bar = page.locator('app-page header').first();
    await expect(bar).toHaveCSS('box-shadow', / 0px 0px 0px 0px/);
    await page.mouse.move(640, 500);
    await page.mouse.wheel(0, 300);
    await expect(bar).toHaveCSS('box-shadow', / 0px 1px 0px 0px/);
  }
});

test('the dark stays dark', async ({ page }) => {
  const dark = menu(page).getByRole('switch', { name: 'Dark mode' });
  await page.goto('/');
  await menuButton(page).click();
  await dark.click();
  await expect(dark).toBeChecked();
  await page.reload();
  await expect(page.locator('body')).toHaveClass(/\bdark\b/);
  expect(await page.evaluate(() => localStorage.getItem('darkTheme'))).toBe('yes');
});
