import type { Page } from '@playwright/test';
import { groups } from '../demo/data/groups';
import type { Demo } from '../demo/demo';
import type { FinalPriceRequest } from '../src/core/records/cart';
import type { BranchLinkData } from '../src/core/records/channel';
import type { GroupApp } from '../src/core/records/group';
import { expect, signIn, test as inBrowser } from './fixture';
import { test as onPhone } from './phone';

const mobile = '6900000000';
const groupWithLinkService = (name: string): GroupApp => ({
  ...groups[name].groupApp,
  branch_key: 'key',
  social_links: true,
});

/** Opens the app by a deep link. The simulated link service returns `link` if the URL has `_branch_match_id`. */
async function openByLink(page: Page, demo: Demo, group: string, link: BranchLinkData) {
  const linkScriptUrl = `${demo.url}/links.js`;
  demo.setGroup(group);
  demo.nextRequest('groupapp.json', { response: groupWithLinkService(group), times: Infinity });
  await page.route('**/settings.json', async route => {
    const response = await route.fetch();
    await route.fulfill({ response, json: { ...(await response.json()), linkScriptUrl } });
  });
  const linkData = `location.search.includes('_branch_match_id') ? ${JSON.stringify(link)} : {}`;
  await page.route(linkScriptUrl, route =>
    route.fulfill({ body: `window.branch = { init: (key, done) => done(null, { data_parsed: ${linkData} }) }` }),
  );
  await page.goto('/?_branch_match_id=1');
}

inBrowser(
  'keeps take-away after a reload if the customer selected it after scanning the QR code of a table',
  async ({ page, demo }) => {
    const savedDeliveryMethod = () => page.evaluate(() => JSON.parse(localStorage['deliveryMethodAddress']));
    // Without this permission, the app would ask for the guest's location.
    await page.context().grantPermissions(['geolocation']);
    await page.context().setGeolocation({ latitude: 37.968, longitude: 23.7445 });
    await openByLink(page, demo, 'talvero', { event: 'dinein-table', store_id: 'talvero-cafe', table_id: 'talvero-1' });
    await expect(page).toHaveURL(/catalog/);
    expect(await savedDeliveryMethod()).toMatchObject({ dineIn: true });

    await page.goto(`${page.url().replace(/#.*/, '')}#/cart`);
    const deliveryMethod = page.locator('app-delivery-method-address');
    await deliveryMethod.getByRole('button', { name: 'Dine In' }).click();
    await page.locator('app-order-now-popup').getByText('Take away', { exact: true }).click();
    await expect(deliveryMethod).toContainText('Take Away');
    const requestCount = demo.requestsFor('quenvo-fetch-dinein-tables').length;
    await page.reload();
    await expect(deliveryMethod).toContainText('Take Away');
    await page.waitForLoadState('networkidle');
    expect(demo.requestsFor('quenvo-fetch-dinein-tables')).toHaveLength(requestCount);
    expect(await savedDeliveryMethod()).toMatchObject({ orderPickup: true, dineIn: false });
  },
);

