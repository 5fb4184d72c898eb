import { linkedSignal } from '@angular/core';
import { injectState } from '../../core/store/state';

/** Returns a function that tells whether the number of cart lines has increased at its last change. */
export function injectCartGrowth() {
  const count = injectState().select(({ cart }) => cart.products?.length);
  const growth = linkedSignal<number | undefined, { count?: number; hasGrown: boolean }>({
    source: count,
    computation: (count, before) => ({ count, hasGrown: (count ?? 0) > (before?.value.count ?? Infinity) }),
  });
  return () => growth().hasGrown;
}
