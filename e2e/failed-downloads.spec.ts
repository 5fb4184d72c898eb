import type { Locator, Page } from '@playwright/test';
import { groups } from '../demo/data/groups';
import { expect, runUntil, test } from './fixture';

const newOrderText = 'NEW ORDER';
const suspendedPopup = 'app-block-store-modal';

/** Returns the URLs of the scripts that were loaded when the first page appeared. */
async function scriptsOfFirstPage(page: Page) {
  await page.addInitScript(text => {
    // Lists the loaded files with an observer, because the fake clock replaces `performance`.
    const resourceObserver = new PerformanceObserver(() => {});
    new MutationObserver((_, observer) => {
      if (!document.body?.textContent?.includes(text)) return;
      observer.disconnect();
      resourceObserver.observe({ type: 'resource', buffered: true });
      const urls = resourceObserver.takeRecords().map(({ name }) => name);
      document.body.dataset['scripts'] = JSON.stringify(urls.filter(name => name.endsWith('.js')));
    }).observe(document, { childList: true, characterData: true, subtree: true });
  }, newOrderText);
  await page.goto('/');
  await expect(page.getByText(newOrderText)).toBeVisible();
  return new Set<string>(JSON.parse((await page.locator('body').getAttribute('data-scripts'))!));
}

/** Lets the first request for each script fail, except for the scripts in `allowed`. */
async function failEachScriptOnce(page: Page, allowed: Set<string>) {
  await page.context().route('**/*.js', route => {
    const file = route.request().url();
    if (allowed.has(file)) return route.continue();
    allowed.add(file);
    return route.abort();
  });
}

/** Opens the home page, then holds back all further scripts until the returned function is called. */
async function holdBackLaterScripts(page: Page) {
  const loadedScripts = await scriptsOfFirstPage(page);
  let release = () => {};
  const released = new Promise<void>(resolve => (release = resolve));
  await page.context().route('**/*.js', async route => {
    if (!loadedScripts.has(route.request().url())) await released;
    await route.continue();
  });
  return release;
}

/** Holds back the files that match the pattern until `release()` is called. */
async function holdBack(page: Page, files: string) {
  let release = () => {};
  const released = new Promise<void>(resolve => (release = resolve));
  await page.route(files, async route => {
    await released;
    await route.continue();
  });
  return { release };
}

/** Waits until a `PerformanceObserver` in the page has reported that the file has loaded. */
const waitUntilObserved = (page: Page, file: string) =>
  page.evaluate(
    file =>
      new Promise<void>(resolve =>
        new PerformanceObserver(files => {
          if (files.getEntries().some(({ name }) => name.includes(file))) resolve();
        }).observe({ type: 'resource', buffered: true }),
      ),
    file,
  );

/** Taps the button until `target` is visible. If a script fails to load, closes the alert and taps again. */
async function tapUntilVisible(button: Locator, target: Locator) {
  const connectionAlert = button
    .page()
    .getByRole('alertdialog')
    .filter({ hasText: /connection/ });
  await expect(async () => {
    if (await connectionAlert.isVisible()) await connectionAlert.getByRole('button').first().click();
    await button.click({ timeout: 2000 });
    await expect(target.or(connectionAlert).first()).toBeVisible();
    await expect(connectionAlert).toBeHidden({ timeout: 500 });
    await expect(target).toBeVisible({ timeout: 500 });
  }).toPass({ timeout: 90_000 });
}

test.use({ viewport: { width: 390, height: 844 } });

test('opens the login, the side menu and other pages although each of their scripts fails to load once', async ({
  page,
}) => {
  await failEachScriptOnce(page, await scriptsOfFirstPage(page));
  await page.reload();
  await expect(page.getByText(newOrderText)).toBeVisible();

  // The button is enabled once the session has started.
  const loginButton = page.getByRole('button', { name: 'LOGIN / REGISTER' });
  await expect(async () => {
    await page.clock.runFor(3000);
    await expect(loginButton).toBeEnabled({ timeout: 500 });
  }).toPass();

  await tapUntilVisible(loginButton, page.getByRole('textbox', { name: 'Mobile' }));
  // Repeats Escape, because on a slow machine an alert about another failed script may cover the login popup.
  await expect(async () => {
    await page.keyboard.press('Escape');
    await expect(loginButton).toBeVisible({ timeout: 500 });
  }).toPass();

  await tapUntilVisible(
    page.getByRole('button', { name: 'MENU', exact: true }),
    page.getByRole('navigation', { name: 'Menu' }),
  );
  await page.keyboard.press('Escape');

  const tab = (name: string) => page.getByRole('navigation', { name: 'Quick access' }).getByRole('button', { name });
  await tapUntilVisible(tab('POINTS'), page.locator('[aria-current=page]').and(tab('POINTS')));
  await tapUntilVisible(tab('PRICELIST'), page.getByText('Pizza Margherita').first());
});

