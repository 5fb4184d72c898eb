import type { ProductOption, SelectedProduct } from '../../core/records/product';
import { choice, chosen, context, option, product } from './samples';
import { judgeOption, judgeProduct } from './verdicts';

const open = (fields: Partial<ProductOption> = {}, units = 0): ProductOption =>
  option('Size', units ? [chosen('a', { quantity: units })] : [choice('a')], { always_open: true, ...fields });
const waiting = { dependenciesVariable: [{} as never], showDependent: false };
const two = { minChoices: '2', maxChoices: '2' };

const fine = { valid: true, color: true, errorArray: [], errorMessages: null, optionToOpen: false };
const empty = {
  valid: false,
  color: false,
  errorArray: ['is-required'],
  errorMessages: ['is-required: Size'],
  optionToOpen: true,
};

describe('an option', () => {
  it.each<[string, ProductOption, object]>([
    ['optional and empty', open(), fine],
    ['required and empty', open({ is_require: true }), empty],
    ['required, chosen', open({ is_require: true, minChoices: '1' }, 1), fine],
    ['required, measured in full', open({ is_require: true, minChoices: 0.8 }, 0.8), fine],
    ['one of two, still choosing', open({ is_require: true, ...two }, 1), { ...empty, color: true }],
    [
      'one of two, not required',
      open(two, 1),
      { ...fine, valid: false, errorArray: ['choices-required: 2'], errorMessages: ['Size: choices-required: 2'] },
    ],
    ['an exact count, sold out', open({ ...two, availableTotal: false }), fine],
    ['an exact count, waiting for another option', open({ ...two, ...waiting }), fine],
    [
      'three of two',
      open(two, 3),
      {
        valid: false,
        color: false,
        errorArray: ['you-have-to-choose-exactly: 2'],
        errorMessages: ['choices-required: 2'],
        optionToOpen: false,
      },
    ],
    [
      'two of one is no exact count; closed, it opens',
      open({ minChoices: '1', maxChoices: '1', always_open: false }, 2),
      {
        valid: false,
        color: false,
        errorArray: ['maximum-choices-allowed: 1'],
        errorMessages: ['maximum-choices-allowed: 1'],
        optionToOpen: true,
      },
    ],
    [
      'for take-away only, required and empty',
      open({ pickup: true, is_require: true, always_open: false }),
      { ...empty, errorMessages: ['option-is-available-only-for-pickup', 'is-required: Size'] },
    ],
    [
      'for take-away only, it does not open by itself',
      open({ pickup: true, autoOpenOption: true, always_open: false }),
      fine,
    ],
  ])('%s', (_, judged, verdict) => expect(judgeOption(judged, context)).toMatchObject(verdict));
});

describe('a product', () => {
  const judge = (options: ProductOption[], fields: Partial<SelectedProduct> = {}) =>
    judgeProduct({ ...product(options), selectedProductId: 'view', ...fields }, context);

  it('names the first option that is missing', () => {
    const { valid, message, invalid, results } = judge([
      open({ option_id: 'extras' }),
      open({ option_id: 'size', is_require: true }),
      open({ option_id: 'base', is_require: true }),
      open({ option_id: 'unseen', is_require: true, ...waiting, dependentHidden: true }),
      option('wishes', [], { type: 'field', is_require: true }),
    ]);
    expect({ valid, message, option: invalid?.option_id }).toEqual({
      valid: false,
      message: 'is-required: Size',
      option: 'size',
    });
    expect(results).toHaveLength(3);
  });

  it('shows an option once that wants to be seen, then lets it pass', () => {
    const first = judge([open({ always_open: false, autoOpenOption: true })]);
    expect(first).toMatchObject({ valid: false, message: undefined, toOpen: { option_id: 'Size' } });
    expect(judgeProduct(first.product, context).valid).toBe(true);
  });

  it('leads into a bundled product, once its own options are fine', () => {
    const pizza = { ...product([open({ option_id: 'size', is_require: true })]), product_id: 'child', name: 'Pizza' };
    const main = option('main', [chosen('p', { bundle: true, bundled_product: pizza })], { bundle: true });
    expect(judge([main])).toMatchObject({
      message: 'needs-edit: Pizza',
      invalid: { option_id: 'size', bundle_option_id: 'main', choice_id: 'p', product_id: 'child' },
    });
    expect(judge([main, open({ is_require: true })]).message).toBe('is-required: Size');
  });

  it('may ask for any choice at all', () => {
    const asks = { must_select_something: true };
    expect(judge([open(), open()], asks).message).toBe('you-have-to-fill-the-choice');
    expect(judge([open(), open({}, 1)], asks).valid).toBe(true);
  });
});
