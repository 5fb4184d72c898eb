import { isEqual, pick } from 'es-toolkit';
import type { CartProduct } from '../core/records/product';
import { isOrderable } from '../products/availability/availability';
import { type PreorderContext, withPreorder } from '../products/availability/preorder';
import { markNeedsEdit } from '../products/cart-lines/needs-edit';

/** A line of an earlier order as the store would take it at the chosen hour. */
export function withCurrentAvailability(line: CartProduct, context: PreorderContext): CartProduct {
  const offered = withPreorder(line, context);
  return { ...offered, needsEdit: line.needsEdit || markNeedsEdit(offered).needsEdit };
}

/** Still on the menu, and so open to changes. */
export const isOnMenu = (line: CartProduct): boolean =>
  !!line.category && !!line.activeTotal && !!line.product_categories_active_check;

/** What was a gift then has to be earned again. */
export const canBeRepeated = (line: CartProduct): boolean => !line.gift && isOnMenu(line) && isOrderable(line);

/** Only a preorder brings it; its details lead to one. */
export function needsPreorder(line: CartProduct): boolean {
  const { tags, hideAvailableForPreorderTag: hidden } = line;
  const isPreorderable = (tags?.availableForPreorder && !hidden) || tags?.initializationActivePreorder;
  return (
    !!isPreorderable &&
    !line.gift &&
    !line.availableTotal &&
    isOnMenu(line) &&
    !!line.product_categories_availability_check
  );
}

const availabilityFields = [
  'available',
  'availableTotal',
  'tags',
  'availability_stock',
  'availability_stock_enabled',
  'availableInitializationActive',
  'availableInitializationTime',
  'preorder_availability_stock',
  'preorder_availability_stock_enabled',
] as const satisfies (keyof CartProduct)[];

/**
 * Another hour or delivery method brings new lines. Those that the customer has changed or taken out since they last
 * came stay so, but for what can be had.
 */
export function mergeFetchedLines(fetched: CartProduct[], shown: CartProduct[], before: CartProduct[]): CartProduct[] {
  return fetched.flatMap(line => {
    const isSame = ({ cart_id }: CartProduct) => cart_id === line.cart_id;
    const [shownLine, previousLine] = [shown.find(isSame), before.find(isSame)];
    if (!previousLine || isEqual(shownLine, previousLine)) return line;
    return shownLine ? { ...shownLine, ...pick(line, availabilityFields) } : [];
  });
}
