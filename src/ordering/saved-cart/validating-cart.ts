import { Injectable } from '@angular/core';
import type { Coupon } from '../../core/records/loyalty';
import type { CartProduct } from '../../core/records/product';
import { ClearCart, SetCartProducts, SetValidatingCartLoading } from '../../core/store/cart';
import type { AppState } from '../../core/store/root';
import { selectCurrentStore, selectVisitor } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';

/**
 * Removes products from the cart that can't be ordered from the current store. Checks the cart whenever the store,
 * `orderPickup` or the coupons change.
 */
@Injectable({ providedIn: 'root' })
export class ValidatingCartService {
  private readonly state = injectState();

  startListening() {
    this.state
      .watch(
        state => [
          state.currentStore.currentStoreId,
          selectCurrentStore(state),
          state.deliveryMethodAddress.orderPickup,
          couponsOf(state),
        ],
        { debounce: 200 },
      )
      .subscribe(() => this.validate());
  }

  /**
   * Sets `validatingCartLoading` even if nothing changes, because other code waits for the end of the check before
   * filling the cart.
   */
  private validate() {
    const { lines, store, coupons } = this.state.now(state => ({
      lines: state.cart.products,
      store: selectCurrentStore(state),
      coupons: couponsOf(state),
    }));
    const remainingLines = lines && store ? orderableLines(lines, store.store_id, coupons) : lines;
    this.state.dispatch(new SetValidatingCartLoading(true));
    if (remainingLines !== lines)
      this.state.dispatch(remainingLines ? new SetCartProducts(remainingLines) : new ClearCart());
    this.state.dispatch(new SetValidatingCartLoading(false));
  }
}

/** Returns the customer's coupons: null until they have loaded, empty for guests. */
const couponsOf = (state: AppState) => (selectVisitor(state) === 'guest' ? [] : state.cartActiveCoupons.activeCoupons);

/** Returns true if the cart has products, but none from this store. */
export const isFromOtherStore = (lines: CartProduct[] | null, store_id: string) =>
  !!lines?.length && !lines.some(line => line.store_id === store_id);

/**
 * Returns the lines that can be ordered from the store: the same array if nothing is removed, null if all lines belong
 * to other stores.
 */
function orderableLines(lines: CartProduct[], store_id: string, coupons: Coupon[] | null): CartProduct[] | null {
  if (isFromOtherStore(lines, store_id)) return null;
  // Removes coupon products only if the customer has no coupons left. `null` means that the coupons haven't loaded.
  const isOrphaned = (line: CartProduct) => coupons?.length === 0 && !!line.product_coupon_timestamp;
  return lines.some(isOrphaned) ? lines.filter(line => !isOrphaned(line)) : lines;
}
