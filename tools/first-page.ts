import type { Page } from '@playwright/test';

export interface Opened {
  /** Milliseconds until the page's main content was painted. */
  paintTime: number;
  /** Compressed size in bytes of all scripts that are preloaded for the page. */
  scriptBytes: number;
  scriptCount: number;
}

export interface FirstPage extends Opened {
  /** Milliseconds until the largest element, the logo, was painted (largest contentful paint). */
  largestPaintTime: number;
  /** Cumulative layout shift; 0 if nothing moved. */
  layoutShift: number;
}

/** Selector of the main content of each page. */
const mainContent = {
  homepage: 'app-order-buttons button',
  catalog: 'app-category-products h3',
  cart: 'app-cart-list',
  points: 'app-rewards',
};
export type Linked = keyof typeof mainContent;

/** Opens a page by its URL and measures how it loads. */
export async function openByLink(page: Page, name: Linked, url = ''): Promise<Opened> {
  const seen = [mainContent[name], `[data-preload~=start], [data-preload~=${name}]`] as const;
  await page.addInitScript(([aim, ahead]) => {
    new MutationObserver((_, observer) => {
      if (!document.querySelector(aim)) return;
      observer.disconnect();
      const loaded = new PerformanceObserver(() => undefined);
      loaded.observe({ type: 'resource', buffered: true });
      const all = loaded.takeRecords() as PerformanceResourceTiming[];
      const linked = Array.from(document.querySelectorAll<HTMLLinkElement>(ahead), ({ href }) => href);
      const sizes = all.filter(({ name }) => linked.includes(name)).map(({ encodedBodySize }) => encodedBodySize);
      const scriptBytes = sizes.reduce((sum, size) => sum + size, 0);
      // The timer fires after the next frame has been painted.
      requestAnimationFrame(() =>
        setTimeout(() => {
          const opened: Opened = { paintTime: performance.now(), scriptBytes, scriptCount: sizes.length };
          document.body.dataset['opened'] = JSON.stringify(opened);
        }),
      );
    }).observe(document, { childList: true, subtree: true });
  }, seen);
  await page.goto(`${url}/#/${name}`);
  const opened = page.locator('body[data-opened]');
  return JSON.parse((await opened.getAttribute('data-opened'))!) as Opened;
}

/** Opens the home page and measures how it loads. */
export async function openFirstPage(page: Page, url?: string): Promise<FirstPage> {
  const opened = await openByLink(page, 'homepage', url);
  await page.locator('.logo').evaluate((logo: HTMLImageElement) => logo.decode());
  const seen = await page.evaluate(async () => {
    const seen = { 'largest-contentful-paint': [] as PerformanceEntry[], 'layout-shift': [] as PerformanceEntry[] };
    for (const [type, entries] of Object.entries(seen)) {
      await new Promise<void>(done => {
        new PerformanceObserver(list => {
          entries.push(...list.getEntries());
          done();
        }).observe({ type, buffered: true });
        setTimeout(done, 500);
      });
    }
    const shifts = seen['layout-shift'].map(entry => (entry as PerformanceEntry & { value: number }).value);
    return {
      largestPaintTime: seen['largest-contentful-paint'].at(-1)?.startTime ?? 0,
      layoutShift: shifts.reduce((sum, value) => sum + value, 0),
    };
  });
  return { ...opened, ...seen };
}
