import { test as base, expect } from '@playwright/test';
import { type Demo, createDemo } from '../demo/demo';

/** Noon in the shops, on the day of the run: they are open whenever the tests run. */
const ahead = (() => {
  const hour = new Intl.DateTimeFormat('en', { timeZone: 'Europe/Athens', hour: 'numeric', hourCycle: 'h23' });
  return (12 - Number(hour.format())) * 3_600_000;
})();
const now = () => Date.now() + ahead;

interface Options {
  /** What the device has saved before the app starts; it speaks English unless this says otherwise. */
  saved: Record<string, string>;
  /** Mobile number of a customer who is signed in from the start. */
  signedInAs: string | undefined;
}

/** Each worker has a demo back end of its own, fresh before every test. */
export const test = base.extend<Options & { fresh: void }, { demo: Demo }>({
  demo: [
    async ({}, use) => {
      const demo = await createDemo({ now });
      await use(demo);
      demo.close();
    },
    { scope: 'worker' },
  ],
  fresh: [
    async ({ demo }, use) => {
      demo.reset();
      await use();
    },
    { auto: true },
  ],
  context: async ({ context }, use) => {
    await context.clock.install({ time: now() });
    await use(context);
  },
  baseURL: ({ demo }, use) => use(demo.url),
  saved: [{}, { option: true }],
  signedInAs: [undefined, { option: true }],
  storageState: ({ demo, fresh: _, saved, signedInAs }, use) => {
    const device = {
      default_language: '"en"',
      ...(signedInAs && { qv_token: demo.signIn(signedInAs) }),
      ...saved,
    };
    const localStorage = Object.entries(device).map(([name, value]) => ({ name, value }));
    return use({ cookies: [], origins: [{ origin: demo.url, localStorage }] });
  },
});

export { expect };
