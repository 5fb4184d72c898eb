import type { Page } from '@playwright/test';
import { groups } from '../demo/data/groups';
import { allDay, openingHours, week } from '../demo/data/hours';
import type { Demo } from '../demo/demo';
import type { GroupApp, InfoMessage } from '../src/core/records/group';
import type { Store } from '../src/core/records/store';
import { button, expect, switchApp, test } from './fixture';

const { groupApp, stores } = groups['pondic'];
const alert = (page: Page) => page.getByRole('alertdialog');

/** Changes settings of the demo's main group and of all its stores. */
function configure(demo: Demo, group: Partial<GroupApp>, store: Partial<Store> = {}) {
  demo.nextRequest('groupapp.json', { response: { ...groupApp, ...group }, times: Infinity });
  demo.nextRequest('stores.json', { response: stores.map(original => ({ ...original, ...store })), times: Infinity });
}

const createStores = (count: number) =>
  Array.from({ length: count }, (_, i) => stores[i] ?? { ...stores[0], store_id: `pondic-${i}` });

const createNotice = (id: string, fields: Partial<InfoMessage>): InfoMessage => ({
  id,
  active: true,
  activePeriod: 'permanent',
  schedule: week(allDay),
  page: ['home'],
  title: { en: id },
  ...fields,
});

test('opens a link in a message in place of the app if the browser opens no tabs', async ({ page, demo }) => {
  const title = { en: '<a href="https://elsewhere.example/">Read more</a>' };
  configure(demo, { quenvo_info_messages: [createNotice('1', { title, view_type: ['alert'] })] });
  await page.route('https://elsewhere.example/', route => route.fulfill({ body: 'More' }));
  await page.addInitScript(() => (window.open = () => null));
  await page.goto('/');
  await page.getByRole('link', { name: 'Read more' }).click();
  await expect(page).toHaveURL('https://elsewhere.example/');
});

test('asks for the order type only if the stores offer several', async ({ page, demo }) => {
  await page.goto('/');
  await button(page, 'NEW ORDER').click();
  await expect(page.locator('app-order-now-popup')).toBeVisible();

  configure(demo, {}, { disableOrderPickup: true, dinein: false });
  await page.reload();
  await button(page, 'NEW ORDER').click();
  await expect(page.locator('app-new-address-modal')).toBeVisible();
  await expect(page.locator('app-order-now-popup')).toBeHidden();
});

for (const setting of [{ disableOrderDelivery: true }, { deliveryAreas: [] }])
  test(`explains that no store delivers instead of asking for an address if all stores have ${JSON.stringify(setting)}`, async ({
    page,
    demo,
  }) => {
    const design_settings = { ...groupApp.design_settings, infoShowDeliveryButton: true };
    configure(demo, { design_settings }, { ...setting, disableOrderPickup: true, dinein: false });
    await page.goto('/');
    await button(page, 'NEW ORDER').click();
    await expect(page.getByText('Order delivery is not available!')).toBeVisible();
  });

test('keeps the button NEW ORDER in view when there are many stores', async ({ page, demo }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  demo.nextRequest('groupapp.json', { response: { ...groupApp, pointsSystem: false } });
  demo.nextRequest('stores.json', { response: createStores(40) });
  await page.goto('/');
  await expect(page.locator('app-store-buttons button')).toHaveCount(40);
  await expect(button(page, 'NEW ORDER')).toBeInViewport();
});

