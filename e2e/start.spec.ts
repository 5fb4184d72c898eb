import { groups } from '../demo/data/groups';
import { openByLink, openFirstPage } from '../tools/first-page';
import { expect, runUntil, test } from './fixture';

const restartText = 'Failed to get important data, check your internet connection!';
const newOrderText = 'NEW ORDER';

test.describe(() => {
  test.use({ locale: 'de-AT' });

  test('offers to try again when the settings cannot be loaded', async ({ page }) => {
    await page.route('**/settings.json', route => route.abort());
    await page.goto('/');
    await expect(page.getByRole('alert')).toContainText('Internetverbindung');
    await page.unroute('**/settings.json');
    await page.getByRole('button', { name: 'Noch einmal versuchen' }).click();
    await expect(page.getByText(newOrderText)).toBeVisible();
  });
});

for (const [problem, file, fault] of [
  ['no configuration', 'groupapp.json', { fail: 500 }],
  ['an empty configuration', 'groupapp.json', { response: {} }],
  ['a damaged configuration', 'groupapp.json', { truncate: true }],
  ['no theme', 'pondic.json', { fail: 500 }],
  ['an empty theme', 'pondic.json', { response: {} }],
  ['no stores', 'stores.json', { fail: 'connection' }],
  ['an empty list of stores', 'stores.json', { response: [] }],
] as const) {
  test(`offers a restart when the server returns ${problem}`, async ({ page, demo }) => {
    const endFault = demo.nextRequest(file, { ...fault, times: Infinity });
    await page.goto('/');
    const restartDialog = page.getByRole('alertdialog');
    await expect(restartDialog).toContainText(restartText);
    // The app can't continue without this data, so the dialog opens again after Cancel.
    await restartDialog.getByRole('button', { name: 'Cancel' }).click();
    await expect(restartDialog).toContainText(restartText);
    endFault();
    await page.getByRole('button', { name: 'Restart app' }).click();
    await expect(page.getByText(newOrderText)).toBeVisible();
    await expect(page.getByRole('alertdialog')).toBeHidden();
  });
}

for (const [state, fault, message] of [
  ['load late', { delay: 3000 }, restartText],
  [
    'never load',
    { delay: Infinity, times: Infinity },
    'The app could not open. Please check your internet connection.',
  ],
] as const) {
  test(`shows a readable error instead of translation keys when the translations ${state}`, async ({ page, demo }) => {
    await page.goto('/');
    // Lets the browser cache the scripts of the restart dialog, so that they don't load later than the translations.
    await page.waitForLoadState('networkidle');
    demo.nextRequest('groupapp.json', { fail: 500, times: Infinity });
    demo.nextRequest('assets/i18n/en.json', fault);
    await page.reload();
    await runUntil(page, page.getByRole('button', { name: /restart|try again/i }), 100);
    await expect(page.locator('body')).toContainText(message);
  });
}

test('reports a failed start without waiting for the texts of the saved language', async ({ page, demo }) => {
  const languages = groups['pondic'].groupApp.languages?.filter(({ code }) => code === 'el');
  demo.nextRequest('groupapp.json', { response: { ...groups['pondic'].groupApp, languages } });
  demo.nextRequest('assets/i18n/en.json', { delay: Infinity, times: Infinity });
  demo.nextRequest('assets/i18n/el.json', { fail: 500, times: Infinity });
  await page.goto('/');
  // The request for `en.json`, the saved language, times out only after 30 seconds. The message must appear earlier.
  await expect(page.getByRole('alert')).toContainText('could not open', { timeout: 15_000 });
});

test('opens the linked page and store after a restart when the page script failed to load', async ({ page }) => {
  await page.route('**/catalog-*.js', route => route.abort());
  await page.goto('/#/catalog/pondic-market');
  const restartButton = page.getByRole('button', { name: 'Restart app' });
  await expect(restartButton).toBeVisible();
  await page.unroute('**/catalog-*.js');
  await restartButton.click();
  await expect(page.getByText('Fruit & vegetables').first()).toBeVisible();
  await expect(page.getByRole('button', { pressed: true })).toHaveText('Kypseli');
});

test('freezes the state, so that tests notice code that mutates it', async ({ page }) => {
  await page.addInitScript(() => {
    const { freeze } = Object;
    Object.freeze = <T>(value: T) => {
      if ('appInitLoading' in Object(value)) document.documentElement.dataset['frozen'] = 'yes';
      return freeze(value);
    };
  });
  await page.goto('/');
  await expect(page.locator('html[data-frozen]')).toBeVisible();
});

