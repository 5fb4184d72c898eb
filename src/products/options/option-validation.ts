import type { OrderType } from '../../core/records/delivery';
import type {
  CartProduct,
  OptionChoice,
  OptionValidation,
  Product,
  ProductOption,
  SelectedProduct,
} from '../../core/records/product';
import { isAvailable, isAvailableFor, isOrderable } from '../availability/availability';
import { fitsCartMaximum } from '../cart-lines/cart-lines';
import { isBundle } from './bundles';
import { type Translate, selectedChoices, chosenUnits, isVisible, maxUnits, obstacleTo } from './choices';
import { showsPartQuantity } from './counted-parts';

export interface ValidationContext {
  orderType: OrderType | null;
  translate: Translate;
}

export interface OptionResult extends Pick<OptionValidation, 'valid' | 'errorMessages' | 'optionToOpen'> {
  /**
   * Like `valid`, but also true for an incomplete selection, which isn't marked as wrong while the customer is still
   * choosing.
   */
  looksValid: boolean;
  /** Short messages to show beside the option. */
  shortMessages: string[];
  /** True if more is chosen than the maximum allows. */
  hasTooMany: boolean;
}

const validResult: OptionResult = {
  valid: true,
  looksValid: true,
  shortMessages: [],
  errorMessages: null,
  optionToOpen: false,
  hasTooMany: false,
};

/** Checks whether a required choice is missing, in a product being composed or in a cart line. */
export const lacksChoice = ({ options = [] }: Product, orderType: OrderType | null): boolean =>
  options.some(option => needsValidation(option) && isChoiceMissing(option, orderType));

const isChoiceMissing = (option: ProductOption, orderType: OrderType | null): boolean =>
  !!option.is_require && isSelectable(option, orderType) && needsMoreChoices(option);

/**
 * Checks whether the customer can choose something in the option now. In a bundle, only radio options are displayed, so
 * nothing can be chosen in the others.
 */
const isSelectable = (option: ProductOption, orderType: OrderType | null): boolean =>
  !obstacleTo(option, orderType) && !(option.bundle && option.type !== 'radio');

/** Checks one option and returns the messages to show. */
export function validateOption(option: ProductOption, { orderType, translate }: ValidationContext): OptionResult {
  if (!isSelectable(option, orderType)) return validResult;
  const { maxChoices, always_open, choices = [] } = option;
  const isMissing = isChoiceMissing(option, orderType);
  const hasTooMany = chosenUnits(option) > maxUnits(option);
  // A part whose quantity is on the page has no popup, and without an available choice there is no reason to open one.
  const opensOnce = !!option.autoOpenOption && !showsPartQuantity(option) && choices.some(isAvailable);
  const isUnopened = opensOnce && !option.optionOpened;
  const optionToOpen = isMissing || (!always_open && (isUnopened || hasTooMany));

  const longMessages: string[] = [];
  const shortMessages: string[] = [];
  if (isMissing) {
    shortMessages.push(translate('product-details.is-required'));
    longMessages.push(`${translate('product-details.is-required')}: ${option.title ?? ''}`);
  }
  const isExact = needsExactCount(option);
  const isIncomplete = isExact && needsMoreChoices(option);
  if (isIncomplete && !isMissing) {
    // Even if the option isn't required, the customer can't add the product without exactly this many choices.
    shortMessages.push(`${translate('product-details.choices-required')}: ${maxChoices}`);
    longMessages.push(`${option.title ?? ''}: ${shortMessages.at(-1)}`);
  }
  if (hasTooMany) {
    const maximumText = `${translate('product-details.maximum-choices-allowed')}: ${maxChoices}`;
    shortMessages.push(
      isExact ? `${translate('product-details.you-have-to-choose-exactly')}: ${maxChoices}` : maximumText,
    );
    longMessages.push(isExact ? `${translate('product-details.choices-required')}: ${maxChoices}` : maximumText);
  }

  const valid = !isIncomplete && !longMessages.length;
  return {
    valid,
    looksValid: valid || isIncomplete,
    shortMessages,
    errorMessages: valid && !optionToOpen ? null : longMessages,
    optionToOpen,
    hasTooMany,
  };
}

