import { defineConfig } from '@playwright/test';
import { chromium } from './tools/chromium';

// Whose app the tests' phones run.
process.env['APP_ID'] = 'eu.velmora.pondic';
process.env['APP_NAME'] = 'Pondic';

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  forbidOnly: Boolean(process.env['CI']),
  // A crowded machine may be late; what passes only then is told as flaky.
  retries: process.env['CI'] ? 2 : 0,
  reporter: [['list']],
  // What a customer would see shows when it shows: a busy machine is no fault.
  timeout: 180_000,
  expect: { timeout: 30_000 },
  use: {
    trace: 'on-first-retry',
    launchOptions: { executablePath: chromium(), args: ['--no-sandbox'] },
  },
});
