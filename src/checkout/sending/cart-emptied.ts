import { filter } from 'rxjs';
import { injectState } from '../../core/store/state';

/** Calls `callback` when the cart becomes empty, as after an order in another window. */
export const onCartEmptied = (callback: () => void) =>
  injectState()
    .watch(({ cart }) => !cart.products?.length)
    .pipe(filter(Boolean))
    .subscribe(callback);
