/** Installs Chromium for the browser tests if the computer has none: Debian's package or Playwright's own browser. */
import { spawnSync } from 'node:child_process';
import { findChromium } from './chromium';

const run = (command: string) => spawnSync(command, { shell: true, stdio: 'inherit' }).status === 0;

if (!process.env['CHROMIUM'] && !findChromium()) {
  console.log('Installing Chromium for the browser tests');
  const packages = 'chromium-headless-shell fonts-noto-core fonts-noto-color-emoji';
  const isInstalled =
    process.getuid?.() === 0 &&
    (run(`apt-get update -qq && apt-get install -y -qq ${packages}`) ||
      run('npx playwright install --with-deps chromium'));
  if (!isInstalled) run('npx playwright install chromium');
}
