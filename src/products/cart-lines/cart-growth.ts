import { linkedSignal } from '@angular/core';
import { injectState } from '../../core/store/state';

/** True once a line has joined the others, until the lines change again. */
export function injectCartGrowth() {
  const count = injectState().select(({ cart }) => cart.products?.length);
  const growth = linkedSignal<number | undefined, { count?: number; grown: boolean }>({
    source: count,
    computation: (count, before) => ({ count, grown: (count ?? 0) > (before?.value.count ?? Infinity) }),
  });
  return () => growth().grown;
}
