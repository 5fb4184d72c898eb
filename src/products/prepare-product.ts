import type { Address, DeliveryArea } from '../core/records/address';
import type { CustomerPromotion } from '../core/records/cart';
import type { Category, CustomerPricelistEntry } from '../core/records/catalog';
import type { Product, ProductOption } from '../core/records/product';
import type { Store } from '../core/records/store';
import { hasCustomerPrices } from '../core/store/selectors';
import { containsProduct, markDeliveryArea, markOpenCategories } from './availability/availability';
import { type PreorderContext, withPreorder } from './availability/preorder';
import { isSoldByWeight } from './cart-lines/cart-lines';
import {
  asPart,
  withMenuChoices,
  withSingleChoicesTicked,
  withoutExceptions,
  withoutIgnoredImage,
} from './options/bundles';
import { changeChoices } from './options/change-choices';
import { type ComposeContext, composeProduct } from './options/option-rules';
import { stepOf } from './options/quantities';
import { replayOptions } from './options/replay';
import { customerPrices, isSet, scheduledPrices } from './prices/prices';
import { promotionsFor } from './promotions';

/** All that bears on a product when it is opened. */
export interface ProductContext extends ComposeContext, PreorderContext {
  store: Store;
  /** All of the store's categories as fetched, also those that are closed or not shown. */
  menu: readonly Category[];
  customerPricelist: CustomerPricelistEntry[] | null;
  customerPromotions: CustomerPromotion[] | null;
  /** Neither the store nor the customer is to see prices. */
  zeroPrices: boolean;
  selectedAddress: Address | null;
  validDeliveryAreas: DeliveryArea[] | null;
}

/** In this order: each step builds on those before it. */
const steps = [
  withHourlyPrices,
  withCustomerPrices,
  withoutHiddenPrices,
  withQuantity,
  withOpenCategories,
  withPromotions,
  withBundleRules,
  withPreparedOptions,
  withLineChoices,
  withPreorder,
  withDeliveryArea,
  composeProduct,
] satisfies ((product: Product, context: ProductContext, line?: Product) => Product)[];

/**
 * Turns the record of a details file, with its fresh stock, into one that can be composed. For a line of the cart or
 * of an earlier order it comes as the customer left it, as far as that can still be had.
 */
export const prepareProduct = (details: Product, context: ProductContext, line?: Product): Product =>
  steps.reduce((product, step) => step(product, context, line), details);

function withHourlyPrices(product: Product, { store, now }: ProductContext): Product {
  return { ...product, ...scheduledPrices(product, store, { now }) };
}

function withCustomerPrices(product: Product, { store, customerPricelist }: ProductContext): Product {
  return hasCustomerPrices(store) && isSet(product.price)
    ? { ...product, ...customerPrices(product, customerPricelist, store) }
    : product;
}

function withoutHiddenPrices(product: Product, { zeroPrices }: ProductContext): Product {
  if (!zeroPrices) return product;
  const noPrices = { price: 0, specialPrice: null, price_takeaway: null, price_dinein: null, price_alt_dinein: null };
  return { ...changeChoices(product, choice => ({ ...choice, ...noPrices })), ...noPrices };
}

function withQuantity(product: Product, _: ProductContext, line?: Product): Product {
  if (line) return { ...product, quantity: line.quantity };
  const { quantity = 1, disable_qty, quantity_step, min_quantity } = product;
  const firstQuantity = Number(min_quantity) || Number(quantity_step);
  return { ...product, quantity: isSoldByWeight(product) && !disable_qty ? firstQuantity : Math.trunc(quantity) };
}

function withOpenCategories(product: Product, { menu, categories }: ProductContext): Product {
  return markOpenCategories(product, menu, categories.find(containsProduct(product)));
}

function withPromotions(product: Product, { customerPromotions }: ProductContext): Product {
  const { category_id = '', product_id, promotions } = product;
  return { ...product, promotions: promotionsFor([category_id, product_id], promotions, customerPromotions) };
}

/** The form that a bundle gives its parts, and what the product bundles itself. */
function withBundleRules(product: Product, { parent, menu }: ProductContext, line?: Product): Product {
  if (!parent) return withMenuChoices(product, menu);
  const { choice } = parent;
  const exceptions = choice.bundle_options?.optionsExceptions;
  const part = { ...asPart(product, parent), ...(line && { quantity: line.quantity }) };
  const withMenu = withMenuChoices(withoutExceptions(part, exceptions), menu, exceptions);
  return withoutIgnoredImage(withSingleChoicesTicked(withMenu), choice);
}

function withPreparedOptions(product: Product): Product {
  return { ...product, options: product.options?.filter(Boolean).map(prepareOption) };
}

/** Each choice starts with one step. */
function prepareOption(option: ProductOption): ProductOption {
  const choices = option.choices?.map(choice => ({
    ...choice,
    quantity: Number(choice.quantityInChoicesStep) || choice.quantity || 1,
  }));
  if (!option.is_require || option.minChoices !== undefined) return { ...option, choices };
  return { ...option, choices, minChoices: choices?.map(stepOf).find(step => step !== 1) ?? '1' };
}

function withLineChoices(product: Product, { orderType }: ProductContext, line?: Product): Product {
  if (!line) return product;
  const { cart_id, gift } = line;
  return { ...product, cart_id, gift, options: replayOptions(product, line, orderType) };
}

function withDeliveryArea(product: Product, context: ProductContext): Product {
  return markDeliveryArea(product, context.orderType, context.selectedAddress, context.validDeliveryAreas);
}
