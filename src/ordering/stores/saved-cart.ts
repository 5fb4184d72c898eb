import { Injectable, inject } from '@angular/core';
import { isEqual } from 'es-toolkit';
import { DeviceStore } from '../../core/data/device-store';
import type { CartProduct } from '../../core/records/product';
import { ClearCart, SetCartProducts } from '../../core/store/cart';
import { injectState } from '../../core/store/state';

/** The copy of the cart that the device keeps. Nobody else writes it: it follows the state. */
@Injectable({ providedIn: 'root' })
export class SavedCart {
  private readonly state = injectState();
  private readonly device = inject(DeviceStore);
  private followed = false;

  /** Takes up the cart of the last visit; from then on every change is saved. */
  restore() {
    if (this.followed) return;
    this.followed = true;
    const lines = this.device.read('cart');
    if (lines) this.state.dispatch(new SetCartProducts(lines));
    this.state
      .watch(state => state.cart.products)
      .subscribe(products => (products ? this.device.write('cart', products) : this.device.remove('cart')));
    this.device.changes('cart').subscribe(lines => this.adopt(lines));
  }

  /** There is one cart, in however many windows: what is added, changed or ordered in one is so in the others. */
  private adopt(lines: CartProduct[] | null) {
    const { cart, currentStore } = this.state.now(state => state);
    // Each window has its own prices, which would go back and forth for ever.
    if (isEqual(lines?.map(wishOf), cart.products?.map(wishOf))) return;
    if (!lines) this.state.dispatch(new ClearCart());
    else if (lines.every(line => line.store_id === currentStore.currentStoreId))
      this.state.dispatch(new SetCartProducts(lines));
  }
}

/** What the customer has a say in. */
const wishOf = ({ cart_id, quantity, options = [] }: CartProduct) => [
  cart_id,
  quantity,
  options.map(({ option_id, text, choices = [] }) => [
    option_id,
    text,
    choices.filter(choice => choice.is_preselected).map(choice => [choice.choice_id, choice.quantity]),
  ]),
];
