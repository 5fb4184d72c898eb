import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { SetCurrentStoreId } from '../../core/store/app';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { selectStore, selectStoreImage } from '../popups';
import { SavedCart } from './saved-cart';
import type { StoreQuestion } from './store-question';
import { belongsElsewhere } from './validating-cart';

/** The store that an address of the catalog names. */
export const storeInAddress = (path: string) => /^\/catalog\/([^/?]+)/.exec(path)?.[1];

/** The only way to another store: the customer is asked before it costs them their cart. */
@Injectable({ providedIn: 'root' })
export class StoreSwitch {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly cart = inject(SavedCart);

  /**
   * The store that the app opens with: the one whose products wait in the cart, else the first of the wished ones that
   * the group has.
   */
  openFirst(...wishes: (string | null | undefined)[]) {
    this.cart.restore();
    const { stores, cart } = this.state.now(state => state);
    const ids = stores.stores?.map(store => store.store_id) ?? [];
    const wished = [cart.products?.[0]?.store_id, ...wishes].find(id => id && ids.includes(id));
    this.state.dispatch(new SetCurrentStoreId(wished ?? ids[0]));
  }

  /**
   * Makes a store the current one, unless the customer would rather keep the products of another. Answers whether it
   * is the current one now. What is chosen together with the store, such as one of its tables, is chosen in the same
   * step: nobody sees the new store with what was meant for the former one.
   */
  async change(
    store_id: string,
    messageKey = 'catalog.if-you-change-store-your-cart-products-will-be-deleted-do-you-want-to-continue',
    chooseWithIt?: () => void,
  ): Promise<boolean> {
    if (this.costsCart(store_id) && !(await this.dialogs.confirm(messageKey))) return false;
    if (this.costsCart(store_id)) this.cart.leaveBehind();
    this.state.dispatch(new SetCurrentStoreId(store_id));
    chooseWithIt?.();
    return true;
  }

  /**
   * Shows stores as a list or, where the group has them, as pictures. Answers with the `store_id` of the chosen one, with
   * null when there was nothing to choose from because the popup could not open.
   */
  choose(question: StoreQuestion = {}): Promise<string | null | undefined> {
    const { storesForSelection } = question;
    if (this.state.group()?.images_select_store_quenvo && !storesForSelection)
      return this.dialogs.open(selectStoreImage, question);
    const stores = storesForSelection ?? this.state.now(state => state.stores.stores) ?? [];
    return this.dialogs.open(selectStore, question, { size: stores.length > 3 ? [400, 600] : [350, 350] });
  }

  /** The customer picks the store whose catalog opens next. */
  async chooseCatalog() {
    if (await this.choose({ accept: store_id => this.change(store_id) })) await this.showCatalog();
  }

  async openCatalog(store_id: string) {
    if (await this.change(store_id)) await this.showCatalog();
  }

  private showCatalog() {
    return this.router.navigateByUrl('/catalog', { replaceUrl: true });
  }

  private costsCart(store_id: string) {
    const { cart, currentStore } = this.state.now(state => state);
    return store_id !== currentStore.currentStoreId && belongsElsewhere(cart.products, store_id);
  }
}
