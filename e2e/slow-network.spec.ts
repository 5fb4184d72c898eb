import type { Page } from '@playwright/test';
import { sampleMobile } from '../demo/customers';
import { expect, test } from './fixture';

const productHeading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true }).first();
const cartLine = (page: Page) => page.locator('app-cart-list-product-item');

/** A phone with a slow network. The tests tap without waiting for the page to load. */
test.use({ slow: true, viewport: { width: 390, height: 844 } });

test('shows the cached menu at once on return from the cart, even if it fails to reload', async ({ page, demo }) => {
  await page.goto('/#/catalog');
  await productHeading(page, 'Pizza Margherita').click();
  await page.getByRole('button', { name: 'ADD 10.50€' }).click();
  const catalogResponsePromise = page.waitForResponse('**/catalog.json');
  await page.getByRole('link', { name: 'CHECKOUT' }).click();
  await expect(cartLine(page)).toBeVisible();
  await (await catalogResponsePromise).finished();

  const requestCount = demo.requestsFor('catalog.json').length;
  demo.nextRequest('catalog.json', { fail: 500, times: Infinity });
  await page.getByRole('button', { name: 'Back' }).click();
  await expect(productHeading(page, 'Pizza Margherita')).toBeVisible({ timeout: 500 });
  await expect
    .poll(() => demo.requestsFor('catalog.json').length, 'each attempt fails')
    .toBeGreaterThan(requestCount + 3);
  await expect(productHeading(page, 'Pizza Margherita')).toBeVisible();
});

test('loads the product popup before the pictures of the menu', async ({ page, demo }) => {
  await page.goto('/#/catalog');
  await expect(productHeading(page, 'Pizza Margherita')).toBeVisible();
  const indexOfRequest = (file: RegExp) => demo.requests.findIndex(({ name }) => file.test(name));
  await expect.poll(() => Math.min(indexOfRequest(/^details-/), indexOfRequest(/4x3\.webp$/))).toBeGreaterThan(0);
  expect(indexOfRequest(/^details-/)).toBeLessThan(indexOfRequest(/4x3\.webp$/));
});

test('selects only the tapped category after a double tap, although the category bar scrolls', async ({ page }) => {
  await page.goto('/#/catalog');
  const categoryButton = page.locator('app-horizontal-categories').getByRole('button', { name: 'Wraps' });
  const hitsButton = await categoryButton.evaluate(button => {
    const { x, y, width, height } = button.getBoundingClientRect();
    const [clientX, clientY] = [x + width / 2, y + height / 2];
    button.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1, clientX, clientY }));
    return !!document.elementFromPoint(clientX, clientY)?.closest('button');
  });
  expect(hitsButton).toBe(false);
  await expect(categoryButton).toHaveAttribute('aria-current', 'true');
});

/** Resolves with true if a second tap at the same position would hit a button once `nextSelector` has a match. */
const secondTapHitsButton = (page: Page, nextSelector: string) =>
  page.evaluate(
    nextSelector =>
      new Promise<boolean>(done => {
        let tap: MouseEvent;
        document.addEventListener('click', event => (tap = event), { capture: true });
        const observer = new MutationObserver(() => {
          if (!document.querySelector(nextSelector)) return;
          observer.disconnect();
          // The tapped element may have moved, for example because a notice has appeared above it.
          const { x, y, width, height } = (tap.target as Element).getBoundingClientRect();
          const position = width ? ([x + width / 2, y + height / 2] as const) : ([tap.clientX, tap.clientY] as const);
          done(!!document.elementFromPoint(...position)?.closest('button, ion-button'));
        });
        observer.observe(document.body, { childList: true, subtree: true });
      }),
    nextSelector,
  );

test('adds a product only once after a double tap on ADD', async ({ page }) => {
  await page.goto('/#/catalog');
  const addButton = page.getByRole('button', { name: 'ADD Cola 330 ml' });
  const { width, height } = (await addButton.boundingBox())!;
  const hitsButton = secondTapHitsButton(page, 'app-product-tile app-quantity');
  await addButton.click({ position: { x: width - 20, y: height / 2 } });
  expect(await hitsButton).toBe(false);
  await expect(page.locator('app-cart-icon')).toContainText('1');
});

