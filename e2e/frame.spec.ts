import type { Page } from '@playwright/test';
import { sampleMobile } from '../demo/customers';
import { expect, signIn, test } from './fixture';

const menuButton = (page: Page) => page.getByRole('button', { name: /^menu$/i });
const menu = (page: Page) => page.getByRole('navigation', { name: 'Menu' });
const menuLink = (page: Page, name: string) => menu(page).getByRole('link', { name });

const loyaltyHome = '/loyaltySystem/loyalty-home';
const bookingsHome = '/reservationSystem/reservation-home';

// Maps URLs to the pages that open in each group, for guests and for customers who may only order at a table.
for (const [group, guestRedirects, dineInRedirects] of [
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
      [loyaltyHome]: '/homepage',
      [bookingsHome]: '/homepage',
    },
    { '/points': '/catalog', '/account-settings': '/catalog', '/orders': '/orders', '/affiliate': '/catalog' },
  ],
  [
    'zelmira',
    { '/cart': loyaltyHome, '/kiosk': loyaltyHome, '/points': '/points', '/bundle-update': '/bundle-update' },
    {
      '/catalog': loyaltyHome,
      '/points': '/points',
      '/discount-coupons': '/loyaltySystem/loyalty-coupons',
      '/contests': '/loyaltySystem/loyalty-contests',
    },
  ],
  [
    'orlinda',
    {
      '/homepage': bookingsHome,
      '/catalog': bookingsHome,
      '/cart': bookingsHome,
      '/points': '/reservationSystem/reservation-points-page',
      '/affiliate': '/affiliate',
    },
    {
      '/orders': '/reservationSystem/reservation-my-dates',
      '/reservations': '/reservationSystem/reservation-my-dates',
      '/discount-coupons': '/reservationSystem/reservation-discount-coupons',
    },
  ],
] as const) {
  test(`redirects customers of ${group} from pages that they may not open`, async ({ page, demo, context }) => {
    const expectRedirects = async (paths: object) => {
      for (const [from, to] of Object.entries(paths)) {
        await page.goto(`/?x=1#${from}`);
        await expect(page, `from "${from}"`).toHaveURL(`${demo.url}/?x=1#${to}`);
        // Waits until the navigation has ended. Before that, the router might miss the next change of the URL.
        await page.waitForFunction(() => history.state?.navigationId);
      }
    };
    demo.setGroup(group);
    await expectRedirects(guestRedirects);

    demo.customers.get(sampleMobile)!.only_dinein = true;
    const token = demo.signIn(sampleMobile);
    await context.addInitScript(value => localStorage.setItem('qv_token', value), token);
    // Leaves the app, so that the next URL starts it with the token.
    await page.goto('about:blank');
    await expectRedirects(dineInRedirects);
  });
}

for (const [group, path, home] of [
  ['zelmira', '/affiliate', loyaltyHome],
  ['orlinda', '/account-settings', bookingsHome],
] as const)
  test(`leads back from ${path} to the home page of ${group}, which has no side menu`, async ({
    page,
    demo,
    context,
  }) => {
    demo.setGroup(group);
    const token = demo.signIn(sampleMobile);
    await context.addInitScript(value => localStorage.setItem('qv_token', value), token);
    await page.goto(`/#${path}`);
    await page.getByRole('button', { name: 'Back' }).click();
    await expect(page).toHaveURL(`${demo.url}/#${home}`);
    await expect(page.locator('app-tab-shell app-page')).toBeVisible();
    await expect(page.getByRole('button', { name: 'Back' })).toHaveCount(0);
  });

test('redirects customers to the catalog once their record shows that they may only order at a table', async ({
  page,
  context,
  demo,
}) => {
  demo.customers.get(sampleMobile)!.only_dinein = true;
  const token = demo.signIn(sampleMobile);
  await context.addInitScript(value => localStorage.setItem('qv_token', value), token);
  const releaseResponse = demo.nextRequest('get-customer-data', { delay: Infinity });
  await page.goto('/#/points');
  await expect.poll(() => demo.requestsFor('get-customer-data')).toHaveLength(1);
  await expect(page).toHaveURL(/points/);
  releaseResponse();
  await expect(page).toHaveURL(/catalog/);
});

test('keeps the side menu open after a double tap on its button', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await page.goto('/#/catalog');
  // Resolves with true if a second tap at the same position would close the menu as soon as it has opened.
  const secondTapClosesMenu = page.evaluate(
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
  expect(await secondTapClosesMenu).toBe(false);
});

