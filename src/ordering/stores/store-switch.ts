import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { SetCurrentStoreId } from '../../core/store/app';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { selectStore, selectStoreImage } from '../popups';
import type { StoreQuestion } from './store-question';

/** Lets the customer change the store, and asks before that costs them something. */
@Injectable({ providedIn: 'root' })
export class StoreSwitch {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);

  /** Whether the store may become the current one, whose products would leave the cart. */
  async confirm(
    store_id: string,
    messageKey = 'catalog.if-you-change-store-your-cart-products-will-be-deleted-do-you-want-to-continue',
  ): Promise<boolean> {
    const { cart, currentStore } = this.state.now(state => state);
    const { currentStoreId } = currentStore;
    if (!cart.products?.length || !currentStoreId || currentStoreId === store_id) return true;
    return this.dialogs.confirm(messageKey);
  }

  /**
   * The way to another store: the customer agrees where it costs them the cart. Answers whether that store is the
   * current one now.
   */
  async change(store_id: string, messageKey?: string): Promise<boolean> {
    if (!(await this.confirm(store_id, messageKey))) return false;
    this.state.dispatch(new SetCurrentStoreId(store_id));
    return true;
  }

  /** Shows stores as a list or, where the group has them, as pictures. Answers with the `store_id` of the chosen one. */
  choose(question: StoreQuestion = {}): Promise<string | undefined> {
    const { storesForSelection } = question;
    if (this.state.group()?.images_select_store_quenvo && !storesForSelection)
      return this.dialogs.open(selectStoreImage, question);
    const stores = storesForSelection ?? this.state.now(state => state.stores.stores) ?? [];
    return this.dialogs.open(selectStore, question, { size: stores.length > 3 ? [400, 600] : [350, 350] });
  }

  /** The customer picks the store whose catalog opens next. */
  async chooseCatalog() {
    const store_id = await this.choose();
    if (store_id) await this.openCatalog(store_id);
  }

  async openCatalog(store_id: string) {
    this.state.dispatch(new SetCurrentStoreId(store_id));
    await this.router.navigateByUrl('/catalog', { replaceUrl: true });
  }
}
