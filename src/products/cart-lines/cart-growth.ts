import { linkedSignal } from '@angular/core';
import { injectState } from '../../core/store/state';

/** Returns a function that is true after a line was added to the cart, until the number of lines changes again. */
export function injectCartGrowth() {
  const count = injectState().select(({ cart }) => cart.products?.length);
  const growth = linkedSignal<number | undefined, { count?: number; grown: boolean }>({
    source: count,
    computation: (count, before) => ({ count, grown: (count ?? 0) > (before?.value.count ?? Infinity) }),
  });
  return () => growth().grown;
}
