import type { Page } from '@playwright/test';
import { catalogFile } from '../demo/catalog';
import { sampleCoupons } from '../demo/coupons';
import { groups } from '../demo/data/groups';
import { expect, test } from './fixture';

test.describe('page titles', () => {
  test.use({ signedInAs: '6900000000', viewport: { width: 390, height: 844 } });

  for (const [group, path, title] of [
    ['pondic', 'account-settings', 'ACCOUNT'],
    ['pondic', 'payment-terms', 'TERMS & CONDITIONS'],
    ['orlinda', 'reservationSystem/reservation-my-dates', 'My Appointments'],
  ])
    test(`does not cut off the title "${title}" when the font is twice as large`, async ({ page, demo }) => {
      demo.setGroup(group);
      await page.goto(`/#/${path}`);
      const heading = page.getByRole('heading', { name: title, level: 1 });
      await expect(heading).toBeVisible();
      await page.addStyleTag({ content: 'html { font-size: 200% }' });
      expect(await heading.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth)).toBeLessThanOrEqual(
        0,
      );
    });
});

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 } });

  test('keeps very long words within the page and within two lines of a product card', async ({ page, demo }) => {
    const name = 'Rindfleischgemüseauflaufspezialitätenüberraschung';
    const catalogResponse = catalogFile('pondic-grill', 'en');
    const catalog = catalogResponse.catalog!.map(category => ({
      ...category,
      name,
      products: category.products!.map(product => ({ ...product, name: `${name} ${name}` })),
    }));
    const { groupApp } = groups['pondic'];
    const rewards = groupApp.points!.rewards!.map(reward => ({ ...reward, title: name }));
    demo.nextRequest('groupapp.json', { response: { ...groupApp, points: { ...groupApp.points, rewards } } });
    demo.nextRequest('pondic-grill/en/catalog.json', { response: { ...catalogResponse, catalog }, times: Infinity });

    for (const path of ['catalog', 'points']) {
      await page.goto(`/#/${path}`);
      const headings = page.getByRole('heading', { name });
      await expect(headings.first()).toBeVisible();
      const rightEdges = await headings.evaluateAll(all =>
        all
          .filter(heading => !heading.closest('app-strip'))
          .map(heading => heading.getBoundingClientRect().left + heading.scrollWidth),
      );
      expect(Math.max(...rightEdges), path).toBeLessThanOrEqual(390);
      if (path === 'points') continue;
      const lineCounts = await page
        .locator('app-product-tile.opens h3')
        .evaluateAll(all =>
          all.map(productName => productName.clientHeight / parseFloat(getComputedStyle(productName).lineHeight)),
        );
      expect(Math.max(...lineCounts)).toBeLessThanOrEqual(2);
    }
  });
});

test.describe('on a narrow phone in Greek', () => {
  const mobile = '6900000000';
  test.use({ signedInAs: mobile, viewport: { width: 360, height: 640 }, localStorage: { default_language: '"el"' } });

  test('shows the total and all buttons of an order that the customer can rate and repeat', async ({ page, demo }) => {
    demo.addOrder(mobile, { status: 'complete' });
    await page.goto('/#/orders');
    const card = page.getByRole('article');
    await expect(card.getByRole('button')).toHaveCount(3);
    expect(await card.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth)).toBeLessThanOrEqual(0);
  });

  test('does not break a word in the title of a choice with picture, price and quantity', async ({ page }) => {
    await page.goto('/#/catalog');
    await page.getByRole('button', { name: 'Πιατέλα για παρέα', exact: true }).click();
    const choice = page.locator('app-choice-row', { hasText: 'Φτερούγες' });
    await choice.getByRole('checkbox').check();
    await expect(choice.getByRole('group')).toBeVisible();
    const title = choice.getByText('Φτερούγες', { exact: true });
    expect(await title.evaluate(element => element.getClientRects().length), 'lines').toBe(1);
  });
});

/** Returns the contrast ratios between text in the group's colour and each background of the app. */
const contrasts = (page: Page) =>
  page.evaluate(() => {
    const canvas = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!;
    const probe = document.body.appendChild(document.createElement('i'));
    /** Paints the colours over each other and returns the result's luminance, plus the 0.05 of the contrast formula. */
    const luminance = (...variables: string[]) => {
      for (const variable of variables) {
        probe.style.color = `var(${variable})`;
        canvas.fillStyle = getComputedStyle(probe).color;
        canvas.fillRect(0, 0, 1, 1);
      }
      const [red, green, blue] = [...canvas.getImageData(0, 0, 1, 1).data].map(channel => {
        const value = channel / 255;
        return value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4;
      });
      return 0.2126 * red + 0.7152 * green + 0.0722 * blue + 0.05;
    };
    const text = luminance('--accent-text');
    return [['--page'], ['--surface'], ['--surface', '--soft'], ['--accent-soft']].map(backgrounds => {
      const background = luminance(...backgrounds);
      return Math.max(text, background) / Math.min(text, background);
    });
  });

