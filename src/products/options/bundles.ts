import { partition } from 'es-toolkit';
import type { Category } from '../../core/records/catalog';
import type {
  BundleOptions,
  DependentOption,
  OptionChoice,
  OptionException,
  Prices,
  Product,
  ProductOption,
} from '../../core/records/product';
import { uuid } from '../../core/uuid';
import { selectedChoices, wholeNumber } from './choices';

/*
 * Each choice of a bundle stands for a product, called a part. A part is composed like any other product, after the
 * bundle has changed its prices, options and quantity.
 */

/** Place of a part in its bundle: the bundle, and the choice in it that stands for the part. */
export interface BundleSlot {
  product: Product;
  choice: OptionChoice;
}

/** Applies the bundle's rules to a fetched product: its prices, preselected choices and quantity. */
export function applyBundleRules(product: Product, bundleSlot: BundleSlot): Product {
  const { choice } = bundleSlot;
  return withPresetQuantity(withPreselectedChoices(withoutIncludedPrices(product, bundleSlot), choice), choice);
}

/** Sets prices to 0 if the price of the bundle already includes them. */
function withoutIncludedPrices(part: Product, { product: bundle, choice }: BundleSlot): Product {
  const bundleRules = (bundle.bundle && bundle.bundle_options) || {};
  const choiceRules = choice.bundle_options ?? {};
  const isPartFree =
    bundleRules.ignore_only_bundled_products_prices ||
    bundleRules.ignore_option_prices ||
    choiceRules.ignore_bundled_product_price;
  const areChoicesFree = bundleRules.ignore_option_prices || freesAllChoices(bundle, choice, bundleRules);
  const freeOptions = (!choiceRules.ignore_option_prices && choiceRules.ignored_option_prices_array) || [];

  const isChoiceFree = (option: ProductOption, partChoice: OptionChoice) =>
    freeOptions.some(
      freeOption =>
        freeOption.product_id_option_id === option.product_id_option_id &&
        (freeOption.ignore_all_choices_prices || includesChoice(freeOption.choices, partChoice)),
    );
  const options = part.options?.map(option => ({
    ...option,
    choices: option.choices?.map(partChoice =>
      areChoicesFree || isChoiceFree(option, partChoice) ? withoutPrices(partChoice) : partChoice,
    ),
  }));
  return { ...(isPartFree ? withoutPrices(part) : part), options };
}

/** Checks whether the bundle makes all choices of a part free. Its rules list the `choice` that stands for the part. */
const freesAllChoices = (
  { options = [] }: Product,
  choice: OptionChoice,
  { ignored_option_prices_array }: BundleOptions,
) =>
  !!ignored_option_prices_array?.some(freeOption => {
    const option = options.find(({ product_id_option_id }) => product_id_option_id === freeOption.product_id_option_id);
    return (
      includesChoice(option?.choices, choice) &&
      (freeOption.ignore_all_choices_prices || includesChoice(freeOption.choices, choice))
    );
  });

const includesChoice = (ids: Pick<OptionChoice, 'option_id_choice_id'>[] | undefined, choice: OptionChoice): boolean =>
  !!ids?.some(({ option_id_choice_id }) => option_id_choice_id === choice.option_id_choice_id);

/**
 * Sets all existing prices to 0. Adds no missing ones, because an order type without a price of its own uses `price`.
 */
function withoutPrices<R extends Prices>(record: R): R {
  const fields = (['price_takeaway', 'price_dinein', 'price_alt_dinein'] as const).filter(field => field in record);
  return { ...record, price: 0, ...Object.fromEntries(fields.map(field => [field, 0])) };
}

function withPreselectedChoices(part: Product, { bundle, bundle_options }: OptionChoice): Product {
  const preselections = (bundle && bundle_options?.preselected_option_choices_array) || [];
  const preselect = (option: ProductOption, preselection: (typeof preselections)[number]): ProductOption => {
    if (!option.choices || preselection.product_id_option_id !== option.product_id_option_id) return option;
    const preselected =
      preselection.choices?.flatMap(
        preselectedChoice => option.choices!.find(choice => includesChoice([preselectedChoice], choice)) ?? [],
      ) ?? [];
    // Only one radio choice can be ticked.
    const [radioChoice] = option.type === 'radio' ? preselected : [];
    return {
      ...option,
      is_require: option.is_require || preselection.is_require,
      choices: option.choices.map(choice => ({
        ...choice,
        is_preselected: radioChoice ? choice === radioChoice : preselected.includes(choice) || choice.is_preselected,
      })),
    };
  };
  return { ...part, options: part.options?.map(option => preselections.reduce(preselect, option)) };
}

function withPresetQuantity(part: Product, { bundle_options: rules }: OptionChoice): Product {
  const presetQuantity =
    rules?.enable_bundle_product_quantity && wholeNumber(rules.bundled_product_preselected_quantity);
  return presetQuantity ? { ...part, quantity: presetQuantity } : part;
}

/**
 * Removes the options and choices that the bundle hides. Also removes options that only the hidden choices could have
 * activated.
 */
