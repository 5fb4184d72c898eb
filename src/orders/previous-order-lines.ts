import { isEqual, pick } from 'es-toolkit';
import type { CartProduct } from '../core/records/product';
import { isOrderable } from '../products/availability/availability';
import { type PreorderContext, withPreorder } from '../products/availability/preorder';
import { markNeedsEdit } from '../products/cart-lines/needs-edit';
import { type CommentContext, withPriceComments } from '../products/options/price-comments';

/** Returns a line of a previous order with the price text of each choice, which servers may omit. */
export const withChoicePrices = (line: CartProduct, context: CommentContext): CartProduct => ({
  ...line,
  options: line.options?.map(option => withPriceComments(option, context)),
});

/** Returns a line of a previous order with its availability now, or at the selected preorder time. */
export function withCurrentAvailability(line: CartProduct, context: PreorderContext): CartProduct {
  const currentLine = withPreorder(line, context);
  return { ...currentLine, needsEdit: line.needsEdit || markNeedsEdit(currentLine).needsEdit };
}

/** Returns true if the product is still on the menu. Only then can the customer edit the line. */
export const isOnMenu = (line: CartProduct): boolean =>
  !!line.category && !!line.activeTotal && !!line.product_categories_active_check;

/** Returns true if the customer can order the line again. Gifts can't be repeated, because they have to be earned. */
export const canBeRepeated = (line: CartProduct): boolean => !line.gift && isOnMenu(line) && isOrderable(line);

/** Returns true if the product is available by preorder only. The customer can start the preorder in its details. */
export function needsPreorder(line: CartProduct, { store }: Pick<PreorderContext, 'store'>): boolean {
  const { tags, hideAvailableForPreorderTag: isHidden } = line;
  const isPreorderable = (tags?.availableForPreorder && !isHidden) || tags?.initializationActivePreorder;
  return (
    !!isPreorderable &&
    !!store.preorderActive &&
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
 * Returns the lines to display after a new response, for example for another order type. Keeps the changes that the
 * customer has made since the previous response (`previousLines`): removed lines stay removed, and edited lines get
 * only their new availability.
 */
export function mergeFetchedLines(
  fetchedLines: CartProduct[],
  shownLines: CartProduct[],
  previousLines: CartProduct[],
): CartProduct[] {
  return fetchedLines.flatMap(line => {
    const isSame = ({ cart_id }: CartProduct) => cart_id === line.cart_id;
    const [shownLine, previousLine] = [shownLines.find(isSame), previousLines.find(isSame)];
    if (!previousLine || isEqual(shownLine, previousLine)) return line;
    return shownLine ? { ...shownLine, ...pick(line, availabilityFields) } : [];
  });
}
