import { Injectable } from '@angular/core';
import type { CartProduct } from '../../core/records/product';
import { ClearCart, SetCartProducts, SetValidatingCartLoading } from '../../core/store/cart';
import { selectCurrentStore } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';

/** Keeps only what can be ordered from the current store, looked at anew when the store, take-away or coupons change. */
@Injectable({ providedIn: 'root' })
export class ValidatingCartService {
  private readonly state = injectState();

  validatingCartSubscriptions() {
    this.state
      .watch(
        state => [
          state.currentStore.currentStoreId,
          selectCurrentStore(state),
          state.deliveryMethodAddress.orderPickup,
          state.cartActiveCoupons.activeCoupons,
        ],
        { debounce: 200 },
      )
      .subscribe(() => this.validatingCart());
  }

  /** Who changes the store before filling the cart waits for the end of the loading flag. */
  private validatingCart() {
    const { lines, store, coupons } = this.state.now(state => ({
      lines: state.cart.products,
      store: selectCurrentStore(state),
      coupons: state.cartActiveCoupons.activeCoupons,
    }));
    const kept = lines && store ? orderable(lines, store.store_id, !!coupons?.length) : lines;
    this.state.dispatch(new SetValidatingCartLoading(true));
    if (kept !== lines) this.state.dispatch(kept ? new SetCartProducts(kept) : new ClearCart());
    this.state.dispatch(new SetValidatingCartLoading(false));
  }
}

/** What stays in the cart at a store: the same list when all does, null when all of it belongs to other stores. */
export function orderable(lines: CartProduct[], store_id: string, hasCoupons: boolean): CartProduct[] | null {
  if (lines.length && !lines.some(line => line.store_id === store_id)) return null;
  const orphaned = (line: CartProduct) => !hasCoupons && !!line.product_coupon_timestamp;
  return lines.some(orphaned) ? lines.filter(line => !orphaned(line)) : lines;
}
