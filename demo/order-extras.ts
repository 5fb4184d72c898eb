import { clamp, sumBy } from 'es-toolkit';
import type { CartCustomOption, FinalPriceRequest } from '../src/core/records/cart';
import type { Store } from '../src/core/records/store';
import { isApplicable } from '../src/cart/cart-options';
import { priceValue } from '../src/products/prices/prices';

type Sent = Pick<FinalPriceRequest, 'cartCustomOptions' | 'pickup' | 'dinein' | 'selectedPaymentMethodID'>;
type BuiltIn = NonNullable<CartCustomOption['preNameId']>;

/** What the chosen extras of an order cost by the store's own list. */
export function extrasOf({ cartCustomOptions: sent, selectedPaymentMethodID: payment, ...order }: Sent, store: Store) {
  const offered = (store.cartCustomOptionsActive && store.cartCustomOptions) || [];
  const costs = offered
    .filter(option => isApplicable(option, { ...order, payment }))
    .map(({ timestamp, preNameId, choices = [] }) => {
      const chosen = sent.find(option => `${option.timestamp}` === timestamp)?.choices ?? [];
      const cost = sumBy(choices, ({ timestamp, price, max = 100 }) => {
        const { qty, selected } = chosen.find(choice => `${choice.timestamp}` === timestamp) ?? {};
        return priceValue(price) * clamp(Math.trunc(Number(qty)) || Number(!!selected), 0, max);
      });
      return { preNameId, cost };
    });
  const total = (...kinds: BuiltIn[]) =>
    sumBy(
      costs.filter(({ preNameId }) => preNameId && kinds.includes(preNameId)),
      ({ cost }) => cost,
    );
  const tips = total('delivery_tip');
  const wrappers = total('plastic_wrapper_tax');
  return {
    all: sumBy(costs, ({ cost }) => cost),
    tips,
    wrappers,
    /** Tips and taxes bring nobody closer to the minimum order. */
    uncounted: tips + wrappers + total('plastic_bag_tax', 'plastic_bag_with_limit'),
  };
}
