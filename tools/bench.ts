import { type Browser, type CDPSession, type Page, type ViewportSize, chromium as playwright } from '@playwright/test';
import { type Demo, createDemo } from '../demo/demo';
import { settingsFor } from '../demo/server/settings-file';
import type { CatalogFile } from '../src/core/records/catalog';
import { chromium } from './chromium';
import { openByLink, openFirstPage } from './first-page';

/** Factor by which a customer's processor may be slower than this machine's. */
const slowdown = 4;
const rounds = 5;
const windows = { phone: { width: 390, height: 844 }, desktop: { width: 1440, height: 900 } };

/** Settings of the categories for each design of the catalog. */
const designs = { rows: {}, cards: { cardsDesign: true }, 'market cards': { marketCardsDesign: true } };
type Design = keyof typeof designs;

interface CatalogMeasurement {
  /** Milliseconds of processor time between the arrival of the catalog and the display of its first products. */
  openingTime: number;
  /** Number of frames during a long scroll; `droppedFrames` is the number of those that were skipped. */
  frames: number;
  droppedFrames: number;
}

/** Entry of the browser's trace for one frame. */
interface FrameEvent {
  name: string;
  args: {
    frame_reporter?: { frame_sequence: number; state: string; scroll_state: string; affects_smoothness: boolean };
  };
}

/**
 * Measures how a catalog opens and scrolls. For the opening, measures the processor time of the page's main thread,
 * since other programs on this machine hardly change it.
 */
async function measure(
  browser: Browser,
  demo: Demo,
  design: Design,
  viewport: ViewportSize,
): Promise<CatalogMeasurement> {
  const context = await browser.newContext({ viewport });
  const page = await context.newPage();
  await page.route('**/catalog.json', async route => {
    const response = await route.fetch();
    const file: CatalogFile = await response.json();
    const catalog = file.catalog?.map(category => ({ ...category, ...designs[design] }));
    await route.fulfill({ response, json: { ...file, catalog } });
  });
  const devTools = await context.newCDPSession(page);
  await devTools.send('Performance.enable', { timeDomain: 'threadTicks' });

  // Holds the response back until the app is idle.
  const sendFile = demo.nextRequest('catalog.json', { delay: Infinity });
  await page.goto(`${demo.url}/#/catalog`);
  await page.waitForTimeout(4000);
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
  const timeBefore = await processorTime(devTools);
  sendFile();
  await page.locator('app-category-products h3').first().waitFor();
  const openingTime = (await processorTime(devTools)) - timeBefore;
  await page.waitForTimeout(1000);

  await browser.startTracing(page, { categories: ['cc', 'benchmark'] });
  await devTools.send('Input.synthesizeScrollGesture', {
    x: viewport.width / 2,
    y: viewport.height / 2,
    yDistance: -12_000,
    speed: 2000,
    gestureSourceType: 'mouse',
  });
  const events: FrameEvent[] = JSON.parse((await browser.stopTracing()).toString()).traceEvents;
  await context.close();
  return { openingTime, ...countFrames(events) };
}

function countFrames(events: FrameEvent[]) {
  const frames = events
    .flatMap(({ name, args }) => (name === 'PipelineReporter' && args.frame_reporter) || [])
    .filter(({ scroll_state }) => scroll_state !== 'SCROLL_NONE');
  const droppedFrames = frames.filter(
    ({ state, affects_smoothness }) => affects_smoothness && state === 'STATE_DROPPED',
  );
  const count = (list: typeof frames) => new Set(list.map(({ frame_sequence }) => frame_sequence)).size;
  return { frames: count(frames), droppedFrames: count(droppedFrames) };
}

async function processorTime(devTools: CDPSession) {
  const { metrics } = await devTools.send('Performance.getMetrics');
  return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000;
}

/** Opens a page as a new visitor on a phone. With `isSlow`, the connection has a latency of 150 ms and 1.6 Mbit/s. */
async function visit<T>(browser: Browser, open: (page: Page) => Promise<T>, isSlow = false): Promise<T> {
  const context = await browser.newContext({ viewport: windows.phone });
  const page = await context.newPage();
  const devTools = await context.newCDPSession(page);
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
  const slowConnection = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 90_000 };
  if (isSlow) await devTools.send('Network.emulateNetworkConditions', slowConnection);
  const result = await open(page);
  await context.close();
  return result;
}

/** Measures several times. Resolves with a function that returns the median of one of the measured numbers. */
async function repeat<T>(measure: () => Promise<T>) {
  const results: T[] = [];
  for (let round = 0; round < rounds; round++) results.push(await measure());
  return (pick: (result: T) => number) => Math.round(median(results.map(pick)));
}

const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)];

const demo = await createDemo();
let resetSettings = () => {};
/**
 * Sets the group that the app shows. Also turns off the freezing of the state, which takes time and doesn't happen in
 * production.
 */
function showGroup(name: string) {
  resetSettings();
  demo.setGroup(name);
  const response = { ...settingsFor(demo.url, name), frozen: false };
  resetSettings = demo.nextRequest('settings.json', { response, times: Infinity });
}

showGroup('pondic');
const browser = await playwright.launch({ executablePath: chromium(), args: ['--no-sandbox'] });
console.log(`The processor slowed ${slowdown} times, median of ${rounds}`);

const homepageMedian = await repeat(() => visit(browser, page => openFirstPage(page, demo.url)));
console.log(
  `start on a phone: button after ${homepageMedian(({ paintTime }) => paintTime)} ms, largest paint after ${homepageMedian(({ largestPaintTime }) => largestPaintTime)} ms, ` +
    `${homepageMedian(({ scriptBytes }) => scriptBytes / 1000)} kB of scripts, layout shift ${homepageMedian(({ layoutShift }) => layoutShift * 1000) / 1000}`,
);
for (const name of ['homepage', 'catalog', 'cart', 'points'] as const) {
  const pageMedian = await repeat(() => visit(browser, page => openByLink(page, name, demo.url), true));
  console.log(
    `${name} by its link, on a slow line: shows after ${pageMedian(({ paintTime }) => paintTime)} ms, ` +
      `${pageMedian(({ scriptCount }) => scriptCount)} scripts of ${pageMedian(({ scriptBytes }) => scriptBytes / 1000)} kB`,
  );
}

showGroup('plethora');
for (const design of Object.keys(designs) as Design[])
  for (const [name, size] of Object.entries(windows)) {
    const catalogMedian = await repeat(() => measure(browser, demo, design, size));
    console.log(
      `1,000 products as ${design} on a ${name}: the first after ${catalogMedian(({ openingTime }) => openingTime)} ms, ` +
        `${catalogMedian(({ droppedFrames }) => droppedFrames)} of ${catalogMedian(({ frames }) => frames)} frames dropped while scrolling`,
    );
  }
await browser.close();
demo.close();
