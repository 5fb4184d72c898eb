import type { CartProduct } from '../core/records/product';
import { useSettings } from '../core/settings';
import { facebookPixel } from './facebook-pixel';
import { tikTokPixel } from './tiktok-pixel';

const line = (product_id: string, quantity: number): CartProduct => ({ cart_id: product_id, product_id, quantity });
const lines = [line('pie', 2), line('tea', 3)];

it('queues the calls of advertising pixels until their scripts have loaded', () => {
  useSettings({ facebookPixelUrl: 'https://one.example/pixel.js', tikTokPixelUrl: 'https://two.example/pixel.js' });
  for (const tracker of [facebookPixel('42'), tikTokPixel('A&B')]) {
    tracker.startCheckout(lines, 12);
    tracker.purchase('1', lines, 12);
  }
  expect([...document.scripts].map(({ src }) => src)).toEqual([
    'https://one.example/pixel.js',
    'https://two.example/pixel.js?sdkid=A%26B&lib=ttq',
  ]);

  const { fbq, ttq } = window as unknown as { fbq: { queue: unknown[] }; ttq: unknown[] };
  expect(fbq.queue).toEqual([
    ['init', '42'],
    ['track', 'InitiateCheckout', { num_items: 2 }],
    [
      'track',
      'Purchase',
      expect.objectContaining({ value: 12, contents: expect.arrayContaining([{ id: 'tea', quantity: 3 }]) }),
    ],
  ]);
  expect([...ttq]).toEqual([
    ['page'],
    ['track', 'InitiateCheckout', expect.objectContaining({ quantity: 2, content_ids: ['pie', 'tea'] })],
    ['track', 'CompletePayment', expect.objectContaining({ quantity: 5, value: 12 })],
  ]);
});
