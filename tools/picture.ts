/** Takes the picture at the top of the README: the demo on three phones. */
import { writeFileSync } from 'node:fs';
import { type Page, chromium as playwright } from '@playwright/test';
import { sampleMobile } from '../demo/customers';
import { createDemo } from '../demo/demo';
import { sampleOrders } from '../demo/history';
import { chromium } from './chromium';

/** Fixed time, so that two pictures differ only if the app has changed. */
const now = Date.parse('2026-03-03T20:00+02:00');
const demo = await createDemo({ now: () => now });
const browser = await playwright.launch({ executablePath: chromium(), args: ['--no-sandbox'] });
const phone = await browser.newContext({
  baseURL: demo.url,
  viewport: { width: 390, height: 720 },
  deviceScaleFactor: 2,
  timezoneId: 'Europe/Athens',
});
await phone.clock.setFixedTime(now);
const saveInLocalStorage = (saved: Record<string, string>) =>
  phone.addInitScript(saved => Object.assign(localStorage, saved), saved);

/** Returns a screenshot of the page, taken after all images have loaded. */
async function takeScreenshot(path: string, waitForContent: (page: Page) => Promise<void>) {
  const page = await phone.newPage();
  await page.goto(path);
  await waitForContent(page);
  await page.waitForLoadState('networkidle');
  const screen = await page.screenshot({ animations: 'disabled' });
  return `<img src="data:image/png;base64,${screen.toString('base64')}">`;
}

await saveInLocalStorage({ default_language: '"en"' });
const menu = await takeScreenshot('/#/catalog', page => page.getByText('Pizza Special').first().waitFor());
const product = await takeScreenshot('/#/catalog', async page => {
  await page.getByText('Pizza Special').first().click();
  await page.getByRole('button', { name: 'ADD' }).waitFor();
});

await saveInLocalStorage({ qv_token: demo.signIn(sampleMobile) });
demo.addOrder(sampleMobile, sampleOrders(now)[0]);
const accepted = { status: 'processing', deliveryTime: '25', time_accepted_rejected: now } as const;
demo.addOrder(sampleMobile, { ...accepted, lines: { 'pizza-special': 1 } });
const order = await takeScreenshot('/#/orders', page => page.getByText('Preparing').waitFor());

const size = { width: 1320, height: 820 };
const picturePage = await browser.newPage({ viewport: size });
await picturePage.setContent(`
  <style>
    body { margin: 0 }
    main { display: flex; gap: 36px; align-items: center; justify-content: center; height: 100vh; border-radius: 32px; background: radial-gradient(#fdf6ec, #f1dfc8) }
    img { width: 360px; border: 7px solid #37302a; border-radius: 44px; box-shadow: 0 24px 48px rgb(107 74 43 / 30%) }
  </style>
  <main>${menu + product + order}</main>`);
const devTools = await picturePage.context().newCDPSession(picturePage);
// A transparent background, since the README may have a light or a dark one.
await devTools.send('Emulation.setDefaultBackgroundColorOverride', { color: { r: 0, g: 0, b: 0, a: 0 } });
// The picture is about twice as wide as the README shows it, so that it is sharp on screens with a high resolution.
const clip = { x: 0, y: 0, ...size, scale: 4 / 3 };
const { data } = await devTools.send('Page.captureScreenshot', { format: 'webp', quality: 88, clip });
writeFileSync('tools/picture.webp', data, 'base64');

await browser.close();
demo.close();
