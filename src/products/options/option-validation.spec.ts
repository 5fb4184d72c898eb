import type { ProductOption, SelectedProduct } from '../../core/records/product';
import { validateOption, validateProduct, lacksChoice } from './option-validation';
import { choice, chosen, context, option, product } from './samples';

const openOption = (fields: Partial<ProductOption> = {}, units = 0): ProductOption =>
  option('Size', units ? [chosen('a', { quantity: units })] : [choice('a')], { always_open: true, ...fields });
const unmetCondition = { dependenciesVariable: [{} as never], showDependent: false };
const exactlyTwo = { minChoices: '2', maxChoices: '2' };

const validResult = { valid: true, looksValid: true, shortMessages: [], errorMessages: null, optionToOpen: false };
const missingResult = {
  valid: false,
  looksValid: false,
  shortMessages: ['is-required'],
  errorMessages: ['is-required: Size'],
  optionToOpen: true,
};

describe('validateOption', () => {
  it.each<[string, ProductOption, object]>([
    ['optional, nothing chosen', openOption(), validResult],
    ['required, nothing chosen', openOption({ is_require: true }), missingResult],
    ['optional, nothing chosen, limits as numbers', openOption({ minChoices: 1, maxChoices: 1 }, 0), validResult],
    ['required, chosen', openOption({ is_require: true, minChoices: '1' }, 1), validResult],
    ['required, minimum weight reached', openOption({ is_require: true, minChoices: 0.8 }, 0.8), validResult],
    [
      'two chosen with a maximum of 2, quantities as text',
      openOption({ maxChoices: '2', choices: ['a', 'b'].map(id => chosen(id, { quantity: '1' as never })) }),
      validResult,
    ],
    [
      'required, one of two chosen',
      openOption({ is_require: true, ...exactlyTwo }, 1),
      { ...missingResult, looksValid: true },
    ],
    [
      'optional, one of two chosen',
      openOption(exactlyTwo, 1),
      {
        ...validResult,
        valid: false,
        shortMessages: ['choices-required: 2'],
        errorMessages: ['Size: choices-required: 2'],
      },
    ],
    [
      'three chosen instead of exactly two',
      openOption(exactlyTwo, 3),
      {
        valid: false,
        looksValid: false,
        shortMessages: ['you-have-to-choose-exactly: 2'],
        errorMessages: ['choices-required: 2'],
        optionToOpen: false,
      },
    ],
    [
      'two chosen with a maximum of 1, in a closed option',
      openOption({ minChoices: '1', maxChoices: '1', always_open: false }, 2),
      {
        valid: false,
        looksValid: false,
        shortMessages: ['maximum-choices-allowed: 1'],
        errorMessages: ['maximum-choices-allowed: 1'],
        optionToOpen: true,
      },
    ],
  ])('checks whether an option is valid, and returns the messages to show: %s', (_, tested, expected) =>
    expect(validateOption(tested, context)).toMatchObject(expected),
  );

  it.each<[string, Partial<ProductOption>]>([
    ['sold out', { availableTotal: false }],
    ['waiting for a choice in another option', unmetCondition],
    ['for take-away only', { pickup: true }],
  ])('ignores missing and surplus choices in an option that is currently disabled: %s', (_, obstacle) => {
    const requiredFields = { is_require: true, autoOpenOption: true, always_open: false, ...exactlyTwo, ...obstacle };
    for (const units of [0, 1, 3])
      expect(validateOption(openOption(requiredFields, units), context)).toMatchObject(validResult);
  });
});

it.each<[string, ProductOption[], boolean]>([
  ['no option is required', [openOption()], false],
  ['the second option lacks its choice', [openOption({ is_require: true }, 1), openOption({ is_require: true })], true],
  ['one of two required choices is made', [openOption({ is_require: true, ...exactlyTwo }, 1)], true],
  ['the required option is inactive', [openOption({ is_require: true, ...unmetCondition })], false],
  ['the required option is sold out', [openOption({ is_require: true, availableTotal: false })], false],
  ['the required option has no choices', [openOption({ is_require: true, choices: undefined })], false],
  ['the required option is a text field', [option('Name on the cake', [], { is_require: true, type: 'field' })], false],
  [
    'the required product of a bundle is not loaded',
    [option('Menu', [chosen('drink', { bundle: true })], { is_require: true, bundle: true, type: 'radio' })],
    true,
  ],
])('checks whether a required choice is missing: %s', (_, options, expected) => {
  expect(lacksChoice(product(options), 'delivery')).toBe(expected);
});

describe('validateProduct', () => {
  const validate = (options: ProductOption[], fields: Partial<SelectedProduct> = {}) =>
    validateProduct({ ...product(options), selectedProductId: 'view', ...fields }, context);

  it('returns the first option with a missing choice', () => {
    const { valid, message, invalidOption, results } = validate([
      openOption({ option_id: 'extras' }),
      openOption({ option_id: 'size', is_require: true }),
      openOption({ option_id: 'base', is_require: true }),
      openOption({ option_id: 'unseen', is_require: true, ...unmetCondition, dependentHidden: true }),
      option('wishes', [], { type: 'field', is_require: true }),
    ]);
    expect({ valid, message, option: invalidOption?.option_id }).toEqual({
      valid: false,
      message: 'is-required: Size',
      option: 'size',
    });
    expect(results).toHaveLength(3);
  });

  it('rejects a product until the customer has opened each option that must be seen (`autoOpenOption`)', () => {
    const unopened = openOption({ always_open: false, autoOpenOption: true });
    expect(validate([unopened])).toMatchObject({
      valid: false,
      message: undefined,
      unopenedOption: { option_id: 'Size' },
    });
    expect(validate([{ ...unopened, optionOpened: true }]).valid).toBe(true);
    expect(validate([{ ...unopened, choices: [choice('a', { availableTotal: false })] }]).valid).toBe(true);
  });

  it('checks the options of a bundle before those of its parts, and returns the first invalid option', () => {
    const pizza = {
      ...product([openOption({ option_id: 'size', is_require: true })]),
      product_id: 'child',
      name: 'Pizza',
    };
    const main = option('main', [chosen('p', { bundle: true, bundled_product: pizza })], { bundle: true });
    expect(validate([main])).toMatchObject({
      message: 'needs-edit: Pizza',
      invalidOption: { option_id: 'size', bundle_option_id: 'main', choice_id: 'p', product_id: 'child' },
    });
    expect(validate([main, openOption({ is_require: true })]).message).toBe('is-required: Size');

    // For a bundle inside a bundle, the result contains the option and choice of the outer bundle.
    const menu = { ...product([main]), product_id: 'menu', name: 'Menu' };
    const first = option('first', [chosen('m', { bundle: true, bundled_product: menu })], { bundle: true });
    expect(validate([first])).toMatchObject({
      message: 'needs-edit: Pizza',
      invalidOption: { bundle_option_id: 'first', choice_id: 'm', product_id: 'child' },
    });
  });

  it('requires at least one choice if `must_select_something` is set', () => {
    const mustSelect = { must_select_something: true };
    expect(validate([openOption(), openOption()], mustSelect).message).toBe('you-have-to-fill-the-choice');
    expect(validate([openOption(), openOption({}, 1)], mustSelect).valid).toBe(true);
  });
});
