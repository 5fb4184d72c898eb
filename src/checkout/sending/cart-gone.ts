import { filter } from 'rxjs';
import { injectState } from '../../core/store/state';

/** Another window may have ordered what is in the cart. */
export const injectCartGone = (callback: () => void) =>
  injectState()
    .watch(({ cart }) => !cart.products?.length)
    .pipe(filter(Boolean))
    .subscribe(callback);
