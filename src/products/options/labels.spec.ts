import type { OptionChoice, OptionDependency, ProductOption } from '../../core/records/product';
import { chosenWeight, choicePrice, obstacleText, optionHints, discountText } from './labels';
import { choice, chosen, option, product, translate } from './samples';

it.each<[string, Partial<ProductOption>, string[]]>([
  ['no hint for a minimum of 1', { freeChoices: '0', minChoices: '1', maxChoices: '0', is_require: true }, []],
  [
    'free choices',
    { freeChoices: '2', freeChoicesBySelectionOrder: true },
    ['there-are-free-choices: (1 / 2)', 'free-options-by-selections-order'],
  ],
  [
    'minimum and maximum',
    { is_require: true, minChoices: '2', maxChoices: '4' },
    ['minimum-choices-required: (1 / 2)', 'maximum-choices-allowed: (1 / 4)'],
  ],
  ['exact number', { is_require: true, minChoices: '3', maxChoices: '3' }, ['3 choices-required: (1 / 3)']],
  [
    'exact number of radio choices',
    { type: 'radio', is_require: true, minChoices: '3', maxChoices: '3' },
    ['choices-required: (1 / 3)'],
  ],
  ['no hint for an exact number that is not required', { minChoices: '3', maxChoices: '3' }, []],
])("returns the hints about an option's limits: %s", (_, fields, expected) => {
  const counted = option('extras', [], { optionData: { freeChoices: 1, minChoices: 1, maxChoices: 1 }, ...fields });
  expect(optionHints(counted, translate).map(hint => hint.text)).toEqual(expected);
});

const condition = (choiceTitle: string, when_is_preselected: boolean) =>
  ({ choiceTitle, when_is_preselected }) as OptionDependency;
const weighed = { quantityInChoices: true, showSumChoicesWeight: true };

it.each<[Partial<OptionChoice>, Partial<ProductOption>, string | true]>([
  [{ price: '1,20', quantity: 3 }, { quantityInChoices: true }, '+3.60€'],
  [{ price: '1,20', quantity: 3, isFree: true, freeQuantity: 1 }, { quantityInChoices: true }, '+2.40€'],
  [{ price: 1.2, quantity: 2, isFree: true, freeQuantity: 2 }, { quantityInChoices: true }, true],
  [{ price: 1.2, quantity: 3 }, {}, '+1.20€'],
  [{ price: 1.2, quantity: 3 }, { quantityInChoices: true, type: 'radio' }, '+1.20€'],
  [{ price: '-0,50', quantity: 3 }, { quantityInChoices: true }, '-0.50€'],
  [{ price: 1200 }, { changesBasePrice: true }, '1,200.00€'],
  [{ price: 2, isFree: true, freeQuantity: 1 }, { type: 'radio' }, '+2.00€'],
  [{ price: '0,00' }, {}, ''],
  [{ price: 1 }, { quantityInChoices: true, freeChoices: '2', optionData: { freeChoices: 1 } }, ''],
  [{ price: 1 }, { quantityInChoices: true, freeChoices: '2', optionData: { freeChoices: 2 } }, '+1.00€'],
  [{ price: 9, is_preselected: true, quantity: 1.5, quantityInChoicesKind: 'kg' }, weighed, '1.50 kg'],
  [{ price: 9, is_preselected: false, quantity: 1.5, quantityInChoicesKind: 'kg' }, weighed, ''],
])('returns the price text of a choice with %j in an option with %j', (fields, rules, shown) => {
  const { free, text } = choicePrice(option('extras', [], rules), choice('a', fields), 'delivery');
  expect(free || text).toBe(shown);
});

it.each<[string, Partial<ProductOption>, string]>([
  ['no reason for an available option', {}, ''],
  ['sold out', { availableTotal: false }, 'unavailable'],
  ['for take-away only', { pickup: true }, 'option-is-available-only-for-pickup'],
  [
    'needs a choice in another option',
    { dependenciesVariable: [condition('Large', true), condition('Huge', true), condition('Plain', false)] },
    'first-select-options: Large / Huge',
  ],
  [
    'deactivated by a choice in another option',
    { dependenciesVariable: [condition('Plain', false)] },
    'based-on-your-choices-you-cant-edit-this-option',
  ],
])('returns the reason why nothing in an option can be chosen: %s', (_, fields, text) => {
  expect(obstacleText(option('extras', [choice('a')], fields), 'delivery', translate)).toBe(text);
});

it('returns the total weight of the ticked choices', () => {
  const kilos = (quantity: number) => chosen(`${quantity}`, { quantity, quantityInChoicesKind: 'kg' });
  expect(chosenWeight(option('cheese', [kilos(0.5), kilos(0.75), choice('none')]))).toBe('1.25 kg');
  expect(chosenWeight(option('cheese', [choice('none')]))).toBe('');
});

it.each<[Partial<ProductOption>, string]>([
  [{ parent_free: true, option_total_price: 0.8, option_parent_total_price: 0 }, 'free'],
  [{ parent_free: true, option_total_price: 0.8, option_parent_total_price: '0.40' }, '0.40€ (50% discount)'],
  [{ parent_free: false, option_total_price: 0.8, option_parent_total_price: '0.80' }, ''],
])('returns the discount badge of an option with %j', (fields, badge) => {
  const pizza = product([], { free_parent_option: true, parent_discount: 50 });
  expect(discountText(option('a', [], fields), pizza, translate)).toBe(badge);
});
