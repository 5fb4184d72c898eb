import { euro } from '../../core/euro';
import type { Address } from '../../core/records/address';
import type { OrderType } from '../../core/records/delivery';
import type { GroupApp } from '../../core/records/group';
import type { CartProduct, Product } from '../../core/records/product';
import type { Amount, Numeric } from '../../core/records/scalars';
import type { Store } from '../../core/records/store';
import { onlyForKey } from '../availability/availability';
import { lacksChoice } from '../options/option-validation';
import { pointsFor, shownPointsRule } from '../prices/points';
import { pickPrice } from '../prices/prices';
import { isSoldByWeight } from './cart-lines';

/** What bears on every line of the cart. */
export interface LineContext {
  group: GroupApp | null;
  store?: Store;
  orderType: OrderType | null;
  /** The order is for a later day than today. */
  isForLaterDay: boolean;
  address: Address | null;
  /** Products that can't be had for now, by their id. */
  preorderOnly: Record<string, boolean>;
  /** What the order earns. */
  points?: Amount;
  translate: (key: string, values?: object) => string;
}

const keyPrefix = 'cart.cart-components.cart-list.cart-list-product-item';

/** How much was ordered, and what a unit costs where it is weighed out. */
export function amountOf(line: Product, orderType: OrderType | null) {
  const { quantity = 1, quantity_step_kind: unit, disable_qty, price } = line;
  if (disable_qty) return { amount: '', unitPrice: '' };
  if (!isSoldByWeight(line) || !unit) return { amount: `${quantity} x`, unitPrice: '' };
  return { amount: `${quantity}${unit}`, unitPrice: price ? `(${euro(pickPrice(line, orderType))}/${unit})` : '' };
}

/** What a line costs; some groups keep their zeros to themselves. */
export function totalOf({ gift, productTotal, specialPrice, specialPriceTotal }: Product, hideZeroPrices = false) {
  if (gift) return { former: '', current: '' };
  const total = productTotal && !(hideZeroPrices && !Number(productTotal)) ? euro(productTotal) : '';
  return Number(specialPrice) && specialPriceTotal
    ? { former: total, current: euro(specialPriceTotal) }
    : { former: '', current: total };
}

/** Why the line can't be ordered as it is. */
export function problemsOf(
  line: CartProduct,
  { orderType, isForLaterDay, preorderOnly, translate }: LineContext,
): string[] {
  const available = !!line.availableTotal;
  const later = preorderOnly[line.product_id];
  // Another delivery method may be all that it takes.
  const wrongMethod = onlyForKey(line, orderType);
  const rules: [applies: unknown, text: string, more?: string][] = [
    [lacksChoice(line, orderType), `${keyPrefix}.you-must-make-a-choice`],
    [!available && later, `${keyPrefix}.product-is-only-for-preorder-right-now`],
    [!available && !later, `${keyPrefix}.product-needs-to-be-deleted`],
    [
      !available && !later && line.notValidMaxQuantity,
      `${keyPrefix}.you-have-exceeded-the-max-quantity`,
      ` (${line.maxQuantityInCart})`,
    ],
    [wrongMethod, wrongMethod ?? ''],
    [available && line.needsEdit && !wrongMethod, `${keyPrefix}.product-needs-to-be-edited`],
    [Number(stockOf(line, isForLaterDay) ?? 1) === 0, 'item-tags.available-stock', ': 0'],
  ];
  return rules.filter(([applies]) => applies).map(([, text, more = '']) => translate(text) + more);
}

/** The store delivers it to other places only; to which, a popup shows. */
export const isOutOfReach = (line: Product, { address }: LineContext): boolean =>
  !!line.notValidDeliveryArea && !!address;

/** What is left for the day of the order, where that is counted. */
function stockOf(line: Product, isForLaterDay: boolean): Numeric | undefined {
  if (line.preorder_availability_stock_enabled && isForLaterDay) return line.preorder_availability_stock;
  const counted = line.availability_stock_enabled && !line.tags?.initializationActivePreorder;
  return counted ? line.availability_stock : undefined;
}

export interface Note {
  text: string;
  /** Something to be glad of. */
  good?: boolean;
}

/** What else is to be known of a line. */
export function notesOf(line: CartProduct, { group, store, orderType, points, translate }: LineContext): Note[] {
  const { promotionDescription, do_not_include_in_min_order, extra_delivery_charge: charge } = line;
  const apart = do_not_include_in_min_order && charge && orderType !== 'takeaway';
  const byProduct = earnsPoints(group, points) && store?.overridePromoItemsForPointsSystem;
  const { pointsSystemException: excluded, pointsSystemScheduleActive, pointsSystemWeight: weight = 1 } = line;
  const more = byProduct && !excluded && !pointsSystemScheduleActive && weight > 1;
  return [
    promotionDescription && { text: promotionDescription },
    apart && { text: translate(`${keyPrefix}.not-counted-for-minimum`) },
    apart && { text: translate(`${keyPrefix}.charged-when-alone`, { charge }) },
    byProduct && excluded && { text: translate(`${keyPrefix}.product-is-point-exception`) },
    more && { text: `${translate(`${keyPrefix}.you-win-points`)} x ${weight}`, good: true },
  ].filter(note => !!note);
}

/** The points that a line earns. */
export function pointsOf(line: CartProduct, { group, store, points }: LineContext): number | undefined {
  if (!earnsPoints(group, points)) return undefined;
  if (store?.overridePromoItemsForPointsSystem) return line.points;
  const counts = !line.gift && !line.promo;
  return (counts && pointsFor(line.specialPriceTotal || line.productTotal, shownPointsRule(group, store))) || undefined;
}

const earnsPoints = (group: GroupApp | null, points?: Amount): boolean => !!group?.pointsSystem && Number(points) > 0;
