import { round, sumBy } from 'es-toolkit';
import type { CartProduct, Product } from '../../core/records/product';

type Lines = readonly CartProduct[] | null | undefined;

/** Sold by weight and the like: its quantity is no number of pieces. */
export const isSoldByWeight = ({ enable_quantity_step, quantity_step }: Product): boolean =>
  !!enable_quantity_step && !!Number(quantity_step);

const pieces = (line: CartProduct) => (isSoldByWeight(line) ? 1 : line.quantity || 1);

/** The number on the cart's icon and buttons. */
export const cartCount = (lines: Lines): number => sumBy(lines ?? [], line => (line.disable_qty ? 1 : pieces(line)));

/** What rows and cards show of the cart, by product. */
export interface CartIndex {
  units: ReadonlyMap<string, number>;
  firstLine: ReadonlyMap<string, CartProduct>;
}

export function cartIndex(lines: Lines): CartIndex {
  const units = new Map<string, number>();
  const firstLine = new Map<string, CartProduct>();
  for (const line of lines ?? []) {
    units.set(line.product_id, (units.get(line.product_id) ?? 0) + pieces(line));
    if (!line.gift && !firstLine.has(line.product_id)) firstLine.set(line.product_id, line);
  }
  return { units, firstLine };
}

const maxLineQuantity = 50;

/** The quantity after a press on plus, the same where it can't grow. */
export function stepUp(line: Product): number {
  const { quantity = 1 } = line;
  if (quantity >= maxLineQuantity) return quantity;
  return isSoldByWeight(line) ? nextWeight(line, 'increase') : quantity + 1;
}

/** The quantity after a press on minus: the same where it can't shrink, 0 where nothing would be left. */
export function stepDown(line: Product): number {
  return isSoldByWeight(line) ? nextWeight(line, 'decrease') : Math.max((line.quantity ?? 1) - 1, 0);
}

/** One step more or less of what is sold by weight, the same at its limits: it always stays below the upper one. */
export function nextWeight(line: Product, direction: 'increase' | 'decrease'): number {
  const { quantity = 1, quantity_step, max_quantity, min_quantity } = line;
  const step = Number(quantity_step);
  const next = round(direction === 'increase' ? quantity + step : quantity - step, 2);
  if (next <= 0) return 0;
  const isWithinLimits =
    direction === 'increase' ? next < (Number(max_quantity) || maxLineQuantity) : next >= (Number(min_quantity) || 0);
  return isWithinLimits ? next : quantity;
}

/** Whether the cart may hold this line beside the product's others; a line with the same key is replaced by it. */
export function fitsCartMaximum(lines: Lines, line: Product): boolean {
  const otherLines = lines?.filter(
    ({ product_id, cart_id }) => product_id === line.product_id && cart_id !== line.cart_id,
  );
  const total = sumBy(otherLines ?? [], other => other.quantity ?? 0) + (line.quantity ?? 0);
  return !Number(line.maxQuantityInCart) || total <= Number(line.maxQuantityInCart);
}

let latestId = 0;

/** Milliseconds as text; never the same twice, or two lines would become one. */
export function nextCartId(): string {
  latestId = Math.max(Date.now(), latestId + 1);
  return `${latestId}`;
}
