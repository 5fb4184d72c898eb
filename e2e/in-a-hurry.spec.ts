import type { Page } from '@playwright/test';
import { knownMobile } from '../demo/customers';
import { expect, test } from './fixture';

const product = (page: Page, name: string) => page.getByRole('heading', { name, exact: true }).first();
const line = (page: Page) => page.locator('app-cart-list-product-item');

/** On a phone and its network, by somebody who waits for nothing. */
test.use({ slow: true, viewport: { width: 390, height: 844 } });

test('whoever goes back from the cart for something more finds the menu at once, also without a line', async ({
  page,
  demo,
}) => {
  await page.goto('/#/catalog');
  await product(page, 'Pizza Margherita').click();
  await page.getByRole('button', { name: 'ADD 10.50€' }).click();
  const renewed = page.waitForResponse('**/catalog.json');
  await page.getByRole('link', { name: 'CHECKOUT' }).click();
  await expect(line(page)).toBeVisible();
  await (await renewed).finished();

  const asked = demo.asked('catalog.json').length;
  demo.next('catalog.json', { fail: 500, times: Infinity });
  await page.getByRole('button', { name: 'Back' }).click();
  await expect(product(page, 'Pizza Margherita')).toBeVisible({ timeout: 500 });
  await expect.poll(() => demo.asked('catalog.json').length, 'each attempt fails').toBeGreaterThan(asked + 3);
  await expect(product(page, 'Pizza Margherita')).toBeVisible();
});

test('the first product does not wait behind the pictures of the menu', async ({ page, demo }) => {
  await page.goto('/#/catalog');
  await expect(product(page, 'Pizza Margherita')).toBeVisible();
  const nth = (file: RegExp) => demo.requests.findIndex(({ name }) => file.test(name));
  await expect.poll(() => Math.min(nth(/^details-/), nth(/4x3/))).toBeGreaterThan(0);
  expect(nth(/^details-/)).toBeLessThan(nth(/4x3/));
});

test('a second tap on a category chooses none that the bar brings under the finger', async ({ page }) => {
  await page.goto('/#/catalog');
  const wanted = page.locator('app-horizontal-categories').getByRole('button', { name: 'Wraps' });
  const met = await wanted.evaluate(button => {
    const { x, y, width, height } = button.getBoundingClientRect();
    const [clientX, clientY] = [x + width / 2, y + height / 2];
    button.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1, clientX, clientY }));
    return !!document.elementFromPoint(clientX, clientY)?.closest('button');
  });
  expect(met).toBe(false);
  await expect(wanted).toHaveAttribute('aria-current', 'true');
});

/** Whether a finger that taps again meets a button once something else has taken the place of the first one. */
const meetsNext = (page: Page, next: string) =>
  page.evaluate(
    next =>
      new Promise<boolean>(done => {
        let tap: MouseEvent;
        document.addEventListener('click', event => (tap = event), { capture: true });
        const changes = new MutationObserver(() => {
          if (!document.querySelector(next)) return;
          changes.disconnect();
          // A line that comes or goes above may have moved it since.
          const { x, y, width, height } = (tap.target as Element).getBoundingClientRect();
          const place = width ? ([x + width / 2, y + height / 2] as const) : ([tap.clientX, tap.clientY] as const);
          done(!!document.elementFromPoint(...place)?.closest('button, ion-button'));
        });
        changes.observe(document.body, { childList: true, subtree: true });
      }),
    next,
  );

test('a second tap on ADD makes it no second piece', async ({ page }) => {
  await page.goto('/#/catalog');
  const add = page.getByRole('button', { name: 'ADD Cola 330 ml' });
  const { width, height } = (await add.boundingBox())!;
  const met = meetsNext(page, 'app-product-tile app-quantity');
  await add.click({ position: { x: width - 20, y: height / 2 } });
  expect(await met).toBe(false);
  await expect(page.locator('app-cart-icon')).toContainText('1');
});

