import {
  AddSelectedProduct,
  AddUpdateProductOptionValidation,
  ClearProductOptionsValidation,
  ClearSelectedBundleChoiceById,
  ClearSelectedProduct,
  SetAllValidOptionsSteps,
  SetProductOptionValidation,
  SetSelectedStepOptionId,
  optionStepperReducer,
  productOptionsValidationReducer,
  selectedProductReducer,
} from './product-view';

const parentView = { selectedProductId: 'parent', product_id: 'menu' };
const childView = { selectedProductId: 'child', product_id: 'pie' };

describe('selectedProductReducer', () => {
  const openViews = [parentView, childView].reduce(
    (state, product) => selectedProductReducer(state, new AddSelectedProduct(product)),
    selectedProductReducer(undefined, { type: 'start' }),
  );

  it.each([
    ['one product', 'child', [parentView]],
    ['all products for the key "all"', 'all', null],
  ])('removes opened products by their key: %s', (_, key, remaining) => {
    expect(selectedProductReducer(openViews, new ClearSelectedProduct(key)).selectedProductsArray).toEqual(remaining);
  });

  it('sets `clearSelectedBundleChoiceObject` to the given bundle choice, or to null if all its ids are null', () => {
    const emptyKey = { selectedProductId: null, product_id_option_id: null, option_id_choice_id: null };
    const choice = { ...emptyKey, selectedProductId: 'parent' };
    const clearing = selectedProductReducer(openViews, new ClearSelectedBundleChoiceById(choice));
    expect(clearing.clearSelectedBundleChoiceObject).toEqual(choice);
    expect(selectedProductReducer(clearing, new ClearSelectedBundleChoiceById(emptyKey))).toEqual(openViews);
  });
});

it('keeps the option steps of one product only, because those of the next product replace them', () => {
  const actions = [
    new SetAllValidOptionsSteps({ selectedProductId: 'first', optionsSteps: ['size'] }),
    new SetAllValidOptionsSteps({ selectedProductId: 'second', optionsSteps: ['size', 'milk'] }),
    new SetSelectedStepOptionId({ selectedProductId: 'second', selectedStepOptionId: 'milk' }),
  ];
  expect(actions.reduce(optionStepperReducer, undefined)?.selectedProductOptionStepsBySelectedProductId).toEqual({
    second: { optionsSteps: ['size', 'milk'], selectedStepOptionId: 'milk' },
  });
});

describe('the validation of a product’s options', () => {
  const addResult = (selectedProductId: string, option_id: string, valid: boolean) =>
    new AddUpdateProductOptionValidation({
      selectedProductId,
      validationObject: {
        option_id,
        selectedProductId,
        valid,
        product_id: 'pie',
        bundle_option_id: null,
        choice_id: null,
        productName: null,
        errorMessages: null,
        optionToOpen: false,
      },
    });
  const startValidation = (selectedProductId: string) =>
    new SetProductOptionValidation({ selectedProductId, lastValidTimestamp: 1000, optionValidations: '' });
  const resultsAfter = (...actions: Parameters<typeof productOptionsValidationReducer>[1][]) =>
    Object.entries(
      actions.reduce(productOptionsValidationReducer, productOptionsValidationReducer(undefined, { type: 'start' }))
        .optionValidationsBySelectedProductId,
    ).map(([view, results]) => [view, results.map(({ option_id, valid }) => [option_id, valid])]);

  it('starts with an empty list of results, so that a product without options counts as valid', () => {
    expect(resultsAfter(addResult('other', 'size', false), startValidation('child'))).toEqual([['child', []]]);
  });

  it('keeps the latest result of each option', () => {
    expect(
      resultsAfter(
        startValidation('child'),
        addResult('child', 'size', false),
        addResult('child', 'milk', true),
        addResult('child', 'size', true),
      ),
    ).toEqual([
      [
        'child',
        [
          ['size', true],
          ['milk', true],
        ],
      ],
    ]);
  });

  it.each([
    ['one opened product', 'child', [['parent', [['size', true]]]]],
    ['all opened products', 'all', []],
  ])('removes the results of %s', (_, key, remaining) => {
    expect(
      resultsAfter(
        addResult('parent', 'size', true),
        addResult('child', 'size', true),
        new ClearProductOptionsValidation(key),
      ),
    ).toEqual(remaining);
  });
});