test('shows the side menu beside the page in wide windows, and as an overlay in narrow ones', async ({ page }) => {
  // The window is lower than the menu.
  await page.setViewportSize({ width: 1500, height: 500 });
  await page.goto('/');
  await expect(menuLink(page, 'INFORMATION')).toBeVisible();
  await expect(menuButton(page)).toBeHidden();
  await expect(page.locator('main'), 'the page is as high as the window').toBeInViewport({ ratio: 1 });

  await page.setViewportSize({ width: 1499, height: 800 });
  await expect(menuLink(page, 'INFORMATION')).toBeHidden();
  await menuButton(page).click();
  await expect(menu(page).getByRole('button', { name: 'Close' })).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(menuButton(page)).toBeFocused();

  await page.keyboard.press('Enter');
  await menuLink(page, 'INFORMATION').click();
  await expect(page).toHaveURL(/#\/storeSchedule$/);
  await expect(menu(page)).toBeHidden();
  await menuButton(page).click();
  await expect(menuLink(page, 'INFORMATION')).toHaveAttribute('aria-current', 'page');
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
    signedInAs: sampleMobile,
    localStorage: { store_id: 'pondic-grill', cart: JSON.stringify(cart) },
    viewport: { width: 390, height: 844 },
  });

  test('sees the number of cart items and points in the side menu', async ({ page, demo }) => {
    await page.goto('/');
    await expect.poll(() => demo.requestsFor('calculateFinalPriceForCustomer')).toHaveLength(1);
    await menuButton(page).click();
    await expect(menu(page)).toContainText('Eleni Marinou');
    await expect(menuLink(page, 'YOUR CART')).toContainText('5');
    await expect(menuLink(page, 'POINTS')).toContainText('45');
    await expect(menuLink(page, 'POINTS').locator('ion-badge')).toHaveClass(/ion-color-success/);

    await menu(page).getByRole('button', { name: 'LOG OUT' }).click();
    await page.getByRole('button', { name: 'YES' }).click();
    await menuButton(page).click();
    await expect(menuLink(page, 'INFORMATION')).toBeVisible();
    await expect(menuLink(page, 'ORDERS')).toBeHidden();
    await expect(menu(page)).not.toContainText('45');
  });

  test('navigates with the tab bar on a phone', async ({ page }) => {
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

test.describe('a guest on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 } });

  test('must sign in before the account page opens', async ({ page, demo }) => {
    await page.goto('/');
    await page.getByRole('button', { name: 'ACCOUNT' }).click();
    await signIn(page, demo, sampleMobile);
    await expect(page.getByLabel('Last Name')).toHaveValue('Marinou');
  });

  test('opens no account page if the guest closes the login and signs in later', async ({ page, context, demo }) => {
    await page.goto('/');
    await page.getByRole('button', { name: 'ACCOUNT' }).click();
    await expect(page.getByRole('textbox', { name: 'Mobile' })).toBeFocused();
    await page.keyboard.press('Escape');
    await expect(page.getByRole('textbox', { name: 'Mobile' })).toBeHidden();

    const secondWindow = await context.newPage();
    await secondWindow.goto('/');
    await secondWindow.evaluate(token => localStorage.setItem('qv_token', token), demo.signIn(sampleMobile));
    await expect(page.getByRole('button', { name: 'LOGIN / REGISTER' })).toBeHidden();
    await expect(page.getByRole('button', { name: 'NEW ORDER' })).toBeVisible();
  });
});

test('shows a line below the header once the page is scrolled', async ({ page }) => {
  for (const path of ['cart', 'catalog']) {
    await page.goto(`/#/${path}`);
    const header = page.locator('app-page header').first();
    await expect(header).toHaveCSS('box-shadow', / 0px 0px 0px 0px/);
    await page.mouse.move(640, 500);
    await page.mouse.wheel(0, 300);
    await expect(header).toHaveCSS('box-shadow', / 0px 1px 0px 0px/);
  }
});

test('keeps the dark mode after a reload', async ({ page }) => {
  const darkSwitch = menu(page).getByRole('switch', { name: 'Dark mode' });
  await page.goto('/');
  await menuButton(page).click();
  await darkSwitch.click();
  await expect(darkSwitch).toBeChecked();
  await page.reload();
  await expect(page.locator('body')).toHaveClass(/\bdark\b/);
  expect(await page.evaluate(() => localStorage.getItem('darkTheme'))).toBe('yes');
});