test('a second tap on CHECKOUT rests until a slow phone has shown the cart', async ({ page }) => {
  await page.goto('/#/catalog');
  await page.getByRole('button', { name: 'ADD Cola 330 ml' }).click();
  const checkout = page.getByRole('link', { name: 'CHECKOUT' });
  await expect(checkout).toBeVisible();
  await expect(page.locator('.second-tap')).toHaveCount(0);
  const rests = page.evaluate(
    () =>
      new Promise<boolean>(done => {
        const changes = new MutationObserver(() => {
          if (!document.querySelector('.second-tap')) return;
          changes.disconnect();
          // The test's clock stands still meanwhile, but not that of events.
          const now = () => new Event('now').timeStamp;
          for (const end = now() + 600; now() < end;);
          document.body.animate([], 100).onfinish = () => done(!!document.querySelector('.second-tap'));
        });
        changes.observe(document.body, { childList: true, subtree: true });
      }),
  );
  await checkout.click();
  expect(await rests).toBe(true);
});

test.describe('with a cola in the cart', () => {
  const cola = { cart_id: '1', product_id: 'cola', store_id: 'pondic-grill', quantity: 1 };
  test.use({ saved: { cart: JSON.stringify([cola]) } });

  test('a press of plus counts while the product of another card arrives', async ({ page, demo }) => {
    const arrives = demo.next('orangeade.json', { delay: Infinity });
    await page.goto('/#/catalog');
    const more = page.getByRole('group', { name: 'Cola 330 ml' }).getByRole('button', { name: 'More' });
    await page.getByRole('button', { name: 'ADD Orangeade 330 ml' }).click();
    const met = meetsNext(page, 'app-quantity[aria-label^="Orangeade"]');
    await more.click();
    arrives();
    expect(await met).toBe(true);
  });
});

test('a second tap on NEXT adds no product whose last step nobody has seen', async ({ page }) => {
  await page.goto('/#/catalog');
  await product(page, 'Classic burger').click();
  const next = page.getByRole('button', { name: 'NEXT' });
  for (let step = 1; step < 4; step++) await next.click();
  const met = meetsNext(page, 'app-details-footer app-quantity');
  await next.click();
  expect(await met).toBe(false);
});

test.describe('in the market', () => {
  test.use({ saved: { store_id: 'pondic-market' } });

  test('what is added on the way to the cart gets there', async ({ page, demo }) => {
    const arrives = demo.next('tomato.json', { delay: Infinity });
    await page.goto('/#/catalog');
    const chooser = page.locator('app-hyper-categories-selection-modal');
    await chooser.getByRole('button', { name: 'Food' }).click();
    await chooser.getByRole('button', { name: 'Fruit & vegetables' }).click();
    await page.getByRole('button', { name: 'ADD Tomatoes', exact: true }).click();
    await page.locator('app-cart-icon').click();
    await expect(page.getByText('Your cart is empty')).toBeVisible();
    arrives();
    await expect(line(page)).toContainText('Tomatoes');
  });
});

test.describe('a customer', () => {
  test.use({ signedInAs: knownMobile });

  test('who is about to tap when earlier orders push the menu away adds nothing else', async ({ page, demo }) => {
    demo.addOrder(knownMobile, { status: 'complete', lines: { 'pizza-margherita': 1 } });
    const arrive = demo.next('quenvo-fetch-previous-orders-products', { delay: Infinity });
    await page.goto('/#/catalog');
    await expect(page.locator('app-previous-orders-slider')).toBeAttached();
    const wanted = await product(page, 'Pizza Margherita').boundingBox();
    const underFinger = () =>
      page.evaluate(([x, y]) => !!document.elementFromPoint(x, y)?.closest('button'), [wanted!.x + 5, wanted!.y + 5]);
    expect(await underFinger()).toBe(true);
    const pushed = page.evaluate(
      ([x, y]) =>
        new Promise(done => {
          const look = () => done(document.elementFromPoint(x, y)?.closest('#scrollDiv > *'));
          new ResizeObserver(([{ contentRect }]) => contentRect.height && requestAnimationFrame(look)).observe(
            document.querySelector('app-previous-orders-slider')!,
          );
        }).then(Boolean),
      [wanted!.x + 5, wanted!.y + 5],
    );
    arrive();
    expect(await pushed).toBe(false);
    await page.getByRole('button', { name: /#.*Margherita/ }).click();
    await expect(page.getByRole('dialog')).toBeVisible();
  });
});
