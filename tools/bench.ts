import { type Browser, type CDPSession, chromium as playwright } from '@playwright/test';
import { type Demo, createDemo } from '../demo/demo';
import { chromium } from './chromium';

/** How much slower than this machine's the processor of a customer may be. */
const slowdown = 4;
const rounds = 5;
const windows = { phone: { width: 390, height: 844 }, desktop: { width: 1440, height: 900 } };
const frameTime = 1000 / 60;

interface Measured {
  /** Milliseconds of work from the arrival of the catalog's file to its first products. */
  opening: number;
  /** Frames of a long scroll, and those whose work took longer than a frame lasts. */
  frames: number;
  late: number;
}

interface TraceEvent {
  name: string;
  pid: number;
  tid: number;
  ts: number;
  /** Time that the processor spent on it, in microseconds. */
  tdur?: number;
  args: { name?: string };
}

/**
 * Counts the time that the page's own thread works, slowed down, not the time that passes: what else this machine does
 * meanwhile changes little.
 */
async function measure(browser: Browser, demo: Demo, viewport: { width: number; height: number }): Promise<Measured> {
  const context = await browser.newContext({ viewport });
  const page = await context.newPage();
  const tools = await context.newCDPSession(page);
  await tools.send('Performance.enable', { timeDomain: 'threadTicks' });

  // The file comes when the app has nothing else to do any more.
  const sendFile = demo.next('catalog.json', { delay: Infinity });
  await page.goto(`${demo.url}/#/catalog`);
  await page.waitForTimeout(4000);
  await tools.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
  const before = await worked(tools);
  sendFile();
  await page.locator('app-product-items h3').first().waitFor();
  const opening = (await worked(tools)) - before;
  await page.waitForTimeout(1000);

  await browser.startTracing(page, { categories: ['toplevel', 'cc'] });
  await tools.send('Input.synthesizeScrollGesture', {
    x: viewport.width / 2,
    y: viewport.height / 2,
    yDistance: -12_000,
    speed: 2000,
    gestureSourceType: 'mouse',
  });
  const frames = workByFrame(JSON.parse((await browser.stopTracing()).toString()).traceEvents);
  await context.close();
  return { opening, frames: frames.length, late: frames.filter(work => work > frameTime).length };
}

async function worked(tools: CDPSession) {
  const { metrics } = await tools.send('Performance.getMetrics');
  return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000;
}

/** Milliseconds of work that the page's thread did for each frame. */
function workByFrame(events: TraceEvent[]): number[] {
  const threads = events.filter(({ name, args }) => name === 'thread_name' && args.name === 'CrRendererMain');
  const work = threads.map(({ pid, tid }) => {
    const frames: number[] = [];
    const own = events.filter(event => event.pid === pid && event.tid === tid).sort((a, b) => a.ts - b.ts);
    for (const { name, tdur = 0 } of own) {
      if (name === 'ThreadControllerImpl::RunTask') frames[frames.length - 1] += tdur / 1000;
      if (name === 'ProxyMain::BeginMainFrame') frames.push(0);
    }
    return frames;
  });
  return work.sort((a, b) => b.length - a.length)[0];
}

const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)];

const demo = await createDemo();
demo.group('plethora');
const browser = await playwright.launch({ executablePath: chromium(), args: ['--no-sandbox'] });
console.log(`1,000 products in 40 categories, the processor slowed ${slowdown} times, median of ${rounds}`);
for (const [name, size] of Object.entries(windows)) {
  const results: Measured[] = [];
  for (let round = 0; round < rounds; round++) results.push(await measure(browser, demo, size));
  const typical = (field: keyof Measured) => Math.round(median(results.map(result => result[field])));
  console.log(
    `${name}: first products after ${typical('opening')} ms, ${typical('late')} of ${typical('frames')} frames late while scrolling`,
  );
}
await browser.close();
demo.close();
