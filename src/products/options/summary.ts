import { euro } from '../../core/euro';
import type { OrderType } from '../../core/records/delivery';
import type { BundleOptions, OptionChoice, Product, ProductOption } from '../../core/records/product';
import { pickPrice } from '../prices/prices';
import { type Translate, conditionsMet, obstacleTo } from './choices';

/** Texts that describe the choices made in one option. */
export interface OptionSummary {
  title: string;
  /** Total of the option; empty unless the product gives a discount on options. */
  price: string;
  text: string;
  choices: { label: string; price: string }[];
  /** Chosen products, if the option belongs to a bundle. */
  products: { product: Product; quantity: string }[];
}

const keyPrefix = 'cart.cart-components.cart-list.cart-list-product-item';

/** Returns the choices made for a product. Leaves out typed comments if the product is part of a bundle (`isPart`). */
export function summaryOf(
  product: Product,
  orderType: OrderType | null,
  translate: Translate,
  isPart = false,
): OptionSummary[] {
  const visibleOptions = (product.options ?? []).filter(option => option.option_id && conditionsMet(option));
  return visibleOptions.flatMap(option => {
    if (option.type === 'field') {
      const { title = '', text } = option;
      return text && !isPart ? { title: `${title}:`, price: '', text, choices: [], products: [] } : [];
    }
    const summary = summarizeChoices(option, product, orderType, translate);
    return Object.values(summary).some(value => value.length) ? summary : [];
  });
}

function summarizeChoices(
  option: ProductOption,
  product: Product,
  orderType: OrderType | null,
  translate: Translate,
): OptionSummary {
  const { title, doNotPrint, choicesComment, type, reverseChoices, is_require } = option;
  // For ingredients that are ticked initially, `choicesComment` lists only the changes.
  const isReversed = type === 'checkbox' && !!reverseChoices;
  const chosenChoices = option.choices?.filter(choice => choice.is_preselected) ?? [];
  const comment = (isReversed && choicesComment?.trim()) || '';
  const isMissing = is_require && !obstacleTo(option, orderType);
  const hidesTitle = doNotPrint || !(chosenChoices.length || isReversed || isMissing || !option.choices);
  const printedChoices = comment ? [] : chosenChoices.filter(choice => !choice.doNotPrint);
  return {
    title: title && !hidesTitle ? `${title}:` : '',
    price: priceOfOption(option, product, translate),
    text: comment,
    choices: printedChoices
      .filter(choice => !choice.bundle)
      .map(choice => ({
        label: choice.printLabel || choice.title || '',
        price: priceOfChoice(choice, orderType, translate),
      })),
    products: printedChoices.flatMap(({ bundle, bundled_with_product_id, bundled_product, bundle_options }) =>
      bundle && bundled_with_product_id && bundled_product
        ? { product: bundled_product, quantity: quantityOf(bundled_product, bundle_options) }
        : [],
    ),
  };
}

function priceOfOption(option: ProductOption, { parent_discount }: Product, translate: Translate): string {
  const { parent_free, option_parent_total_price: total } = option;
  if (parent_free && total === 0) return `(${translate(`${keyPrefix}.free`)})`;
  if (!total) return '';
  return `${euro(total)}${parent_free && parent_discount ? ` (-${parent_discount}%)` : ''}`;
}

function priceOfChoice(choice: OptionChoice, orderType: OrderType | null, translate: Translate): string {
  const { choicePriceComment, isFree } = choice;
  if (choicePriceComment) return choicePriceComment.trim();
  if (isFree) return translate(`${keyPrefix}.free-choice`);
  return choice.price ? euro(pickPrice(choice, orderType)) : '';
}

const quantityOf = ({ quantity = 1 }: Product, bundleOptions?: BundleOptions) =>
  bundleOptions?.enable_bundle_product_quantity ? `${quantity} X` : '';
