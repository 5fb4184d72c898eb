import { execSync } from 'node:child_process';
import { mkdirSync, writeFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { expect, test } from './fixture';

test.use({
  signedInAs: '6900000000',
  localStorage: { store_id: 'pondic-cafe' },
  // Chromium doesn't treat a page from `route.fulfill` as local, so its requests to localhost need this permission.
  permissions: ['local-network-access'],
});

test('runs the app without violations under the generated content security policy', async ({ page, context, demo }) => {
  const policy = execSync('npm run -s policy', { encoding: 'utf8' }).trim();
  await context.route(`${demo.url}/`, async route => {
    const response = await route.fetch();
    await route.fulfill({ response, headers: { ...response.headers(), 'content-security-policy': policy } });
  });
  const violations: string[] = [];
  await context.exposeFunction('reportViolation', (violation: string) => violations.push(violation));
  await context.addInitScript(() =>
    addEventListener('securitypolicyviolation', ({ violatedDirective, blockedURI }) =>
      (window as unknown as { reportViolation(violation: string): void }).reportViolation(
        `${violatedDirective} ${blockedURI}`,
      ),
    ),
  );

  await page.goto('/');
  await expect(page.getByText('Welcome Eleni!')).toBeVisible();
  await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(1);
  await page.goto('/#/catalog');
  await page.getByRole('button', { name: 'Freddo espresso', exact: true }).first().click();
  await expect(page.getByLabel('Comments')).toBeVisible();
  await page.goto('/#/deliveryAreas');
  await expect(page.locator('app-map')).toBeVisible();
  await page.goto('/#/points');
  await expect(page.locator('app-reward-card').first()).toBeVisible();
  expect(violations).toEqual([]);

  // Checks that the policy is in force: an inline script violates it.
  await page.evaluate(() => document.body.append(Object.assign(document.createElement('script'), { text: 'let a' })));
  await expect.poll(() => violations).toEqual(['script-src-elem inline']);
});

test('generates a content security policy that allows the external scripts configured in settings.json', ({}, info) => {
  const appFolder = info.outputPath('dist/app');
  const settings = { linkScriptUrl: 'https://links.example/sdk.js', pushScriptUrl: '/push.js' };
  mkdirSync(appFolder, { recursive: true });
  writeFileSync(`${appFolder}/index.html`, '');
  writeFileSync(`${appFolder}/settings.json`, JSON.stringify(settings));
  const policy = execSync(`node "${resolve('tools/policy.mjs')}"`, { cwd: info.outputPath(), encoding: 'utf8' });
  for (const host of ['https://links.example', 'https://app.link', 'https://onesignal.com'])
    expect(policy).toMatch(new RegExp(`script-src [^;]* ${host}[ ;]`));
});
