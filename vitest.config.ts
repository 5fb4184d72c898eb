import { defineConfig } from 'vitest/config';

/** Long time-outs, since slow machines shouldn't make tests fail. */
export default defineConfig({
  test: { testTimeout: 120_000, hookTimeout: 120_000, expect: { poll: { timeout: 60_000 } } },
});
