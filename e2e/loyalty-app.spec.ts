import type { Page } from '@playwright/test';
import { groups } from '../demo/data/groups';
import type { Demo } from '../demo/demo';
import { button, expect, runUntil, signIn, test } from './fixture';

const eleni = '6900000000';
const homePath = '/loyaltySystem/loyalty-home';
const tab = (page: Page, name: string) => page.locator('app-tab-shell nav').getByRole('link', { name });
const stampCard = (page: Page, name: 'coffees' | 'burgers') =>
  page.locator('app-stamp-card', { hasText: `Eight ${name}` });
const stamps = (page: Page) => stampCard(page, 'coffees').getByRole('group');
const coupons = (page: Page) => page.locator('app-loyalty-home app-loyalty-coupon-item');

/** Waits until the WebSocket is connected, because it reports the sales at the till. */
const waitForWebSocket = (demo: Demo) => expect.poll(() => demo.requestsFor('renew_token').length).toBeGreaterThan(0);

test.beforeEach(({ demo }) => demo.setGroup('zelmira'));

test('asks about an old loyalty card only after the customer has closed the popup of a selected offer', async ({
  page,
  demo,
}) => {
  await page.goto('/');
  await page.locator('app-loyalty-home .offers button').first().click();
  const offerPopup = page.locator('app-kiosk-get-promo-modal');
  await offerPopup.getByRole('button', { name: 'Login' }).click();
  demo.nextRequest('quenvo-fetch-customer-coupon-rules', { delay: 2000, times: 9 });
  await signIn(page, demo, '6911111111');
  await expect(offerPopup).toBeVisible();
  const cardPrompt = page.getByRole('alertdialog', { name: 'Transfer of points' });
  await expect(cardPrompt).toHaveCount(0);
  await offerPopup.getByRole('button', { name: 'Close' }).click();
  await expect(cardPrompt).toBeVisible();
});

test.describe('a guest', () => {
  test.use({ localStorage: { migration_modal_shown: '1' } });

  test('sees the selected offer again after signing in', async ({ page, demo }) => {
    await page.goto('/');
    const offer = page.locator('app-loyalty-home .offers button').first();
    await offer.click();
    const offerPopup = page.locator('app-kiosk-get-promo-modal');
    await offerPopup.getByRole('button', { name: 'Login' }).click();
    await signIn(page, demo, eleni);
    await expect(offerPopup.getByRole('button', { name: 'GET COUPON' })).toBeVisible();
  });

  test('sees their stamps and gifts after signing in, but no longer after signing out', async ({ page, demo }) => {
    demo.addStamps(eleni, 'coffee-card', 7);
    await page.goto('/');
    await expect(page).toHaveURL(`${demo.url}/#${homePath}`);
    await expect(stamps(page)).toHaveAccessibleName('0 / 8');
    await expect(page.locator('app-loyalty-balance')).toHaveCount(0);
    await button(page, 'LOGIN / REGISTER').click();
    await signIn(page, demo, eleni);
    await expect(stamps(page)).toHaveAccessibleName('7 / 8');

    await waitForWebSocket(demo);
    // The customer gets one stamp more than the card holds. The extra stamp counts for the next card.
    demo.addStamps(eleni, 'coffee-card', 2);
    await expect(stamps(page)).toHaveAccessibleName('8 / 8');
    const couponPopup = page.locator('app-create-coupon-modal');
    const createCoupon = async () => {
      await button(page, 'Get your GIFT').click();
      await button(page, 'Create coupon').click();
      await button(page, 'OK').click();
    };
    // The server creates the coupon, but the response is lost. The popup still closes, because the stamps are spent.
    demo.nextRequest('quenvo-loyaltyapp-create-coupon', { loseResponse: 'silently' });
    await createCoupon();
    await runUntil(page, page.getByText('There is a connection issue'));
    await button(page, 'OK').click();
    await expect(couponPopup).toHaveCount(0);
    await expect(coupons(page)).toHaveText(/Οκτώ καφέδες.*GIFT: 1 Καφές/);
    await expect(stamps(page)).toHaveAccessibleName('1 / 8');

    demo.addStamps(eleni, 'coffee-card', 7);
    await createCoupon();
    await expect(couponPopup.getByRole('status')).toBeVisible();
    await page.clock.runFor(3000);
    await expect(couponPopup).toHaveCount(0);
    await expect(coupons(page)).toHaveCount(2);
    await expect(stamps(page)).toHaveAccessibleName('0 / 8');
    expect(demo.state.coupons.get(eleni)).toHaveLength(2);

    await tab(page, 'More').click();
    await button(page, 'My Account').click();
    await button(page, 'LOG OUT').click();
    await button(page, 'YES').click();
    await expect(stamps(page)).toHaveAccessibleName('0 / 8');
    demo.nextRequest('get_customer_coupons', { fail: 500, times: 9 });
    await button(page, 'LOGIN / REGISTER').click();
    await signIn(page, demo, '6911111111');
    await expect(page.locator('app-loyalty-balance')).toBeVisible();
    await runUntil(page, page.getByText('There is a connection issue'));
    await button(page, 'OK').click();
    await expect(coupons(page)).toHaveCount(0);
    await expect(stamps(page)).toHaveAccessibleName('0 / 8');
  });
});