inBrowser.describe(() => {
  inBrowser.use({ signedInAs: mobile });

  inBrowser(
    'removes a link from the URL once it was opened, so that a reload does not open it again',
    async ({ page, demo }) => {
      const close = (popup: string) => page.locator(popup).getByRole('button', { name: 'Close' }).click();
      const { fixed_address_id } = groups['talvero'].meetingPoints![0];
      const cases: [BranchLinkData, () => Promise<void>][] = [
        [{ event: 'product', product_id: 'freddo-espresso' }, () => close('app-product-details')],
        [
          { event: 'fixed-delivery-address', fixed_address_id, group: 'talvero' },
          () => close('app-fixed-address-info-popup'),
        ],
        [
          { event: 'cashout-reward', mobile, password: 'from-the-link', group: 'talvero' },
          () => expect(page).toHaveURL(/#\/points/),
        ],
      ];
      for (const [link, finish] of cases) {
        await openByLink(page, demo, 'talvero', link);
        await finish();
        await expect(page, link.event).not.toHaveURL(/_branch_match_id/);
      }
    },
  );

  inBrowser('creates the coupon of a meeting point after a reload if its check failed', async ({ page, demo }) => {
    const fixed_address = { ...groups['talvero'].meetingPoints![0], coupon_rule_id: 'welcome' };
    const { fixed_address_id } = fixed_address;
    demo.nextRequest('quenvo-get-fixed-address-data', { response: { success: true, fixed_address } });
    const endFault = demo.nextRequest('qv_check_coupon_rule_id', { fail: 500, times: Infinity });
    await openByLink(page, demo, 'talvero', { event: 'fixed-delivery-address', fixed_address_id, group: 'talvero' });
    await page.getByRole('button', { name: 'CONTINUE' }).click();
    await expect(page).toHaveURL(/#\/catalog/);
    await expect.poll(() => demo.requestsFor('qv_check_coupon_rule_id').length).toBeGreaterThan(0);
    endFault();
    await page.reload();
    await expect.poll(() => demo.state.coupons.get(mobile)).toMatchObject([{ type: 'welcome' }]);
  });
});

inBrowser('asks to disable content blockers if the service for links is blocked', async ({ page, demo }) => {
  await openByLink(page, demo, 'pondic', {});
  await page.route('**/links.js', route => route.abort());
  await page.reload();
  await expect(page.getByRole('alertdialog')).toContainText('Disable adBlock');
});

inBrowser('opens a link again after a reload if the connection was lost', async ({ page, demo }) => {
  const endFault = demo.nextRequest('catalog.json', { fail: 500, times: Infinity });
  await openByLink(page, demo, 'pondic', { event: 'product', product_id: 'pizza-margherita' });
  await page.getByRole('button', { name: 'Refresh' }).waitFor();
  endFault();
  await page.reload();
  await expect(page.locator('app-product-details')).toContainText('Pizza Margherita');

  demo.blockChannels();
  await openByLink(page, demo, 'pondic', { event: 'login', mobile, password: 'from-the-link' });
  const loginButton = page.locator('app-scan-login-modal').getByRole('button', { name: 'Login' });
  await loginButton.click();
  await expect(loginButton).toBeHidden();
  await page.reload();
  await expect(loginButton).toBeVisible();
});

inBrowser(
  'opens a product link after a reload if the customer signed in before the menu loaded',
  async ({ page, demo }) => {
    const endFault = demo.nextRequest('catalog.json', { fail: 500, times: Infinity });
    await openByLink(page, demo, 'pondic', { event: 'product', product_id: 'pizza-margherita' });
    await page.getByRole('button', { name: 'Refresh' }).waitFor();
    await page.evaluate(() => (location.hash = '/homepage'));
    await page.getByRole('button', { name: 'LOGIN / REGISTER' }).click();
    await signIn(page, demo, mobile);
    await expect(page.getByText('Welcome Eleni!')).toBeVisible();
    endFault();
    await page.reload();
    await expect(page.locator('app-product-details')).toContainText('Pizza Margherita');
  },
);

inBrowser('does not open an expired login link again after a reload', async ({ page, demo }) => {
  await openByLink(page, demo, 'pondic', { event: 'login', mobile, password: 'of-an-older-link' });
  await page.locator('app-scan-login-modal').getByRole('button', { name: 'Login' }).click();
  await expect(page.getByText('This link is no longer valid')).toBeVisible();
  await expect(page).not.toHaveURL(/_branch_match_id/);
});

inBrowser(
  'asks a guest with a coupon link only once to sign in, and creates the coupon after the login',
  async ({ page, demo }) => {
    const loginPrompt = page.getByText('Please connect/register in order to get the promotion!');
    // The response has neither a description nor a friend's code, so the popup must not mention a code.
    demo.nextRequest('qv_check_coupon_rule_id', { response: { success: true } });
    await openByLink(page, demo, 'pondic', { event: 'promo_link', coupon_rule_id: 'welcome' });
    await expect(loginPrompt).toBeVisible();
    await expect(page.getByText('Invitation code')).toBeHidden();
    await page.reload();
    await page.waitForLoadState('networkidle');
    await expect(loginPrompt).toBeHidden();

    await page.getByRole('button', { name: 'LOGIN / REGISTER' }).click();
    await signIn(page, demo, mobile);
    await expect(page.getByText('20% off your next order')).toBeVisible();
    await expect(page.getByText(/Your coupon (will be created|is ready)/)).toBeVisible();
    await page.getByRole('button', { name: 'My coupons' }).click();
    const coupon = page.locator('app-coupon-card', { hasText: '20% off your next order' });
    await expect(coupon).toBeVisible();
    await page.reload();
    await expect(coupon).toBeVisible();
    await page.waitForLoadState('networkidle');
    expect(demo.requestsFor('qv_check_coupon_rule_id')).toHaveLength(2);
  },
);

onPhone('opens the product of a link, even if only another store sells it', async ({ page, phone, demo }) => {
  demo.nextRequest('groupapp.json', { response: groupWithLinkService('pondic') });
  const productPopup = page.locator('ion-modal.product-details');
  const openLink = (product_id: string) =>
    phone.emit('BranchDeepLinks', 'init', { referringParams: { event: 'product', product_id } });
  // Delays the stores, because a link that starts the app arrives before the stores have loaded.
  const release = demo.nextRequest('stores.json', { delay: Infinity });
  await page.goto('/');
  await openLink('pizza-margherita');
  await expect.poll(() => demo.requestsFor('stores.json')).toHaveLength(1);
  release();
  await productPopup.getByRole('button', { name: /^ADD/ }).click();
  await expect(productPopup).toBeHidden();
  await expect(page.getByRole('button', { name: 'YOUR CART 1' })).toBeVisible();

  // Only another store sells this product.
  await openLink('filter-coffee');
  await expect(page.getByRole('alertdialog')).toContainText('This store does not have this product.');
  await page.getByRole('button', { name: 'Choose store' }).click();
  await page.locator('app-select-store-popup').getByRole('button', { name: 'Pangrati' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Yes' }).click();
  await expect(productPopup).toContainText('Filter of the day');
});

onPhone('opens the service of a link, even during the booking of another service', async ({ page, phone, demo }) => {
  demo.setGroup('orlinda');
  demo.nextRequest('groupapp.json', { response: groupWithLinkService('orlinda') });
  // The price response may replace the cart line by one with another `cart_id`.
  await page.route('**/calculateFinalPrice', route => {
    const order = route.request().postDataJSON() as FinalPriceRequest;
    const cart = order.cart.map(line => ({ ...line, cart_id: `${Number(line.cart_id) + 1}` }));
    return route.continue({ postData: { ...order, cart } });
  });
  await page.goto('/');
  for (const [product_id, name] of [
    ['barista-lesson', 'Barista lesson'],
    ['bread-lesson', 'Sourdough for beginners'],
  ]) {
    await phone.emit('BranchDeepLinks', 'init', { referringParams: { event: 'product', product_id } });
    const details = page.locator('ion-modal.product-details');
    await expect(details).toContainText(name);
    await details.getByRole('button', { name: /^ADD/ }).click();
    const staffPopup = page.locator('app-reservation-select-artist');
    await expect(staffPopup).toContainText(`Service: ${name}`);
    // The popup can be closed once the price has loaded.
    await expect(staffPopup.getByRole('button', { name: 'Back' })).toBeEnabled();
  }
});

onPhone.describe(() => {
  onPhone.use({ system: 'ios' });

  onPhone('opens the product after a link to it has started the app on an iPhone', async ({ page, phone, demo }) => {
    demo.nextRequest('groupapp.json', { response: groupWithLinkService('pondic') });
    await page.goto('/');
    await phone.openLink('https://pondic.example/?event=product&product_id=pizza-margherita');
    await expect(page.locator('ion-modal.product-details')).toContainText('Margherita');
  });
});

onPhone('signs in by link after confirmation, unless another customer is signed in', async ({ page, phone, demo }) => {
  demo.nextRequest('groupapp.json', { response: groupWithLinkService('pondic') });
  demo.state.codes.set(mobile, { code: 'from-the-link', expiresAt: Infinity, remainingTries: 2 });
  const openLink = (link: object) => phone.emit('BranchDeepLinks', 'init', { referringParams: link });
  await page.goto('/');

  const link = { event: 'login', mobile, password: 'from-the-link' };
  const loginPrompt = page.locator('app-scan-login-modal');
  // The app ignores the link of another group.
  await openLink({ ...link, group: 'zelmira' });
  await openLink(link);
  await loginPrompt.getByRole('button', { name: 'Close' }).click();
  await expect(loginPrompt).toBeHidden();
  expect(demo.requestsFor('login')).toHaveLength(0);

  await openLink({ ...link, password: 'of-an-older-link' });
  await loginPrompt.getByRole('button', { name: 'Login' }).click();
  await expect(page.getByText('This link is no longer valid')).toBeVisible();

  await openLink(link);
  await expect(loginPrompt).toContainText(mobile);
  await loginPrompt.getByRole('button', { name: 'Login' }).click();
  await expect(page.getByText('Welcome Eleni!')).toBeVisible();
  expect(demo.requestsFor('login')).toHaveLength(2);

  await openLink({ event: 'cashout-reward', mobile: '6911111111', password: 'another', group: 'pondic' });
  await expect(page.getByRole('alertdialog')).toContainText('a different account');
  expect(demo.requestsFor('login')).toHaveLength(2);
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain('from-the-link');
});

onPhone('signs in by link once the WebSocket is connected', async ({ page, phone, demo }) => {
  demo.nextRequest('groupapp.json', { response: groupWithLinkService('pondic') });
  demo.state.codes.set(mobile, { code: 'from-the-link', expiresAt: Infinity, remainingTries: 1 });
  demo.blockChannels();
  await page.goto('/');
  const referringParams = { event: 'login', mobile, password: 'from-the-link' };
  await phone.emit('BranchDeepLinks', 'init', { referringParams });
  await page.getByRole('button', { name: 'Login', exact: true }).click();
  await expect(page.getByText('Loading...')).toBeVisible();
  demo.blockChannels(false);
  await expect(page.getByText('Welcome Eleni!')).toBeVisible();
});

onPhone.describe(() => {
  onPhone.use({ signedInAs: mobile });

  onPhone('selects the meeting point of a link as delivery address', async ({ page, phone, demo }) => {
    demo.setGroup('talvero');
    demo.nextRequest('groupapp.json', { response: groupWithLinkService('talvero') });
    const { type: fixed_address_type, ...meetingPoint } = groups['talvero'].meetingPoints![0];
    const fixed_address = { ...meetingPoint, coupon_rule_id: 'welcome' };
    demo.nextRequest('quenvo-get-fixed-address-data', { response: { success: true, fixed_address } });
    await page.goto('/');
    const { fixed_address_id } = meetingPoint;
    await phone.emit('BranchDeepLinks', 'init', {
      referringParams: { event: 'fixed-delivery-address', fixed_address_id, group: 'talvero' },
    });
    await page.getByRole('button', { name: 'CONTINUE' }).click();
    const savedDeliveryMethod = () => page.evaluate(() => localStorage['deliveryMethodAddress']);
    await expect.poll(savedDeliveryMethod).toContain(fixed_address_id);
    expect(demo.customers.get(mobile)?.addresses).toMatchObject([{ fixed_address_id, fixed_address_type }]);
    await expect.poll(() => demo.state.coupons.get(mobile)).toMatchObject([{ type: 'welcome' }]);
  });
});
