import { round, sumBy } from 'es-toolkit';
import type { CartProduct, Product } from '../../core/records/product';

type Lines = readonly CartProduct[] | null | undefined;

/** Checks whether `quantity` is a weight or another measure instead of a number of pieces. */
export const isSoldByWeight = ({ enable_quantity_step, quantity_step }: Product): boolean =>
  !!enable_quantity_step && !!Number(quantity_step);

const pieceCount = (line: CartProduct) => (isSoldByWeight(line) ? 1 : line.quantity || 1);

/** Returns the number shown on the cart's icon and buttons. */
export const cartCount = (lines: Lines): number =>
  sumBy(lines ?? [], line => (line.disable_qty ? 1 : pieceCount(line)));

/** Cart contents by `product_id`, for product rows and cards. */
export interface CartIndex {
  units: ReadonlyMap<string, number>;
  firstLineByProduct: ReadonlyMap<string, CartProduct>;
}

export function cartIndex(lines: Lines): CartIndex {
  const units = new Map<string, number>();
  const firstLine = new Map<string, CartProduct>();
  for (const line of lines ?? []) {
    units.set(line.product_id, (units.get(line.product_id) ?? 0) + pieceCount(line));
    if (!line.gift && !firstLine.has(line.product_id)) firstLine.set(line.product_id, line);
  }
  return { units, firstLineByProduct: firstLine };
}

const maxLineQuantity = 50;

/** Returns the quantity after a press on plus; unchanged at the limit. */
export function stepUp(line: Product): number {
  const { quantity = 1 } = line;
  if (quantity >= maxLineQuantity) return quantity;
  return isSoldByWeight(line) ? nextWeight(line, 'increase') : quantity + 1;
}

/** Returns the quantity after a press on minus; 0 if the line should be removed. */
export function stepDown(line: Product): number {
  return isSoldByWeight(line) ? nextWeight(line, 'decrease') : Math.max((line.quantity ?? 1) - 1, 0);
}

/**
 * Returns the quantity of a product sold by weight after a press on plus or minus. The quantity can reach
 * `min_quantity`, but must stay below `max_quantity`. At these limits, it doesn't change.
 */
export function nextWeight(line: Product, direction: 'increase' | 'decrease'): number {
  const { quantity = 1, quantity_step, max_quantity, min_quantity } = line;
  const step = Number(quantity_step);
  const nextQuantity = round(direction === 'increase' ? quantity + step : quantity - step, 2);
  if (nextQuantity <= 0) return 0;
  const isWithinLimits =
    direction === 'increase'
      ? nextQuantity < (Number(max_quantity) || maxLineQuantity)
      : nextQuantity >= (Number(min_quantity) || 0);
  return isWithinLimits ? nextQuantity : quantity;
}

/**
 * Checks whether all lines of the product together stay within its `maxQuantityInCart`. An existing line with the same
 * `cart_id` doesn't count, since `line` replaces it.
 */
export function fitsCartMaximum(lines: Lines, line: Product): boolean {
  const otherLines = lines?.filter(
    ({ product_id, cart_id }) => product_id === line.product_id && cart_id !== line.cart_id,
  );
  const total = sumBy(otherLines ?? [], other => other.quantity ?? 0) + (line.quantity ?? 0);
  return !Number(line.maxQuantityInCart) || total <= Number(line.maxQuantityInCart);
}

let latestId = 0;

/**
 * Returns the id for a new line: the current time in milliseconds. If two lines are created in the same millisecond,
 * the second id is increased, because lines with equal ids would become one.
 */
export function nextCartId(): string {
  latestId = Math.max(Date.now(), latestId + 1);
  return `${latestId}`;
}
