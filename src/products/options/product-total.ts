import { minBy, sumBy } from 'es-toolkit';
import { priceValue } from '../../core/euro';
import type { OrderType } from '../../core/records/delivery';
import type { OptionChoice, Product, ProductOption } from '../../core/records/product';
import type { Store } from '../../core/records/store';
import { formatDecimals, isSet, pickPrice } from '../prices/prices';
import type { BundleSlot } from './bundles';
import { selectedChoices } from './choices';
import { isConditionMet } from './dependencies';

export interface PriceContext {
  orderType: OrderType | null;
  store: Pick<Store, 'decimalPlacesPrices'>;
  /** Set if the product is part of a bundle. */
  bundleSlot?: BundleSlot;
}

/** Calculates the total that the app displays. The server calculates the amount that the customer pays. */
export function withTotal<P extends Product>(product: P, { orderType, store, bundleSlot }: PriceContext): P {
  const optionsWithTotal = (product.options ?? []).map(option => ({
    ...option,
    option_total_price: choicesTotal(option, orderType),
  }));
  const optionAmounts = product.free_parent_option
    ? discountOptions(product, optionsWithTotal)
    : optionsWithTotal.map(option => ({ option, amount: option.option_total_price }));
  const pieceTotal = basePrice(product, orderType, bundleSlot?.choice) + sumBy(optionAmounts, ({ amount }) => amount);
  return {
    ...product,
    options: optionAmounts.map(({ option }) => option),
    productTotal: formatDecimals(pieceTotal * (product.quantity ?? 1), store.decimalPlacesPrices),
  };
}

function choicesTotal(option: ProductOption, orderType: OrderType | null): number {
  if (option.changesBasePrice) return 0;
  const paidQuantity = ({ quantity = 1, freeQuantity = 0 }: OptionChoice) => quantity - freeQuantity;
  return sumBy(selectedChoices(option), choice => unitPrice(choice, orderType) * paidQuantity(choice));
}

/**
 * Returns the price without extras. A choice may replace the product's own price. If choices in several options do, the
 * last one counts.
 */
function basePrice(product: Product, orderType: OrderType | null, parentChoice?: OptionChoice): number {
  const replacingChoice = (product.options ?? [])
    .filter(option => option.changesBasePrice)
    .flatMap(option => selectedChoices(option).slice(0, 1))
    .at(-1);
  if (replacingChoice) return unitPrice(replacingChoice, orderType);
  const bundlePrices = parentChoice?.bundle_options?.override_product_prices;
  return priceValue(pickPrice(bundlePrices && isSet(bundlePrices.price) ? bundlePrices : product, orderType));
}

const unitPrice = (choice: OptionChoice, orderType: OrderType | null): number =>
  priceValue(
    choice.bundle && choice.bundled_product ? choice.bundled_product.productTotal : pickPrice(choice, orderType),
  );

/**
 * Applies the product's discount on options: to the cheapest option, or to all if `allOptionsParentDiscount` is set.
 * The price of an option includes the options that depend on it.
 */
function discountOptions(product: Product, options: (ProductOption & { option_total_price: number })[]) {
  const rootOptions = options.map(option => rootOf(option, options));
  const totalOf = (root: ProductOption) =>
    sumBy(
      options.filter((_, i) => rootOptions[i] === root),
      option => option.option_total_price,
    );
  const candidates = options.filter(
    option => !option.dependenciesVariable?.length && !option.changesBasePrice && option.template !== 'comments',
  );
  const cheapest = minBy(candidates, totalOf);
  const percent = Number(product.parent_discount);
  const paidShare = percent > 0 && percent < 100 ? 1 - percent / 100 : 0;

  return options.map(option => {
    const fullPrice = totalOf(option);
    const parent_free = fullPrice !== 0 && (!!product.allOptionsParentDiscount || option === cheapest);
    const amount = parent_free ? fullPrice * paidShare : fullPrice;
    return {
      option: { ...option, parent_free, option_parent_total_price: amount && formatDecimals(amount, 2) },
      amount,
    };
  });
}

/** Follows the dependencies of an option and returns the last option in this chain, which depends on no other. */
function rootOf(option: ProductOption, options: ProductOption[], visited: ProductOption[] = []): ProductOption {
  const conditions = option.dependenciesVariable ?? [];
  const condition = conditions.find(condition => isConditionMet(condition, options)) ?? conditions[0];
  const parentOption = options.find(({ option_id }) => option_id === condition?.option_id);
  return parentOption && !visited.includes(parentOption) ? rootOf(parentOption, options, [...visited, option]) : option;
}
