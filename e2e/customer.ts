import type { Locator, Page } from '@playwright/test';
import { groupBy, mapValues, sumBy } from 'es-toolkit';
import type { Demo } from '../demo/demo';
import { expect } from './fixture';

/** First names by mobile number. */
export const customers: Record<string, string> = { '6911111111': 'Nikos', '6922222222': 'Maria' };
/** Stores by the name that the app shows, each with some dishes to order. */
export const stores = {
  Koukaki: { store_id: 'pondic-grill', dishes: ['Pizza Margherita', 'Pizza Diavola'] },
  Pangrati: { store_id: 'pondic-cafe', dishes: ['Fresh orange juice', 'Filter of the day'] },
};

/** Quantities by product name. */
export type Quantities = Record<string, number>;

/** Simulated customer with their own device. `store`, `cart` and `orders` hold the state that the app should have. */
export class Customer {
  store: keyof typeof stores = 'Koukaki';
  cart: Quantities = {};
  /** Number of orders sent. */
  orders = 0;
  /** Empty for guests. */
  mobile = '';
  private readonly openRequests = new Set<unknown>();

  constructor(
    readonly demo: Demo,
    /** Window that the customer is using. */
    public page: Page,
    private seed: number,
  ) {
    const removeRequest = (request: unknown) => this.openRequests.delete(request);
    const context = page.context();
    context.on('request', request => this.openRequests.add(request));
    context.on('requestfinished', removeRequest).on('requestfailed', removeRequest);
    // Forgets the open requests of a closed window, because they never finish.
    const watchWindow = (window: Page) => window.on('close', () => this.openRequests.clear());
    watchWindow(page);
    context.on('page', watchWindow);
  }

  /** Returns a random element; the same seed leads to the same choices. */
  pick<T>(options: readonly T[]): T {
    this.seed = (this.seed * 48271) % 2147483647;
    return options[this.seed % options.length]!;
  }

  get windows() {
    return this.page.context().pages();
  }

  get ownOrders() {
    const { store_id } = stores[this.store];
    return this.demo.state.orders.filter(order => order.mobile === this.mobile && order.store_id === store_id);
  }

  /** Changes the expected cart. Negative quantities remove products. */
  updateExpectedCart(quantities: Quantities) {
    for (const [name, quantity] of Object.entries(quantities)) {
      this.cart[name] = (this.cart[name] ?? 0) + quantity;
      if (!this.cart[name]) delete this.cart[name];
    }
  }

  button(name: string | RegExp, parent: Page | Locator = this.page) {
    return parent.getByRole('button', { name, exact: true });
  }

  /** Clicks the buttons one after the other. Some get a double click, chosen at random. */
  async press(...names: (string | RegExp)[]) {
    for (const name of names)
      await this.button(name)
        .first()
        .click({ clickCount: this.pick([1, 1, 1, 2]) });
  }

  /** Waits until no request is open and no spinner is visible. Advances the fake clock to skip the app's delays. */
  async waitUntilIdle() {
    const spinner = this.page.getByRole('progressbar', { name: 'Loading' }).or(this.page.locator('ion-loading'));
    for (let idleChecks = 0; idleChecks < 3;) {
      await expect(spinner, 'no spinner is visible').toHaveCount(0);
      await expect.poll(() => this.openRequests.size, { intervals: [50] }).toBe(0);
      await this.page.clock.runFor(500);
      idleChecks = this.openRequests.size || (await spinner.count()) ? 0 : idleChecks + 1;
    }
  }

  /** Opens a route, and waits until the app has processed it. */
  async openRoute(route: string) {
    await this.page.goto(`/#/${route}`);
    await expect.poll(() => this.page.evaluate(() => !!history.state), 'the app has processed the route').toBe(true);
  }

  /** Opens the page unless it is open, and waits until it is rendered. */
  async openPage(page: 'cart' | 'catalog') {
    if (!this.page.url().endsWith(`#/${page}`)) await this.openRoute(page);
    await expect(this.page.locator(`app-${page}`)).toBeAttached();
  }

  /** Closes the popups of the current window, then opens the cart in all windows. */
  async openCartInAllWindows() {
    await this.waitUntilIdle();
    await this.closePopups();
    for (const window of this.windows) if (!window.url().endsWith('#/cart')) await window.goto('/#/cart');
    await this.waitUntilIdle();
  }

  /** Closes each popup with its button, Escape or the browser's Back, chosen at random. */
  private async closePopups() {
    const popups = this.page.locator('ion-modal, ion-alert').filter({ visible: true });
    const close = this.button(/^(No|Cancel|Close|OK)$/i, popups).last();
    // Ignores a failed click, because the popup may close by itself meanwhile.
    const press = () => close.click({ timeout: 1000 }).catch(() => undefined);
    for (let tries = 0; await popups.count(); tries++) {
      expect(tries, 'every popup can be closed').toBeLessThan(8);
      await this.pick([press, () => this.page.keyboard.press('Escape'), () => this.page.goBack()])();
      await this.waitUntilIdle();
    }
  }
}

/** Returns the products, the total and the choices that the cart page shows. */
export async function readCart(page: Page) {
  const content = await page.evaluate(() => {
    const texts = (selector: string) =>
      [...document.querySelectorAll(selector)].map(element => element.textContent!.replace(/\s+/g, ' ').trim());
    return {
      lines: texts('app-cart-list-product-item h4 button > span').map(line => line.split(' x ')),
      total: texts('app-cart-prices .total dd')[0]?.replace('€', ''),
      comment: document.querySelector<HTMLTextAreaElement>('app-order-comments textarea')?.value ?? '',
      deliveryMethod: texts('app-delivery-method-address')[0],
      selected: texts('label:has(input:checked), .tips [aria-pressed=true]'),
    };
  });
  return {
    ...content,
    lines: quantitiesOf(content.lines.map(([quantity, name]) => ({ quantity: Number(quantity), name }))),
  };
}

export const savedCart = async (page: Page) =>
  quantitiesOf(await page.evaluate(() => JSON.parse(localStorage['cart'] ?? '[]') as { name: string }[]));

/** Adds up the quantities of each product, which may be in several cart lines. */
export const quantitiesOf = (lines: { name?: string; quantity?: number }[]): Quantities =>
  mapValues(
    groupBy(lines, ({ name = '' }) => name),
    linesOfProduct => sumBy(linesOfProduct, ({ quantity = 1 }) => quantity),
  );
