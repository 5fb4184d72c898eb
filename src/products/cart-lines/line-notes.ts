import { euro, priceValue } from '../../core/euro';
import type { Address } from '../../core/records/address';
import type { OrderType } from '../../core/records/delivery';
import type { GroupApp } from '../../core/records/group';
import type { CartProduct, Product } from '../../core/records/product';
import type { Amount, Numeric } from '../../core/records/scalars';
import type { Store } from '../../core/records/store';
import { wrongOrderTypeKey } from '../availability/availability';
import { lacksChoice } from '../options/option-validation';
import { countsForPoints, extraPointsFactor, pointsFor, shownPointsRule } from '../prices/points';
import { pickPrice } from '../prices/prices';
import { isSoldByWeight } from './cart-lines';

/** Data that the notes of all cart lines depend on. */
export interface LineContext {
  group: GroupApp | null;
  store?: Store;
  orderType: OrderType | null;
  /** True if the preorder is for a later day than today. */
  isForLaterDay: boolean;
  address: Address | null;
  /** Products that are available by preorder only, by `product_id`. */
  preorderOnlyProducts: Record<string, boolean>;
  /** Points that the order earns. */
  points?: Amount;
  translate: (key: string, values?: object) => string;
}

const keyPrefix = 'cart.cart-components.cart-list.cart-list-product-item';

/** Returns the ordered quantity, and the price per unit if the product is sold by weight. */
export function amountOf(line: Product, orderType: OrderType | null) {
  const { quantity = 1, quantity_step_kind: unit, disable_qty, price } = line;
  if (disable_qty) return { amount: '', unitPrice: '' };
  if (!isSoldByWeight(line) || !unit) return { amount: `${quantity} x`, unitPrice: '' };
  return { amount: `${quantity}${unit}`, unitPrice: price ? `(${euro(pickPrice(line, orderType))}/${unit})` : '' };
}

/** Returns the price of a line. Some groups hide prices of zero. */
export function totalOf({ gift, productTotal, specialPrice, specialPriceTotal }: Product, hideZeroPrices = false) {
  if (gift) return { former: '', current: '' };
  const total = productTotal && !(hideZeroPrices && !priceValue(productTotal)) ? euro(productTotal) : '';
  return priceValue(specialPrice) && specialPriceTotal
    ? { former: total, current: euro(specialPriceTotal) }
    : { former: '', current: total };
}

/** Returns the reasons why the line can't be ordered as it is. */
export function problemsOf(
  line: CartProduct,
  { orderType, isForLaterDay, preorderOnlyProducts, translate }: LineContext,
): string[] {
  const isAvailable = !!line.availableTotal;
  const isPreorderOnly = preorderOnlyProducts[line.product_id];
  // `undefined` unless the line could be ordered with another order type.
  const wrongOrderTypeText = wrongOrderTypeKey(line, orderType);
  const rules: [applies: unknown, text: string, suffix?: string][] = [
    [lacksChoice(line, orderType), `${keyPrefix}.you-must-make-a-choice`],
    [!isAvailable && isPreorderOnly, `${keyPrefix}.product-is-only-for-preorder-right-now`],
    [!isAvailable && !isPreorderOnly, `${keyPrefix}.product-needs-to-be-deleted`],
    [
      !isAvailable && !isPreorderOnly && line.notValidMaxQuantity,
      `${keyPrefix}.you-have-exceeded-the-max-quantity`,
      ` (${line.maxQuantityInCart})`,
    ],
    [wrongOrderTypeText, wrongOrderTypeText ?? ''],
    [isAvailable && line.needsEdit && !wrongOrderTypeText, `${keyPrefix}.product-needs-to-be-edited`],
    [Number(stockOf(line, isForLaterDay) ?? 1) === 0, 'item-tags.available-stock', ': 0'],
  ];
  return rules.filter(([applies]) => applies).map(([, text, suffix = '']) => translate(text) + suffix);
}

/**
 * Checks whether the product isn't delivered to the chosen address. The line then has a button that shows the product's
 * delivery areas.
 */
export const isOutsideDeliveryArea = (line: Product, { address }: LineContext): boolean =>
  !!line.notValidDeliveryArea && !!address;

/** Returns the stock for the day of the order; `undefined` if the store doesn't count it. */
function stockOf(line: Product, isForLaterDay: boolean): Numeric | undefined {
  if (line.preorder_availability_stock_enabled && isForLaterDay) return line.preorder_availability_stock;
  const isCounted = line.availability_stock_enabled && !line.tags?.initializationActivePreorder;
  return isCounted ? line.availability_stock : undefined;
}

export interface Note {
  text: string;
  /** True for good news, such as extra points. */
  isPositive?: boolean;
}

/** Returns notes on a line about its promotion, the minimum order and points. */
export function notesOf(line: CartProduct, { group, store, orderType, points, translate }: LineContext): Note[] {
  const { promotionDescription, do_not_include_in_min_order, extra_delivery_charge: charge } = line;
  const isChargedSeparately = do_not_include_in_min_order && charge && orderType !== 'takeaway';
  const hasProductPoints = earnsPoints(group, points) && store?.overridePromoItemsForPointsSystem;
  const pointsFactor = hasProductPoints && extraPointsFactor(line);
  return [
    promotionDescription && { text: promotionDescription },
    isChargedSeparately && { text: translate(`${keyPrefix}.not-counted-for-minimum`) },
    isChargedSeparately && { text: translate(`${keyPrefix}.charged-when-alone`, { charge }) },
    hasProductPoints && line.pointsSystemException && { text: translate(`${keyPrefix}.product-is-point-exception`) },
    pointsFactor && { text: `${translate(`${keyPrefix}.you-win-points`)} x ${pointsFactor}`, isPositive: true },
  ].filter(note => !!note);
}

/** Returns the points that a line earns; `undefined` if none. */
export function pointsOf(line: CartProduct, { group, store, points }: LineContext): number | undefined {
  if (!earnsPoints(group, points)) return undefined;
  const linePoints = store?.overridePromoItemsForPointsSystem
    ? Number(line.points)
    : countsForPoints(line) &&
      pointsFor(priceValue(line.specialPriceTotal) || line.productTotal, shownPointsRule(group, store));
  return linePoints || undefined;
}

const earnsPoints = (group: GroupApp | null, points?: Amount): boolean => !!group?.pointsSystem && Number(points) > 0;
