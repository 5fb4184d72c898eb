import { Injectable } from '@angular/core';
import type { Coupon } from '../../core/records/loyalty';
import type { CartProduct } from '../../core/records/product';
import { ClearCart, SetCartProducts, SetValidatingCartLoading } from '../../core/store/cart';
import type { AppState } from '../../core/store/root';
import { selectCurrentStore, selectVisitor } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';

/** Keeps only what can be ordered from the current store, looked at anew when the store, take-away or coupons change. */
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

  /** Code that changes the store before it fills the cart waits for the end of the loading flag. */
  private validate() {
    const { lines, store, coupons } = this.state.now(state => ({
      lines: state.cart.products,
      store: selectCurrentStore(state),
      coupons: couponsOf(state),
    }));
    const remaining = lines && store ? orderableLines(lines, store.store_id, coupons) : lines;
    this.state.dispatch(new SetValidatingCartLoading(true));
    if (remaining !== lines) this.state.dispatch(remaining ? new SetCartProducts(remaining) : new ClearCart());
    this.state.dispatch(new SetValidatingCartLoading(false));
  }
}

/** Null until a customer's are known; a guest has none. */
const couponsOf = (state: AppState) => (selectVisitor(state) === 'guest' ? [] : state.cartActiveCoupons.activeCoupons);

/** Whether there is anything in the cart, and none of it from this store. */
export const isFromOtherStore = (lines: CartProduct[] | null, store_id: string) =>
  !!lines?.length && !lines.some(line => line.store_id === store_id);

/** What stays in the cart at a store: the same list when all does, null when all of it belongs to other stores. */
export function orderableLines(lines: CartProduct[], store_id: string, coupons: Coupon[] | null): CartProduct[] | null {
  if (isFromOtherStore(lines, store_id)) return null;
  // Coupons that are not known yet are no reason to take anything away.
  const isOrphaned = (line: CartProduct) => coupons?.length === 0 && !!line.product_coupon_timestamp;
  return lines.some(isOrphaned) ? lines.filter(line => !isOrphaned(line)) : lines;
}