test.describe('a member', () => {
  test.use({ signedInAs: eleni });

  test('transfers the points of an old loyalty card, and is not asked about the card again', async ({ page }) => {
    await page.goto('/');
    const cardPrompt = page.getByRole('alertdialog', { name: 'Transfer of points' });
    // Leaves the page before the prompt appears. The prompt must still open later.
    await page.getByRole('link', { name: 'Coupons' }).click();
    await page.getByRole('link', { name: 'Home' }).click();
    await runUntil(page, cardPrompt);
    const cardNumberField = cardPrompt.getByPlaceholder('Card number');
    await cardNumberField.fill('123');
    await button(page, 'OK').click();
    await expect(page.locator('ion-toast')).toContainText('It did not work: No migration points found');
    await cardNumberField.fill('2000417');
    await button(page, 'OK').click();
    await expect(cardPrompt).toHaveCount(0);
    await expect(page.locator('app-loyalty-balance')).toContainText('225');
    await expect(button(page, 'Transfer Points')).toHaveCount(0);

    await page.reload();
    await expect(page.locator('app-loyalty-balance')).toContainText('225');
    await page.clock.runFor(2000);
    await expect(cardPrompt).toHaveCount(0);
  });

  test.describe(() => {
    // Prevents the question about an old loyalty card.
    test.use({ localStorage: { migration_modal_shown: '1' } });

    test('sees a message when their rank improves', async ({ page, demo }) => {
      demo.addStamps(eleni, 'burger-card', 7);
      await page.goto('/');
      const rank = page.locator('app-loyalty-home app-rank');
      await expect(rank).toHaveText('5');
      await waitForWebSocket(demo);
      const rankMessage = page.getByText('Rank Up!');
      demo.addStamps(eleni, 'burger-card');
      await expect(rankMessage).toBeVisible();
      await expect(rank).toHaveText('4');
      await page.clock.runFor(3500);
      await expect(rankMessage).toHaveCount(0);
      demo.addStamps(eleni, 'burger-card');
      await expect(page.getByText('Total products: 9')).toBeVisible();
      await expect(rankMessage).toHaveCount(0);
    });

    test('sees stamps, coupons and offers that changed while the WebSocket was disconnected', async ({
      page,
      demo,
    }) => {
      demo.state.coupons.set(eleni, [
        { timestamp: 1, status: 'active', use_type: 'instore', description: 'A cake' },
        { timestamp: 2, status: 'active', use_type: 'instore', description: 'A tea' },
      ]);
      await page.goto('/');
      await expect(coupons(page)).toHaveCount(2);
      const offers = page.locator('app-loyalty-home .offers button');
      await expect(offers).not.toHaveCount(0);
      await waitForWebSocket(demo);

      demo.blockChannels();
      demo.nextRequest('quenvo-fetch-customer-coupon-rules', { response: { success: true, coupon_rules: [] } });
      demo.addStamps(eleni, 'coffee-card', 3);
      demo.state.points.get(eleni)![0].points = 95;
      demo.state.coupons.get(eleni)![0].status = 'used';
      demo.blockChannels(false);
      await runUntil(page, page.getByRole('group', { name: '3 / 8' }));
      await expect(page.locator('app-loyalty-balance')).toContainText('95');
      await expect(coupons(page)).toHaveText(/A tea/);
      await expect(offers).toHaveCount(0);
    });

    test('sees a message about opening hours only at the start, not on each return to the home tab', async ({
      page,
      demo,
    }) => {
      demo.nextRequest('quenvo-loyaltyapp-check-store-schedule', { refuse: 'general_error' });
      await page.goto('/');
      await button(page, 'OK').click();
      await tab(page, 'More').click();
      await tab(page, 'Home').click();
      await expect(stamps(page)).toBeVisible();
      expect(demo.requestsFor('quenvo-loyaltyapp-check-store-schedule')).toHaveLength(1);
    });

    for (const [title, settings, totals] of [
      ['sees only raffle entries in a group without points', { pointsSystem: false }, [/^\s*Entries.*0$/s]],
      [
        'sees no totals in a group without points and raffles',
        { pointsSystem: false, contestSystemEnabled: false },
        [],
      ],
    ] as const)
      test(title, async ({ page, demo }) => {
        const { groupApp } = groups['zelmira'];
        demo.nextRequest('groupapp.json', { response: { ...groupApp, ...settings } });
        await page.goto('/');
        await expect(stamps(page)).toBeVisible();
        await expect(page.locator('app-loyalty-balance')).toHaveText(totals);
        await button(page, 'Member card').click();
        await expect(page.locator('app-qrcard-modal article')).toBeVisible();
        await expect(page.locator('app-qrcard-modal .sums p')).toHaveText(totals);
      });

    test('sees the code of a coupon for a partner, and a gift without a quantity', async ({ page, demo }) => {
      const coupons = [
        { timestamp: 2, use_type: 'third_party', third_party_code: 'REX-47' },
        { timestamp: 1, discountType: 'free_product', discount: null, product: 'Cake' },
      ];
      demo.nextRequest('get_customer_coupons', { response: { success: true, coupons }, times: Infinity });
      await page.goto('/#/loyaltySystem/loyalty-coupons');
      await expect(page.locator('app-loyalty-coupon-item')).toHaveText([/Coupon code: REX-47/, /GIFT: Cake/]);
    });

    test('sees their member number even if the picture of the card is missing', async ({ page }) => {
      await page.route('**/member-cards/**', route => route.abort());
      await page.goto('/');
      await button(page, 'Member card').click();
      await expect(page.locator('app-qrcard-modal').getByText('1000042')).toBeVisible();
    });

    test('sees the opening hours of the selected store', async ({ page }) => {
      await page.goto('/#/loyaltySystem/loyalty-more');
      await button(page, 'Store Info').click();
      const popup = page.locator('app-select-store-modal');
      await expect(popup).toContainText('08:00 - 14:00');
      await popup.locator('ion-select').click();
      await page.getByRole('radio', { name: 'Harbour Café' }).click();
      await button(page, 'select').click();
      await expect(popup).toContainText('24 HOURS');
    });

    test('sees new coupons on return from the points page', async ({ page, demo }) => {
      demo.state.coupons.set(eleni, [{ timestamp: 1, status: 'active', description: 'A cake' }]);
      await page.goto('/');
      await expect(tab(page, 'Coupons')).toContainText('1');
      demo.state.coupons.get(eleni)!.push({ timestamp: 2, status: 'active', description: 'A tea' });
      await tab(page, 'More').click();
      await button(page, 'My Points').click();
      await expect(page.locator('app-points')).toBeVisible();
      await page.goto(`/#${homePath}`);
      await expect(tab(page, 'Coupons')).toContainText('2');
    });

    test('gets only one coupon for an offer, even if the first response is lost', async ({ page, demo }) => {
      await page.goto('/');
      const offer = page.getByRole('button', { name: 'Πρωινός καφές με -50%' }).first();
      await offer.click();
      demo.nextRequest('quenvo-use-coupon-rule', { loseResponse: 'silently' });
      const takeOffer = async () => {
        await button(page, 'GET COUPON').click();
        await page.locator('app-select-store-popup').getByRole('button', { name: 'Harbour' }).click();
      };
      await takeOffer();
      await runUntil(page, page.getByText('There is a connection issue'));
      await button(page, 'OK').click();
      await takeOffer();
      await button(page, 'OK').click();
      await expect(page).toHaveURL(/loyalty-coupons/);
      await expect(page.locator('app-loyalty-coupon-item')).toHaveCount(1);
      await expect(tab(page, 'Coupons')).toContainText('1');

      await tab(page, 'Home').click();
      await offer.click();
      await button(page, 'SHOW THE COUPON').click();
      await expect(page).toHaveURL(/loyalty-coupons/);
      expect(demo.state.coupons.get(eleni)).toHaveLength(1);
    });
  });
});
