import { clamp, sumBy } from 'es-toolkit';
import { availableExtras } from '../src/cart/extras/extras-rules';
import { withAvailability } from '../src/checkout/price/available-hours';
import { bagsByAmount, automaticExtra, isApplicable, takenExtras } from '../src/checkout/price/order-extras';
import { priceValue } from '../src/core/euro';
import type { CartCustomOption, CartCustomerOption, FinalPriceRequest } from '../src/core/records/cart';
import type { CartProduct } from '../src/core/records/product';
import type { Store } from '../src/core/records/store';
import { timeZoneOf } from '../src/core/time-zone';
import { withSavedChoices } from '../src/ordering/saved-cart/saved-options';

type Sent = Pick<FinalPriceRequest, 'cartCustomOptions' | 'pickup' | 'dinein' | 'selectedPaymentMethodID'>;

interface Order {
  lines: CartProduct[];
  /** What they cost, with taxes and without what a coupon takes off. */
  goods: number;
  store: Store;
  now: number;
}

/**
 * The extras that an order takes by the store's own list and clock. Of what was sent only the choices count: bags and
 * wrappers follow from the goods.
 */
export function extrasOf(sent: Sent, { lines, goods, store, now }: Order) {
  const { pickup, dinein, selectedPaymentMethodID: payment } = sent;
  const kind = { pickup, dinein, payment };
  const list = (store.cartCustomOptionsActive && store.cartCustomOptions) || [];
  const chosen = withSavedChoices(list, sent.cartCustomOptions).map(withSoundQuantities);
  const options = withAvailability(chosen, now, timeZoneOf(store));
  const taken = takenExtras(options, { ...kind, lines });

  const byAmount = list.find(option => option.type === 'plastic_bag_with_limit' && isApplicable(option, kind));
  const amount = goods + costOf(taken) - uncounted(taken);
  const totals = { grand_total: amount, deliveryCost: 0 };
  const bags = byAmount ? bagsByAmount(byAmount, totals, { orderPickup: pickup, dineIn: dinein }) : 0;
  const all = [...taken, ...(byAmount ? automaticExtra(byAmount, bags) : [])];
  return {
    list: all,
    /** What there was to choose from, to see whether anything is missing. */
    offered: availableExtras(options, kind),
    all: costOf(all),
    tips: costOf(all, 'delivery_tip'),
    wrappers: costOf(all, 'plastic_wrapper_tax'),
    uncounted: uncounted(all),
  };
}

/** Whole pieces, as many as the store allows; only tips have no limit. */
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

/** Tips and taxes bring nobody closer to the minimum order. */
const uncounted = (extras: CartCustomerOption[]) =>
  costOf(extras, 'delivery_tip', 'plastic_wrapper_tax', 'plastic_bag_tax', 'plastic_bag_with_limit');