test("gives text in every group's colour enough contrast in light and dark mode", async ({ page, demo }) => {
  for (const [group, { groupApp }] of Object.entries(groups)) {
    demo.setGroup(group);
    await page.goto('/');
    await page.reload();
    await expect(page).toHaveTitle(new RegExp(`${groupApp.app_name}`));
    for (const isDark of [false, true]) {
      await page.evaluate(isDark => document.body.classList.toggle('dark', isDark), isDark);
      expect(Math.min(...(await contrasts(page))), `${group}${isDark ? ' in dark mode' : ''}`).toBeGreaterThanOrEqual(
        4.5,
      );
    }
  }
});

test('marks missing choices in a dark colour if the theme is always dark', async ({ page, demo }) => {
  const { groupApp } = groups['fendrio'];
  demo.setGroup('fendrio');
  demo.nextRequest('groupapp.json', { response: { ...groupApp, onlyOrderAppSuspended: false } });
  await page.goto('/#/catalog');
  await page.getByRole('button', { name: 'Freddo espresso', exact: true }).first().click();
  await page.locator('app-details-footer ion-button').click();
  const markedOption = page.locator('app-option-block.wrong');
  await expect(markedOption).toBeVisible();
  await expect(markedOption).not.toHaveCSS('--wrong', '#ffd6d6');
});

test.describe('at a zoom of 400%', () => {
  const cart = JSON.stringify([
    { cart_id: '1', product_id: 'pizza-margherita', quantity: 1, store_id: 'pondic-grill' },
  ]);
  test.use({
    signedInAs: '6900000000',
    viewport: { width: 320, height: 256 },
    localStorage: { store_id: 'pondic-grill', cart },
  });

  test('never covers the focused element in the cart', async ({ page }) => {
    await page.goto('/#/cart');
    await page.getByLabel('First Name').focus();
    for (let i = 0; i < 15; i++) {
      const isVisible = await page.evaluate(() => {
        const { left, top, width, height } = document.activeElement!.getBoundingClientRect();
        return document.elementFromPoint(left + width / 2, top + height / 2)?.closest('.checkout') === null;
      });
      expect(isVisible, `after ${i} steps`).toBe(true);
      await page.keyboard.press('Tab');
    }
  });

  test('keeps the close button of the order type popup within reach', async ({ page }) => {
    await page.goto('/');
    await page.getByRole('button', { name: 'NEW ORDER' }).click();
    await page.locator('app-order-now-popup').getByRole('button', { name: 'Close' }).click({ timeout: 5000 });
    await expect(page.locator('app-order-now-popup')).toBeHidden();
  });

  test('lets the keyboard scroll the catalog and a product before the customer has focused anything in them', async ({
    page,
  }) => {
    await page.goto('/#/catalog');
    const list = page.locator('app-product-list');
    await expect(list.getByRole('heading', { name: 'Pizza Margherita' }).first()).toBeVisible();
    await page.keyboard.press('PageDown');
    await expect.poll(() => list.evaluate(({ scrollTop }) => scrollTop)).toBeGreaterThan(50);

    await list.getByRole('button', { name: 'Pizza Margherita', exact: true }).first().click();
    const details = page.locator('#product-details-modal');
    await expect(details).toBeVisible();
    await expect(page.locator('ion-modal')).toBeFocused();
    await page.keyboard.press('PageDown');
    await expect.poll(() => details.evaluate(({ scrollTop }) => scrollTop)).toBeGreaterThan(50);
  });

  test('lets the keyboard scroll the list of coupons without drawing a focus outline around it', async ({
    page,
    demo,
  }) => {
    demo.state.coupons.set('6900000000', sampleCoupons(demo.now()));
    await page.goto('/#/discount-coupons');
    await expect(page.locator('app-coupon-card').first()).toBeVisible();
    const content = page.locator('main section');
    await expect(content).toBeFocused();
    await expect(content).toHaveCSS('outline-style', 'none');
    await page.keyboard.press('Tab');
    await page.keyboard.press('PageDown');
    await expect.poll(() => content.evaluate(({ scrollTop }) => scrollTop)).toBeGreaterThan(100);
  });
});

test('stays light if the browser darkens light pages, because icons would vanish', async ({ page }) => {
  await page.emulateMedia({ colorScheme: 'dark' });
  await page.goto('/#/payment-terms');
  const heading = page.getByRole('heading', { name: 'TERMS & CONDITIONS', level: 1 });
  const picture = await heading.screenshot({ animations: 'disabled' });
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Emulation.setAutoDarkModeOverride', { enabled: true });
  expect((await heading.screenshot({ animations: 'disabled' })).equals(picture)).toBe(true);
});
