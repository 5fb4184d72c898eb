import { clamp, round, sumBy } from 'es-toolkit';
import type { CartProduct, Product } from '../src/core/records/product';
import { markNeedsEdit } from '../src/products/cart-lines/needs-edit';
import { isMeasured } from '../src/products/cart-lines/cart-lines';
import { changeChoices } from '../src/products/options/change-choices';
import type { BundlePlace } from '../src/products/options/product-total';
import { judgeProduct } from '../src/products/options/verdicts';
import { markOnlyForPreorder } from '../src/products/availability/preorder';
import { type ProductContext, prepareProduct } from '../src/products/prepare-product';
import { toCartLine } from '../src/products/cart-lines/to-cart-line';
import { productFile } from './catalog';
import type { DemoState } from './state';
import { stockOf } from './stock';

/** Where and for whom the lines are looked up. */
interface Menu extends ProductContext {
  language: string;
  state: DemoState;
}

/** An order's lines as the menu has them now. Of what was sent only the choices and the quantities count. */
export function orderLines(sent: readonly CartProduct[], menu: Menu): CartProduct[] {
  const lines = sent.flatMap(line => {
    const product = fromMenu(line, menu);
    return product ? toCartLine(product, `${line.cart_id}`) : [];
  });
  return lines.map(line => withinLimits(line, lines));
}

/** Nothing when the store has no such product any more. */
function fromMenu(line: Product, menu: Menu, parent?: BundlePlace): Product | undefined {
  const { store, now, language, state } = menu;
  const { productDetails: file } = productFile(store.store_id, line.product_id, language, now);
  if (!file) return undefined;

  const details = { ...file, ...stockOf(file, state) };
  const offered = details.options?.flatMap(({ choices = [] }) => choices) ?? [];
  const chosen = changeChoices(line, choice => {
    const inMenu = offered.find(one => one.option_id_choice_id === choice.option_id_choice_id);
    const part =
      choice.bundled_product && fromMenu(choice.bundled_product, menu, inMenu && { product: details, choice: inMenu });
    return { ...choice, bundled_product: part };
  });
  const wanted = { ...chosen, quantity: soundQuantity(details, line), gift: undefined };
  const product = markNeedsEdit(prepareProduct(details, { ...menu, parent }, wanted));
  const { results } = judgeProduct({ ...product, selectedProductId: '' }, menu);
  return markOnlyForPreorder({ ...product, needsEdit: product.needsEdit || results.some(({ valid }) => !valid) }, menu);
}

/** Whole pieces or whole steps, up to fifty. */
function soundQuantity(product: Product, { quantity }: Product): number {
  const step = isMeasured(product) ? Number(product.quantity_step) : 1;
  return round(clamp(Math.round(Number(quantity) / step) || 1, 1, 50 / step) * step, 2);
}

/** Nobody gets more of a product than an order may hold, or than is left. */
function withinLimits(line: CartProduct, lines: CartProduct[]): CartProduct {
  const wanted = sumBy(
    lines.filter(({ product_id }) => product_id === line.product_id),
    ({ quantity = 1 }) => quantity,
  );
  const stock = line.availability_stock_enabled ? Number(line.availability_stock) : Infinity;
  const most = Math.min(Number(line.maxQuantityInCart) || Infinity, stock);
  if (wanted <= most) return line;
  return { ...line, availableTotal: false, notValidMaxQuantity: true, maxQuantityInCart: most };
}