export interface ProductResult {
  valid: boolean;
  message?: string;
  /** First invalid option, to which the page scrolls; may belong to a bundled product. */
  invalidOption?: OptionValidation;
  /** First option that the customer has to open before adding the product. */
  unopenedOption?: OptionValidation;
  results: OptionValidation[];
}

/** Checks whether the product can be added to the cart as it is composed. */
export function validateProduct(product: SelectedProduct, context: ValidationContext): ProductResult {
  const { options = [], product_id, selectedProductId, must_select_something } = product;
  const { translate } = context;
  if (must_select_something && !options.some(option => selectedChoices(withoutEmptyChoices(option)).length)) {
    return { valid: false, message: translate('product-details.you-have-to-fill-the-choice'), results: [] };
  }

  const validate = (option: ProductOption, location: OptionLocation): OptionValidation[] => {
    const { valid, errorMessages, optionToOpen } = validateOption(option, context);
    const result = { ...location, option_id: option.option_id, selectedProductId, valid, errorMessages, optionToOpen };
    return [
      ...bundledOptions(option, location).flatMap(([innerOption, innerLocation]) =>
        validate(innerOption, innerLocation),
      ),
      result,
    ];
  };
  const ownLocation = { product_id, bundle_option_id: null, choice_id: null, productName: null };
  const results = options.filter(needsValidation).flatMap(option => validate(option, ownLocation));

  const ownResults = results.filter(result => !result.bundle_option_id);
  const invalidOption = ownResults.find(result => !result.valid) ?? results.find(result => !result.valid);
  const unopenedOption = ownResults.find(result => result.optionToOpen);
  return {
    valid: !invalidOption && !unopenedOption,
    message: invalidOption?.productName
      ? `${translate('product-details.needs-edit')}: ${invalidOption.productName}`
      : invalidOption?.errorMessages?.[0],
    invalidOption,
    unopenedOption,
    results,
  };
}

/** Checks whether the product can be added to the cart without opening its details. Bundles never can. */
export const isReadyForCart = (product: Product, context: ValidationContext, lines: CartProduct[] | null): boolean =>
  !isBundle(product) &&
  isOrderable(product) &&
  isAvailableFor(product, context.orderType) &&
  !product.notValidDeliveryArea &&
  validateProduct({ ...product, selectedProductId: '' }, context).valid &&
  fitsCartMaximum(lines, product);

type OptionLocation = Pick<OptionValidation, 'product_id' | 'bundle_option_id' | 'choice_id' | 'productName'>;

/**
 * Returns the options of the products chosen in a bundle. Leaves out products with quantity 0. The location of each
 * option names the bundle's option and choice through which customers open the product. In a bundle inside a bundle,
 * these are the option and choice of the outer bundle.
 */
function bundledOptions(option: ProductOption, parentLocation: OptionLocation): [ProductOption, OptionLocation][] {
  if (!option.bundle) return [];
  return selectedChoices(option).flatMap(({ choice_id, bundled_product: part }) => {
    if (!part || part.quantity === 0) return [];
    const { product_id, name = null, options = [] } = part;
    const slot = parentLocation.bundle_option_id ? parentLocation : { bundle_option_id: option.option_id, choice_id };
    const location = { ...slot, product_id, productName: name };
    return options.filter(needsValidation).map((option): [ProductOption, OptionLocation] => [option, location]);
  });
}

const needsValidation = (option: ProductOption): boolean => isVisible(option) && option.type !== 'field';

function needsMoreChoices(option: ProductOption): boolean {
  if (!option.choices) return false;
  const minimum = parseFloat(`${option.minChoices}`);
  const units = chosenUnits(withoutEmptyChoices(option));
  return minimum > 0 ? units < minimum : !units;
}

/** Removes the choices of a bundle whose product hasn't been loaded yet or has the quantity 0. */
function withoutEmptyChoices(option: ProductOption): ProductOption {
  const isEmpty = ({ bundle, bundled_product: part }: OptionChoice) =>
    option.bundle && bundle && (!part || part.quantity === 0);
  return { ...option, choices: option.choices?.filter(choice => !isEmpty(choice)) };
}

/** Checks whether minimum and maximum are the same number above 1. The messages then contain this number. */
const needsExactCount = ({ minChoices, maxChoices }: ProductOption): boolean =>
  Number(minChoices) > 1 && Number(minChoices) === Number(maxChoices);