test('shows a centred loading indicator during a slow start, even if the style sheet is missing', async ({
  page,
  demo,
}) => {
  const release = demo.nextRequest('pondic.json', { delay: Infinity });
  await page.route('**/styles-*.css', route => route.abort());
  await page.goto('/');
  const indicator = page.locator('ion-app').getByRole('progressbar');
  await expect(indicator).toBeVisible();
  const { x, width } = (await indicator.boundingBox())!;
  expect(x + width / 2).toBeCloseTo(page.viewportSize()!.width / 2, 0);
  await page.unroute('**/styles-*.css');
  release();
  await expect(page.getByText(newOrderText)).toBeVisible();
  await expect(page.getByRole('progressbar')).toBeHidden();
});

test('starts with the default theme if the group has none, and without a theme if the default one is missing', async ({
  page,
  demo,
}) => {
  demo.setGroup('talvero');
  await page.goto('/');
  await expect(page.getByText(newOrderText)).toBeVisible();
  expect(demo.requestsFor('sorvel.json')).toHaveLength(1);
  const readPrimaryColour = () => document.documentElement.style.getPropertyValue('--ion-color-primary');
  expect(await page.evaluate(readPrimaryColour)).toBe('#2c5d8f');

  demo.nextRequest('sorvel.json', { fail: 404, times: Infinity });
  await page.reload();
  await expect(page.getByText(newOrderText)).toBeVisible();
  expect(await page.evaluate(readPrimaryColour)).toBe('');
});

test('loads new texts and catalogs after an update despite the browser cache', async ({ page, context, demo }) => {
  const [textsFile, catalogFile] = ['assets/i18n/en.json', 'pondic-cafe/en/catalog.json'];
  const files = { [textsFile]: `/${textsFile}`, [catalogFile]: `/catalog/${catalogFile}` };
  for (const file of Object.keys(files)) demo.nextRequest(file, { immutable: true });
  await page.goto('/#/catalog/pondic-cafe');
  await expect(page.getByText('Freddo espresso').first()).toBeVisible();
  await expect(page.getByRole('button', { name: 'Search products' })).toBeVisible();

  for (const [file, url] of Object.entries(files)) {
    const currentText = await (await page.request.get(url)).text();
    const newContent = JSON.parse(
      currentText.replaceAll('Freddo espresso', 'Flat white').replaceAll('Search products', 'Find something'),
    );
    demo.nextRequest(file, { response: newContent });
  }
  const laterPage = await context.newPage();
  await laterPage.goto('/#/catalog/pondic-cafe');
  await expect(laterPage.getByText('Flat white').first()).toBeVisible();
  await expect(laterPage.getByRole('button', { name: 'Find something' })).toBeVisible();
});

test.describe('on a device with saved settings', () => {
  const savedData = { default_language: '"de"', darkTheme: 'yes', store_id: 'pondic-market' };
  test.use({ localStorage: savedData });

  test('restores the saved language, dark mode and store', async ({ page, demo }) => {
    const releaseSettings = demo.nextRequest('settings.json', { delay: Infinity });
    await page.goto('/');
    // Otherwise, browsers offer to translate the page from Greek.
    expect(await page.locator('html').getAttribute('lang'), 'the language is set before the app starts').toBe('de');
    releaseSettings();
    await expect(page.getByText('NEUE BESTELLUNG')).toBeVisible();
    await expect(page.locator('body')).toHaveClass(/\bdark\b/);
    expect(await page.evaluate(() => ({ ...localStorage }))).toMatchObject(savedData);
  });

  test('ignores the saved dark mode when the group disables it', async ({ page, demo }) => {
    const { groupApp } = groups['pondic'];
    demo.nextRequest('groupapp.json', {
      response: { ...groupApp, design_settings: { ...groupApp.design_settings, disable_app_darkmode: true } },
    });
    await page.goto('/');
    await expect(page.getByText('NEUE BESTELLUNG')).toBeVisible();
    await expect(page.locator('body')).not.toHaveClass(/\bdark\b/);
  });
});

test('selects the store from the URL, or the default store when the URL names an unknown one', async ({ page }) => {
  const selectedStore = page.getByRole('button', { pressed: true });
  await page.goto('/#/catalog/unknown');
  await expect(selectedStore).toHaveText('Koukaki');
  await page.goto('/?x=1#/catalog/pondic-market');
  await expect(selectedStore).toHaveText('Kypseli');
});

