import { sumBy, uniq } from 'es-toolkit';
import { euro, priceValue } from '../../core/euro';
import type { OrderType } from '../../core/records/delivery';
import type { OptionChoice, Product, ProductOption } from '../../core/records/product';
import type { Numeric } from '../../core/records/scalars';
import { formatDecimals, pickPrice } from '../prices/prices';
import { type Translate, obstacleTo } from './choices';

const checkboxKeyPrefix = 'product-details.options.checkbox-options';
const hintKeys = {
  free: `${checkboxKeyPrefix}.there-are-free-choices`,
  order: 'product-details.options.free-options-by-selections-order',
  minimum: `${checkboxKeyPrefix}.minimum-choices-required`,
  maximum: `${checkboxKeyPrefix}.maximum-choices-allowed`,
  exact: `${checkboxKeyPrefix}.choices-required`,
} as const;

export interface Hint {
  kind: keyof typeof hintKeys;
  text: string;
  /** Chosen units that count towards the limit. */
  count: number;
}

const obstacleKeys = {
  unavailable: 'product-details.unavailable',
  takeaway: 'product-details.option-is-available-only-for-pickup',
  waiting: 'product-details.first-select-options',
} as const;

/**
 * Returns the reason why nothing in an option can be chosen; empty if there is none. If the option needs a choice in
 * another option, also lists the possible choices.
 */
export function obstacleText(option: ProductOption, orderType: OrderType | null, translate: Translate): string {
  const obstacle = obstacleTo(option, orderType);
  if (!obstacle) return '';
  if (obstacle !== 'waiting') return translate(obstacleKeys[obstacle]);
  const conditions = option.dependenciesVariable?.filter(condition => condition.when_is_preselected) ?? [];
  // If no choice has to be ticked, the option is blocked by ticked choices, so there is no choice to suggest.
  if (!conditions.length) return translate(`${checkboxKeyPrefix}.based-on-your-choices-you-cant-edit-this-option`);
  return `${translate(obstacleKeys.waiting)}: ${uniq(conditions.map(({ choiceTitle }) => choiceTitle)).join(' / ')}`;
}

/**
 * Returns the hints about an option's limits. A minimum of one needs no hint, since the option is marked as required.
 */
export function optionHints(option: ProductOption, translate: Translate): Hint[] {
  const { freeChoices: free, minChoices: min, maxChoices: max, is_require, optionData: chosenCounts } = option;
  const requiresSeveral = is_require && Number(min) > 1;
  const isLimited = Number(max) > 0;
  const rules: [Hint['kind'], applies: boolean | undefined, count?: number, limit?: Numeric][] = [
    ['free', Number(free) > 0, chosenCounts?.freeChoices, free],
    ['order', Number(free) > 0 && option.freeChoicesBySelectionOrder],
    ['minimum', requiresSeveral && min !== max, chosenCounts?.minChoices, min],
    ['maximum', isLimited && min !== max, chosenCounts?.maxChoices, max],
    ['exact', requiresSeveral && isLimited && min === max, chosenCounts?.maxChoices, min],
  ];
  return rules
    .filter(([, applies]) => applies)
    .map(([kind, , count = 0, limit]) => {
      const prefix = kind === 'exact' && option.type === 'checkbox' ? `${max} ` : '';
      return { kind, count, text: prefix + translate(hintKeys[kind]) + (limit ? `: (${count} / ${limit})` : '') };
    });
}

/** Returns the total weight of the ticked choices, such as "1.25 kg"; empty if there is none. */
export function chosenWeight({ choices = [] }: ProductOption): string {
  const weighedChoices = choices.filter(choice => choice.is_preselected && choice.quantityInChoicesKind);
  const weight = sumBy(weighedChoices, choice => choice.quantity ?? 0);
  return weight ? `${formatDecimals(weight, 2)} ${weighedChoices.at(-1)?.quantityInChoicesKind}` : '';
}

/**
 * Returns the price to show beside a choice. The text is empty if the choice is free or can still get a free unit.
 *
 * Choices sold by weight show their weight instead ("1.50 kg"). Other choices show their surcharge ("+1.50€"), or the
 * full price if it replaces the price of the product.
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

/** Checks whether a choice can be taken several times; radio choices can't. */
export const countsChoices = ({ type, quantityInChoices }: ProductOption): boolean =>
  !!quantityInChoices && type !== 'radio';

/** Checks whether the choices are sold by weight and show a total. */
export const isWeighed = (option: ProductOption): boolean => countsChoices(option) && !!option.showSumChoicesWeight;

const hasFreeUnits = ({ freeChoices, optionData }: ProductOption): boolean =>
  (optionData?.freeChoices ?? 0) < Number(freeChoices || 0);

function weightOf({ is_preselected, quantity, quantityInChoicesKind: unit }: OptionChoice): string {
  if (!is_preselected || !quantity || !unit) return '';
  return `${Number.isInteger(quantity) ? quantity : formatDecimals(quantity, 2)} ${unit}`;
}

/** Formats an amount with two decimals, whatever number of decimals the store has set. */
const withTwoDecimals = (amount: number): string =>
  amount.toLocaleString('en', { minimumFractionDigits: 2, maximumFractionDigits: 2 });

/** Returns the badge of an option that the product includes for free or at a reduced price. */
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
