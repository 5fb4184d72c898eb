import type { Page } from '@playwright/test';

export interface PageLoad {
  /** Milliseconds until the page's main content was painted. */
  paintTime: number;
  /** Compressed size in bytes of all scripts that are preloaded for the page. */
  scriptBytes: number;
  scriptCount: number;
}

export interface FirstPage extends PageLoad {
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
export type MeasuredPage = keyof typeof mainContent;

/** Opens a page by its URL and measures how it loads. */
export async function openByLink(page: Page, name: MeasuredPage, url = ''): Promise<PageLoad> {
  const selectors = [mainContent[name], `[data-preload~=start], [data-preload~=${name}]`] as const;
  await page.addInitScript(([mainSelector, preloadSelector]) => {
    new MutationObserver((_, observer) => {
      if (!document.querySelector(mainSelector)) return;
      observer.disconnect();
      const resourceObserver = new PerformanceObserver(() => undefined);
      resourceObserver.observe({ type: 'resource', buffered: true });
      const resources = resourceObserver.takeRecords() as PerformanceResourceTiming[];
      const preloadedUrls = Array.from(document.querySelectorAll<HTMLLinkElement>(preloadSelector), ({ href }) => href);
      const sizes = resources
        .filter(({ name }) => preloadedUrls.includes(name))
        .map(({ encodedBodySize }) => encodedBodySize);
      const scriptBytes = sizes.reduce((sum, size) => sum + size, 0);
      // The timer fires after the next frame has been painted.
      requestAnimationFrame(() =>
        setTimeout(() => {
          const opened: PageLoad = { paintTime: performance.now(), scriptBytes, scriptCount: sizes.length };
          document.body.dataset['opened'] = JSON.stringify(opened);
        }),
      );
    }).observe(document, { childList: true, subtree: true });
  }, selectors);
  await page.goto(`${url}/#/${name}`);
  const opened = page.locator('body[data-opened]');
  return JSON.parse((await opened.getAttribute('data-opened'))!) as PageLoad;
}

/** Opens the home page and measures how it loads. */
export async function openFirstPage(page: Page, url?: string): Promise<FirstPage> {
  const opened = await openByLink(page, 'homepage', url);
  await page.locator('.logo').evaluate((logo: HTMLImageElement) => logo.decode());
  const paint = await page.evaluate(async () => {
    const entriesByType = {
      'largest-contentful-paint': [] as PerformanceEntry[],
      'layout-shift': [] as PerformanceEntry[],
    };
    for (const [type, entries] of Object.entries(entriesByType)) {
      await new Promise<void>(done => {
        new PerformanceObserver(list => {
          entries.push(...list.getEntries());
          done();
        }).observe({ type, buffered: true });
        setTimeout(done, 500);
      });
    }
    const shifts = entriesByType['layout-shift'].map(entry => (entry as PerformanceEntry & { value: number }).value);
    return {
      largestPaintTime: entriesByType['largest-contentful-paint'].at(-1)?.startTime ?? 0,
      layoutShift: shifts.reduce((sum, value) => sum + value, 0),
    };
  });
  return { ...opened, ...paint };
}
