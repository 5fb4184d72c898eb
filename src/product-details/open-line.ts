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

const places = {
  cart: {
    lines: (state: AppState) => state.cart.products,
    put: AddUpdateCartProductItem,
  },
  previousOrder: {
    lines: (state: AppState) => state.previousOrders.previousOrderCart,
    put: AddUpdatePreviousOrderCartItem,
  },
};

/** Where an open product comes from and where it goes: the cart, or the order that is being repeated. */
@Injectable()
export class OpenLine {
  place: keyof typeof places = 'cart';

  private readonly state = injectState();
  private readonly cart = inject(CartLineActions);

  find(cart_id: string | null | undefined) {
    return this.lines()?.find(line => line.cart_id === cart_id);
  }

  /** Says when a line is no longer there: another window may have ordered it, or taken it out. */
  gone(cart_id: string) {
    const { lines } = places[this.place];
    return this.state
      .watch(state => !!lines(state)?.some(line => line.cart_id === cart_id))
      .pipe(
        skipWhile(there => !there),
        filter(there => !there),
      );
  }

  hasRoomFor = (product: Product) => fitsCartMaximum(this.lines(), product);

  /** A changed line is put back where it stood, a new one is added. */
  put(product: Product) {
    if (!product.cart_id) return this.cart.add(product);
    // What the store has found amiss belongs to what the line was before.
    const line = { ...toCartLine(product, product.cart_id), needsEdit: false };
    this.state.dispatch(new places[this.place].put(line));
  }

  remove(cart_id: string) {
    if (this.place === 'cart') return this.cart.remove(cart_id);
    const others = this.lines()?.filter(line => line.cart_id !== cart_id) ?? null;
    this.state.dispatch(new SetPreviousOrderCart(others));
  }

  private lines = () => this.state.now(places[this.place].lines);
}
