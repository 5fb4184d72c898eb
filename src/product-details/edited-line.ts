import { Injectable, inject } from '@angular/core';
import { filter, skipWhile } from 'rxjs';
import type { Product } from '../core/records/product';
import { AddUpdateCartProductItem } from '../core/store/cart';
import { AddUpdatePreviousOrderCartItem, SetPreviousOrderCart } from '../core/store/catalog';
import type { AppState } from '../core/store/root';
import { injectState } from '../core/store/state';
import { CartLineActions } from '../products/cart-lines/cart-line-actions';
import { fitsCartMaximum } from '../products/cart-lines/cart-lines';
import { toCartLine } from '../products/cart-lines/to-cart-line';

const sources = {
  cart: {
    lines: (state: AppState) => state.cart.products,
    PutLine: AddUpdateCartProductItem,
  },
  previousOrder: {
    lines: (state: AppState) => state.previousOrders.previousOrderCart,
    PutLine: AddUpdatePreviousOrderCartItem,
  },
};

/** Reads and writes the line that the details edit, in the cart or in the previous order being repeated. */
@Injectable()
export class EditedLine {
  source: keyof typeof sources = 'cart';

  private readonly state = injectState();
  private readonly lineActions = inject(CartLineActions);

  find(cart_id: string | null | undefined) {
    return this.lines()?.find(line => line.cart_id === cart_id);
  }

  /** Emits when the line is removed, for example because another window has sent the order. */
  watchRemoval(cart_id: string) {
    const { lines } = sources[this.source];
    return this.state
      .watch(state => !!lines(state)?.some(line => line.cart_id === cart_id))
      .pipe(
        skipWhile(exists => !exists),
        filter(exists => !exists),
      );
  }

  hasRoomFor = (product: Product) => fitsCartMaximum(this.lines(), product);

  /** Updates the line, or adds a new one if the product has no `cart_id`. */
  put(product: Product) {
    if (!product.cart_id) return this.lineActions.add(product);
    // The customer has just edited the line, so `needsEdit` no longer applies.
    const line = { ...toCartLine(product, product.cart_id), needsEdit: false };
    this.state.dispatch(new sources[this.source].PutLine(line));
  }

  remove(cart_id: string) {
    if (this.source === 'cart') return this.lineActions.remove(cart_id);
    const otherLines = this.lines()?.filter(line => line.cart_id !== cart_id) ?? null;
    this.state.dispatch(new SetPreviousOrderCart(otherLines));
  }

  refuseGift = (cart_id: string) => this.lineActions.refuseGift(cart_id);

  private lines = () => this.state.now(sources[this.source].lines);
}
