/** Installs Chromium for the browser tests if the computer has none: Debian's package or Playwright's own browser. */
import { spawnSync } from 'node:child_process';
import { findChromium } from './chromium';

const run = (command: string) => spawnSync(command, { shell: true, stdio: 'inherit' }).status === 0;

if (!findChromium()) {
  console.log('Installing Chromium for the browser tests');
  const isRoot = process.getuid?.() === 0;
  const packages = 'chromium-headless-shell fonts-noto-core fonts-noto-color-emoji';
  const isInstalled = isRoot && run(`apt-get update -qq && apt-get install -y -qq ${packages}`);
  if (!isInstalled) run(`npx playwright install ${isRoot ? '--with-deps ' : ''}chromium`);
}