test.describe('for a signed-in customer', () => {
  test.use({ signedInAs: '6900000000' });

  test('shows the home page within seconds when the session script fails to load', async ({ page }) => {
    const sessionScript = '**/services-*.js';
    const scriptRequest = page.waitForRequest(sessionScript);
    await page.route(sessionScript, route => route.abort());
    await page.goto('/');
    await scriptRequest;
    await runUntil(page, page.getByText(newOrderText));
    await page.unroute(sessionScript);
    await runUntil(page, page.getByText('Welcome Eleni!'));
  });
});

test('preloads the scripts of other pages only after the session script has loaded', async ({ page, demo }) => {
  const requestedUrls: string[] = [];
  page.on('request', request => requestedUrls.push(request.url()));
  const catalogRequests = () => requestedUrls.filter(url => /\/catalog-[^/]*\.js$/.test(url));
  let releaseServices = () => {};
  const servicesReleased = new Promise<void>(resolve => (releaseServices = resolve));
  await page.route('**/services-*.js', async route => {
    await servicesReleased;
    await route.continue();
  });
  await page.goto('/');
  await expect(page.getByText(newOrderText)).toBeVisible();
  await page.clock.runFor(10_000);
  expect(catalogRequests()).toEqual([]);
  // `index.html` has requested the settings; the app doesn't request them again.
  expect(demo.requestsFor('settings.json')).toHaveLength(1);
  releaseServices();
  await expect.poll(catalogRequests).toHaveLength(1);
});

test('loads the main script again by itself when the first request fails', async ({ page }) => {
  await page.route('**/main-*.js', route => route.abort(), { times: 1 });
  await page.goto('/');
  await expect(page.getByText(newOrderText)).toBeVisible();
});

test('shows a "Try again" button when the main script keeps failing to load', async ({ page }) => {
  await page.route('**/main-*.js', route => route.abort());
  await page.goto('/');
  const tryAgain = page.getByRole('button', { name: /could not open.*Try again/ });
  await runUntil(page, tryAgain);
  const pageLoad = page.waitForEvent('load');
  await tryAgain.click();
  await pageLoad;
  await expect(tryAgain).toBeFocused();
  await page.unroute('**/main-*.js');
  await page.keyboard.press('Enter');
  await expect(page.getByText(newOrderText)).toBeVisible();
});

test('shows "Try again" if no file has arrived for 30 seconds, but still starts when the last file arrives', async ({
  page,
}) => {
  const [mainScript, librariesScript] = [
    await holdBack(page, '**/main-*.js'),
    await holdBack(page, '**/libraries-*.js'),
  ];
  await page.goto('/', { waitUntil: 'commit' });
  const indicator = page.getByRole('progressbar');
  await expect(indicator).toBeVisible();
  await page.clock.runFor(20_000);
  librariesScript.release();
  await waitUntilObserved(page, '/libraries-');
  await page.clock.runFor(20_000);
  await expect(indicator).toBeVisible();
  await runUntil(page, page.getByRole('button', { name: /could not open.*Try again/ }));
  mainScript.release();
  await expect(page.getByText(newOrderText)).toBeVisible();
});

test('offers a restart while the script of the requested page does not arrive', async ({ page }) => {
  const catalogScript = await holdBack(page, '**/catalog-*.js');
  await page.goto('/#/catalog');
  const restartDialog = page
    .getByRole('alertdialog')
    .filter({ has: page.getByRole('button', { name: 'Restart app' }) });
  await runUntil(page, restartDialog);
  catalogScript.release();
  await expect(page.getByText('Pizza Margherita').first()).toBeVisible();
  await expect(restartDialog).toBeHidden();
});