test('blocks the app with a notice when the group takes no orders', async ({ page, demo }) => {
  demo.setGroup('fendrio');
  await page.goto('/');
  const suspendedPopup = page.locator('app-block-store-modal');
  await expect(suspendedPopup).toContainText('We are on holiday until 25 August.');
  const [buttonArea, button] = [suspendedPopup.locator('.buttons'), suspendedPopup.locator('ion-button')];
  await expect(button).toHaveText('See where we are');
  await expect(button).toBeVisible();
  expect((await button.boundingBox())!.width).toBeCloseTo((await buttonArea.boundingBox())!.width, 0);

  await page.keyboard.press('Escape');
  await page.mouse.click(5, 5);
  await expect(suspendedPopup).toBeVisible();
});

test('asks customers to phone the store when all stores are deactivated', async ({ page, demo }) => {
  const stores = groups['pondic'].stores.map(store => ({ ...store, storeDeactivated: true }));
  demo.nextRequest('stores.json', { response: stores });
  await page.goto('/');
  await expect(page.locator('app-block-store-modal')).toContainText('Please contact the store directly by phone.');
});

const groupWithSplashScreen = {
  ...groups['pondic'].groupApp,
  splash_screen_active: true,
  splash_screen_active_browser: true,
  splashScreenImage: 'pizza.png',
};

test('shows the splash screen of the group for four seconds, in narrow windows only', async ({ page, demo }) => {
  demo.nextRequest('groupapp.json', { response: groupWithSplashScreen, times: 2 });
  const splashPicture = page.locator('img[src*="splashscreen/pizza.png"]');

  await page.setViewportSize({ width: 899, height: 800 });
  await page.clock.pauseAt(demo.now() + 60_000);
  await page.goto('/');
  await runUntil(page, splashPicture, 20);
  await page.clock.runFor(1000);
  await expect(splashPicture).toBeVisible();
  await expect(page.getByText(newOrderText)).toBeHidden();
  await page.clock.runFor(4000);
  await expect(page.getByText(newOrderText)).toBeVisible();
  await expect(splashPicture).toBeHidden();

  await page.clock.resume();
  await page.setViewportSize({ width: 900, height: 800 });
  await page.reload();
  await expect(page.getByText(newOrderText)).toBeVisible();
});

test.describe('for a signed-in customer', () => {
  test.use({ signedInAs: '6900000000', viewport: { width: 390, height: 844 } });

  test('signs the customer in once, while the splash screen is visible', async ({ page, demo }) => {
    demo.nextRequest('groupapp.json', { response: groupWithSplashScreen });
    await page.clock.pauseAt(demo.now() + 60_000);
    await page.goto('/');
    await expect(async () => {
      await page.clock.runFor(20);
      expect(demo.requestsFor('get-customer-data')).toHaveLength(1);
    }).toPass({ intervals: [50] });
    await expect(page.locator('main'), 'the app waits for the splash screen').toHaveCount(0);
    await page.clock.resume();
    await expect(page.getByText('Welcome Eleni!')).toBeVisible();
    expect(demo.requestsFor('get-customer-data')).toHaveLength(1);
  });
});

test('loads few scripts for the first page and shows it without layout shifts', async ({ page }) => {
  const requestedUrls: string[] = [];
  page.on('request', request => requestedUrls.push(request.url()));
  const { scriptBytes, layoutShift } = await openFirstPage(page);
  const indexOfRequest = (file: RegExp) => requestedUrls.findIndex(url => file.test(url));
  expect(indexOfRequest(/settings\.json/), 'the settings are requested first').toBeLessThan(
    indexOfRequest(/\/angular-/),
  );
  expect(scriptBytes).toBeGreaterThan(100_000);
  expect(scriptBytes).toBeLessThan(160_000);
  expect(layoutShift).toBeLessThan(0.001);
});

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 } });

  for (const [name, maxBytes] of [
    ['catalog', 280_000],
    ['cart', 320_000],
    ['points', 300_000],
  ] as const) {
    test(`loads few scripts when a link opens the ${name} page`, async ({ page, demo }) => {
      const { scriptCount, scriptBytes } = await openByLink(page, name);
      expect(scriptCount).toBeLessThanOrEqual(16);
      await expect(page.locator(`link[data-preload~=${name}][rel=modulepreload]`)).not.toHaveCount(0);
      expect(scriptBytes).toBeGreaterThan(100_000);
      expect(scriptBytes).toBeLessThan(maxBytes);
      // The page uses the prefetched catalog instead of requesting it again.
      expect(demo.requestsFor('catalog.json').length).toBeLessThanOrEqual(1);
    });
  }
});