export function withoutHiddenOptions(part: Product, exceptions: OptionException[] = []): Product {
  if (!exceptions.length || !part.options) return part;
  const removedChoices: OptionChoice[] = [];
  const remainingOptions = part.options.flatMap(option => {
    const ownExceptions = exceptions.filter(
      exception => exception.product_id_option_id === option.product_id_option_id,
    );
    const hiddenChoices = ownExceptions.flatMap(({ choices = [] }) => choices.filter(({ hide }) => hide));
    const isHidden = ownExceptions.some(({ hide }) => hide);
    const [removed, remainingChoices] = partition(
      option.choices ?? [],
      choice => isHidden || includesChoice(hiddenChoices, choice),
    );
    removedChoices.push(...removed);
    return isHidden ? [] : { ...option, choices: option.choices && remainingChoices };
  });
  const [controlledByRemoved, controlledByRemaining] = [
    removedChoices,
    remainingOptions.flatMap(({ choices = [] }) => choices),
  ].map(optionsControlledBy);
  return {
    ...part,
    options: remainingOptions.filter(
      ({ product_id_option_id: id = '' }) => !controlledByRemoved.has(id) || controlledByRemaining.has(id),
    ),
  };
}

const optionsControlledBy = (choices: OptionChoice[]): Set<string> =>
  new Set(
    choices
      .flatMap(({ dependentOptions = [], dependenciesWhenNotPreselected = [] }): DependentOption[] => [
        ...dependentOptions,
        ...dependenciesWhenNotPreselected,
      ])
      .flatMap(({ product_id_option_id }) => product_id_option_id ?? []),
  );

/** Checks whether the product contains other products. */
export const isBundle = ({ options = [] }: Product): boolean => options.some(({ bundle }) => bundle);

/** Returns the first chosen part that can't be ordered now. Leaves out parts with the quantity 0. */
export const unavailablePartOf = ({ options = [] }: Product): Product | null | undefined =>
  options
    .flatMap(selectedChoices)
    .find(({ bundled_product: part }) => part?.availableTotal === false && part.quantity !== 0)?.bundled_product;

/** Checks whether the choices of the option are created from the products of some categories. */
export const isFilledFromMenu = ({ bundle, bundle_options: rules }: ProductOption): boolean =>
  !!(bundle && rules?.load_category_choice_products && rules.choiceCategoriesProducts?.length);

/** For options that are filled from the menu, adds a choice for each available product of the option's categories. */
export function withMenuChoices(product: Product, menu: readonly Category[], exceptions?: OptionException[]): Product {
  if (!product.options?.some(isFilledFromMenu)) return product;
  const addProducts = (option: ProductOption): ProductOption => {
    const excludedIds = exceptions
      ?.filter(exception => exception.product_id_option_id === option.product_id_option_id)
      .flatMap(exception => exception.override_load_categories_choice_product_exceptions ?? [])
      .flatMap(({ product_id, exception }) => (exception ? product_id : []));
    const products = option.bundle_options!.choiceCategoriesProducts!.flatMap(({ category_id, productsExceptions }) =>
      (menu.find(category => category.category_id === category_id)?.products ?? []).filter(
        ({ product_id, activeTotal }) =>
          activeTotal && !productsExceptions?.includes(product_id) && !excludedIds?.includes(product_id),
      ),
    );
    return {
      ...option,
      choices: [
        ...(option.choices ?? []),
        ...products.map(offeredProduct => menuChoice(offeredProduct, option, product)),
      ],
    };
  };
  return {
    ...product,
    options: product.options.map(option => (isFilledFromMenu(option) ? addProducts(option) : option)),
  };
}

function menuChoice({ product_id, name }: Product, { option_id }: ProductOption, bundle: Product): OptionChoice {
  const choice_id = uuid();
  return {
    choice_id,
    option_id_choice_id: `${option_id}_${choice_id}`,
    title: name,
    bundle: true,
    bundled_with_product_id: product_id,
    product_id: bundle.product_id,
    category_id: bundle.category_id,
    price: 0,
    price_dinein: 0,
    price_takeaway: 0,
    active: true,
    available: true,
    activeTotal: true,
    availableTotal: true,
    bundle_options: {},
    freeQuantity: 0,
    isFree: false,
    is_preselected: false,
    quantity: 1,
    quantityInChoicesStep: 1,
    status: 'active',
  };
}

/**
 * Returns a function that recognises the given choice in a newer copy of its option. Choices created from the menu get
 * a new `choice_id` whenever they are created, so their products are compared instead.
 */
export const sameChoice =
  (option: ProductOption, { choice_id, bundled_with_product_id: id }: OptionChoice) =>
  (choice: OptionChoice): boolean =>
    isFilledFromMenu(option) && id ? choice.bundled_with_product_id === id : choice.choice_id === choice_id;

/** Ticks the choice of each required option that has only one choice. */
export const withSingleChoicesTicked = (part: Product): Product => ({
  ...part,
  options: part.options?.map(option =>
    option.is_require && option.choices?.length === 1
      ? { ...option, choices: option.choices.map(choice => ({ ...choice, is_preselected: true })) }
      : option,
  ),
});

export function withoutIgnoredImage(part: Product, { bundle_options }: OptionChoice): Product {
  if (!bundle_options?.ignore_bundled_product_image || !part.image) return part;
  return { ...part, image: { false: part.image.false } };
}

/** Puts a product into the bundle in place of the former one. */
export function withPart(option: ProductOption, partChoice: OptionChoice, part: Product): ProductOption {
  const { choices } = withoutPart(option);
  // Two categories may offer the same product: ticks only the first of its choices.
  const selectedChoice = choices?.find(sameChoice(option, partChoice));
  return {
    ...option,
    choices: choices?.map(choice =>
      choice === selectedChoice ? { ...choice, is_preselected: true, bundled_product: part } : choice,
    ),
  };
}

/** Unticks all choices and removes the chosen product. */
export const withoutPart = (option: ProductOption): ProductOption => ({
  ...option,
  choices: option.choices?.map(choice => ({ ...choice, is_preselected: false, bundled_product: null })),
});
