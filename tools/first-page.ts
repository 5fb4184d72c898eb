import type { Page } from '@playwright/test';

export interface FirstPage {
  /** Milliseconds until the button for a new order was painted. */
  button: number;
  /** Milliseconds until the largest element was, which is the logo. */
  largest: number;
  /** How much has jumped meanwhile, as browsers count it; 0 is nothing. */
  shift: number;
  /** Compressed bytes of the scripts that had come by the time of the button. */
  scripts: number;
}

/** Opens the home page and tells what it took. */
export async function openFirstPage(page: Page, url = '/'): Promise<FirstPage> {
  await page.addInitScript(() => {
    new MutationObserver((_, observer) => {
      if (!document.querySelector('app-order-buttons button')) return;
      observer.disconnect();
      const loaded = new PerformanceObserver(() => undefined);
      loaded.observe({ type: 'resource', buffered: true });
      const files = loaded.takeRecords() as PerformanceResourceTiming[];
      const sizes = files.map(({ name, encodedBodySize }) => (name.endsWith('.js') ? encodedBodySize : 0));
      const scripts = sizes.reduce((sum, size) => sum + size, 0);
      // What follows a frame comes after its paint.
      requestAnimationFrame(() =>
        setTimeout(() => (document.body.dataset['start'] = JSON.stringify({ button: performance.now(), scripts }))),
      );
    }).observe(document, { childList: true, subtree: true });
  });
  await page.goto(url);
  await page.locator('body[data-start]').waitFor();
  await page.locator('.logo').evaluate((logo: HTMLImageElement) => logo.decode());
  return page.evaluate(async () => {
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
      ...JSON.parse(document.body.dataset['start'] ?? ''),
      largest: seen['largest-contentful-paint'].at(-1)?.startTime ?? 0,
      shift: shifts.reduce((sum, value) => sum + value, 0),
    };
  });
}
