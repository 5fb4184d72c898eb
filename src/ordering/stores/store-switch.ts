import { Injectable } from '@angular/core';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';

/** Asks before a change of store costs the customer something. */
@Injectable({ providedIn: 'root' })
export class StoreSwitch {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();

  /** Whether the store may become the current one, whose products would leave the cart. */
  async confirm(
    store_id: string,
    messageKey = 'delivery-method-address.if-you-change-store-your-cart-products-will-be-deleted-do-you-want-to-continue',
  ): Promise<boolean> {
    const { cart, currentStore } = this.state.now(state => state);
    const { currentStoreId } = currentStore;
    if (!cart.products?.length || !currentStoreId || currentStoreId === store_id) return true;
    return this.dialogs.confirm(messageKey);
  }
}
