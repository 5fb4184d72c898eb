import { omitBy, pick, round, sumBy } from 'es-toolkit';
import { priceValue } from '../../core/euro';
import type { CartCustomOption, CartCustomOptionChoice, CartCustomerOption } from '../../core/records/cart';
import type { PaymentGatewayId } from '../../core/records/payment';
import type { CartProduct } from '../../core/records/product';
import type { AppState } from '../../core/store/root';
import { selectCurrentStore } from '../../core/store/selectors';
import { bagCount, wrapperCount } from '../../products/prices/packaging';
import { isPaidOnline } from '../payment/gateways';
import type { Delivery, Totals } from './delivery-cost';

interface OrderMethods {
  pickup: boolean | null;
  dinein: boolean | null;
  payment?: PaymentGatewayId | null;
}

/**
 * Returns whether an extra is available for the order. Until a payment method is chosen, extras for online payment are
 * available, too.
 */
export function isApplicable(option: CartCustomOption, { pickup, dinein, payment }: OrderMethods): boolean {
  const { active, only_kiosk, showInDinein, onlinePaymentOnly, pickupOnly, deliveryOnly } = option;
  if (!active || only_kiosk || (dinein && !showInDinein)) return false;
  if (onlinePaymentOnly && payment && !isPaidOnline(payment)) return false;
  return !(pickupOnly && !pickup) && !(deliveryOnly && pickup) && !(pickupOnly && deliveryOnly);
}

type Lines = readonly CartProduct[];

/**
 * Functions that calculate the quantity of an extra from the products. The keys are values of `preNameId`. If the
 * number of bags depends on the order's total, `bagsByAmount()` calculates it.
 */
const automaticCounts: Partial<Record<string, (lines: Lines) => number>> = {
  plastic_bag_tax: bagCount,
  plastic_wrapper_tax: lines => sumBy(lines, wrapperCount),
};
export const isAutomatic = ({ type }: Pick<CartCustomOption, 'type'>): boolean =>
  type === 'plasticTax' || type === 'plastic_bag_with_limit';

/** Returns the choices that the customer has selected in an option. */
export function selectedExtraChoices({ type, qtyEnabled, choices = [] }: CartCustomOption): CartCustomOptionChoice[] {
  const selectedChoices = choices.filter(({ qty, text, selected, outOfPeriod }) => {
    if (qtyEnabled) return Number(qty) > 0;
    return type === 'text' ? !!text?.trim() : !!selected && !outOfPeriod;
  });
  return type === 'radio' ? selectedChoices.slice(-1) : selectedChoices;
}

/** Returns the extras of an order in the format of the server, without bags that depend on the order's total. */
export const chosenExtras = (
  options: readonly CartCustomOption[],
  order: OrderMethods & { lines: Lines },
): CartCustomerOption[] =>
  options
    .filter(option => isApplicable(option, order))
    .flatMap(option =>
      isAutomatic(option)
        ? automaticExtra(option, automaticCounts[option.preNameId ?? '']?.(order.lines))
        : toExtra(option, selectedExtraChoices(option), { selected: true }),
    );

/** Returns an extra with a calculated quantity in the format of the server; empty if the quantity is 0. */
export const automaticExtra = (option: CartCustomOption, qty = 0): CartCustomerOption[] =>
  qty > 0 ? toExtra(option, option.choices ?? [], { qty, selected: false }) : [];

const optionFields = [
  'title',
  'preNameId',
  'onlinePaymentOnly',
  'timestamp',
  'type',
  'isRequired',
  'do_not_print_title',
  'minOrderCheckChoices',
  'position',
] as const;

function toExtra(
  option: CartCustomOption,
  choices: CartCustomOptionChoice[],
  changes: Partial<CartCustomOptionChoice>,
): CartCustomerOption[] {
  const extraChoices = choices.map(choice => {
    const { title, timestamp, price, qty, selected, text, minOrder } = { ...choice, ...changes };
    const totalPrice = round((Number(qty) || 0) * priceValue(price), 2);
    return { title, timestamp, ...omitBy({ price, qty, totalPrice, selected, text, minOrder }, value => !value) };
  });
  return extraChoices.length ? [{ ...pick(option, optionFields), choices: extraChoices }] : [];
}

/** Returns the number of bags for an order with these totals. The cost of delivery, bags and tips doesn't count. */
export function bagsByAmount(
  { step_price_total }: Pick<CartCustomOption, 'step_price_total'>,
  totals: Totals,
  { orderPickup, dineIn }: Pick<Delivery, 'orderPickup' | 'dineIn'>,
): number {
  const step = priceValue(step_price_total);
  if (!step || orderPickup === null || dineIn !== false) return 0;
  const { grand_total, deliveryCost, subtotalOfOmittedCartCustomOptionsFromMinOrder: omittedAmount } = totals;
  const amount = priceValue(grand_total) - priceValue(deliveryCost) - priceValue(omittedAmount);
  return Math.max(0, Math.floor(round(amount / step, 6)));
}

/** Returns order type and payment method, because the available extras depend on them. */
export const selectOrderMethods = ({
  deliveryMethodAddress: deliveryMethod,
  selectedPaymentMethodID,
}: AppState): OrderMethods => ({
  pickup: deliveryMethod.orderPickup,
  dinein: deliveryMethod.dineIn,
  payment: selectedPaymentMethodID.selectedPaymentMethodID,
});

/** Returns the option for plastic bags whose number depends on the order's total; `undefined` if the store has none. */
export function selectBagsByAmount(state: AppState): CartCustomOption | undefined {
  const { cartCustomOptionsActive, cartCustomOptions } = selectCurrentStore(state) ?? {};
  const order = selectOrderMethods(state);
  return cartCustomOptionsActive
    ? cartCustomOptions?.find(option => option.type === 'plastic_bag_with_limit' && isApplicable(option, order))
    : undefined;
}

/** Returns all extras of the order in the format of the server. `bags` is the number of bags in the current price. */
export function extrasToSend(state: AppState, bags = state.cartPrices.cartPrices?.bagsByAmount): CartCustomerOption[] {
  const bagOption = selectBagsByAmount(state);
  return [
    ...(state.cartCustomerOptions.cartCustomerOptions ?? []),
    ...(bagOption ? automaticExtra(bagOption, bags) : []),
  ];
}
