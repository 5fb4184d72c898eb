import { defineConfig } from 'vitest/config';

/** Tests wait for an outcome, however busy the machine is. */
export default defineConfig({
  test: { testTimeout: 120_000, hookTimeout: 120_000, expect: { poll: { timeout: 60_000 } } },
});
