import { minBy, sumBy } from 'es-toolkit';
import { priceValue } from '../../core/euro';
import type { OrderType } from '../../core/records/delivery';
import type { OptionChoice, Product, ProductOption } from '../../core/records/product';
import type { Store } from '../../core/records/store';
import { fixed, isSet, pickPrice } from '../prices/prices';
import type { BundleSlot } from './bundles';
import { selectedChoices } from './choices';
import { holds } from './dependencies';

export interface PriceContext {
  orderType: OrderType | null;
  store: Pick<Store, 'decimalPlacesPrices'>;
  /** The bundle of which the product becomes a part, and the choice that it stands for there. */
  parent?: BundleSlot;
}

/** Prices the product with its chosen choices. What is charged in the end is for the server to say. */
export function withTotal<P extends Product>(product: P, { orderType, store, parent }: PriceContext): P {
  const summed = (product.options ?? []).map(option => ({ ...option, option_total_price: extras(option, orderType) }));
  const shares = product.free_parent_option
    ? parentShares(product, summed)
    : summed.map(option => ({ option, amount: option.option_total_price }));
  const one = basePrice(product, orderType, parent?.choice) + sumBy(shares, share => share.amount);
  return {
    ...product,
    options: shares.map(share => share.option),
    productTotal: fixed(one * (product.quantity ?? 1), store.decimalPlacesPrices),
  };
}

function extras(option: ProductOption, orderType: OrderType | null): number {
  if (option.changesBasePrice) return 0;
  const paid = ({ quantity = 1, freeQuantity = 0 }: OptionChoice) => quantity - freeQuantity;
  return sumBy(selectedChoices(option), choice => unitPrice(choice, orderType) * paid(choice));
}

/** A chosen choice may take the place of the product's own price; the last one counts. */
function basePrice(product: Product, orderType: OrderType | null, parentChoice?: OptionChoice): number {
  const instead = (product.options ?? [])
    .filter(option => option.changesBasePrice)
    .flatMap(option => selectedChoices(option).slice(0, 1))
    .at(-1);
  if (instead) return unitPrice(instead, orderType);
  const ofBundle = parentChoice?.bundle_options?.override_product_prices;
  return priceValue(pickPrice(ofBundle && isSet(ofBundle.price) ? ofBundle : product, orderType));
}

const unitPrice = (choice: OptionChoice, orderType: OrderType | null): number =>
  priceValue(
    choice.bundle && choice.bundled_product ? choice.bundled_product.productTotal : pickPrice(choice, orderType),
  );

/** The cheapest option, or each of them, is free or costs less, together with the options that it brought in. */
function parentShares(product: Product, options: (ProductOption & { option_total_price: number })[]) {
  const roots = options.map(option => rootOf(option, options));
  const total = (root: ProductOption) =>
    sumBy(
      options.filter((_, i) => roots[i] === root),
      option => option.option_total_price,
    );
  const rivals = options.filter(
    option => !option.dependenciesVariable?.length && !option.changesBasePrice && option.template !== 'comments',
  );
  const cheapest = minBy(rivals, total);
  const percent = Number(product.parent_discount);
  const rest = percent > 0 && percent < 100 ? 1 - percent / 100 : 0;

  return options.map(option => {
    const full = total(option);
    const parent_free = full !== 0 && (!!product.allOptionsParentDiscount || option === cheapest);
    const amount = parent_free ? full * rest : full;
    return { option: { ...option, parent_free, option_parent_total_price: amount && fixed(amount, 2) }, amount };
  });
}

/** The option at the head of those that brought this one in. */
function rootOf(option: ProductOption, options: ProductOption[], below: ProductOption[] = []): ProductOption {
  const conditions = option.dependenciesVariable ?? [];
  const reason = conditions.find(condition => holds(condition, options)) ?? conditions[0];
  const parent = options.find(({ option_id }) => option_id === reason?.option_id);
  return parent && !below.includes(parent) ? rootOf(parent, options, [...below, option]) : option;
}
