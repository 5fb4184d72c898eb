import { WebSocket } from 'ws';
import { groups } from '../demo/data/groups';
import { menus } from '../demo/data/menus';
import { expect, test } from './fixture';

/** Opens the customer's WebSocket if there is a token, else the public one, as the app does. */
async function openWebSocket(
  url: string,
  token?: string,
  path = token ? `/qvusers/prod?Authorizer=%22${token}%22` : '/qvsocket/prod',
) {
  const socket = new WebSocket(url.replace('http', 'ws') + path);
  const events: Record<string, unknown>[] = [];
  socket.on('message', data => events.push(JSON.parse(String(data))));
  await new Promise((open, fail) => socket.once('open', open).once('error', fail));
  return {
    socket,
    events,
    /** Sends a message and resolves with the next event. */
    send: (message: object) => {
      const nextEvent = new Promise<Record<string, unknown>>(done =>
        socket.once('message', data => done(JSON.parse(String(data)))),
      );
      socket.send(JSON.stringify(message));
      return nextEvent;
    },
  };
}

const mobile = '6911111111';
const loginMessage = (password: string, number = mobile) => ({
  type: 'login',
  mobile: number,
  password,
  auto_login: false,
});
const wrongCode = (code: string) => (code === '000000' ? '111111' : '000000');

test('the demo back end accepts a login code once, before it expires and only for its own phone number', async ({
  demo,
}) => {
  const { send } = await openWebSocket(demo.url);
  const requestCode = async () => {
    await send({ type: 'create_one_time_password', mobile });
    return demo.code(mobile);
  };
  const failedLogin = expect.objectContaining({ event: 'login_response', validPassword: false });

  expect(await send(loginMessage(await requestCode(), '6922222222'))).toEqual(failedLogin);
  expect(await send(loginMessage(wrongCode(await requestCode())))).toEqual(failedLogin);
  const usedCode = await requestCode();
  expect(await send(loginMessage(usedCode))).toEqual(
    expect.objectContaining({ validPassword: true, qv_token: expect.any(String) }),
  );
  expect(await send(loginMessage(usedCode))).toEqual(failedLogin);

  const guessedCode = await requestCode();
  for (let i = 0; i < 5; i++) await send(loginMessage(wrongCode(guessedCode)));
  expect(await send(loginMessage(guessedCode)), 'after too many tries').toEqual(failedLogin);

  const expiredCode = await requestCode();
  demo.setTime(demo.now() + 10 * 60_000);
  expect(await send(loginMessage(expiredCode)), 'after it has expired').toEqual(failedLogin);
});

test('the demo back end lets a token access only the data of its own customer', async ({ demo, request }) => {
  const [ownToken, otherToken] = [demo.signIn(mobile), demo.signIn('6922222222')];
  const post = (operation: string, token: string, data = {}) =>
    request.post(`/api/qvv5/${operation}`, { headers: { Authorization: token }, data });

  const unauthorized = await post('get-customer-data', 'made-up');
  expect([unauthorized.status(), unauthorized.statusText()]).toEqual([401, 'Unauthorized']);
  expect((await (await post('get-customer-data', ownToken)).json()).user.mobile).toBe(mobile);

  const updatedData = { ...demo.customers.get('6922222222'), firstName: 'Nikos', admin: true };
  const { data } = await (await post('updateCustomerData', ownToken, { updatedData })).json();
  expect(data).toEqual({ ...demo.customers.get(mobile), firstName: 'Nikos' });
  expect(data.admin).toBeUndefined();
  expect(demo.customers.get('6922222222')).not.toHaveProperty('firstName');

  await post('quenvo-handle-favorite-product', ownToken, { store_id: 's', product_id: 'p', type: 'create' });
  const favourites = async (token: string) =>
    (await (await post('quenvo-fetch-customer-favorite-products', token, { store_id: 's' })).json()).products;
  expect(await favourites(ownToken)).toHaveLength(1);
  expect(await favourites(otherToken)).toEqual([]);

  const { send } = await openWebSocket(demo.url, ownToken);
  expect(await send({ type: 'renew_token', token: otherToken })).toEqual({ event: 'renew_token' });
  expect(await send({ type: 'renew_token', token: ownToken })).toMatchObject({
    qv_token: ownToken,
    orders: [],
  });
  await expect(openWebSocket(demo.url, 'made-up')).rejects.toThrow('401');
  await expect(openWebSocket(demo.url, undefined, '//')).rejects.toThrow('404');
});

test('the demo back end renews a token, and accepts the old one until it expires', async ({ demo, request }) => {
  const oldToken = demo.signIn(mobile);
  const start = demo.now();
  const skipToDay = (day: number) => demo.setTime(start + day * 86_400_000);
  const status = async (token: string) =>
    (await request.post('/api/qvv5/get-customer-data', { headers: { Authorization: token } })).status();

  skipToDay(20);
  const { send } = await openWebSocket(demo.url, oldToken);
  const { qv_token: newToken } = await send({ type: 'renew_token', token: oldToken });
  expect(newToken).not.toBe(oldToken);
  expect(await status(oldToken), 'open requests may still use it').toBe(200);
  skipToDay(31);
  expect([await status(oldToken), await status(newToken as string)]).toEqual([401, 200]);
});

