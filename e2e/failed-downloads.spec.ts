import type { Locator, Page } from '@playwright/test';
import { groups } from '../demo/data/groups';
import { expect, runUntil, test } from './fixture';

const started = 'NEW ORDER';
const block = 'app-block-store-modal';

/** The scripts that had come when the first page showed. */
async function scriptsOfFirstPage(page: Page) {
  await page.addInitScript(text => {
    // The test's clock has taken the place of `performance`.
    const loaded = new PerformanceObserver(() => {});
    new MutationObserver((_, observer) => {
      if (!document.body?.textContent?.includes(text)) return;
      observer.disconnect();
      loaded.observe({ type: 'resource', buffered: true });
      const names = loaded.takeRecords().map(({ name }) => name);
      document.body.dataset['scripts'] = JSON.stringify(names.filter(name => name.endsWith('.js')));
    }).observe(document, { childList: true, characterData: true, subtree: true });
  }, started);
  await page.goto('/');
  await expect(page.getByText(started)).toBeVisible();
  return new Set<string>(JSON.parse((await page.locator('body').getAttribute('data-scripts'))!));
}

/** From now on each other script is refused when it is first asked for. */
async function refuseOnce(page: Page, spared: Set<string>) {
  await page.context().route('**/*.js', route => {
    const file = route.request().url();
    if (spared.has(file)) return route.continue();
    spared.add(file);
    return route.abort();
  });
}

/** Each other script waits until the answer is called. */
async function holdLaterScripts(page: Page) {
  const spared = await scriptsOfFirstPage(page);
  let arrive = () => {};
  const arrived = new Promise<void>(resolve => (arrive = resolve));
  await page.context().route('**/*.js', async route => {
    if (!spared.has(route.request().url())) await arrived;
    await route.continue();
  });
  return arrive;
}

/** Holds back the responses of the files until `release()`. */
async function hold(page: Page, files: string) {
  let release = () => {};
  const released = new Promise<void>(resolve => (release = resolve));
  await page.route(files, async route => {
    await released;
    await route.continue();
  });
  return { release };
}

/** Resolves once the page's observers know that a file has arrived. */
const reported = (page: Page, file: string) =>
  page.evaluate(
    file =>
      new Promise<void>(resolve =>
        new PerformanceObserver(files => {
          if (files.getEntries().some(({ name }) => name.includes(file))) resolve();
        }).observe({ type: 'resource', buffered: true }),
      ),
    file,
  );

/** A file that did not come costs a tap, about which the customer hears; the next tap asks for it again. */
async function tap(button: Locator, outcome: Locator) {
  const notice = button
    .page()
    .getByRole('alertdialog')
    .filter({ hasText: /connection/ });
  await expect(async () => {
    if (await notice.isVisible()) await notice.getByRole('button').first().click();
    await button.click({ timeout: 2000 });
    await expect(outcome.or(notice).first()).toBeVisible();
    await expect(notice).toBeHidden({ timeout: 500 });
    await expect(outcome).toBeVisible({ timeout: 500 });
  }).toPass({ timeout: 90_000 });
}

test.use({ viewport: { width: 390, height: 844 } });

test('an app whose later files are all refused once wakes up by itself and works at the next tap', async ({ page }) => {
  await refuseOnce(page, await scriptsOfFirstPage(page));
  await page.reload();
  await expect(page.getByText(started)).toBeVisible();

  // The session runs, so that somebody can sign in.
  const login = page.getByRole('button', { name: 'LOGIN / REGISTER' });
  await expect(async () => {
    await page.clock.runFor(3000);
    await expect(login).toBeEnabled({ timeout: 500 });
  }).toPass();

  await tap(login, page.getByRole('textbox', { name: 'Mobile' }));
  // On a busy machine the word of one more file may lie above it by now.
  await expect(async () => {
    await page.keyboard.press('Escape');
    await expect(login).toBeVisible({ timeout: 500 });
  }).toPass();

  await tap(page.getByRole('button', { name: 'MENU', exact: true }), page.getByRole('navigation', { name: 'Menu' }));
  await page.keyboard.press('Escape');

  const tab = (name: string) => page.getByRole('navigation', { name: 'Quick access' }).getByRole('button', { name });
  await tap(tab('POINTS'), page.locator('[aria-current=page]').and(tab('POINTS')));
  await tap(tab('PRICELIST'), page.getByText('Pizza Margherita').first());
});

