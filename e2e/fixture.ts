import { type Browser, type Locator, type Page, test as base, expect } from '@playwright/test';
import { type Demo, createDemo } from '../demo/demo';

/** Start of most tests: a Tuesday at noon in Greece, when the demo's stores are open. */
export const noon = '2026-03-03T12:00+02:00';

interface Options {
  /** Start time of the clocks of back end and browser. */
  time: string;
  /**
   * Entries of localStorage before the app starts. Defaults: English, and the question about push notifications is
   * already answered.
   */
  localStorage: Record<string, string>;
  /** Mobile number of a customer who is signed in from the start. */
  signedInAs: string | undefined;
  /** Delays responses as on a phone network. `SLOW=7` does so in all tests, with 7 as random seed. */
  slow: boolean;
}

/** Errors that Chromium reports when code changes the frozen state in place. */
const frozenStateError = /Cannot assign to read only property|not extensible|Cannot delete property/;

/** Playwright's `test` with a demo back end for each worker, which is reset before every test. */
export const test = base.extend<Options & { resetDemo: void }, { demo: Demo }>({
  demo: [
    async ({}, use) => {
      const demo = await createDemo();
      await use(demo);
      demo.close();
    },
    { scope: 'worker' },
  ],
  resetDemo: [
    async ({ demo, time, slow }, use, info) => {
      demo.reset();
      demo.setTime(time);
      const { SLOW: seed = `${Math.floor(Math.random() * 1000)}` } = process.env;
      if (slow) demo.slowDown(seed);
      await use();
      if (slow && info.status !== info.expectedStatus) console.log(`Responses were delayed as with SLOW=${seed}`);
    },
    { auto: true },
  ],
  browser: [
    async ({ browser, browserName }, use) => {
      if (browserName === 'firefox') skipColorScheme(browser);
      await use(browser);
    },
    { scope: 'worker' },
  ],
  context: async ({ context, demo }, use) => {
    await context.clock.install({ time: demo.now() });
    await context.addInitScript(allowDateSubclasses);
    const errors: string[] = [];
    context.on('console', message => errors.push(message.text()));
    context.on('weberror', error => errors.push(String(error.error())));
    await use(context);
    expect(errors.filter(text => frozenStateError.test(text))).toEqual([]);
  },
  // Differs from the stores' time zone, so that tests fail if the app confuses the two.
  timezoneId: 'UTC',
  baseURL: ({ demo }, use) => use(demo.url),
  time: [noon, { option: true }],
  localStorage: [{}, { option: true }],
  signedInAs: [undefined, { option: true }],
  slow: [Boolean(process.env['SLOW']), { option: true }],
  storageState: ({ demo, resetDemo: _, localStorage: entries, signedInAs }, use) => {
    const allEntries = {
      default_language: '"en"',
      askedForOrdersNotificationPermissions: 'yes',
      ...(signedInAs && { qv_token: demo.signIn(signedInAs) }),
      ...entries,
    };
    const localStorage = Object.entries(allEntries).map(([name, value]) => ({ name, value }));
    return use({ cookies: [], origins: [{ origin: demo.url, localStorage }] });
  },
});

/** Returns the button with exactly this name. */
export const button = (area: Page | Locator, name: string | RegExp) => area.getByRole('button', { name, exact: true });

/** Step of the fake clock in milliseconds; shorter if responses are delayed, so that requests don't time out. */
const clockStep = process.env['SLOW'] ? 250 : 1000;

/** Advances the page's clock until `locator` is visible: in steps, because many timers start only after a response. */
export const runUntil = (page: Page, locator: Locator, step = clockStep) =>
  expect(async () => {
    await page.clock.runFor(step);
    await expect(locator).toBeVisible({ timeout: 100 });
  }).toPass({ intervals: [50] });

/** Waits until the browser's history has `below` entries of the app before the current one. */
export const expectHistoryEntries = (page: Page, below: number) =>
  expect.poll(() => page.evaluate(() => history.state?.below ?? 0)).toBe(below);

/** Simulates that the app goes to the background or returns. In tests, browsers report every page as visible. */
export const switchApp = (page: Page, direction: 'away' | 'back') =>
  page.evaluate(hidden => {
    Object.defineProperty(document, 'hidden', { configurable: true, value: hidden });
    Object.defineProperty(document, 'visibilityState', { configurable: true, value: hidden ? 'hidden' : 'visible' });
    document.dispatchEvent(new Event('visibilitychange', { bubbles: true }));
  }, direction === 'away');

/** Enters mobile number and one-time code in the open login popup. */
export async function signIn(page: Page, demo: Demo, mobile: string) {
  await page.getByRole('textbox', { name: 'Mobile' }).fill(mobile);
  await page.getByRole('button', { name: /^(Add mobile|Login)$/ }).click();
  const code = page.getByRole('textbox', { name: /code/ });
  await expect(code).toBeFocused();
  await code.fill(demo.code(mobile));
  await code.press('Enter');
}

/** Checks whether a second tap at the same position would hit `selector` once a popup has opened or closed. */
export const secondTapHits = (page: Page, selector: string, event: 'Present' | 'Dismiss') =>
  page.evaluate(
    ([selector, event]) =>
      new Promise<boolean>(done => {
        let tap: MouseEvent;
        const check = () => done(!!document.elementFromPoint(tap.clientX, tap.clientY)?.closest(selector));
        document.addEventListener('click', click => (tap = click), { capture: true });
        document.addEventListener(`did${event}`, check, { once: true });
      }),
    [selector, event],
  );

/** Skips Playwright's command for light or dark mode: the installed Firefox rejects it, which would fail every test. */
function skipColorScheme(browser: Browser) {
  type Session = { send(command: string, ...args: unknown[]): Promise<unknown> };
  type Driver = { _connection: { toImpl(browser: Browser): { _browserSession: Session } } };
  const session = (browser as unknown as Driver)._connection.toImpl(browser)._browserSession;
  const send = session.send.bind(session);
  session.send = async (command, ...args) => command !== 'emulation.setMediaFeaturesOverride' && send(command, ...args);
}

/** Lets classes extend `Date`, as the app does for time zones. The fake clock's `Date` doesn't allow this. */
function allowDateSubclasses() {
  const RealDate = Date.prototype.constructor as DateConstructor;
  window.Date = new Proxy(Date, {
    construct: (fakeDate, args, newTarget) =>
      Reflect.construct(RealDate, args.length ? args : [fakeDate.now()], newTarget) as Date,
  });
}

/** Opens a second window, in which the customer signs out and another one signs in. */
export async function signInOtherCustomer(page: Page, demo: Demo, mobile: string) {
  const token = demo.signIn(mobile);
  const secondWindow = await page.context().newPage();
  await secondWindow.goto('/');
  await secondWindow.evaluate(token => {
    localStorage.removeItem('qv_token');
    localStorage.setItem('qv_token', token);
  }, token);
}

export { expect };
