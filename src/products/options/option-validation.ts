import { isEmptyObject } from 'es-toolkit';
import type { OrderType } from '../../core/records/delivery';
import type {
  CartProduct,
  OptionChoice,
  OptionValidation,
  Product,
  ProductOption,
  SelectedProduct,
} from '../../core/records/product';
import { isAvailableFor, isOrderable } from '../availability/availability';
import { fitsCartMaximum } from '../cart-lines/cart-lines';
import { isBundle } from './bundles';
import { type Translate, selectedChoices, chosenUnits, isVisible, maxUnits, obstacleTo } from './choices';

export interface ValidationContext {
  orderType: OrderType | null;
  translate: Translate;
}

export interface OptionResult extends Pick<OptionValidation, 'valid' | 'errorMessages' | 'optionToOpen'> {
  /** False: it is to look wrong at once, while the customer is still choosing. */
  looksValid: boolean;
  /** The short reasons, which stand beside the option. */
  shortMessages: string[];
  /** More is chosen than it allows. */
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

/** A required option is still open: in a product that is being composed, and in a line of the cart. */
export const lacksChoice = ({ options = [] }: Product, orderType: OrderType | null): boolean =>
  options.some(option => isChoiceMissing(option, orderType));

const isChoiceMissing = (option: ProductOption, orderType: OrderType | null): boolean =>
  !!option.is_require && isSelectable(option, orderType) && needsMoreChoices(option);

/** Something can be chosen for now. Of a bundle only radio options show. */
const isSelectable = (option: ProductOption, orderType: OrderType | null): boolean =>
  !obstacleTo(option, orderType) && !(option.bundle && option.type !== 'radio');

/** Whether one option may go into the cart as it is, and if not, why. */
export function validateOption(
  option: ProductOption,
  { orderType, translate }: ValidationContext,
  must_select_something = false,
): OptionResult {
  if (!isSelectable(option, orderType)) return validResult;
  const { maxChoices, always_open } = option;
  const required = isChoiceMissing(option, orderType);
  const hasTooMany = chosenUnits(option) > maxUnits(option);
  const isUnopened = !!option.autoOpenOption && !option.optionOpened;
  const optionToOpen = required || (!always_open && (isUnopened || hasTooMany));

  const longMessages: string[] = [];
  const shortMessages: string[] = [];
  if (required) {
    shortMessages.push(translate('product-details.is-required'));
    longMessages.push(`${translate('product-details.is-required')}: ${option.title ?? ''}`);
  }
  if (must_select_something && longMessages.length && !selectedChoices(option).length) {
    shortMessages.push(translate('product-details.you-have-to-fill-the-choice'));
    longMessages.push(translate('product-details.you-have-to-fill-the-choice'));
  }
  const isExact = needsExactCount(option);
  const isIncomplete = isExact && needsMoreChoices(option);
  if (isIncomplete && !required) {
    // The customer need not choose here, but a wrong number would hold up the product: so say how many it takes.
    shortMessages.push(`${translate('product-details.choices-required')}: ${maxChoices}`);
    longMessages.push(`${option.title ?? ''}: ${shortMessages.at(-1)}`);
  }
  if (hasTooMany) {
    const allowed = `${translate('product-details.maximum-choices-allowed')}: ${maxChoices}`;
    shortMessages.push(isExact ? `${translate('product-details.you-have-to-choose-exactly')}: ${maxChoices}` : allowed);
    longMessages.push(isExact ? `${translate('product-details.choices-required')}: ${maxChoices}` : allowed);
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
  /** What to tell the customer. */
  message?: string;
  /** The option to lead the customer to; it may be one of a bundled product. */
  invalid?: OptionValidation;
  /** The option that opens by itself. */
  toOpen?: OptionValidation;
  results: OptionValidation[];
}

/** Whether the product may go into the cart as it is composed. */
export function judgeProduct(product: SelectedProduct, context: ValidationContext): ProductResult {
  const { options = [], product_id, selectedProductId, must_select_something } = product;
  const { translate } = context;
  if (must_select_something && !options.some(option => selectedChoices(option).length)) {
    return { valid: false, message: translate('product-details.you-have-to-fill-the-choice'), results: [] };
  }

  const validate = (option: ProductOption, location: OptionLocation): OptionValidation[] => {
    const { valid, errorMessages, optionToOpen } = validateOption(option, context, must_select_something);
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
  const invalid = ownResults.find(result => !result.valid) ?? results.find(result => !result.valid);
  const toOpen = ownResults.find(result => result.optionToOpen);
  return {
    valid: !invalid && !toOpen,
    message: invalid?.productName
      ? `${translate('product-details.needs-edit')}: ${invalid.productName}`
      : invalid?.errorMessages?.[0],
    invalid,
    toOpen,
    results,
  };
}

/** It can be had as it is, and leaves nothing open. What a bundle holds is chosen in its details. */
export const isReadyForCart = (product: Product, context: ValidationContext, lines: CartProduct[] | null): boolean =>
  !isBundle(product) &&
  isOrderable(product) &&
  isAvailableFor(product, context.orderType) &&
  !product.notValidDeliveryArea &&
  judgeProduct({ ...product, selectedProductId: '' }, context).valid &&
  fitsCartMaximum(lines, product);

type OptionLocation = Pick<OptionValidation, 'product_id' | 'bundle_option_id' | 'choice_id' | 'productName'>;

/**
 * The options of the products that were chosen in a bundle; what is counted down to none leaves nothing open. The way to
 * a bundle within it leads through the product that holds it.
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
  // In a bundle a choice is made once its product is there.
  const hasProduct = ({ bundle, bundled_product: product }: OptionChoice) =>
    !(option.bundle && bundle) || !isEmptyObject(product ?? {});
  const minimum = parseFloat(`${option.minChoices}`);
  const units = chosenUnits({ ...option, choices: option.choices.filter(hasProduct) });
  return minimum > 0 ? units < minimum : !units;
}

/** One choice of one is a plain choice, not a count to reach. */
const needsExactCount = ({ minChoices, maxChoices }: ProductOption): boolean =>
  !!minChoices && minChoices === maxChoices && minChoices !== '0' && minChoices !== '1';