test('offers a restart even if the script of the restart dialog never arrives', async ({ page, demo }) => {
  demo.nextRequest('groupapp.json', { fail: 500, times: Infinity });
  await holdBack(page, '**/popups-*.js');
  await page.goto('/');
  await runUntil(page, page.getByRole('button', { name: 'Restart app' }));
});

for (const file of ['main', 'start']) {
  test(`asks for a newer system when the browser can't parse the ${file} script`, async ({ page }) => {
    const body = 'class Newer { static ¿ }';
    await page.route(`**/${file}-*.js`, route => route.fulfill({ contentType: 'text/javascript', body }));
    await page.goto('/');
    await expect(page.getByRole('button', { name: 'This page needs a newer system. Try again' })).toBeFocused();
  });
}

for (const [file, path, buttonName, content] of [
  ['start', '/', /Try again/, newOrderText],
  ['catalog', '/#/catalog', 'Restart app', 'Pizza Margherita'],
] as const)
  test(`replaces a damaged ${file} script in the browser cache`, async ({ page, demo }) => {
    const [script] = new RegExp(`${file}-[\\w-]+\\.js`).exec(await (await page.request.get('/')).text())!;
    demo.nextRequest(script, { truncate: true });
    await page.goto(path);
    const restartButton = page.getByRole('button', { name: buttonName });
    await expect(restartButton).toBeVisible();
    await page.waitForLoadState('networkidle');
    await restartButton.click();
    await expect(page.getByText(content).first()).toBeVisible();
  });

test('does not ask for a newer system if a script that is not part of the app has a syntax error', async ({ page }) => {
  let releaseMainScript = () => {};
  await page.route('**/main-*.js', route => (releaseMainScript = () => void route.continue()));
  await page.goto('/', { waitUntil: 'commit' });
  const syntaxError = page.waitForEvent('pageerror');
  await page.addScriptTag({ content: 'class Faulty { static ¿ }' });
  await syntaxError;
  await expect(page.getByRole('progressbar')).toBeVisible();
  releaseMainScript();
  await expect(page.getByText(newOrderText)).toBeVisible();
});

test('loads the style sheet again after failed requests', async ({ page }) => {
  await page.route('**/styles-*.css', route => route.abort(), { times: 2 });
  await page.goto('/');
  // Without the style sheet, browsers draw a border around each button.
  await expect(page.getByRole('button', { name: 'English' })).toHaveCSS('border-top-width', '0px');
});

test('requests an icon again until it has loaded', async ({ page, demo }) => {
  const endFault = demo.nextRequest('back.svg', { fail: 503, times: Infinity });
  await page.goto('/#/cart');
  const icon = page.getByRole('button', { name: 'Back' }).locator('app-icon');
  await expect(icon).toBeVisible();
  await expect.poll(() => demo.requestsFor('back.svg').length).toBeGreaterThan(0);
  const emptyIcon = await icon.screenshot();
  endFault();
  await expect(async () => {
    await page.clock.runFor(1000);
    expect((await icon.screenshot()).equals(emptyIcon)).toBe(false);
  }).toPass();
});

test('shows a loading indicator until the script of the page has arrived', async ({ page }) => {
  const releaseScripts = await holdBackLaterScripts(page);
  await page.goto('/#/catalog');
  await page.reload();
  const indicator = page.getByRole('main').getByRole('progressbar');
  await expect(indicator).toBeVisible();
  releaseScripts();
  await expect(page.getByText('Pizza Margherita').first()).toBeVisible();
  await expect(indicator).toBeHidden();
});

test('does not open a slowly loading side menu after the customer has tapped another button', async ({ page }) => {
  const releaseScripts = await holdBackLaterScripts(page);
  await page.reload();
  await page.getByRole('button', { name: 'MENU', exact: true }).click();
  await expect(page.getByRole('main').getByRole('progressbar')).toBeVisible();
  await page.getByRole('button', { name: newOrderText }).click();
  releaseScripts();
  await expect(page.getByRole('dialog')).toBeVisible();
  await expect(page.getByRole('navigation', { name: 'Menu' })).toBeHidden();
});

