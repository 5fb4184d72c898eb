import { chromium } from '@playwright/test';
import { createDemo } from '../demo/demo';

const at = new Date('2026-03-03T12:00+02:00').getTime() - Date.now();
const demo = await createDemo({ now: () => Date.now() + at });
demo.group('orlinda');
const dark = process.argv[3] === 'dark';
const width = Number(process.argv[2] ?? 390);
const browser = await chromium.launch({ executablePath: '/usr/bin/chromium', args: ['--no-sandbox'] });
const context = await browser.newContext({ viewport: { width, height: width < 600 ? 844 : 900 }, timezoneId: 'Europe/Athens', deviceScaleFactor: 1 });
await context.clock.install({ time: demo.now() });
const page = await context.newPage();
page.on('console', m => ['error', 'warning'].includes(m.type()) && console.log(m.text().slice(0, 300)));
page.on('pageerror', e => console.log('PAGEERROR', e.message.slice(0, 600)));
await page.addInitScript(([token, dark]) => {
  localStorage.setItem('default_language', '"en"');
  localStorage.setItem('qv_token', token as string);
  localStorage.setItem('askedForOrdersNotificationPermissions', 'no');
  if (dark) localStorage.setItem('darkTheme', 'yes');
}, [demo.signIn('6900000000'), dark] as const);
let n = 0;
const shot = async (name: string) => {
  await page.waitForTimeout(900);
  await page.screenshot({ path: `/tmp/shots/${width}${dark ? 'd' : ''}-${++n}-${name}.png` });
  console.log('shot', name);
};
try {
  await page.goto(`${demo.url}/#/reservationSystem/reservation-catalog`);
  await page.getByText('Barista lesson').first().click({ timeout: 20000 });
  await page.getByText('Choose Artist').first().waitFor();
  await page.getByText('Mara').waitFor();
  await shot('staff');
  await page.getByRole('radio', { name: 'Mara' }).check();
  await shot('staff-chosen');
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByText('Choose Date').first().waitFor();
  await shot('day');
  await page.getByRole('button', { name: /Αύριο/ }).click();
  await page.getByRole('radio', { name: '10:30', exact: true }).check();
  await shot('hour');
  await page.getByRole('button', { name: 'Continue' }).last().click();
  await page.getByRole('button', { name: 'Submit Appointment' }).waitFor();
  await shot('cart');
  await page.getByRole('button', { name: 'Submit Appointment' }).click();
  await page.getByText('Complete Reservation').waitFor({ timeout: 8000 });
  await shot('send');
  await page.getByRole('button', { name: 'Send', exact: true }).click();
  await page.getByText('Would you like to schedule another').waitFor({ timeout: 15000 });
  await shot('thanks');
  await page.getByRole('button', { name: 'No', exact: true }).click();
  await shot('dates');
  await page.getByText('Barista lesson').first().click();
  await shot('details');
  await page.getByRole('button', { name: 'Edit Appointment' }).click();
  await shot('edit');
} catch (error) {
  console.log(String(error).slice(0, 900));
  await shot('failed');
}
await browser.close();
demo.close();
process.exit(0);