test('selects a store whose picture is covered by the empty area for messages', async ({ page, demo }) => {
  await page.setViewportSize({ width: 1440, height: 900 });
  const response = { ...groupApp, pointsSystem: false, images_select_store_quenvo: true };
  demo.nextRequest('groupapp.json', { response });
  demo.nextRequest('stores.json', { response: createStores(8) });
  await page.goto('/');
  await page.locator('app-store-buttons button').last().click();
  await expect(page).toHaveURL(/#\/catalog/);
});

test.describe('with an unfinished order', () => {
  const line = { cart_id: '1', product_id: 'pizza-margherita', store_id: 'pondic-grill', quantity: 1 };
  const savedData = {
    store_id: 'pondic-grill',
    cart: JSON.stringify([line]),
    deliveryMethodAddress: JSON.stringify({ orderPickup: true, dineIn: false }),
  };
  test.use({ localStorage: savedData });
  const continueButton = (page: Page) => page.getByRole('button', { name: 'Take Away: Grill & Pizza, Koukaki' });

  test('offers to continue the order, or to open the catalog if the cart is empty', async ({ page }) => {
    await page.goto('/');
    await expect(continueButton(page)).toContainText('CONTINUE ORDER');
    await page.evaluate(() => localStorage.removeItem('cart'));
    await page.reload();
    await expect(continueButton(page)).toContainText('CONTINUE TO CATALOG');
    await continueButton(page).click();
    await expect(page).toHaveURL(/#\/catalog/);
  });

  test('asks for confirmation before a change of store clears the cart', async ({ page, demo }) => {
    configure(demo, { pointsSystem: false });
    await page.goto('/');
    await button(page, 'Pangrati').click();
    await button(page, 'Cancel').click();
    await expect(continueButton(page)).toContainText('CONTINUE ORDER');
    await button(page, 'Pangrati').click();
    await button(page, 'Yes').click();
    await expect(page).toHaveURL(/#\/catalog/);
    await expect.poll(() => page.evaluate(() => localStorage['cart'])).toBe('[]');
  });
});

test('does not open a notice before the customer has closed the side menu', async ({ page, demo }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  const notices = [createNotice('Sunday roast', { view_type: ['modal'] })];
  demo.nextRequest('groupapp.json', { response: { ...groupApp, quenvo_info_messages: notices } });
  const release = demo.nextRequest('stores.json', { response: stores, delay: Infinity });
  await page.goto('/');
  const menu = page.getByRole('navigation', { name: 'Menu' });
  await button(page, 'MENU').click();
  await expect(menu).toBeVisible();
  release();
  const notice = page.locator('app-info-message-modal');
  // Waits long enough for a notice to open, which must not happen while the menu is open.
  for (let i = 0; i < 3; i++) {
    await page.clock.runFor(1000);
    await page.waitForLoadState('networkidle');
  }
  await expect(notice).toBeHidden();
  await menu.getByRole('button', { name: 'Close' }).click();
  await expect(notice).toBeVisible();
});

test('keeps a notice hidden until the next day if the customer closed it, but not if it closed by itself', async ({
  page,
  demo,
}) => {
  const notices = [
    createNotice('Sunday roast', { view_type: ['alert'], alert_link: 'https://pondic.example' }),
    createNotice('Two for one', { view_type: ['alert'], auto_dismiss: true, auto_dismiss_seconds: 9 }),
  ];
  configure(demo, { quenvo_info_messages: notices });
  const [roastNotice, offerNotice] = notices.map(({ id }) => page.locator('app-info-message', { hasText: id }));

  await page.goto('/');
  await expect(offerNotice).toBeVisible();
  await page.clock.runFor(12_000);
  await expect(offerNotice).toBeHidden();
  const linkedPagePromise = page.waitForEvent('popup');
  await roastNotice.getByRole('button', { name: 'Sunday roast' }).click();
  await (await linkedPagePromise).close();
  await roastNotice.getByRole('button', { name: 'Close' }).click();
  await expect(roastNotice).toBeHidden();

  // A closed notice stays hidden for 23 hours, here until 09:00 UTC.
  await page.clock.setSystemTime('2026-03-04T08:59Z');
  await page.reload();
  await expect(offerNotice).toBeVisible();
  await expect(roastNotice).toBeHidden();
  await page.clock.setSystemTime('2026-03-04T09:01Z');
  await page.reload();
  await expect(roastNotice).toBeVisible();
});

test.describe('a customer with enough points for a reward', () => {
  test.use({ signedInAs: '6900000000' });

  test('can open the points and start an order below a notice', async ({ page, demo }) => {
    const notice = createNotice('Sunday roast', { view_type: ['alert'] });
    const { design_settings } = groupApp;
    for (const [width, height, simplified_homepage] of [
      [390, 844, false],
      [820, 1180, false],
      [320, 568, true],
    ] as const) {
      configure(demo, {
        quenvo_info_messages: [notice],
        design_settings: { ...design_settings, simplified_homepage },
      });
      await page.setViewportSize({ width, height });
      await page.goto('/');
      await expect(page.locator('app-info-message')).toBeVisible();
      // A trial click fails if another element covers the button.
      if (!simplified_homepage) await page.getByText('CASH OUT POINTS').click({ trial: true });
      await expect(button(page, 'NEW ORDER')).toBeInViewport({ ratio: 1 });
      await button(page, 'NEW ORDER').click({ trial: true });
    }
  });
});

test.describe('just before midnight', () => {
  test.use({ time: '2026-03-03T23:59+02:00' });

  test("replaces the notice for Tuesday by Wednesday's while the page stays open", async ({ page, demo }) => {
    const noticeFor = (id: string, weekday: number) =>
      createNotice(id, { view_type: ['alert'], schedule: week(openingHours(), { [weekday]: allDay }) });
    configure(demo, { quenvo_info_messages: [noticeFor('Closed today', 2), noticeFor('Fresh fish', 3)] });
    const notices = page.locator('app-info-message');
    await page.goto('/');
    await expect(notices).toHaveText(['Closed today']);
    await page.clock.runFor(90_000);
    await expect(notices).toHaveText(['Fresh fish']);
  });
});

test('opens each notice once, the notice of the group before the notice of the store', async ({ page, demo }) => {
  configure(
    demo,
    { quenvo_info_messages: [createNotice('From the group', { view_type: ['modal'] })] },
    { quenvo_info_messages: [createNotice('From the store', { view_type: ['modal'] })] },
  );
  await page.goto('/');
  const popup = page.locator('app-info-message-modal');
  for (const title of ['From the group', 'From the store']) {
    await expect(popup).toContainText(title);
    await popup.getByRole('button', { name: 'Close' }).click();
  }
  await expect(popup).toBeHidden();
  await page.goto('/#/points');
  await page.goto('/#/homepage');
  await page.clock.runFor(5000);
  await expect(popup).toBeHidden();
});

test('skips a notice that has ended while another one was open', async ({ page, demo }) => {
  const period = { activePeriod: 'discrete', activeDateFrom: 1, activeDateTo: demo.now() + 60_000 } as const;
  const notices = [
    createNotice('Sunday roast', { view_type: ['modal'] }),
    createNotice('Last minute', { view_type: ['modal'], ...period }),
    createNotice('Two for one', { view_type: ['modal'] }),
  ];
  configure(demo, { quenvo_info_messages: notices });
  await page.goto('/');
  const popup = page.locator('app-info-message-modal');
  await expect(popup).toContainText('Sunday roast');
  await page.clock.runFor(90_000);
  await popup.getByRole('button', { name: 'Close' }).click();
  await expect(popup).toContainText('Two for one');
});

test.describe('at a closed store', () => {
  test.use({ localStorage: { store_id: 'pondic-cellar' }, time: '2026-03-03T03:00+02:00' });

  test('shows the opening hours in an alert', async ({ page }) => {
    await page.goto('/');
    await expect(alert(page)).toBeVisible();
    const text = await alert(page).locator('.alert-message').innerText();
    expect(text.split('\n')).toEqual(['We are closed right now.', 'Today: 09:00 - 15:00, 17:00 - 22:00']);
    await expect(alert(page).getByRole('heading'), 'name of the store').toContainText('Cellar');
    await button(page, 'OK').click();
    await expect(alert(page)).toBeHidden();
  });

  test('shows the alert in the language selected while the opening hours were loading', async ({ page, demo }) => {
    const release = demo.nextRequest('store-online', { delay: Infinity });
    await page.goto('/');
    await expect.poll(() => demo.requestsFor('store-online')).toHaveLength(1);
    await button(page, 'Deutsch').click();
    release();
    await expect(alert(page)).toContainText('Wir haben gerade geschlossen.');
  });
});

test.describe('at a store that closes while the app is in the background', () => {
  test.use({ localStorage: { store_id: 'pondic-cafe' } });

  test('shows the opening hours on return to the catalog, at most once an hour', async ({ page, demo }) => {
    let checks = 1;
    const waitForCheck = () => expect.poll(() => demo.requestsFor('store-online')).toHaveLength(checks++);
    const returnAt = async (time: string) => {
      await switchApp(page, 'away');
      demo.setTime(time);
      await page.clock.setSystemTime(demo.now());
      await switchApp(page, 'back');
      await waitForCheck();
    };
    await page.goto('/#/catalog');
    await waitForCheck();
    await page.clock.runFor(1000);
    for (const day of ['2026-03-03', '2026-03-04']) {
      await returnAt(`${day}T23:40+02:00`);
      await expect(alert(page)).toContainText('We are closed right now.');
      await button(page, 'OK').click();
      await returnAt(`${day}T23:50+02:00`);
      await page.clock.runFor(3000);
      await expect(alert(page)).toBeHidden();
    }
  });
});

test.describe('at a store without deliveries today', () => {
  const mobile = '6900000000';
  test.use({ signedInAs: mobile, localStorage: { store_id: 'pondic-cafe' } });
  const noDelivery = {
    success: true,
    delivery_status: false,
    pickup_status: true,
    schedule_comments: 'No couriers today',
  };

  test.describe('for a guest at a table', () => {
    const selectedDineInTable = { table_id: 'grill-2', name: 'Table 2' };
    const deliveryMethodAddress = JSON.stringify({ orderPickup: false, dineIn: true, selectedDineInTable });
    test.use({ localStorage: { store_id: 'pondic-grill', deliveryMethodAddress } });

    test('does not mention that delivery is unavailable', async ({ page, demo }) => {
      demo.nextRequest('store-online', { response: noDelivery });
      await page.goto('/');
      await expect.poll(() => demo.requestsFor('store-online')).toHaveLength(1);
      await page.clock.runFor(3000);
      await expect(alert(page)).toBeHidden();
    });
  });

  test('explains why delivery is unavailable once the customer selects it', async ({ page, demo }) => {
    const restoreDelivery = demo.nextRequest('store-online', { response: noDelivery, times: Infinity });
    demo.customers.get(mobile)!.addresses = [
      { address_id: '1', formatted_address: 'Platanou Square 3', userLat: 37.965, userLng: 23.75 },
    ];
    await page.goto('/');
    await expect.poll(() => demo.requestsFor('store-online')).toHaveLength(1);
    await button(page, 'NEW ORDER').click();
    await page.locator('app-order-now-popup').getByText('Delivery', { exact: true }).click();
    await page.getByRole('button', { name: 'Platanou Square 3' }).click();
    await expect(alert(page)).toContainText('No couriers today');
    await button(page, 'OK').click();
    const deliveryTime = page.locator('app-order-time').first();
    await expect(deliveryTime).toHaveText('CLOSED');

    // The app checks the store again when the customer returns after ten minutes.
    restoreDelivery();
    await switchApp(page, 'away');
    await page.clock.fastForward('10:00');
    await switchApp(page, 'back');
    await expect(deliveryTime).toHaveText('30 minutes');
  });
});

test('hides the button NEW ORDER from guests if the catalog shows only favourites, which guests do not have', async ({
  page,
  demo,
}) => {
  configure(demo, {}, { showOnlyFavoritesCatalog: true });
  await page.goto('/');
  await expect(button(page, 'LOGIN / REGISTER')).toBeEnabled();
  await expect(button(page, 'NEW ORDER')).toBeHidden();
});

test('changes the language after a tap on a flag', async ({ page }) => {
  await page.goto('/');
  await button(page, 'Deutsch').click();
  await expect(button(page, 'NEUE BESTELLUNG')).toBeVisible();
  expect(await page.evaluate(() => localStorage['default_language'])).toBe('"de"');
});

test.describe('on a new device', () => {
  test.use({ localStorage: { default_language: '' } });

  for (const group of ['orlinda', 'zelmira'])
    test(`shows the home page of ${group} in Greek until another language is selected`, async ({ page, demo }) => {
      demo.setGroup(group);
      await page.goto('/');
      await expect(page.getByRole('link', { name: 'Αρχική' })).toBeVisible();
      await button(page, 'English').click();
      await expect(page.getByRole('link', { name: 'Home' })).toBeVisible();
    });
});
