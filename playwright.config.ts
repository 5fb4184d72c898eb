import { existsSync } from 'node:fs';
import { defineConfig, webkit } from '@playwright/test';
import { chromium, onPath } from './tools/chromium';

// Phone app that the tests simulate.
process.env['APP_ID'] = 'eu.velmora.pondic';
process.env['APP_NAME'] = 'Pondic';

const firefox = onPath('firefox-esr');

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  forbidOnly: Boolean(process.env['CI']),
  // On a busy machine a test may be too slow. Playwright reports tests that pass only at a retry as flaky.
  retries: process.env['CI'] ? 2 : 1,
  reporter: [['list']],
  // Long, since slow machines shouldn't make tests fail.
  timeout: 180_000,
  expect: { timeout: 30_000 },
  use: { trace: 'on-first-retry' },
  projects: [
    { name: 'chromium', use: { launchOptions: { executablePath: chromium(), args: ['--no-sandbox'] } } },
    {
      name: 'firefox',
      testMatch: firefox ? 'smoke.spec.ts' : [],
      use: { browserName: 'firefox', channel: 'moz-firefox', launchOptions: { executablePath: firefox } },
    },
    // The engine of iPhones
    {
      name: 'webkit',
      testMatch: existsSync(webkit.executablePath()) ? 'smoke.spec.ts' : [],
      use: { browserName: 'webkit' },
    },
  ],
});