test('the demo back end reports a store as open during its opening hours in its own time zone', async ({
  demo,
  request,
}) => {
  const fetchStoreStatus = async (time: string) => {
    demo.setTime(time);
    const body = JSON.stringify({ languageCode: 'en', store_id: 'pondic-cafe', group: 'pondic' });
    return (await request.post('/store-online', { data: body })).json();
  };
  expect(await fetchStoreStatus('2026-05-12T07:30+03:00')).toMatchObject({
    delivery_status: true,
    pickup_status: true,
  });
  expect(await fetchStoreStatus('2026-05-12T06:45+03:00')).toMatchObject({
    delivery_status: false,
    pickup_status: true,
  });
  expect(await fetchStoreStatus('2026-05-12T03:00+03:00')).toMatchObject({
    __reason: 'offSchedule',
    schedule_comments: 'We are closed right now.\\nToday: 07:00 - 23:30',
  });
});

test('the demo back end simulates slow, wrong, incomplete and failed responses', async ({ demo, request }) => {
  const fetchSettings = () => request.get('/settings.json');
  demo.nextRequest('settings.json', { fail: 500, times: 2 });
  expect([
    (await fetchSettings()).status(),
    (await fetchSettings()).status(),
    (await fetchSettings()).status(),
  ]).toEqual([500, 500, 200]);

  demo.nextRequest('settings.json', { refuse: 'order_not_found' });
  expect(await (await fetchSettings()).json()).toEqual({ success: false, comment_id: 'order_not_found' });
  demo.nextRequest('settings.json', { response: '' });
  expect(await (await fetchSettings()).text()).toBe('');
  demo.nextRequest('settings.json', { truncate: true });
  await expect((await fetchSettings()).json()).rejects.toThrow();
  demo.nextRequest('settings.json', { fail: 'connection' });
  await expect(fetchSettings()).rejects.toThrow();

  const releaseResponse = demo.nextRequest('settings.json', { delay: Infinity });
  let hasResponse = false;
  const pendingRequest = fetchSettings().then(() => (hasResponse = true));
  await expect.poll(() => demo.requestsFor('settings.json').length).toBe(8);
  expect(hasResponse).toBe(false);
  releaseResponse();
  await pendingRequest;
});

test('the demo back end sends an event only to the customer whom it concerns', async ({ demo }) => {
  const ownSocket = await openWebSocket(demo.url, demo.signIn(mobile));
  const otherSocket = await openWebSocket(demo.url, demo.signIn('6922222222'));
  demo.sendEvent(mobile, { event: 'points_updated' });
  await expect.poll(() => ownSocket.events).toEqual([{ event: 'points_updated' }]);
  expect(otherSocket.events).toEqual([]);
});

test('the demo back end simulates a lost WebSocket connection', async ({ demo }) => {
  const { socket } = await openWebSocket(demo.url, demo.signIn(mobile));
  demo.blockChannels();
  await expect.poll(() => socket.readyState).toBe(WebSocket.CLOSED);
  await expect(openWebSocket(demo.url)).rejects.toThrow();
  demo.blockChannels(false);
  const { send } = await openWebSocket(demo.url);
  expect(await send({ type: 'user-test-connection' })).toEqual({ statusCode: 200, connectionId: expect.any(String) });
});

test('the demo back end serves the app compressed and cacheable', async ({ page }) => {
  const styleSheet = page.waitForResponse(/styles-\w+\.css$/);
  await page.goto('/?x=1');
  expect((await styleSheet).headers()).toMatchObject({
    'content-encoding': 'br',
    'cache-control': 'public, max-age=31536000, immutable',
  });
});

test('the demo back end serves no files from outside the app’s folder', async ({ request }) => {
  expect((await request.get('/..%2f..%2fpackage.json')).status()).toBe(404);
});

test.describe(() => {
  test.use({ signedInAs: mobile, localStorage: { darkTheme: 'yes' } });

  test('the test fixture starts the app with the given customer and localStorage', async ({ page, demo }) => {
    await page.goto('/');
    expect(await page.evaluate(() => ({ ...localStorage }))).toMatchObject({
      default_language: '"en"',
      darkTheme: 'yes',
      qv_token: [...demo.state.tokens.keys()][0],
    });
  });
});

test('the demo back end has a menu for each store', () => {
  const stores = Object.values(groups).flatMap(group => group.stores.map(({ store_id }) => store_id));
  expect(stores.filter(store_id => !menus[store_id])).toEqual([]);
});

test('the demo back end serves each group at its own subdomain', async ({ page, demo }) => {
  await page.goto(demo.url.replace('localhost', 'orlinda.localhost'));
  await expect(page).toHaveURL(/reservationSystem/);
  await page.goto(demo.url);
  await expect(page).toHaveURL(/homepage/);
});
