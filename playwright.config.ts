import { defineConfig } from '@playwright/test';
import { chromium, onPath } from './tools/chromium';

// Whose app the tests' phones run.
process.env['APP_ID'] = 'eu.velmora.pondic';
process.env['APP_NAME'] = 'Pondic';

const firefox = onPath('firefox-esr');

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  forbidOnly: Boolean(process.env['CI']),
  // A crowded machine may be late; what passes only then is told as flaky.
  retries: process.env['CI'] ? 2 : 1,
  reporter: [['list']],
  // What a customer would see shows when it shows: a busy machine is no fault.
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
  ],
});
