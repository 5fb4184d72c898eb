import { settings } from '../core/settings';
import { Tracker, currency, loadScript } from './tracker';

type Arguments = readonly unknown[];
/** Queues calls until the pixel's script has loaded and sets `callMethod`. */
type Pixel = ((...args: Arguments) => void) & {
  callMethod?: (...args: Arguments) => void;
  push: Pixel;
  queue: Arguments[];
  loaded: boolean;
  version: string;
};

function loadPixel(id: string): Pixel {
  const enqueue = (...args: Arguments) => void (pixel.callMethod ? pixel.callMethod(...args) : pixel.queue.push(args));
  const pixel = Object.assign(enqueue, { queue: [], loaded: true, version: '2.0' }) as unknown as Pixel;
  pixel.push = pixel;
  Object.assign(window, { fbq: pixel, _fbq: pixel });
  loadScript(settings().facebookPixelUrl);
  pixel('init', id);
  return pixel;
}

export function facebookPixel(id: string): Tracker {
  const pixel = loadPixel(id);
  const track = (event: string, details?: object) => pixel('track', event, ...(details ? [details] : []));
  const contentDetails = (lines: { product_id: string; quantity?: unknown }[]) => ({
    contents: lines.map(({ product_id, quantity }) => ({ id: product_id, quantity })),
    content_type: 'product',
    currency,
  });
  return {
    pageView: () => track('PageView'),
    addToCart: line => track('AddToCart', { ...contentDetails([line]), value: line.unitPrice }),
    startCheckout: lines => track('InitiateCheckout', { num_items: lines.length }),
    purchase: (_, lines, total) => track('Purchase', { ...contentDetails(lines), value: total }),
  };
}