test.describe('a customer', () => {
  test.use({ signedInAs: '6900000000' });

  test('waits a few seconds only for a session that doesn’t load', async ({ page }) => {
    const session = '**/rooms-*.js';
    const refused = page.waitForRequest(session);
    await page.route(session, route => route.abort());
    await page.goto('/');
    await refused;
    await runUntil(page, page.getByText(started));
    await page.unroute(session);
    await runUntil(page, page.getByText('Welcome Eleni!'));
  });
});

test('other pages come once everything has that runs behind the first one', async ({ page, demo }) => {
  const asked: string[] = [];
  page.on('request', request => asked.push(request.url()));
  const catalog = () => asked.filter(url => /\/catalog-[^/]*\.js$/.test(url));
  let arrive = () => {};
  const arrived = new Promise<void>(resolve => (arrive = resolve));
  await page.route('**/rooms-*.js', async route => {
    await arrived;
    await route.continue();
  });
  await page.goto('/');
  await expect(page.getByText(started)).toBeVisible();
  await page.clock.runFor(10_000);
  expect(catalog()).toEqual([]);
  // The page itself has asked for what the app begins with.
  expect(demo.asked('settings.json')).toHaveLength(1);
  arrive();
  await expect.poll(catalog).toHaveLength(1);
});

test('an app whose very first file is refused tries again by itself', async ({ page }) => {
  await page.route('**/main-*.js', route => route.abort(), { times: 1 });
  await page.goto('/');
  await expect(page.getByText(started)).toBeVisible();
});

test('an app whose very first file never comes says so, and tries again when it is told to', async ({ page }) => {
  await page.route('**/main-*.js', route => route.abort());
  await page.goto('/');
  const again = page.getByRole('button', { name: /could not open.*Try again/ });
  await runUntil(page, again);
  const reloaded = page.waitForEvent('load');
  await again.click();
  await reloaded;
  await expect(again).toBeFocused();
  await page.unroute('**/main-*.js');
  await page.keyboard.press('Enter');
  await expect(page.getByText(started)).toBeVisible();
});

test('offers another try when no file has arrived for half a minute, and starts when the last one does', async ({
  page,
}) => {
  const [main, libraries] = [await hold(page, '**/main-*.js'), await hold(page, '**/libraries-*.js')];
  await page.goto('/', { waitUntil: 'commit' });
  const sign = page.getByRole('progressbar');
  await expect(sign).toBeVisible();
  await page.clock.runFor(20_000);
  libraries.release();
  await reported(page, '/libraries-');
  await page.clock.runFor(20_000);
  await expect(sign).toBeVisible();
  await runUntil(page, page.getByRole('button', { name: /could not open.*Try again/ }));
  main.release();
  await expect(page.getByText(started)).toBeVisible();
});

test('offers a restart while the script of a linked page does not arrive', async ({ page }) => {
  const catalog = await hold(page, '**/catalog-*.js');
  await page.goto('/#/catalog');
  const question = page.getByRole('alertdialog').filter({ has: page.getByRole('button', { name: 'Restart app' }) });
  await runUntil(page, question);
  catalog.release();
  await expect(page.getByText('Pizza Margherita').first()).toBeVisible();
  await expect(question).toBeHidden();
});

test('offers a restart when the scripts of the question itself never arrive', async ({ page, demo }) => {
  demo.next('groupapp.json', { fail: 500, times: Infinity });
  await hold(page, '**/popups-*.js');
  await page.goto('/');
  await runUntil(page, page.getByRole('button', { name: 'Restart app' }));
});

for (const file of ['main', 'start']) {
  test(`a browser that can't read the file ${file} says what it lacks`, async ({ page }) => {
    const body = 'class Newer { static ¿ }';
    await page.route(`**/${file}-*.js`, route => route.fulfill({ contentType: 'text/javascript', body }));
    await page.goto('/');
    await expect(page.getByRole('button', { name: 'This page needs a newer system. Try again' })).toBeFocused();
  });
}

test('a faulty script that another app has put into the page blames no browser', async ({ page }) => {
  let arrive = () => {};
  await page.route('**/main-*.js', route => (arrive = () => void route.continue()));
  await page.goto('/', { waitUntil: 'commit' });
  const fault = page.waitForEvent('pageerror');
  await page.addScriptTag({ content: 'class Faulty { static ¿ }' });
  await fault;
  await expect(page.getByRole('progressbar')).toBeVisible();
  arrive();
  await expect(page.getByText(started)).toBeVisible();
});

