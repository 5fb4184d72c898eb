import { round, sumBy } from 'es-toolkit';
import { priceValue } from '../../core/euro';
import type { PointsRule } from '../../core/records/loyalty';
import type { OptionChoice, Product, ProductOption } from '../../core/records/product';
import { countsForPoints, pointsFor } from '../prices/points';
import { withoutPart } from './bundles';
import { changeBundled } from './change-choices';
import { selectedChoices, chosenUnits, conditionsMet, untickUnavailable } from './choices';
import { isCountedSlot } from './counted-parts';
import { resolveDependencies } from './dependencies';
import { assignFreeUnits } from './free-choices';
import { type CommentContext, withPriceComments } from './price-comments';
import { type PriceContext, withTotal } from './product-total';

/*
 * Rules to compose a product. Each takes records and returns changed copies:
 *
 *     const context = productContext(state, translate, now);
 *     let product = prepareProduct(details, context, line); // `line`: the cart line to edit, if any
 *     product = changeOption(product, tickChoice(option, choice, true, now), context); // after each edit
 *     product = composeProduct({ ...product, quantity: stepUp(product) }, context);
 *     const { valid } = validateProduct({ ...product, selectedProductId }, context); // on "add"
 *     if (valid && fitsCartMaximum(lines, product)) add(toCartLine(product, product.cart_id ?? nextCartId()));
 *
 * `productTotal` and `points_to_earn` always match the current choices.
 */

export interface ComposeContext extends PriceContext, CommentContext {
  /** Rule that converts the price into points; `undefined` if the product earns none. */
  pointsRule?: PointsRule;
}

/** Replaces an option of the product and recalculates the total. Parts in other options of a bundle stay unchanged. */
export function changeOption<P extends Product>(product: P, changedOption: ProductOption, context: ComposeContext): P {
  const updatedOption = composeParts({ ...product, options: [changedOption] }, context).options![0];
  const options = product.options?.map(option =>
    option.option_id === changedOption.option_id ? updatedOption : option,
  );
  return composeOptions({ ...product, options }, context);
}

/**
 * Recalculates everything that depends on the choices, the quantity and the order type, also for the parts of a bundle.
 */
export const composeProduct = <P extends Product>(product: P, context: ComposeContext): P =>
  composeOptions(composeParts(product, context), context);

const composeParts = <P extends Product>(bundle: P, context: ComposeContext): P =>
  changeBundled(bundle, (part, choice) =>
    composeProduct(part, { ...context, bundleSlot: { product: bundle, choice } }),
  );

function composeOptions<P extends Product>(product: P, context: ComposeContext): P {
  const recomputedOptions = (product.options ?? []).map(option => recomputeOption(option, context));
  const options = resolveDependencies(recomputedOptions).map(removeBlockedPart).map(withChoiceCounts);
  const isCounted = context.bundleSlot && isCountedSlot(context.bundleSlot);
  const updatedProduct = { ...product, options };
  const pricedProduct = withTotal(isCounted ? updatedProduct : withQuantityFromChoices(updatedProduct), context);
  // A product of a bundle earns points only if the bundle does.
  const earnsPoints = [product, context.bundleSlot?.product ?? product].every(countsForPoints);
  if (!context.pointsRule || !product.category || !earnsPoints) return pricedProduct;
  return { ...pricedProduct, points_to_earn: pointsFor(pricedProduct.productTotal, context.pointsRule) };
}

/**
 * Removes the chosen product from a bundle's option if the option is greyed out because of another choice. Options that
 * are hidden instead (`dependentHidden`) keep their product.
 */
const removeBlockedPart = (option: ProductOption): ProductOption =>
  option.bundle && !option.dependentHidden && !conditionsMet(option) ? withoutPart(option) : option;

export const recomputeOption = (option: ProductOption, context: ComposeContext): ProductOption =>
  withPriceComments(assignFreeUnits(untickUnavailable(option, context.orderType), context.orderType), context);

/**
 * Sets the counts in hints such as "free choices: (1 / 2)". The counts for free and required choices stop at their
 * limits. The count for the maximum can exceed it, so that the customer sees how many choices are too many.
 */
function withChoiceCounts(option: ProductOption): ProductOption {
  const units = chosenUnits(option);
  const limitTo = (limit: number) => (Number.isNaN(limit) ? units : Math.min(units, limit));
  const { freeChoices, minChoices } = option;
  return {
    ...option,
    optionData: {
      freeChoices: limitTo(parseInt(`${freeChoices}`, 10)),
      minChoices: limitTo(parseFloat(`${minChoices}`)),
      maxChoices: units,
    },
  };
}

/** Calculates the quantity of products whose number of pieces is a choice, such as "Three pieces". */
function withQuantityFromChoices<P extends Product>(product: P): P {
  if (!product.quantityOnlyFromChoices) return product;
  const quantityOptions = (product.options ?? []).filter(
    option => option.productQuantityChangeChoices && option.quantityInChoices,
  );
  const quantityChoices = quantityOptions.flatMap(selectedChoices).filter(choice => !priceValue(choice.price));
  return { ...product, quantity: sumBy(quantityChoices, piecesOf) || 1 };
}

function piecesOf({ productQuantityMultiplier, quantity = 1 }: OptionChoice): number {
  const multiplier = Number(productQuantityMultiplier);
  if (!multiplier) return Math.trunc(quantity);
  return round(multiplier * quantity, Number.isInteger(multiplier) ? 0 : 2);
}
