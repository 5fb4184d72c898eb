import type { CartProduct } from '../core/records/product';

/** Cart line with the price of a single unit. */
export type SoldLine = CartProduct & { unitPrice: number };

/** External analytics service of a group. Amounts are in euros. */
export interface Tracker {
  pageView(page: string): void;
  addToCart(line: SoldLine): void;
  startCheckout(lines: CartProduct[], total: number): void;
  purchase(order_id: string, lines: CartProduct[], total: number): void;
}

export const currency = 'EUR';

/** Adds the service's script to the page. */
export function loadScript(scriptUrl: string, parameters: Record<string, string> = {}) {
  const url = new URL(scriptUrl, document.baseURI);
  for (const [name, value] of Object.entries(parameters)) url.searchParams.set(name, value);
  const script = document.createElement('script');
  script.async = true;
  script.src = url.href;
  document.head.append(script);
}
