import type { OptionChoice, ProductOption } from '../../core/records/product';
import { stepQuantity, limitTypedQuantity } from './quantities';
import { choice, chosen, option, translate } from './samples';

type Case = [string, Partial<OptionChoice>, Partial<ProductOption>, number, object];
const otherChoices = [chosen('other', { quantity: 2 }), choice('unticked', { quantity: 9 })];
const tooManyChoices = 'maximum-choices-allowed: 5';

it.each<[string, Partial<OptionChoice>, Partial<ProductOption>, 'increase' | 'decrease', object]>([
  ['by 1 without a step', { quantity: 2 }, {}, 'increase', { quantity: 3 }],
  [
    'by the step, without rounding errors',
    { quantity: 0.2, quantityInChoicesStep: '0.1' },
    {},
    'increase',
    { quantity: 0.3 },
  ],
  ['never below one step', { quantity: 0.1, quantityInChoicesStep: 0.1 }, {}, 'decrease', { quantity: 0.1 }],
  ["up to the option's maximum", { quantity: 2 }, { maxChoices: '5' }, 'increase', { quantity: 3 }],
  [
    "not beyond the option's maximum",
    { quantity: 3 },
    { maxChoices: '5' },
    'increase',
    { quantity: 3, errorText: tooManyChoices },
  ],
  ['without limit if the maximum is "0"', { quantity: 3 }, { maxChoices: '0' }, 'increase', { quantity: 4 }],
  [
    "not beyond the choice's own maximum",
    { quantity: 4, max_quantity: 4 },
    { inputQuantityInChoices: true },
    'increase',
    { quantity: 4, errorText: 'maximum-choice-quantity: 4' },
  ],
  ['only if the choice is ticked', { quantity: 2, is_preselected: false }, {}, 'increase', { quantity: 2 }],
])('changes the quantity of a choice after a press on plus or minus: %s', (_, fields, limits, direction, result) => {
  // `stepQuantity` must use the quantity of the given choice, not that of the older copy in the option.
  const extras = option('extras', [chosen('cheese'), ...otherChoices], limits);
  expect(stepQuantity(extras, chosen('cheese', fields), direction, translate)).toEqual(result);
});

it.each<Case>([
  ['accepts a whole number', {}, {}, 5, { quantity: 5 }],
  ['rounds up to whole pieces', {}, {}, 2.5, { quantity: 3 }],
  ['raises a negative number to 1', {}, {}, -3, { quantity: 1 }],
  ['rounds down to whole steps', { quantityInChoicesStep: 0.5 }, {}, 3.2, { quantity: 3 }],
  ['keeps 0.3 with steps of 0.1', { quantityInChoicesStep: 0.1 }, {}, 0.3, { quantity: 0.3 }],
  ['accepts the highest possible quantity', {}, {}, 1500, { quantity: 1500 }],
  [
    'rejects more than the highest possible quantity',
    { quantity: 7 },
    {},
    1501,
    { quantity: 7, errorText: 'maximum-choice-quantity: 1500' },
  ],
  ["accepts the choice's own maximum", { max_quantity: 4 }, {}, 4, { quantity: 4 }],
  [
    "rejects more than the choice's own maximum",
    { max_quantity: '4' },
    {},
    5,
    { quantity: 1, errorText: 'maximum-choice-quantity: 4' },
  ],
  [
    "reduces the quantity to the option's maximum",
    {},
    { maxChoices: '5' },
    8,
    { quantity: 3, errorText: tooManyChoices },
  ],
  ['accepts a lower quantity than before', { quantity: 3 }, { maxChoices: '5' }, 2, { quantity: 2 }],
  ['ignores 0', { quantity: 3 }, {}, 0, { quantity: 3 }],
])('limits the typed quantity of a choice: %s', (_, fields, limits, typed, result) => {
  const extras = option('extras', [chosen('cheese'), ...otherChoices], { inputQuantityInChoices: true, ...limits });
  expect(limitTypedQuantity(extras, chosen('cheese', fields), typed, translate)).toEqual(result);
});
