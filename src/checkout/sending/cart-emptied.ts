import { filter } from 'rxjs';
import { injectState } from '../../core/store/state';

/** Calls `callback` when the cart becomes empty, for instance because another window has ordered its content. */
export const onCartEmptied = (callback: () => void) =>
  injectState()
    .watch(({ cart }) => !cart.products?.length)
    .pipe(filter(Boolean))
    .subscribe(callback);
