import { difference, partition } from 'es-toolkit';
import { euro, priceValue } from '../../core/euro';
import type { OrderType } from '../../core/records/delivery';
import type { OptionChoice, ProductOption } from '../../core/records/product';
import { formatDecimals, isSet, pickPrice } from '../prices/prices';
import type { Translate } from './choices';

export interface CommentContext {
  orderType: OrderType | null;
  translate: Translate;
}

/** Sets the price text of each choice, and for options with default ingredients a summary of the changes. */
export function withPriceComments(option: ProductOption, context: CommentContext): ProductOption {
  if (option.type === 'field') return option;
  const withComments = {
    ...option,
    choices: option.choices?.map(choice => ({ ...choice, choicePriceComment: priceComment(option, choice, context) })),
  };
  if (!option.reverseChoices || !option.preselectedChoices?.length) return withComments;
  return { ...withComments, choicesComment: ingredientsComment(withComments, context.translate) };
}

function priceComment(option: ProductOption, choice: OptionChoice, { orderType, translate }: CommentContext): string {
  const { quantity = 1, freeQuantity = 0 } = choice;
  const price = pickPrice(choice, orderType);
  const quantityText = option.alwaysShowChoicesQuantity || quantity !== 1 ? ` x${quantity}` : '';
  const prefix = unitPriceText(choice, orderType) + (quantityText ? `${quantityText}: ` : ' ');

  if (choice.isFree && freeQuantity === quantity) return prefix + translate('product-details.free');
  if (isSet(price)) return `${prefix}${euro(formatDecimals(priceValue(price) * (quantity - freeQuantity), 2))}`;
  return unitPriceText(choice, orderType) + quantityText;
}

/** Returns the price per unit for choices sold in steps other than 1; otherwise an empty text. */
function unitPriceText(choice: OptionChoice, orderType: OrderType | null): string {
  const price = pickPrice(choice, orderType);
  const { quantityInChoicesStep: step, quantityInChoicesKind: unit } = choice;
  if (!Number(step) || Number(step) === 1 || !priceValue(price)) return '';
  return ` (${euro(price)}${unit ? `/${unit}` : ''}) `;
}

/**
 * Returns the changes to the default ingredients, such as "Salad without: onion extras: bacon". If at least half of the
 * ingredients were removed, lists the chosen ones instead.
 */
function ingredientsComment(option: ProductOption, translate: Translate): string {
  const { choices = [], preselectedChoices: ids = [], allPreselectedLabel = '' } = option;
  const defaultIngredients = ids.flatMap(id => choices.find(choice => choice.choice_id === id) ?? []);
  const [kept, removed] = partition(defaultIngredients, choice => !!choice.is_preselected);
  const chosenIngredients = choices.filter(choice => choice.is_preselected);
  const extras = [
    ...kept.filter(choice => choice.choicePriceComment),
    ...difference(chosenIngredients, defaultIngredients),
  ];

  const withoutText = listText(translate('product-details.without'), removed.map(labelOf));
  if (!chosenIngredients.length) return withoutText;
  if (!removed.length || kept.length > removed.length) {
    const extraTexts = extras.map(choice => `${labelOf(choice)} ${choice.choicePriceComment}`);
    return allPreselectedLabel + withoutText + listText(translate('product-details.extras'), extraTexts);
  }
  const printedChoices = chosenIngredients.filter(choice => !choice.doNotPrint);
  return `${translate('product-details.only-with')}: ${printedChoices.map(ingredientText).join(', ')}`;
}

const listText = (title: string, names: string[]): string => (names.length ? ` ${title}: ${names.join(', ')}` : '');

const ingredientText = (choice: OptionChoice): string =>
  (choice.promo ? '(%)' : '') + labelOf(choice) + (choice.choicePriceComment ?? '').replace('€', '');

const labelOf = (choice: OptionChoice): string => choice.printLabel || choice.title || '';