test('does not open a slowly loading popup after the customer has left its page', async ({ page }) => {
  const releaseScripts = await holdBackLaterScripts(page);
  await page.reload();
  await page.getByRole('button', { name: newOrderText }).click();
  await expect(page.getByRole('main').getByRole('progressbar')).toBeVisible();
  const tab = page.getByRole('navigation', { name: 'Quick access' }).getByRole('button', { name: 'POINTS' });
  await tab.click();
  releaseScripts();
  await expect(tab).toHaveAttribute('aria-current', 'page');
  await page.waitForLoadState('networkidle');
  await expect(page.getByRole('dialog')).toBeHidden();
});

test('stays usable when the side menu fails to load, and opens it at the next tap', async ({ page }) => {
  const loadedScripts = await scriptsOfFirstPage(page);
  await page
    .context()
    .route('**/*.js', route => (loadedScripts.has(route.request().url()) ? route.continue() : route.abort()));
  await page.reload();
  const menuButton = page.getByRole('button', { name: 'MENU', exact: true });
  await menuButton.click();
  // Some browsers never request a failed script again, so the app offers a restart.
  await expect(page.getByRole('button', { name: 'Restart app' })).toBeVisible();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click();
  await expect(page.getByRole('main')).not.toHaveAttribute('inert');
  await page.context().unroute('**/*.js');
  await menuButton.click();
  await expect(page.getByRole('navigation', { name: 'Menu' })).toBeVisible();
});

test('keeps offering a restart after Cancel if the stores have failed to load, because the app needs them', async ({
  page,
  demo,
}) => {
  const loadedScripts = await scriptsOfFirstPage(page);
  await page
    .context()
    .route('**/*.js', route => (loadedScripts.has(route.request().url()) ? route.continue() : route.abort()));
  const failStores = demo.nextRequest('stores.json', { delay: Infinity, fail: 500 });
  demo.nextRequest('stores.json', { fail: 500, times: Infinity });
  await page.reload();
  const restartDialog = page
    .getByRole('alertdialog')
    .filter({ has: page.getByRole('button', { name: 'Restart app' }) });
  await page.getByRole('button', { name: 'MENU', exact: true }).click();
  const firstDialog = (await restartDialog.elementHandle())!;
  failStores();
  await firstDialog.waitForElementState('hidden');
  // The app can't work without stores, so the dialog opens again.
  await restartDialog.getByRole('button', { name: 'Cancel' }).click();
  await expect(restartDialog).toBeVisible();
});

test('keeps the app blocked while the group has paused ordering, even if the popup about it fails to load', async ({
  page,
  demo,
}) => {
  const loadedScripts = await scriptsOfFirstPage(page);
  demo.nextRequest('groupapp.json', { response: { ...groups['pondic'].groupApp, onlyOrderAppSuspended: true } });
  let isFailing = true;
  await page
    .context()
    .route('**/*.js', route =>
      !isFailing || loadedScripts.has(route.request().url()) ? route.continue() : route.abort(),
    );
  await page.reload();
  const restartDialog = page
    .getByRole('alertdialog')
    .filter({ has: page.getByRole('button', { name: 'Restart app' }) });
  const firstDialog = (await restartDialog.elementHandle())!;
  await restartDialog.getByRole('button', { name: 'Cancel' }).click();
  await firstDialog.waitForElementState('hidden');
  await expect(restartDialog).toBeVisible();
  isFailing = false;
  await restartDialog.getByRole('button', { name: 'Cancel' }).click();
  await expect(page.locator(suspendedPopup)).toBeVisible();
});

test('loads the side cart again after a failure, and shows a link to the cart until then', async ({ page }) => {
  await page.setViewportSize({ width: 1440, height: 900 });
  await page.route('**/cart-*.js', route => route.abort());
  await page.goto('/#/catalog');
  await expect(page.locator('app-side-cart-place').getByRole('link', { name: 'YOUR CART' })).toBeVisible();
  await page.unroute('**/cart-*.js');
  await expect(async () => {
    await page.clock.runFor(10_000);
    await expect(page.locator('app-side-cart')).toBeVisible({ timeout: 500 });
  }).toPass();
});
