import { Injectable, inject } from '@angular/core';
import { DeviceStore } from '../../core/data/device-store';
import { SetCartProducts } from '../../core/store/cart';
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
  }
}
