import { sumBy, uniq } from 'es-toolkit';
import { euro, priceValue } from '../../core/euro';
import type { OrderType } from '../../core/records/delivery';
import type { OptionChoice, Product, ProductOption } from '../../core/records/product';
import type { Numeric } from '../../core/records/scalars';
import { fixed, pickPrice } from '../prices/prices';
import { type Translate, obstacleTo } from './choices';

const checkboxTexts = 'product-details.options.checkbox-options';
const hints = {
  free: `${checkboxTexts}.there-are-free-choices`,
  order: 'product-details.options.free-options-by-selections-order',
  minimum: `${checkboxTexts}.minimum-choices-required`,
  maximum: `${checkboxTexts}.maximum-choices-allowed`,
  exact: `${checkboxTexts}.choices-required`,
} as const;

export interface Hint {
  kind: keyof typeof hints;
  text: string;
  /** Units that the customer has chosen towards the limit. */
  count: number;
}

const obstacles = {
  unavailable: 'product-details.unavailable',
  takeaway: 'product-details.option-is-available-only-for-pickup',
  waiting: 'product-details.first-select-options',
} as const;

/** Why nothing in an option can be chosen for now, with the choices that would change it; empty when it is on offer. */
export function obstacleText(option: ProductOption, orderType: OrderType | null, translate: Translate): string {
  const obstacle = obstacleTo(option, orderType);
  if (!obstacle) return '';
  if (obstacle !== 'waiting') return translate(obstacles[obstacle]);
  const keys = option.dependenciesVariable?.filter(condition => condition.when_is_preselected) ?? [];
  // The option is closed by a choice, not waiting for one: there is none to name.
  if (!keys.length) return translate(`${checkboxTexts}.based-on-your-choices-you-cant-edit-this-option`);
  return `${translate(obstacles.waiting)}: ${uniq(keys.map(({ choiceTitle }) => choiceTitle)).join(' / ')}`;
}

/** What an option says about its limits. A minimum of one is what "required" says already. */
export function optionHints(option: ProductOption, translate: Translate): Hint[] {
  const { freeChoices: free, minChoices: min, maxChoices: max, is_require, optionData: counts } = option;
  const several = is_require && Number(min) > 1;
  const limited = Number(max) > 0;
  const rows: [Hint['kind'], applies: boolean | undefined, count?: number, limit?: Numeric][] = [
    ['free', Number(free) > 0, counts?.freeChoices, free],
    ['order', Number(free) > 0 && option.freeChoicesBySelectionOrder],
    ['minimum', several && min !== max, counts?.minChoices, min],
    ['maximum', limited && min !== max, counts?.maxChoices, max],
    ['exact', several && limited && min === max, counts?.maxChoices, min],
  ];
  return rows
    .filter(([, applies]) => applies)
    .map(([kind, , count = 0, limit]) => {
      const before = kind === 'exact' && option.type === 'checkbox' ? `${max} ` : '';
      return { kind, count, text: before + translate(hints[kind]) + (limit ? `: (${count} / ${limit})` : '') };
    });
}

/** "1.25 kg", the sum of the measured choices; empty without any. */
export function chosenWeight({ choices = [] }: ProductOption): string {
  const measured = choices.filter(choice => choice.is_preselected && choice.quantityInChoicesKind);
  const weight = sumBy(measured, choice => choice.quantity ?? 0);
  return weight ? `${fixed(weight, 2)} ${measured.at(-1)?.quantityInChoicesKind}` : '';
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
  const counted = countsChoices(option) && !choice.image?.true?.['4x3']?.path;
  if ((counted || isWeighed(option)) && hasFreeLeft(option)) return { free, text: '' };
  if (isWeighed(option)) return { free, text: amountOf(choice) };

  const one = priceValue(pickPrice(choice, orderType));
  if (!one) return { free, text: '' };
  const amount = one > 0 && countsChoices(option) ? one * (quantity - freeQuantity) : one;
  return { free, text: `${one > 0 && !option.changesBasePrice ? '+' : ''}${euro(inFull(amount))}` };
}

/** Several of one choice can be had; of those that take each other's place there is only one. */
export const countsChoices = ({ type, quantityInChoices }: ProductOption): boolean =>
  !!quantityInChoices && type !== 'radio';

/** Its choices are amounts that add up to a weight. */
export const isWeighed = (option: ProductOption): boolean => countsChoices(option) && !!option.showSumChoicesWeight;

const hasFreeLeft = ({ freeChoices, optionData }: ProductOption): boolean =>
  (optionData?.freeChoices ?? 0) < Number(freeChoices || 0);

function amountOf({ is_preselected, quantity, quantityInChoicesKind: unit }: OptionChoice): string {
  if (!is_preselected || !quantity || !unit) return '';
  return `${Number.isInteger(quantity) ? quantity : fixed(quantity, 2)} ${unit}`;
}

/** Always two decimals, whatever the store writes elsewhere. */
const inFull = (amount: number): string =>
  amount.toLocaleString('en', { minimumFractionDigits: 2, maximumFractionDigits: 2 });

/** The badge of an option that a product gives away or sells for less. */
export function parentOffer(option: ProductOption, product: Product, translate: Translate): string {
  const {
    parent_free,
    dependenciesVariable,
    option_parent_total_price: reduced,
    option_total_price: full = 0,
  } = option;
  if (!product.free_parent_option || !parent_free || dependenciesVariable?.length) return '';
  if (!reduced) return translate('product-details.options.free');
  return full > priceValue(reduced) ? `${euro(reduced)} (${product.parent_discount}% ${translate('discount')})` : '';
}