test('ignores a second tap on CHECKOUT until a slow phone has rendered the cart', async ({ page }) => {
  await page.goto('/#/catalog');
  await page.getByRole('button', { name: 'ADD Cola 330 ml' }).click();
  const checkoutLink = page.getByRole('link', { name: 'CHECKOUT' });
  await expect(checkoutLink).toBeVisible();
  await expect(page.locator('.double-tap-shield')).toHaveCount(0);
  const isBlocked = page.evaluate(
    () =>
      new Promise<boolean>(done => {
        const observer = new MutationObserver(() => {
          if (!document.querySelector('.double-tap-shield')) return;
          observer.disconnect();
          // Blocks the page for 600 ms. Reads the time from events, since the fake clock stands still meanwhile.
          const now = () => new Event('now').timeStamp;
          for (const end = now() + 600; now() < end;);
          document.body.animate([], 100).onfinish = () => done(!!document.querySelector('.double-tap-shield'));
        });
        observer.observe(document.body, { childList: true, subtree: true });
      }),
  );
  await checkoutLink.click();
  expect(await isBlocked).toBe(true);
});

test.describe('with a cola in the cart', () => {
  const cola = { cart_id: '1', product_id: 'cola', store_id: 'pondic-grill', quantity: 1 };
  test.use({ localStorage: { cart: JSON.stringify([cola]) } });

  test('accepts quick taps on the plus button of the cola while an orangeade is being added to the cart', async ({
    page,
    demo,
  }) => {
    const release = demo.nextRequest('orangeade.json', { delay: Infinity });
    await page.goto('/#/catalog');
    const moreButton = page.getByRole('group', { name: 'Cola 330 ml' }).getByRole('button', { name: 'More' });
    await page.getByRole('button', { name: 'ADD Orangeade 330 ml' }).click();
    const hitsButton = secondTapHitsButton(page, 'app-quantity[aria-label^="Orangeade"]');
    await moreButton.click();
    release();
    expect(await hitsButton).toBe(true);
  });
});

test('ignores the second tap of a double tap on NEXT, because ADD has appeared in its place', async ({ page }) => {
  await page.goto('/#/catalog');
  await productHeading(page, 'Classic burger').click();
  const nextButton = page.getByRole('button', { name: 'NEXT' });
  for (let step = 1; step < 4; step++) await nextButton.click();
  const hitsButton = secondTapHitsButton(page, 'app-details-footer app-quantity');
  await nextButton.click();
  expect(await hitsButton).toBe(false);
});

test.describe(() => {
  test.use({ localStorage: { store_id: 'pondic-market' } });

  test('adds a product even if the customer opens the cart before the product has loaded', async ({ page, demo }) => {
    const release = demo.nextRequest('tomato.json', { delay: Infinity });
    await page.goto('/#/catalog');
    const categoryPopup = page.locator('app-hyper-categories-selection-modal');
    await categoryPopup.getByRole('button', { name: 'Food' }).click();
    await categoryPopup.getByRole('button', { name: 'Fruit & vegetables' }).click();
    await page.getByRole('button', { name: 'ADD Tomatoes', exact: true }).click();
    await page.locator('app-cart-icon').click();
    await expect(page.getByText('Your cart is empty')).toBeVisible();
    release();
    await expect(cartLine(page)).toContainText('Tomatoes');
  });
});

test.describe('a customer', () => {
  test.use({ signedInAs: sampleMobile });

  test('ignores taps at the moment when earlier orders appear and push the menu down', async ({ page, demo }) => {
    demo.addOrder(sampleMobile, { status: 'complete', lines: { 'pizza-margherita': 1 } });
    const release = demo.nextRequest('quenvo-fetch-previous-orders-products', { delay: Infinity });
    await page.goto('/#/catalog');
    await expect(page.locator('app-previous-orders-slider')).toBeAttached();
    const box = await productHeading(page, 'Pizza Margherita').boundingBox();
    const hasButtonAtPosition = () =>
      page.evaluate(([x, y]) => !!document.elementFromPoint(x, y)?.closest('button'), [box!.x + 5, box!.y + 5]);
    expect(await hasButtonAtPosition()).toBe(true);
    const hitsContent = page.evaluate(
      ([x, y]) =>
        new Promise(done => {
          const check = () => done(document.elementFromPoint(x, y)?.closest('#scrollDiv > *'));
          new ResizeObserver(([{ contentRect }]) => contentRect.height && requestAnimationFrame(check)).observe(
            document.querySelector('app-previous-orders-slider')!,
          );
        }).then(Boolean),
      [box!.x + 5, box!.y + 5],
    );
    release();
    expect(await hitsContent).toBe(false);
    await page.getByRole('button', { name: /#.*Margherita/ }).click();
    await expect(page.getByRole('dialog')).toBeVisible();
  });
});
