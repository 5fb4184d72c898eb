import { accessSync, constants, existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { chromium as playwright } from '@playwright/test';

/** Program names of the browser. The headless shell comes first, since it needs a third less processor time. */
const browserNames = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
];

const isExecutable = (file: string) => {
  try {
    accessSync(file, constants.X_OK);
    return true;
  } catch {
    return false;
  }
};

/** Returns the path of the first program in `names` that is on the `PATH`; `undefined` if there is none. */
export const onPath = (...names: string[]) =>
  (process.env['PATH'] ?? '')
    .split(delimiter)
    .flatMap(folder => names.map(name => join(folder, name)))
    .find(isExecutable);

/**
 * Returns the browser for tests: from the variable `CHROMIUM`, the `PATH` or Playwright's own folder; `undefined` if
 * there is none.
 */
export function findChromium(): string | undefined {
  const executable = process.env['CHROMIUM'] ?? onPath(...browserNames) ?? playwright.executablePath();
  return existsSync(executable) ? executable : undefined;
}

export function chromium(): string {
  const executable = findChromium();
  if (executable) return executable;
  throw new Error(
    'No Chromium found. Install it ("apt-get install chromium" or "npx playwright install chromium"), or correct the variable CHROMIUM.',
  );
}
