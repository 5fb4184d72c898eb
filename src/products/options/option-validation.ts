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
import { type Translate, selectedChoices, chosenUnits, isVisible, mostUnits, obstacleTo } from './choices';

export interface VerdictContext {
  orderType: OrderType | null;
  translate: Translate;
}

export interface OptionVerdict extends Pick<OptionValidation, 'valid' | 'errorMessages' | 'optionToOpen'> {
  /** False: it is to look wrong at once, while the customer is still choosing. */
  color: boolean;
  /** The short reasons, which stand beside the option. */
  errorArray: string[];
  /** More is chosen than it allows. */
  tooMany: boolean;
}

const fine: OptionVerdict = {
  valid: true,
  color: true,
  errorArray: [],
  errorMessages: null,
  optionToOpen: false,
  tooMany: false,
};

/** A required option is still open: in a product that is being composed, and in a line of the cart. */
export const lacksChoice = ({ options = [] }: Product, orderType: OrderType | null): boolean =>
  options.some(option => isMissing(option, orderType));

const isMissing = (option: ProductOption, orderType: OrderType | null): boolean =>
  !!option.is_require && isAsked(option, orderType) && wantsMore(option);

/** Something can be chosen for now. Of a bundle only radio options show. */
const isAsked = (option: ProductOption, orderType: OrderType | null): boolean =>
  !obstacleTo(option, orderType) && !(option.bundle && option.type !== 'radio');

/** Whether one option may go into the cart as it is, and if not, why. */
export function judgeOption(
  option: ProductOption,
  { orderType, translate }: VerdictContext,
  must_select_something = false,
): OptionVerdict {
  if (!isAsked(option, orderType)) return fine;
  const { maxChoices, always_open } = option;
  const required = isMissing(option, orderType);
  const tooMany = chosenUnits(option) > mostUnits(option);
  const unseen = !!option.autoOpenOption && !option.optionOpened;
  const optionToOpen = required || (!always_open && (unseen || tooMany));

  const long: string[] = [];
  const short: string[] = [];
  if (required) {
    short.push(translate('product-details.is-required'));
    long.push(`${translate('product-details.is-required')}: ${option.title ?? ''}`);
  }
  if (must_select_something && long.length && !selectedChoices(option).length) {
    short.push(translate('product-details.you-have-to-fill-the-choice'));
    long.push(translate('product-details.you-have-to-fill-the-choice'));
  }
  const exact = wantsExactly(option);
  const unfinished = exact && wantsMore(option);
  if (unfinished && !required) {
    // The customer need not choose here, but a wrong number would hold up the product: so say how many it takes.
    short.push(`${translate('product-details.choices-required')}: ${maxChoices}`);
    long.push(`${option.title ?? ''}: ${short.at(-1)}`);
  }
  if (tooMany) {
    const allowed = `${translate('product-details.maximum-choices-allowed')}: ${maxChoices}`;
    short.push(exact ? `${translate('product-details.you-have-to-choose-exactly')}: ${maxChoices}` : allowed);
    long.push(exact ? `${translate('product-details.choices-required')}: ${maxChoices}` : allowed);
  }

  const valid = !unfinished && !long.length;
  return {
    valid,
    color: valid || unfinished,
    errorArray: short,
    errorMessages: valid && !optionToOpen ? null : long,
    optionToOpen,
    tooMany,
  };
}

export interface ProductVerdict {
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
export function judgeProduct(product: SelectedProduct, context: VerdictContext): ProductVerdict {
  const { options = [], product_id, selectedProductId, must_select_something } = product;
  const { translate } = context;
  if (must_select_something && !options.some(option => selectedChoices(option).length)) {
    return { valid: false, message: translate('product-details.you-have-to-fill-the-choice'), results: [] };
  }

  const judge = (option: ProductOption, place: Place): OptionValidation[] => {
    const { valid, errorMessages, optionToOpen } = judgeOption(option, context, must_select_something);
    const result = { ...place, option_id: option.option_id, selectedProductId, valid, errorMessages, optionToOpen };
    return [...bundled(option, place).flatMap(([inner, where]) => judge(inner, where)), result];
  };
  const here = { product_id, bundle_option_id: null, choice_id: null, productName: null };
  const results = options.filter(isJudged).flatMap(option => judge(option, here));

  const own = results.filter(result => !result.bundle_option_id);
  const invalid = own.find(result => !result.valid) ?? results.find(result => !result.valid);
  const toOpen = own.find(result => result.optionToOpen);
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
export const isReady = (product: Product, context: VerdictContext, lines: CartProduct[] | null): boolean =>
  !isBundle(product) &&
  isOrderable(product) &&
  isAvailableFor(product, context.orderType) &&
  !product.notValidDeliveryArea &&
  judgeProduct({ ...product, selectedProductId: '' }, context).valid &&
  fitsCartMaximum(lines, product);

type Place = Pick<OptionValidation, 'product_id' | 'bundle_option_id' | 'choice_id' | 'productName'>;

/**
 * The options of the products that were chosen in a bundle; what is counted down to none leaves nothing open. The way to
 * a bundle within it leads through the product that holds it.
 */
function bundled(option: ProductOption, within: Place): [ProductOption, Place][] {
  if (!option.bundle) return [];
  return selectedChoices(option).flatMap(({ choice_id, bundled_product: child }) => {
    if (!child || child.quantity === 0) return [];
    const { product_id, name = null, options = [] } = child;
    const way = within.bundle_option_id ? within : { bundle_option_id: option.option_id, choice_id };
    const place = { ...way, product_id, productName: name };
    return options.filter(isJudged).map((option): [ProductOption, Place] => [option, place]);
  });
}

const isJudged = (option: ProductOption): boolean => isVisible(option) && option.type !== 'field';

function wantsMore(option: ProductOption): boolean {
  if (!option.choices) return false;
  // In a bundle a choice is made once its product is there.
  const isMade = ({ bundle, bundled_product: product }: OptionChoice) =>
    !(option.bundle && bundle) || !isEmptyObject(product ?? {});
  const least = parseFloat(`${option.minChoices}`);
  const units = chosenUnits({ ...option, choices: option.choices.filter(isMade) });
  return least > 0 ? units < least : !units;
}

/** One choice of one is a plain choice, not a count to reach. */
const wantsExactly = ({ minChoices, maxChoices }: ProductOption): boolean =>
  !!minChoices && minChoices === maxChoices && minChoices !== '0' && minChoices !== '1';
