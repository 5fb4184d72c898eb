import type { OrderType } from '../../core/records/delivery';
import type { OptionValidation, Product, ProductOption, SelectedProduct } from '../../core/records/product';
import { isOffered } from '../availability/offered';

import { type Say, chosenUnits, isChosen, isListed, isShown, isWaiting, mostUnits } from './choices';

export interface VerdictContext {
  kind: OrderType | null;
  say: Say;
}

export interface OptionVerdict extends Pick<OptionValidation, 'valid' | 'errorMessages' | 'optionToOpen'> {
  /** False: it is to look wrong at once, while the customer is still choosing. */
  color: boolean;
  /** The short reasons, which stand beside the option. */
  errorArray: string[];
  /** It counts as opened from now on. */
  optionOpened: boolean;
}

/** Whether one option may go into the cart as it is, and if not, why. */
export function judgeOption(
  option: ProductOption,
  { kind, say }: VerdictContext,
  must_select_something = false,
): OptionVerdict {
  const { maxChoices, always_open } = option;
  const onlyTakeaway = !!option.pickup && kind !== 'takeaway';
  // What cannot be chosen now is never missing.
  const missing = isShown(option) && isOffered(option) && !hasEnough(option);
  const required = !!option.is_require && missing;
  const tooMany = chosenUnits(option) > mostUnits(option);
  const unseen = isShown(option) && !!option.autoOpenOption && !option.optionOpened && !onlyTakeaway;
  const optionToOpen = required || (!always_open && (unseen || tooMany));

  const long: string[] = [];
  const short: string[] = [];
  const obstacle = isWaiting(option)
    ? 'product-details.first-select-options'
    : onlyTakeaway && 'product-details.option-is-available-only-for-pickup';
  if (optionToOpen && !always_open && obstacle) long.push(say(obstacle));
  if (required) {
    short.push(say('product-details.is-required'));
    long.push(`${say('product-details.is-required')}: ${option.title ?? ''}`);
  }
  if (must_select_something && long.length && !hasSelection(option)) {
    short.push(say('product-details.you-have-to-fill-the-choice'));
    long.push(say('product-details.you-have-to-fill-the-choice'));
  }
  const exact = wantsExactly(option);
  const unfinished = exact && missing;
  if (unfinished && !required) {
    // Nobody has to choose here, yet it would hold up the product: so say how many it takes.
    short.push(`${say('product-details.choices-required')}: ${maxChoices}`);
    long.push(`${option.title ?? ''}: ${short.at(-1)}`);
  }
  if (tooMany) {
    const allowed = `${say('product-details.maximum-choices-allowed')}: ${maxChoices}`;
    short.push(exact ? `${say('product-details.you-have-to-choose-exactly')}: ${maxChoices}` : allowed);
    long.push(exact ? `${say('product-details.choices-required')}: ${maxChoices}` : allowed);
  }

  const valid = !unfinished && !long.length;
  return {
    valid,
    color: valid || unfinished,
    errorArray: short,
    errorMessages: valid && !optionToOpen ? null : long,
    optionToOpen,
    optionOpened: !!option.optionOpened || (optionToOpen && !always_open && !obstacle),
  };
}

export interface ProductVerdict<P = Product> {
  valid: boolean;
  /** What to tell the customer. */
  message?: string;
  /** The option to lead the customer to; it may be one of a bundled product. */
  invalid?: OptionValidation;
  /** The option that opens by itself. */
  toOpen?: OptionValidation;
  results: OptionValidation[];
  /** The product with its options marked that this check opened: the next one lets them pass. */
  product: P;
}

/** Whether the product may go into the cart as it is composed. */
export function judgeProduct<P extends SelectedProduct>(product: P, context: VerdictContext): ProductVerdict<P> {
  const { options = [], product_id, selectedProductId, must_select_something } = product;
  const { say } = context;
  if (must_select_something && !options.some(hasSelection)) {
    return { valid: false, message: say('product-details.you-have-to-fill-the-choice'), results: [], product };
  }

  const opened = new Set<ProductOption>();
  const judge = (option: ProductOption, place: Place): OptionValidation[] => {
    const { valid, errorMessages, optionToOpen, optionOpened } = judgeOption(option, context, must_select_something);
    if (optionOpened) opened.add(option);
    const result = { ...place, option_id: option.option_id, selectedProductId, valid, errorMessages, optionToOpen };
    return [...bundled(option).flatMap(([inner, where]) => judge(inner, where)), result];
  };
  const here = { product_id, bundle_option_id: null, choice_id: null, productName: null };
  const results = options.filter(isJudged).flatMap(option => judge(option, here));

  const own = results.filter(result => !result.bundle_option_id);
  const invalid = own.find(result => !result.valid) ?? results.find(result => !result.valid);
  const toOpen = own.find(result => result.optionToOpen);
  return {
    valid: !invalid && !toOpen,
    message: invalid?.productName
      ? `${say('product-details.needs-edit')}: ${invalid.productName}`
      : invalid?.errorMessages?.[0],
    invalid,
    toOpen,
    results,
    product: {
      ...product,
      options: options.map(option => (opened.has(option) ? { ...option, optionOpened: true } : option)),
    },
  };
}

type Place = Pick<OptionValidation, 'product_id' | 'bundle_option_id' | 'choice_id' | 'productName'>;

/** The options of the products that were chosen in a bundle. */
function bundled({ bundle, option_id, choices = [] }: ProductOption): [ProductOption, Place][] {
  if (!bundle) return [];
  return choices.flatMap(({ is_preselected, choice_id, bundled_product: child }) => {
    if (!is_preselected || !child) return [];
    const { product_id, name = null, options = [] } = child;
    const place = { product_id, bundle_option_id: option_id, choice_id, productName: name };
    return options.filter(isJudged).map((option): [ProductOption, Place] => [option, place]);
  });
}

const isJudged = (option: ProductOption): boolean => isListed(option) && option.type !== 'field';

const hasSelection = (option: ProductOption): boolean =>
  isShown(option) && isOffered(option) && !!option.choices?.some(isChosen);

function hasEnough(option: ProductOption): boolean {
  const least = parseFloat(`${option.minChoices}`);
  return least > 0 ? chosenUnits(option) >= least : !!option.choices?.some(isChosen);
}

/** One choice of one is a plain choice, not a count to reach. */
const wantsExactly = ({ minChoices, maxChoices }: ProductOption): boolean =>
  !!minChoices && minChoices === maxChoices && minChoices !== '0' && minChoices !== '1';
