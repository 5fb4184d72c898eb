import { omit } from 'es-toolkit';
import type { OptionValidation, Product, SelectedProduct } from '../records/product';
import { nil, removeFirst, slice, upsertBy } from './slice';

/** Key of an open product view. A product inside a bundle has its own view, above the view of the bundle. */
interface ViewKey {
  selectedProductId: string;
}

export interface BundleChoiceKey {
  selectedProductId: string | null;
  product_id_option_id: string | null;
  option_id_choice_id: string | null;
}

const selectedProduct = slice({
  selectedProductsArray: nil<SelectedProduct[]>(),
  selectedProductsTotalPricesArray: nil<(ViewKey & { productTotalPrice: number | string })[]>(),
  selectedProductsPointsToEarnArray: nil<(ViewKey & { productPointsToEarn: number | null })[]>(),
  /** Time at which the popup for the preorder time of a product was last closed. */
  recalculateProductPreorderAvailabilityTimestamp: nil<string>(),
  /** Bundle choice to deselect, because the customer closed the choice's product without adding the product. */
  clearSelectedBundleChoiceObject: nil<BundleChoiceKey>(),
  /** `product_id` of a product to open in a popup above the current page. */
  openProductDetailsModalAppComponentProductId: nil<string>(),
});
export const selectedProductReducer = selectedProduct.reducer;
export const SetRecalculateProductPreorderAvailability = selectedProduct.set(
  '[SELECTED PRODUCT] Set Recaluclate Product Preorder Availability',
  'recalculateProductPreorderAvailabilityTimestamp',
);
export const SetOpenProductDetailsModalAppComponent = selectedProduct.set(
  '[SELECTED PRODUCT] Set Open Product Details Modal App Componenent',
  'openProductDetailsModalAppComponentProductId',
);

// The app doesn't dispatch these actions. They are for external code that uses the state. The app itself keeps an open
// product in `ProductComposer`.
export const AddSelectedProduct = selectedProduct.upsert(
  '[SELECTED PRODUCT] Add Selected Product',
  'selectedProductsArray',
  'selectedProductId',
);
export const SetSelectedProductTotalPrice = selectedProduct.upsert(
  '[SELECTED PRODUCT] Set Selected Product Total Price',
  'selectedProductsTotalPricesArray',
  'selectedProductId',
);
export const SetSelectedProductPointsToEarn = selectedProduct.upsert(
  '[SELECTED PRODUCT] Set Selected Product Points To Earn',
  'selectedProductsPointsToEarnArray',
  'selectedProductId',
);
export const ClearSelectedProductTotalPrice = selectedProduct.remove(
  '[SELECTED PRODUCT] Clear Selected Product Total Price',
  'selectedProductsTotalPricesArray',
  'selectedProductId',
);
export const ClearSelectedProductPointsToEarn = selectedProduct.remove(
  '[SELECTED PRODUCT] Clear Selected Product Points To Earn',
  'selectedProductsPointsToEarnArray',
  'selectedProductId',
);
/** The payload is the key of a view, or "all" for all views. */
export const ClearSelectedProduct = selectedProduct.on<string>(
  '[SELECTED PRODUCT] Clear Selected Product',
  (state, key) => {
    const remaining =
      key === 'all' ? [] : removeFirst(state.selectedProductsArray, product => product.selectedProductId === key);
    return { ...state, selectedProductsArray: remaining.length ? remaining : null };
  },
);
export const ClearSelectedBundleChoiceById = selectedProduct.on<BundleChoiceKey>(
  '[SELECTED PRODUCT] Clear Selected Bundle Choice By Id',
  (state, choice) => ({
    ...state,
    clearSelectedBundleChoiceObject: Object.values(choice).some(Boolean) ? choice : null,
  }),
);

export interface OptionSteps {
  /** Ids of the options, in the order of the steps. */
  optionsSteps?: string[] | null;
  /** "not_set" until the first step is selected. */
  selectedStepOptionId?: string;
}
type StepsByView = Record<string, OptionSteps>;

const optionStepper = slice({ selectedProductOptionStepsBySelectedProductId: {} as StepsByView });

/**
 * Returns the views with the changed steps. A new view replaces all others, because only one view has steps at a time.
 */
