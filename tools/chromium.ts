import { accessSync, constants, existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { chromium as playwright } from '@playwright/test';

/** The first one has no window, and so takes a third less of the machine. */
const names = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

const runs = (file: string) => {
  try {
    accessSync(file, constants.X_OK);
    return true;
  } catch {
    return false;
  }
};

/** Where the first of these programs lies that can be run by its name. */
export const onPath = (...names: string[]) =>
  (process.env['PATH'] ?? '')
    .split(delimiter)
    .flatMap(folder => names.map(name => join(folder, name)))
    .find(runs);

/** The browser of the tests: from the setting CHROMIUM, the PATH, or where Playwright keeps its own. */
export function chromium(): string {
  const found = process.env['CHROMIUM'] ?? onPath(...names) ?? playwright.executablePath();
  if (!existsSync(found)) {
    throw new Error(
      'No Chromium found. Install it ("apt-get install chromium" or "npx playwright install chromium") or name it in CHROMIUM.',
    );
  }
  return found;
}
