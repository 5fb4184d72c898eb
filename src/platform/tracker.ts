import type { CartProduct } from '../core/records/product';

/** A line of the cart, with the price of one piece. */
export type SoldLine = CartProduct & { unitPrice: number };

/** An outside service that a group has told what its customers do. Amounts are euros. */
export interface Tracker {
  pageView(page: string): void;
  addToCart(line: SoldLine): void;
  startCheckout(lines: CartProduct[], total: number): void;
  purchase(order_id: string, lines: CartProduct[], total: number): void;
}

export const currency = 'EUR';

/** Puts the service's own script into the page. */
export function loadScript(scriptUrl: string, parameters: Record<string, string> = {}) {
  const url = new URL(scriptUrl, document.baseURI);
  for (const [name, value] of Object.entries(parameters)) url.searchParams.set(name, value);
  const script = document.createElement('script');
  script.async = true;
  script.src = url.href;
  document.head.append(script);
}
