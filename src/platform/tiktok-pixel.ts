import { sumBy } from 'es-toolkit';
import type { CartProduct } from '../core/records/product';
import { settings } from '../core/settings';
import { Tracker, currency, loadScript } from './tracker';

/** Queue of calls that the service's script runs once it has loaded. Each method adds a call. */
type Pixel = unknown[] & Record<string, unknown> & Record<'page' | 'track', (...args: unknown[]) => void>;

const methodNames =
  'page track identify instances debug on off once ready alias group enableCookie disableCookie holdConsent revokeConsent grantConsent';

/** Creates the queue in the form that the service's script expects, then loads the script. */
function loadPixel(id: string) {
  const setAndDefer = (list: Pixel, name: string) => {
    list[name] = (...args: unknown[]) => void list.push([name, ...args]);
  };
  const createQueue = (properties: object) => {
    const list = Object.assign([], properties) as unknown as Pixel;
    methodNames.split(' ').forEach(name => setAndDefer(list, name));
    return list;
  };
  const url = settings().tikTokPixelUrl;
  const pixelQueue = createQueue({ _u: url });
  const ttq = createQueue({
    methods: methodNames.split(' '),
    setAndDefer,
    instance: () => pixelQueue,
    _i: { [id]: pixelQueue },
    _t: { [id]: Date.now() },
    _o: { [id]: {} },
  });
  Object.assign(window, { TiktokAnalyticsObject: 'ttq', ttq });
  loadScript(url, { sdkid: id, lib: 'ttq' });
  ttq.page();
}

export function tikTokPixel(id: string): Tracker {
  loadPixel(id);
  const track = (event: string, details: object) => (window as unknown as { ttq: Pixel }).ttq.track(event, details);
  const contentDetails = (lines: CartProduct[]) => ({
    content_ids: lines.map(line => line.product_id),
    content_name: lines.map(line => line.name),
    currency,
  });
  return {
    pageView: page => track('ViewContent', { content_id: page }),
    addToCart: ({ product_id, name, category, quantity, productTotal }) =>
      track('AddToCart', {
        content_id: product_id,
        content_name: name,
        content_category: category?.name,
        quantity,
        value: Number(productTotal ?? 0),
        currency,
      }),
    startCheckout: (lines, total) =>
      track('InitiateCheckout', { ...contentDetails(lines), quantity: lines.length, value: total }),
    purchase: (_, lines, total) =>
      track('CompletePayment', {
        ...contentDetails(lines),
        content_type: 'product',
        quantity: sumBy(lines, line => Number(line.quantity ?? 1)),
        value: total,
      }),
  };
}
