import { clamp, round, sumBy } from 'es-toolkit';
import type { CartProduct, Product } from '../src/core/records/product';
import { markOnlyForPreorder } from '../src/products/availability/preorder';
import { isSoldByWeight } from '../src/products/cart-lines/cart-lines';
import { markNeedsEdit } from '../src/products/cart-lines/needs-edit';
import { toCartLine } from '../src/products/cart-lines/to-cart-line';
import { type BundleSlot, sameChoice, withMenuChoices } from '../src/products/options/bundles';
import { judgeProduct } from '../src/products/options/option-validation';
import { type ProductContext, prepareProduct } from '../src/products/prepare-product';
import { productFile } from './catalog';
import type { DemoState } from './state';
import { stockOf } from './stock';

/** Data that determines the prices and the availability of products in an order. */
export interface Menu extends ProductContext {
  language: string;
  state: DemoState;
}

/**
 * Returns the lines of an order as the store offers them now. Only the sent choices and quantities are used, never the
 * sent prices.
 */
export function orderLines(sent: readonly CartProduct[], menu: Menu): CartProduct[] {
  const lines = sent.flatMap(line => {
    const product = fromMenu(line, menu);
    return product ? withLostChoices(toCartLine(product, `${line.cart_id}`), line) : [];
  });
  return lines.map(line => withinLimits(line, lines));
}

/**
 * Returns the product of a line with its current price; `undefined` if the store no longer has the product. For a
 * product in a bundle, `parent` determines the product and whether its quantity can be changed.
 */
function fromMenu(line: Product, menu: Menu, parent?: BundleSlot): Product | undefined {
  const details = currentProduct(parent?.choice.bundled_with_product_id ?? line.product_id, menu);
  if (!details) return undefined;

  const bundle = withMenuChoices(details, menu.menu);
  const options = line.options?.map(sent => {
    const option = bundle.options?.find(({ option_id }) => option_id === sent.option_id);
    const choices = sent.choices?.map(wanted => {
      const choice = option?.choices?.find(sameChoice(option, wanted));
      const part = choice?.bundle && wanted.bundled_product;
      return { ...wanted, bundled_product: part ? fromMenu(part, menu, { product: bundle, choice }) : undefined };
    });
    return { ...sent, choices };
  });
  const counted = !parent || parent.choice.bundle_options?.enable_bundle_product_quantity;
  const quantity = counted ? soundQuantity(details, line) : details.quantity;
  const wanted = { ...line, options, quantity, gift: undefined };
  const product = withLostChoices(prepareProduct(details, { ...menu, parent }, wanted), wanted);
  const { results } = judgeProduct({ ...product, selectedProductId: '' }, menu);
  return markOnlyForPreorder({ ...product, needsEdit: product.needsEdit || results.some(({ valid }) => !valid) }, menu);
}

/**
 * Adds the selected choices that are no longer available. They cost nothing, but stay until the customer edits the
 * line.
 */
function withLostChoices<P extends Product>(product: P, { options: sent = [] }: Product): P {
  const options = product.options?.map(option => {
    const { choices = [] } = option;
    const wanted = sent.find(({ option_id }) => option_id === option.option_id)?.choices ?? [];
    const lost = wanted.filter(old => old.is_preselected && !choices.find(sameChoice(option, old))?.is_preselected);
    const others = choices.filter(choice => !lost.some(old => sameChoice(option, old)(choice)));
    return { ...option, choices: [...others, ...lost.map(choice => ({ ...choice, availableTotal: false }))] };
  });
  const marked = markNeedsEdit({ ...product, options });
  return { ...marked, needsEdit: marked.needsEdit || product.needsEdit };
}

/** Returns a product from its file, with the current stock. */
export function currentProduct(product_id: string, { store, now, language, state }: Menu): Product | undefined {
  const { productDetails: file } = productFile(store.store_id, product_id, language, now);
  return file && { ...file, ...stockOf(file, state) };
}

/** Rounds the quantity to whole pieces or, for products sold by weight, to whole steps. The maximum is 50. */
function soundQuantity(product: Product, { quantity }: Product): number {
  const step = isSoldByWeight(product) ? Number(product.quantity_step) : 1;
  return round(clamp(Math.round(Number(quantity) / step) || 1, 1, 50 / step) * step, 2);
}

/** Marks the line as unavailable if the order contains more of its product than allowed or in stock. */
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
