import type { OptionChoice, ProductOption } from '../../core/records/product';
import { steppedQuantity, typedQuantity } from './quantities';
import { choice, chosen, option, translate } from './samples';

type Case = [string, Partial<OptionChoice>, Partial<ProductOption>, number, object];
const otherChoices = [chosen('other', { quantity: 2 }), choice('unticked', { quantity: 9 })];
const tooManyChoices = 'maximum-choices-allowed: 5';

it.each<[string, Partial<OptionChoice>, Partial<ProductOption>, 'increase' | 'decrease', object]>([
  ['by one without a step', { quantity: 2 }, {}, 'increase', { quantity: 3 }],
  ['by the step, to the cent', { quantity: 0.2, quantityInChoicesStep: '0.1' }, {}, 'increase', { quantity: 0.3 }],
  ['never below one step', { quantity: 0.1, quantityInChoicesStep: 0.1 }, {}, 'decrease', { quantity: 0.1 }],
  ['room for one more', { quantity: 2 }, { maxChoices: '5' }, 'increase', { quantity: 3 }],
  ['no room', { quantity: 3 }, { maxChoices: '5' }, 'increase', { quantity: 3, errorText: tooManyChoices }],
  ['"0" is no limit', { quantity: 3 }, { maxChoices: '0' }, 'increase', { quantity: 4 }],
  [
    'its own limit',
    { quantity: 4, max_quantity: 4 },
    { inputQuantityInChoices: true },
    'increase',
    { quantity: 4, errorText: 'maximum-choice-quantity: 4' },
  ],
  ['only while ticked', { quantity: 2, is_preselected: false }, {}, 'increase', { quantity: 2 }],
])('steps %s', (_, fields, limits, direction, result) => {
  // The quantity comes from the row: the copy in the option may be older.
  const extras = option('extras', [chosen('cheese'), ...otherChoices], limits);
  expect(steppedQuantity(extras, chosen('cheese', fields), direction, translate)).toEqual(result);
});

it.each<Case>([
  ['as typed', {}, {}, 5, { quantity: 5 }],
  ['up to whole pieces', {}, {}, 2.5, { quantity: 3 }],
  ['at least one', {}, {}, -3, { quantity: 1 }],
  ['down to whole steps', { quantityInChoicesStep: 0.5 }, {}, 3.2, { quantity: 3 }],
  ['a step that floats cannot hold', { quantityInChoicesStep: 0.1 }, {}, 0.3, { quantity: 0.3 }],
  ['the greatest', {}, {}, 1500, { quantity: 1500 }],
  ['beyond it', { quantity: 7 }, {}, 1501, { quantity: 7, errorText: 'maximum-choice-quantity: 1500' }],
  ['up to its own limit', { max_quantity: 4 }, {}, 4, { quantity: 4 }],
  ['beyond that', { max_quantity: '4' }, {}, 5, { quantity: 1, errorText: 'maximum-choice-quantity: 4' }],
  ['as far as there is room', {}, { maxChoices: '5' }, 8, { quantity: 3, errorText: tooManyChoices }],
  ['less than before', { quantity: 3 }, { maxChoices: '5' }, 2, { quantity: 2 }],
  ['nothing', { quantity: 3 }, {}, 0, { quantity: 3 }],
])('takes a typed quantity: %s', (_, fields, limits, typed, result) => {
  const extras = option('extras', [chosen('cheese'), ...otherChoices], { inputQuantityInChoices: true, ...limits });
  expect(typedQuantity(extras, chosen('cheese', fields), typed, translate)).toEqual(result);
});
