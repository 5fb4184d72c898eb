import { test as base, expect } from '@playwright/test';
import { createDemo } from '../demo/demo';

type Demo = Awaited<ReturnType<typeof createDemo>>;

/** Each worker has a demo back end of its own, fresh before every test. */
export const test = base.extend<{ fresh: void }, { demo: Demo }>({
  demo: [
    async ({}, use) => {
      const demo = await createDemo();
      await use(demo);
      demo.close();
    },
    { scope: 'worker' },
  ],
  baseURL: ({ demo }, use) => use(demo.url),
  fresh: [
    async ({ demo }, use) => {
      demo.reset();
      await use();
    },
    { auto: true },
  ],
});

export { expect };
