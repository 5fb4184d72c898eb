import { clamp, sumBy } from 'es-toolkit';
import { availableExtras } from '../src/cart/extras/extras-rules';
import { markOutOfPeriod } from '../src/checkout/price/available-hours';
import { bagsByAmount, automaticExtra, isApplicable, chosenExtras } from '../src/checkout/price/order-extras';
import { priceValue } from '../src/core/euro';
import type { CartCustomOption, CartCustomerOption, FinalPriceRequest } from '../src/core/records/cart';
import type { CartProduct } from '../src/core/records/product';
import type { Store } from '../src/core/records/store';
import { timeZoneOf } from '../src/core/time-zone';
import { withSavedChoices } from '../src/ordering/saved-cart/saved-options';

type ExtrasRequest = Pick<FinalPriceRequest, 'cartCustomOptions' | 'pickup' | 'dinein' | 'selectedPaymentMethodID'>;

interface ExtrasContext {
  lines: CartProduct[];
  /** Price of all lines after discounts, with VAT. */
  goodsTotal: number;
  store: Store;
  now: number;
}

/**
 * Returns the extras of an order, such as tips and bags, and their costs. Uses only the customer's choices from the
 * request. Calculates the number of bags and the tax on packaging itself.
 */
export function priceExtras(request: ExtrasRequest, { lines, goodsTotal, store, now }: ExtrasContext) {
  const { pickup, dinein, selectedPaymentMethodID: payment } = request;
  const conditions = { pickup, dinein, payment };
  const storeExtras = (store.cartCustomOptionsActive && store.cartCustomOptions) || [];
  const extrasWithChoices = withSavedChoices(storeExtras, request.cartCustomOptions).map(withValidQuantities);
  const currentExtras = markOutOfPeriod(extrasWithChoices, now, timeZoneOf(store));
  const selectedExtras = chosenExtras(currentExtras, { ...conditions, lines });

  const bagOption = storeExtras.find(
    option => option.type === 'plastic_bag_with_limit' && isApplicable(option, conditions),
  );
  const amountForBags = goodsTotal + costOf(selectedExtras) - costOutsideMinOrder(selectedExtras);
  const totals = { grand_total: amountForBags, deliveryCost: 0 };
  const bagCount = bagOption ? bagsByAmount(bagOption, totals, { orderPickup: pickup, dineIn: dinein }) : 0;
  const allExtras = [...selectedExtras, ...(bagOption ? automaticExtra(bagOption, bagCount) : [])];
  return {
    allExtras,
    /** Extras that the customer can choose. An order is refused if a required one is missing. */
    offeredExtras: availableExtras(currentExtras, conditions),
    total: costOf(allExtras),
    tips: costOf(allExtras, 'delivery_tip'),
    wrapperTax: costOf(allExtras, 'plastic_wrapper_tax'),
    outsideMinOrder: costOutsideMinOrder(allExtras),
  };
}

/** Rounds quantities down to whole numbers and limits them to the store's maximum. Tips have no limit. */
const withValidQuantities = (option: CartCustomOption): CartCustomOption => ({
  ...option,
  choices: option.choices?.map(choice => {
    const maxQuantity = option.preNameId === 'delivery_tip' ? Number.MAX_SAFE_INTEGER : (choice.max ?? 100);
    return { ...choice, qty: option.qtyEnabled ? clamp(Math.trunc(Number(choice.qty)) || 0, 0, maxQuantity) : 0 };
  }),
});

type ExtraType = NonNullable<CartCustomOption['preNameId']>;

const costOf = (extras: CartCustomerOption[], ...types: ExtraType[]) =>
  sumBy(
    extras.filter(({ preNameId }) => !types.length || (preNameId && types.includes(preNameId))),
    ({ choices }) => sumBy(choices, ({ price, qty, totalPrice }) => priceValue(qty ? totalPrice : price)),
  );

/** Returns the cost of tips and taxes, which don't count towards the minimum order. */
const costOutsideMinOrder = (extras: CartCustomerOption[]) =>
  costOf(extras, 'delivery_tip', 'plastic_wrapper_tax', 'plastic_bag_tax', 'plastic_bag_with_limit');
