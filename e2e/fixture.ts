import { test as base, expect } from '@playwright/test';
import { type Demo, createDemo } from '../demo/demo';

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
      const demo = await createDemo();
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