test('an app whose styles are refused at first gets them a moment later', async ({ page }) => {
  await page.route('**/styles-*.css', route => route.abort(), { times: 2 });
  await page.goto('/');
  // Without them, browsers frame each button.
  await expect(page.getByRole('button', { name: 'English' })).toHaveCSS('border-top-width', '0px');
});

test('a page that is still on its way shows that it is', async ({ page }) => {
  const arrive = await holdLaterScripts(page);
  await page.goto('/#/catalog');
  await page.reload();
  const sign = page.getByRole('main').getByRole('progressbar');
  await expect(sign).toBeVisible();
  arrive();
  await expect(page.getByText('Pizza Margherita').first()).toBeVisible();
  await expect(sign).toBeHidden();
});

test('a menu that takes long shows that it comes, and is given up for the next tap', async ({ page }) => {
  const arrive = await holdLaterScripts(page);
  await page.reload();
  await page.getByRole('button', { name: 'MENU', exact: true }).click();
  await expect(page.getByRole('main').getByRole('progressbar')).toBeVisible();
  await page.getByRole('button', { name: started }).click();
  arrive();
  await expect(page.getByRole('dialog')).toBeVisible();
  await expect(page.getByRole('navigation', { name: 'Menu' })).toBeHidden();
});

test('what a page is still about to ask does not follow the customer to the next one', async ({ page }) => {
  const arrive = await holdLaterScripts(page);
  await page.reload();
  await page.getByRole('button', { name: started }).click();
  await expect(page.getByRole('main').getByRole('progressbar')).toBeVisible();
  const tab = page.getByRole('navigation', { name: 'Quick access' }).getByRole('button', { name: 'POINTS' });
  await tab.click();
  arrive();
  await expect(tab).toHaveAttribute('aria-current', 'page');
  await page.waitForLoadState('networkidle');
  await expect(page.getByRole('dialog')).toBeHidden();
});

test('the page answers while its menu has not come, and shows it at the next tap', async ({ page }) => {
  const spared = await scriptsOfFirstPage(page);
  await page
    .context()
    .route('**/*.js', route => (spared.has(route.request().url()) ? route.continue() : route.abort()));
  await page.reload();
  const button = page.getByRole('button', { name: 'MENU', exact: true });
  await button.click();
  // The server can be reached, and some browsers never ask again for a script that has failed.
  await expect(page.getByRole('button', { name: 'Restart app' })).toBeVisible();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click();
  await expect(page.getByRole('main')).not.toHaveAttribute('inert');
  await page.context().unroute('**/*.js');
  await button.click();
  await expect(page.getByRole('navigation', { name: 'Menu' })).toBeVisible();
});

test('stays usable when the stores fail to load while it offers a restart for another failure', async ({
  page,
  demo,
}) => {
  const spared = await scriptsOfFirstPage(page);
  await page
    .context()
    .route('**/*.js', route => (spared.has(route.request().url()) ? route.continue() : route.abort()));
  const failStores = demo.next('stores.json', { delay: Infinity, fail: 500 });
  demo.next('stores.json', { fail: 500, times: Infinity });
  await page.reload();
  const question = page.getByRole('alertdialog').filter({ has: page.getByRole('button', { name: 'Restart app' }) });
  await page.getByRole('button', { name: 'MENU', exact: true }).click();
  const first = (await question.elementHandle())!;
  failStores();
  await first.waitForElementState('hidden');
  // Without stores, there is nothing to go back to.
  await question.getByRole('button', { name: 'Cancel' }).click();
  await expect(question).toBeVisible();
});

test('nobody gets past a pause whose notice could not be loaded', async ({ page, demo }) => {
  const spared = await scriptsOfFirstPage(page);
  demo.next('groupapp.json', { answer: { ...groups['pondic'].app, onlyOrderAppSuspended: true } });
  let lost = true;
  await page
    .context()
    .route('**/*.js', route => (!lost || spared.has(route.request().url()) ? route.continue() : route.abort()));
  await page.reload();
  const question = page.getByRole('alertdialog').filter({ has: page.getByRole('button', { name: 'Restart app' }) });
  const first = (await question.elementHandle())!;
  await question.getByRole('button', { name: 'Cancel' }).click();
  await first.waitForElementState('hidden');
  await expect(question).toBeVisible();
  lost = false;
  await question.getByRole('button', { name: 'Cancel' }).click();
  await expect(page.locator(block)).toBeVisible();
});

test('the cart beside the catalog comes by itself, and can be opened until then', async ({ page }) => {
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
