import { chromium } from 'playwright';
import { createDemo } from '../demo/demo';
const [only = ''] = process.argv.slice(2);
const demo = await createDemo({ now: () => Date.parse('2026-03-03T12:00+02:00') } as never);
demo.group('orlinda');
const browser = await chromium.launch({ executablePath: '/usr/bin/chromium', args: ['--no-sandbox'] });
const eleni = '6900000001';
demo.state.coupons.set(eleni, [
  { timestamp: 3, status: 'active', description: '10% off', discountType: 'percent', discount: 10, activeTo: Date.parse('2026-06-01') },
  { timestamp: 2, status: 'used', order_id: '77', description: '5€ off', discountType: 'fixed', discount: 5, points: 40 },
  { timestamp: 1, status: 'active', description: 'A free lesson', product_id: 'barista-lesson', store_id: 'orlinda-cafe' },
] as never);
demo.state.points.set(eleni, [
  { timestamp: Date.parse('2026-01-10'), type: 'order', order_id: '12', points: 150, used_points: 20, status: 'active', expiration: Date.parse('2026-12-10') },
  { timestamp: Date.parse('2026-01-02'), type: 'login_register', points: 45, status: 'active' },
  { timestamp: Date.parse('2025-01-02'), type: 'instore_order', points: 15, status: 'expired', expiration: Date.parse('2026-01-02') },
]);
for (const width of [390, 820, 1440]) for (const dark of [false, true]) {
  if (dark && width === 820) continue;
  const context = await browser.newContext({ viewport: { width, height: width < 800 ? 844 : 900 }, colorScheme: dark ? 'dark' : 'light' });
  const page = await context.newPage();
  page.on('console', m => m.type() === 'error' && console.log(width, m.text().slice(0, 300)));
  page.on('pageerror', e => console.log('PAGEERROR', String(e).slice(0, 400)));
  const token = demo.signIn(eleni);
  await page.addInitScript(([t, d]) => {
    localStorage.setItem('default_language', '"en"');
    localStorage.setItem('askedForOrdersNotificationPermissions', 'no');
    if (t) localStorage.setItem('qv_token', t);
    if (d) localStorage.setItem('darkTheme', 'yes');
  }, [token, dark ? 'yes' : ''] as const);
  const shot = async (name: string) => { await page.waitForTimeout(700); await page.screenshot({ path: `/tmp/pics/${name}-${width}${dark ? '-dark' : ''}.png` }); };
  const steps: Record<string, () => Promise<unknown>> = {
    points: async () => { await page.goto(`${demo.url}/#/reservationSystem/reservation-points-page`); await page.waitForTimeout(1500); await shot('points');
      await page.locator('app-page > section').evaluate(e => e.scrollTo(0, 9999)); await shot('points-end');
      await page.locator('app-page > section').evaluate(e => e.scrollTo(0, 0));
      await page.getByRole('button', { name: 'Points analysis' }).click(); await shot('analysis'); await page.getByRole('button', { name: 'DETAILS' }).click(); await shot('history'); },
    more: async () => { await page.goto(`${demo.url}/#/reservationSystem/reservation-more-info`); await page.waitForTimeout(1500); await shot('more');
      await page.getByRole('button', { name: 'User Profile' }).click(); await shot('profile'); await page.locator('ion-modal').getByRole('button', { name: 'Close' }).click(); await page.waitForTimeout(500);
      await page.getByRole('button', { name: 'Contact' }).click(); await shot('contact');
      await page.getByRole('button', { name: /^Information/ }).first().click(); await page.waitForTimeout(1000); await shot('schedule'); await page.locator('app-store-schedule').getByRole('button', { name: 'Close' }).click(); await page.waitForTimeout(500);
      await page.locator('app-group-info').getByRole('button', { name: 'Close' }).click(); await page.waitForTimeout(500);
      await page.getByRole('button', { name: 'Terms of Use' }).click(); await shot('terms'); },
    coupons: async () => { await page.goto(`${demo.url}/#/reservationSystem/reservation-discount-coupons`); await page.waitForTimeout(1500); await shot('coupons'); },
    place: async () => { await page.goto(`${demo.url}/#/reservationSystem/reservation-catalog/orlinda-cafe?showCouponsModal=true`); await page.waitForTimeout(2500); await shot('catalog');
      await page.getByRole('button', { name: /map|Petralona/i }).first().click({ timeout: 3000 }); await page.waitForTimeout(1000); await shot('place'); },
  };
  for (const [name, step] of Object.entries(steps)) if (!only || only === name) await step().catch(e => console.log(name, width, String(e).slice(0, 500)));
  await context.close();
}
await browser.close();
demo.close();
