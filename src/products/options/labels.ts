import { sumBy, uniq } from 'es-toolkit';
import { euro, priceValue } from '../../core/euro';
import type { OrderType } from '../../core/records/delivery';
import type { OptionChoice, Product, ProductOption } from '../../core/records/product';
import type { Numeric } from '../../core/records/scalars';
import { fixed, pickPrice } from '../prices/prices';
import { type Translate, obstacleTo } from './choices';

const checkboxTexts = 'product-details.options.checkbox-options';
const hintKeys = {
  free: `${checkboxTexts}.there-are-free-choices`,
  order: 'product-details.options.free-options-by-selections-order',
  minimum: `${checkboxTexts}.minimum-choices-required`,
  maximum: `${checkboxTexts}.maximum-choices-allowed`,
  exact: `${checkboxTexts}.choices-required`,
} as const;

export interface Hint {
  kind: keyof typeof hintKeys;
  text: string;
  /** Units that the customer has chosen towards the limit. */
  count: number;
}

const obstacleKeys = {
  unavailable: 'product-details.unavailable',
  takeaway: 'product-details.option-is-available-only-for-pickup',
  waiting: 'product-details.first-select-options',
} as const;

/** Why nothing in an option can be chosen for now, with the choices that would change it; empty when it is on offer. */
export function obstacleText(option: ProductOption, orderType: OrderType | null, translate: Translate): string {
  const obstacle = obstacleTo(option, orderType);
  if (!obstacle) return '';
  if (obstacle !== 'waiting') return translate(obstacleKeys[obstacle]);
  const conditions = option.dependenciesVariable?.filter(condition => condition.when_is_preselected) ?? [];
  // The option is closed by a choice, not waiting for one: there is none to name.
  if (!conditions.length) return translate(`${checkboxTexts}.based-on-your-choices-you-cant-edit-this-option`);
  return `${translate(obstacleKeys.waiting)}: ${uniq(conditions.map(({ choiceTitle }) => choiceTitle)).join(' / ')}`;
}

/** What an option says about its limits. A minimum of one is what "required" says already. */
export function optionHints(option: ProductOption, translate: Translate): Hint[] {
  const { freeChoices: free, minChoices: min, maxChoices: max, is_require, optionData: counts } = option;
  const requiresSeveral = is_require && Number(min) > 1;
  const isLimited = Number(max) > 0;
  const rules: [Hint['kind'], applies: boolean | undefined, count?: number, limit?: Numeric][] = [
    ['free', Number(free) > 0, counts?.freeChoices, free],
    ['order', Number(free) > 0 && option.freeChoicesBySelectionOrder],
    ['minimum', requiresSeveral && min !== max, counts?.minChoices, min],
    ['maximum', isLimited && min !== max, counts?.maxChoices, max],
    ['exact', requiresSeveral && isLimited && min === max, counts?.maxChoices, min],
  ];
  return rules
    .filter(([, applies]) => applies)
    .map(([kind, , count = 0, limit]) => {
      const prefix = kind === 'exact' && option.type === 'checkbox' ? `${max} ` : '';
      return { kind, count, text: prefix + translate(hintKeys[kind]) + (limit ? `: (${count} / ${limit})` : '') };
    });
}

/** "1.25 kg", the sum of the measured choices; empty without any. */
export function chosenWeight({ choices = [] }: ProductOption): string {
  const weighed = choices.filter(choice => choice.is_preselected && choice.quantityInChoicesKind);
  const weight = sumBy(weighed, choice => choice.quantity ?? 0);
  return weight ? `${fixed(weight, 2)} ${weighed.at(-1)?.quantityInChoicesKind}` : '';
}

/**
 * What a choice adds to the price, "+1.50€", or the whole price where it replaces the product's. Of a choice that is
 * measured it is the amount, "1.50 kg". Choices to be counted keep their price back while the option still has free ones
 * to give, since it may be theirs.
 */
export function choicePrice(option: ProductOption, choice: OptionChoice, orderType: OrderType | null) {
  const { quantity = 1, freeQuantity = 0, isFree } = choice;
  const free = !!isFree && quantity <= freeQuantity && option.type !== 'radio';
  if (free) return { free, text: '' };
  const isCounted = countsChoices(option) && !choice.image?.true?.['4x3']?.path;
  if ((isCounted || isWeighed(option)) && hasFreeUnits(option)) return { free, text: '' };
  if (isWeighed(option)) return { free, text: weightOf(choice) };

  const unitPrice = priceValue(pickPrice(choice, orderType));
  if (!unitPrice) return { free, text: '' };
  const amount = unitPrice > 0 && countsChoices(option) ? unitPrice * (quantity - freeQuantity) : unitPrice;
  return { free, text: `${unitPrice > 0 && !option.changesBasePrice ? '+' : ''}${euro(withTwoDecimals(amount))}` };
}

/** Several of one choice can be had; of those that take each other's place there is only one. */
export const countsChoices = ({ type, quantityInChoices }: ProductOption): boolean =>
  !!quantityInChoices && type !== 'radio';

/** Its choices are amounts that add up to a weight. */
export const isWeighed = (option: ProductOption): boolean => countsChoices(option) && !!option.showSumChoicesWeight;

const hasFreeUnits = ({ freeChoices, optionData }: ProductOption): boolean =>
  (optionData?.freeChoices ?? 0) < Number(freeChoices || 0);

function weightOf({ is_preselected, quantity, quantityInChoicesKind: unit }: OptionChoice): string {
  if (!is_preselected || !quantity || !unit) return '';
  return `${Number.isInteger(quantity) ? quantity : fixed(quantity, 2)} ${unit}`;
}

/** Always two decimals, whatever the store writes elsewhere. */
const withTwoDecimals = (amount: number): string =>
  amount.toLocaleString('en', { minimumFractionDigits: 2, maximumFractionDigits: 2 });

/** The badge of an option that a product gives away or sells for less. */
export function discountText(option: ProductOption, product: Product, translate: Translate): string {
  const {
    parent_free,
    dependenciesVariable,
    option_parent_total_price: reducedPrice,
    option_total_price: fullPrice = 0,
  } = option;
  if (!product.free_parent_option || !parent_free || dependenciesVariable?.length) return '';
  if (!reducedPrice) return translate('product-details.options.free');
  return fullPrice > priceValue(reducedPrice)
    ? `${euro(reducedPrice)} (${product.parent_discount}% ${translate('discount')})`
    : '';
}