const changeSteps = (views: StepsByView, { selectedProductId, ...steps }: ViewKey & OptionSteps) => {
  const previousSteps = views[selectedProductId];
  return {
    selectedProductOptionStepsBySelectedProductId: {
      ...(previousSteps && views),
      [selectedProductId]: { ...previousSteps, ...steps },
    },
  };
};
export const optionStepperReducer = optionStepper.reducer;
export const SetSelectedStepOptionId = optionStepper.on<ViewKey & { selectedStepOptionId: string }>(
  '[OPTION STEPPER] Set Selected Step Option Id',
  (state, step) => changeSteps(state.selectedProductOptionStepsBySelectedProductId, step),
);
export const SetAllValidOptionsSteps = optionStepper.on<ViewKey & { optionsSteps: string[] | null }>(
  '[OPTION STEPPER] Set All Valid Options Steps',
  (state, steps) => changeSteps(state.selectedProductOptionStepsBySelectedProductId, steps),
);
export const OptionStepperClearState = optionStepper.on('[OPTION STEPPER] Clear State', () => ({
  selectedProductOptionStepsBySelectedProductId: {},
}));

const productOptionsValidation = slice({
  /** Time of each view's last validation. A new time makes all options of the view validate themselves. */
  lastValidTimestampBySelectedProductId: {} as Record<string, number>,
  optionValidationsBySelectedProductId: {} as Record<string, OptionValidation[]>,
  /** Bundle choice whose product should be opened. */
  openProductModalBundleChoice: nil<{ product: Product | null; choice_id: string | null }>(),
  /** Bundle options whose products are loading. */
  bundleOptionLoadingArray: [] as { product_id_option_id: string }[],
});
export const productOptionsValidationReducer = productOptionsValidation.reducer;
/** Starts the validation of a view's options, and removes the results of all other views. */
export const SetProductOptionValidation = productOptionsValidation.on<
  ViewKey & { lastValidTimestamp: number; optionValidations: OptionValidation | '' }
>(
  '[ PRODUCT OPTION VALIDATION] Set  Product Option Validation',
  (state, { selectedProductId, lastValidTimestamp, optionValidations }) => ({
    ...state,
    lastValidTimestampBySelectedProductId: { [selectedProductId]: lastValidTimestamp },
    optionValidationsBySelectedProductId: { [selectedProductId]: optionValidations ? [optionValidations] : [] },
  }),
);
export const AddUpdateProductOptionValidation = productOptionsValidation.on<
  ViewKey & { validationObject: OptionValidation }
>(
  '[ PRODUCT OPTION VALIDATION] Add Update  Product Option Validation',
  (state, { selectedProductId, validationObject }) => {
    const results = state.optionValidationsBySelectedProductId;
    return {
      ...state,
      optionValidationsBySelectedProductId: {
        ...results,
        [selectedProductId]: upsertBy(
          results[selectedProductId],
          validationObject,
          old => old.option_id === validationObject.option_id,
        ),
      },
    };
  },
);
/** The payload is the key of a view, or "all" for all views. */
export const ClearProductOptionsValidation = productOptionsValidation.on<string>(
  '[ PRODUCT OPTION VALIDATION] Clear  Product Options Validation',
  (state, key) => ({
    ...state,
    lastValidTimestampBySelectedProductId:
      key === 'all' ? {} : omit(state.lastValidTimestampBySelectedProductId, [key]),
    optionValidationsBySelectedProductId: key === 'all' ? {} : omit(state.optionValidationsBySelectedProductId, [key]),
  }),
);
export const SetOpenProductModalBundleChoice = productOptionsValidation.set(
  '[ PRODUCT OPTION VALIDATION] Set Open Product Modal Bundle Choice',
  'openProductModalBundleChoice',
);
export const AddBundleOptionLoading = productOptionsValidation.on<string>(
  '[ PRODUCT OPTION VALIDATION] Add Bundle Option Loading',
  (state, product_id_option_id) => ({
    ...state,
    bundleOptionLoadingArray: upsertBy(
      state.bundleOptionLoadingArray,
      { product_id_option_id },
      item => item.product_id_option_id === product_id_option_id,
    ),
  }),
);
export const RemoveBundleOptionLoading = productOptionsValidation.remove(
  '[ PRODUCT OPTION VALIDATION] Remove Bundle Option Loading',
  'bundleOptionLoadingArray',
  'product_id_option_id',
);

const productDetailsDimensions = slice({
  /** Size of each view's scrollable area in pixels. */
  productDetailsDimensions: nil<(ViewKey & { width: number; height: number })[]>(),
});
export const productDetailsDimensionsReducer = productDetailsDimensions.reducer;
export const SetProductDetailsDimensions = productDetailsDimensions.upsert(
  '[PRODUCT DETAILS DIMENSIONS] Set Product Details Dimensions',
  'productDetailsDimensions',
  'selectedProductId',
);
export const ClearProductDetailsDimensions = productDetailsDimensions.remove(
  '[PRODUCT DETAILS DIMENSIONS] Clear Product Details Dimensions',
  'productDetailsDimensions',
  'selectedProductId',
);
