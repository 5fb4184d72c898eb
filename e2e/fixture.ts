import { type Browser, type Locator, type Page, test as base, expect } from '@playwright/test';
import { type Demo, createDemo } from '../demo/demo';

/** An ordinary Tuesday at the stores, which are open then whenever the tests run. */
export const noon = '2026-03-03T12:00+02:00';

interface Options {
  /** When the test begins, for the back end and the browser alike. */
  time: string;
  /**
   * What the device has saved before the app starts. Unless this says otherwise, it speaks English and has been asked
   * about messages before.
   */
  saved: Record<string, string>;
  /** Mobile number of a customer who is signed in from the start. */
  signedInAs: string | undefined;
  /** Whether answers come as late as on a phone network; `SLOW=7` makes them so everywhere, by the seed 7. */
  slow: boolean;
}

/** Chromium's errors when code changes the state in place, which the demo's settings freeze. */
const changesFrozen = /Cannot assign to read only property|not extensible|Cannot delete property/;

/** Each worker has a demo back end of its own, fresh before every test. */
export const test = base.extend<Options & { fresh: void }, { demo: Demo }>({
  demo: [
    async ({}, use) => {
      const demo = await createDemo();
      await use(demo);
      demo.close();
    },
    { scope: 'worker' },
  ],
  fresh: [
    async ({ demo, time, slow }, use, info) => {
      demo.reset();
      demo.at(time);
      const { SLOW: seed = `${Math.floor(Math.random() * 1000)}` } = process.env;
      if (slow) demo.slow(seed);
      await use();
      if (slow && info.status !== info.expectedStatus) console.log(`Answers came as late as with SLOW=${seed}`);
    },
    { auto: true },
  ],
  browser: [
    async ({ browser, browserName }, use) => {
      if (browserName === 'firefox') keepColours(browser);
      await use(browser);
    },
    { scope: 'worker' },
  ],
  context: async ({ context, demo }, use) => {
    await context.clock.install({ time: demo.now() });
    await context.addInitScript(letDatesBeExtended);
    const errors: string[] = [];
    context.on('console', message => errors.push(message.text()));
    context.on('weberror', error => errors.push(String(error.error())));
    await use(context);
    expect(errors.filter(text => changesFrozen.test(text))).toEqual([]);
  },
  // Not the stores' zone, so that code which takes the device's hour for theirs is found out.
  timezoneId: 'UTC',
  baseURL: ({ demo }, use) => use(demo.url),
  time: [noon, { option: true }],
  saved: [{}, { option: true }],
  signedInAs: [undefined, { option: true }],
  slow: [Boolean(process.env['SLOW']), { option: true }],
  storageState: ({ demo, fresh: _, saved, signedInAs }, use) => {
    const device = {
      default_language: '"en"',
      askedForOrdersNotificationPermissions: 'yes',
      ...(signedInAs && { qv_token: demo.signIn(signedInAs) }),
      ...saved,
    };
    const localStorage = Object.entries(device).map(([name, value]) => ({ name, value }));
    return use({ cookies: [], origins: [{ origin: demo.url, localStorage }] });
  },
});

/** In milliseconds. On a slow line, time must not be over before its answers are there. */
const usualStep = process.env['SLOW'] ? 250 : 1000;

/** Moves the page's clock on in steps until this shows: many a timer starts only once an answer has arrived. */
export const runUntil = (page: Page, what: Locator, step = usualStep) =>
  expect(async () => {
    await page.clock.runFor(step);
    await expect(what).toBeVisible({ timeout: 100 });
  }).toPass({ intervals: [50] });

/** An open page or popup has its history entry a moment later. */
export const entries = (page: Page, below: number) =>
  expect.poll(() => page.evaluate(() => history.state?.below ?? 0)).toBe(below);

/** The customer goes on in another tab or app, or locks the phone, and comes back: browsers under test show every page. */
export const look = (page: Page, where: 'away' | 'back') =>
  page.evaluate(hidden => {
    Object.defineProperty(document, 'hidden', { configurable: true, value: hidden });
    Object.defineProperty(document, 'visibilityState', { configurable: true, value: hidden ? 'hidden' : 'visible' });
    document.dispatchEvent(new Event('visibilitychange', { bubbles: true }));
  }, where === 'away');

/** Signs a guest in who has asked for it, with the code from their phone. */
export async function signIn(page: Page, demo: Demo, mobile: string) {
  await page.getByRole('textbox', { name: 'Mobile' }).fill(mobile);
  await page.getByRole('button', { name: /^(Add mobile|Login)$/ }).click();
  const code = page.getByRole('textbox', { name: /code/ });
  await expect(code).toBeFocused();
  await code.fill(demo.code(mobile));
  await code.press('Enter');
}

/** Whether an impatient finger, which taps again in the same place, meets something once a popup has come or gone. */
export const meetsFinger = (page: Page, what: string, change: 'Present' | 'Dismiss') =>
  page.evaluate(
    ([what, change]) =>
      new Promise<boolean>(done => {
        let tap: MouseEvent;
        const look = () => done(!!document.elementFromPoint(tap.clientX, tap.clientY)?.closest(what));
        document.addEventListener('click', event => (tap = event), { capture: true });
        document.addEventListener(`did${change}`, look, { once: true });
      }),
    [what, change],
  );

/** Playwright sets each window to light or dark by a command that Firefox doesn't know yet, and would give up there. */
function keepColours(browser: Browser) {
  type Session = { send(command: string, ...rest: unknown[]): Promise<unknown> };
  type Driver = { _connection: { toImpl(browser: Browser): { _browserSession: Session } } };
  const session = (browser as unknown as Driver)._connection.toImpl(browser)._browserSession;
  const send = session.send.bind(session);
  session.send = async (command, ...rest) => command !== 'emulation.setMediaFeaturesOverride' && send(command, ...rest);
}

/** Dates with a time zone of their own are a kind of `Date`, which the fake clock's can't have. */
function letDatesBeExtended() {
  const RealDate = Date.prototype.constructor as DateConstructor;
  window.Date = new Proxy(Date, {
    construct: (clock, given, kind) => Reflect.construct(RealDate, given.length ? given : [clock.now()], kind) as Date,
  });
}

/** In another window the customer signs out, and the next one signs in. */
export async function signInElsewhere(page: Page, demo: Demo, mobile: string) {
  const token = demo.signIn(mobile);
  const second = await page.context().newPage();
  await second.goto('/');
  await second.evaluate(token => {
    localStorage.removeItem('qv_token');
    localStorage.setItem('qv_token', token);
  }, token);
}

export { expect };
