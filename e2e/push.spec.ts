import { groups } from '../demo/data/groups';
import { expect, test } from './fixture';
import { test as onPhone } from './phone';

const mobile = '6900000000';
const groupConfig = groups['pondic'].groupApp;
const pushSettings = { oneSignalAppId: 'app', safari_web_id: 'web.app' };

/** Simulated script of the push service. Once loaded, it runs the calls that the page has queued in `OneSignal`. */
const pushScript = `
  const calls = window.pushCalls = [];
  const tasks = OneSignal;
  OneSignal = {
    push: task => typeof task === 'function' ? task() : calls.push(task),
    sendTags: tags => calls.push(['sendTags', tags]),
    getUserId: async () => 'user',
    getRegistrationId: async () => 'registration',
  };
  tasks.forEach(OneSignal.push);
`;

test('registers the browser of a signed-in customer for push messages', async ({ page, demo }) => {
  const pushScriptUrl = 'https://push.example/sdk.js';
  // Uses the IP address, since the app doesn't register for push messages on `localhost`.
  const appUrl = demo.url.replace('localhost', '127.0.0.1');
  const settings = await (await page.request.get(`${appUrl}/settings.json`)).json();
  demo.nextRequest('settings.json', { response: { ...settings, pushScriptUrl } });
  demo.nextRequest('groupapp.json', { response: { ...groupConfig, ...pushSettings } });
  await page.route(pushScriptUrl, route => route.fulfill({ contentType: 'text/javascript', body: pushScript }));
  await page.addInitScript(token => localStorage.setItem('qv_token', token), demo.signIn(mobile));
  await page.goto(appUrl);
  await expect
    .poll(() => demo.customers.get(mobile)?.device)
    .toMatchObject({ pushToken: 'registration', userId: 'user' });
  expect(await page.evaluate(() => (window as unknown as { pushCalls: unknown[] }).pushCalls)).toEqual([
    [
      'init',
      { path: '/', autoRegister: false, notifyButton: { enable: false }, appId: 'app', safari_web_id: 'web.app' },
    ],
    ['sendTags', { mobile, group: 'pondic' }],
  ]);
});

onPhone.describe(() => {
  onPhone.use({ signedInAs: mobile });

  let tags: object[];

  onPhone.beforeEach(async ({ page, phone, demo }) => {
    tags = [];
    phone.plugins['OneSignalCapacitor']['addTags'] = options => tags.push(options.tags);
    demo.nextRequest('groupapp.json', {
      response: { ...groupConfig, ...pushSettings, branch_key: 'key', social_links: true },
    });
    await page.goto('/');
    await expect
      .poll(() => demo.customers.get(mobile)?.device)
      .toMatchObject({
        pushToken: 'push-token',
        userId: 'subscription',
      });
  });

  onPhone('registers the phone of a signed-in customer for push messages', () => {
    expect(tags).toEqual([{ mobile, group: 'pondic', version: '3.4.1' }]);
  });

  onPhone('opens the page to which a tapped push message refers', async ({ page, phone, demo }) => {
    const tapMessage = (reason: string, content = {}, data = {}) =>
      phone.emit('OneSignalCapacitor', 'notificationClick', {
        notification: { ...content, additionalData: { reason, ...data } },
      });
    demo.addOrder(mobile, { status: 'complete' });
    await tapMessage('reviewNotification');
    await expect(page.getByRole('radiogroup', { name: 'Πόσο σου άρεσε το φαγητό;' })).toBeVisible();
    await expect(page).toHaveURL(/#\/orders$/);
    await page.getByRole('button', { name: 'Close' }).click();
    const review = { order_id: '1041', timestamp: demo.now(), questions: [], storeAnswer: 'We thank you!' };
    demo.state.reviews.set(mobile, [review]);
    await tapMessage('reviewAnswer', {}, { order_id: '1041' });
    await expect(page).toHaveURL(/#\/ratings$/);
    await expect(page.locator('app-rating-details')).toContainText('We thank you!');
    await tapMessage('orderStatusUpdate', { title: 'Your order', body: 'It is on its way' });
    await expect(page.getByRole('alertdialog')).toContainText('It is on its way');
    await page.getByRole('button', { name: 'VIEW' }).click();
    await expect(page).toHaveURL(/#\/orders$/);
  });
});
