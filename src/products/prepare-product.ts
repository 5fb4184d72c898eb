import type { Address, DeliveryArea } from '../core/records/address';
import type { CustomerPromotion } from '../core/records/cart';
import type { Category, CustomerPricelistEntry } from '../core/records/catalog';
import type { Product, ProductOption } from '../core/records/product';
import type { Store } from '../core/records/store';
import { hasCustomerPrices } from '../core/store/selectors';
import { markDeliveryArea, markOpenCategories } from './availability/availability';
import { type PreorderContext, withPreorder } from './availability/preorder';
import { isSoldByWeight } from './cart-lines/cart-lines';
import {
  applyBundleRules,
  withMenuChoices,
  withSingleChoicesTicked,
  withoutHiddenOptions,
  withoutIgnoredImage,
} from './options/bundles';
import { changeChoices } from './options/change-choices';
import { type ComposeContext, composeProduct } from './options/option-rules';
import { stepOf } from './options/quantities';
import { replayOptions } from './options/replay';
import { customerPrices, isSet, scheduledPrices } from './prices/prices';
import { promotionsFor } from './promotions';

/** Data that `prepareProduct()` needs in addition to the product. */
export interface ProductContext extends ComposeContext, PreorderContext {
  store: Store;
  /** All categories of the store as fetched, including closed and hidden ones. */
  menu: readonly Category[];
  customerPricelist: CustomerPricelistEntry[] | null;
  customerPromotions: CustomerPromotion[] | null;
  /** True if the store or the customer's account hides prices. */
  zeroPrices: boolean;
  selectedAddress: Address | null;
  validDeliveryAreas: DeliveryArea[] | null;
}

/** The sequence matters, because each step uses the results of the previous ones. */
const steps = [
  withHourlyPrices,
  withCustomerPrices,
  withoutHiddenPrices,
  withQuantity,
  withPromotions,
  withBundleRules,
  withPreparedOptions,
  withLineChoices,
  withAvailability,
  withDeliveryArea,
  composeProduct,
] satisfies ((product: Product, context: ProductContext, line?: Product) => Product)[];

/**
 * Converts a fetched product into one that can be composed. With `line`, a cart line or a line of a previous order,
 * applies its choices as far as they are still available.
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
  const smallestQuantity = Number(min_quantity) || Number(quantity_step);
  return { ...product, quantity: isSoldByWeight(product) && !disable_qty ? smallestQuantity : Math.trunc(quantity) };
}

function withPromotions(product: Product, { customerPromotions }: ProductContext): Product {
  const { category_id = '', product_id, promotions } = product;
  return { ...product, promotions: promotionsFor([category_id, product_id], promotions, customerPromotions) };
}

/** Applies the bundle's rules if the product is a part, and creates choices from the menu. */
function withBundleRules(product: Product, { bundleSlot, menu }: ProductContext, line?: Product): Product {
  if (!bundleSlot) return withMenuChoices(product, menu);
  const { choice } = bundleSlot;
  const exceptions = choice.bundle_options?.optionsExceptions;
  const part = { ...applyBundleRules(product, bundleSlot), ...(line && { quantity: line.quantity }) };
  const partWithMenu = withMenuChoices(withoutHiddenOptions(part, exceptions), menu, exceptions);
  return withoutIgnoredImage(withSingleChoicesTicked(partWithMenu), choice);
}

function withPreparedOptions(product: Product): Product {
  return { ...product, options: product.options?.filter(Boolean).map(prepareOption) };
}

/**
 * Sets the initial quantity of each choice to one step. If a required option has no `minChoices`, its minimum is one
 * step, too.
 */
function prepareOption(option: ProductOption): ProductOption {
  const choices = option.choices?.map(choice => ({
    ...choice,
    quantity: Number(choice.quantityInChoicesStep) || Number(choice.quantity) || 1,
  }));
  if (!option.is_require || option.minChoices !== undefined) return { ...option, choices };
  return { ...option, choices, minChoices: choices?.map(stepOf).find(step => step !== 1) ?? '1' };
}

function withLineChoices(product: Product, { orderType }: ProductContext, line?: Product): Product {
  if (!line) return product;
  const { cart_id, gift } = line;
  return { ...product, cart_id, gift, options: replayOptions(product, line, orderType) };
}

/**
 * Determines whether a fetched product and the products in its bundle can be ordered, now or at the chosen preorder time.
 */
export function withAvailability(product: Product, context: ProductContext): Product {
  return withPreorder(markOpenCategories(product, context.menu), context);
}

function withDeliveryArea(product: Product, context: ProductContext): Product {
  return markDeliveryArea(product, context.orderType, context.selectedAddress, context.validDeliveryAreas);
}
