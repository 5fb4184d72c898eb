import { clamp, round, sumBy } from 'es-toolkit';
import type { CartProduct, Product } from '../src/core/records/product';
import { markOnlyForPreorder } from '../src/products/availability/preorder';
import { isSoldByWeight } from '../src/products/cart-lines/cart-lines';
import { markNeedsEdit } from '../src/products/cart-lines/needs-edit';
import { toCartLine } from '../src/products/cart-lines/to-cart-line';
import { type BundleSlot, sameChoice, withMenuChoices } from '../src/products/options/bundles';
import { validateProduct } from '../src/products/options/option-validation';
import { type ProductContext, prepareProduct } from '../src/products/prepare-product';
import { productFile } from './catalog';
import type { DemoState } from './state';
import { stockOf } from './stock';

/** Data that determines the prices and the availability of products in an order. */
export interface OrderContext extends ProductContext {
  language: string;
  state: DemoState;
}

/**
 * Returns the lines of an order at the store's current prices. Uses only the choices and quantities in `sentLines`,
 * never the prices.
 */
export function orderLines(sentLines: readonly CartProduct[], context: OrderContext): CartProduct[] {
  const lines = sentLines.flatMap(line => {
    const product = refreshProduct(line, context);
    return product ? withUnavailableChoices(toCartLine(product, `${line.cart_id}`), line) : [];
  });
  return lines.map(line => checkMaxQuantity(line, lines));
}

/**
 * Returns the product of a line with its current price; `undefined` if the store no longer has the product. If the
 * product belongs to a bundle, `bundleSlot` contains the bundle and the choice.
 */
function refreshProduct(line: Product, context: OrderContext, bundleSlot?: BundleSlot): Product | undefined {
  const details = productWithStock(bundleSlot?.choice.bundled_with_product_id ?? line.product_id, context);
  if (!details) return undefined;

  const productWithChoices = withMenuChoices(details, context.menu);
  const options = line.options?.map(sentOption => {
    const option = productWithChoices.options?.find(({ option_id }) => option_id === sentOption.option_id);
    const choices = sentOption.choices?.map(sentChoice => {
      const choice = option?.choices?.find(sameChoice(option, sentChoice));
      const sentProduct = choice?.bundle && sentChoice.bundled_product;
      return {
        ...sentChoice,
        bundled_product: sentProduct
          ? refreshProduct(sentProduct, context, { product: productWithChoices, choice })
          : undefined,
      };
    });
    return { ...sentOption, choices };
  });
  const hasOwnQuantity = !bundleSlot || bundleSlot.choice.bundle_options?.enable_bundle_product_quantity;
  const quantity = hasOwnQuantity ? validQuantity(details, line) : details.quantity;
  const selection = { ...line, options, quantity, gift: undefined };
  const product = withUnavailableChoices(prepareProduct(details, { ...context, bundleSlot }, selection), selection);
  const { results } = validateProduct({ ...product, selectedProductId: '' }, context);
  return markOnlyForPreorder(
    { ...product, needsEdit: product.needsEdit || results.some(({ valid }) => !valid) },
    context,
  );
}

/**
 * Keeps selected choices in the product if they are no longer available. These choices cost nothing, but stay visible
 * until the customer edits the product.
 */
function withUnavailableChoices<P extends Product>(product: P, { options: sentOptions = [] }: Product): P {
  const options = product.options?.map(option => {
    const { choices = [] } = option;
    const sentChoices = sentOptions.find(({ option_id }) => option_id === option.option_id)?.choices ?? [];
    const unavailableChoices = sentChoices.filter(
      sentChoice => sentChoice.is_preselected && !choices.find(sameChoice(option, sentChoice))?.is_preselected,
    );
    const availableChoices = choices.filter(
      choice => !unavailableChoices.some(sentChoice => sameChoice(option, sentChoice)(choice)),
    );
    return {
      ...option,
      choices: [...availableChoices, ...unavailableChoices.map(choice => ({ ...choice, availableTotal: false }))],
    };
  });
  const checkedProduct = markNeedsEdit({ ...product, options });
  return { ...checkedProduct, needsEdit: checkedProduct.needsEdit || product.needsEdit };
}

/** Returns a product from its file, with the current stock. */
export function productWithStock(
  product_id: string,
  { store, now, language, state }: OrderContext,
): Product | undefined {
  const { productDetails: details } = productFile(store.store_id, product_id, language, now);
  return details && { ...details, ...stockOf(details, store.store_id, state) };
}

/** Rounds the quantity to whole pieces or, for products sold by weight, to whole steps. The maximum is 50. */
function validQuantity(product: Product, { quantity }: Product): number {
  const step = isSoldByWeight(product) ? Number(product.quantity_step) : 1;
  return round(clamp(Math.round(Number(quantity) / step) || 1, 1, 50 / step) * step, 2);
}

/** Marks the line as unavailable if the order contains more of its product than allowed or in stock. */
function checkMaxQuantity(line: CartProduct, lines: CartProduct[]): CartProduct {
  const totalQuantity = sumBy(
    lines.filter(({ product_id }) => product_id === line.product_id),
    ({ quantity = 1 }) => quantity,
  );
  const stock = line.availability_stock_enabled ? Number(line.availability_stock) : Infinity;
  const maxQuantity = Math.min(Number(line.maxQuantityInCart) || Infinity, stock);
  if (totalQuantity <= maxQuantity) return line;
  return { ...line, availableTotal: false, notValidMaxQuantity: true, maxQuantityInCart: maxQuantity };
}
