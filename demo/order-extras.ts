import { clamp, sumBy } from 'es-toolkit';
import { offeredExtras } from '../src/cart/extras/extras-rules';
import { optionsAt } from '../src/checkout/price/day-window';
import { bagsByAmount, countedExtra, isApplicable, takenExtras } from '../src/checkout/price/order-extras';
import { priceValue } from '../src/core/euro';
import type { CartCustomOption, CartCustomerOption, FinalPriceRequest } from '../src/core/records/cart';
import type { CartProduct } from '../src/core/records/product';
import type { Store } from '../src/core/records/store';
import { timeZoneOf } from '../src/core/time-zone';
import { withSavedChoices } from '../src/ordering/saved-cart/saved-options';

type Sent = Pick<FinalPriceRequest, 'cartCustomOptions' | 'pickup' | 'dinein' | 'selectedPaymentMethodID'>;

interface Order {
  lines: CartProduct[];
  /** Total of the lines with VAT and after discounts. */
  goods: number;
  store: Store;
  now: number;
}

/**
 * Returns the extras of an order, such as tips and bags, and their costs. Only the sent choices are used: the number of
 * bags and the tax on wrappers are calculated from the products.
 */
export function extrasOf(sent: Sent, { lines, goods, store, now }: Order) {
  const { pickup, dinein, selectedPaymentMethodID: payment } = sent;
  const kind = { pickup, dinein, payment };
  const list = (store.cartCustomOptionsActive && store.cartCustomOptions) || [];
  const chosen = withSavedChoices(list, sent.cartCustomOptions).map(withSoundQuantities);
  const options = optionsAt(chosen, now, timeZoneOf(store));
  const taken = takenExtras(options, { ...kind, lines });

  const byAmount = list.find(option => option.type === 'plastic_bag_with_limit' && isApplicable(option, kind));
  const amount = goods + costOf(taken) - uncounted(taken);
  const totals = { grand_total: amount, deliveryCost: 0 };
  const bags = byAmount ? bagsByAmount(byAmount, totals, { orderPickup: pickup, dineIn: dinein }) : 0;
  const all = [...taken, ...(byAmount ? countedExtra(byAmount, bags) : [])];
  return {
    list: all,
    /** Extras that the customer can choose, for checking whether a required one is missing. */
    offered: offeredExtras(options, kind),
    all: costOf(all),
    tips: costOf(all, 'delivery_tip'),
    wrappers: costOf(all, 'plastic_wrapper_tax'),
    uncounted: uncounted(all),
  };
}

/** Rounds quantities down to whole numbers and limits them to the store's maximum. Tips have no limit. */
const withSoundQuantities = (option: CartCustomOption): CartCustomOption => ({
  ...option,
  choices: option.choices?.map(choice => {
    const most = option.preNameId === 'delivery_tip' ? Number.MAX_SAFE_INTEGER : (choice.max ?? 100);
    return { ...choice, qty: option.qtyEnabled ? clamp(Math.trunc(Number(choice.qty)) || 0, 0, most) : 0 };
  }),
});

type BuiltIn = NonNullable<CartCustomOption['preNameId']>;

const costOf = (extras: CartCustomerOption[], ...kinds: BuiltIn[]) =>
  sumBy(
    extras.filter(({ preNameId }) => !kinds.length || (preNameId && kinds.includes(preNameId))),
    ({ choices }) => sumBy(choices, ({ price, qty, totalPrice }) => priceValue(qty ? totalPrice : price)),
  );

/** Returns the costs that don't count towards the minimum order: tips and taxes. */
const uncounted = (extras: CartCustomerOption[]) =>
  costOf(extras, 'delivery_tip', 'plastic_wrapper_tax', 'plastic_bag_tax', 'plastic_bag_with_limit');
