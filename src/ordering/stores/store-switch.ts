import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { SetCurrentStoreId } from '../../core/store/app';
import { SetCatalog, SetCustomerPricelist, SetFavoriteProducts } from '../../core/store/catalog';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { DeliveryMethod } from '../delivery-method/delivery-method';
import { selectStorePopup, selectStoreImagePopup } from '../popups';
import { SavedCart } from '../saved-cart/saved-cart';
import { isFromOtherStore } from '../saved-cart/validating-cart';
import { firstStore } from './first-store';
import type { StoreChoiceOptions } from './store-choice';

interface ChangeOptions {
  /**
   * Prefix of the translation keys for the question whether to give up the cart or the address. Also the id of this
   * alert.
   */
  keyPrefix?: string;
  /** Also clears the chosen address, and with it the order type. */
  clearsAddress?: boolean;
  /** Runs immediately after the change, to select what belongs to the new store, such as a table. */
  afterChange?: () => void;
  /** Called just before the change, after any confirmation. If it returns false, the store stays the same. */
  isWanted?: () => boolean;
}

/** Changes the current store. If the customer would lose the cart or the address, asks for confirmation first. */
@Injectable({ providedIn: 'root' })
export class StoreSwitch {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly savedCart = inject(SavedCart);
  private readonly deliveryMethod = inject(DeliveryMethod);

  /**
   * Selects a store when the app starts: the one whose products are in the cart, else the first of `preferredIds` that
   * exists, else the first store of the group.
   */
  selectFirstStore(...preferredIds: (string | null | undefined)[]) {
    this.savedCart.restore();
    const { stores, cart } = this.state.now(state => state);
    const store_id = firstStore(stores.stores ?? [], [cart.products?.[0]?.store_id, ...preferredIds]);
    this.state.dispatch(new SetCurrentStoreId(store_id));
  }

  /** Changes the store. Resolves with false if the customer declines, or if `isWanted` returns false. */
  async change(
    store_id: string,
    { keyPrefix = 'catalog', clearsAddress, afterChange, isWanted }: ChangeOptions = {},
  ): Promise<boolean> {
    const lostKeys = this.lostItems(store_id, clearsAddress).join('-and-your-');
    const message = `${keyPrefix}.if-you-change-store-your-${lostKeys}-will-be-deleted-do-you-want-to-continue`;
    if (lostKeys && !(await this.dialogs.confirm(message, { id: keyPrefix }))) return false;
    if (isWanted?.() === false) return false;
    // Checks again, because the cart may have changed while the alert was open.
    const lostNow = this.lostItems(store_id, clearsAddress);
    if (lostNow.includes('cart-products')) this.savedCart.emptyForOtherStore();
    if (lostNow.includes('address')) this.deliveryMethod.clear();
    // Clears the former store's menu, prices and favourites, so that they never appear at the new store.
    if (store_id !== this.state.now(({ currentStore }) => currentStore.currentStoreId)) {
      this.state.dispatch(new SetCatalog(null), new SetCustomerPricelist(null), new SetFavoriteProducts(null));
    }
    this.state.dispatch(new SetCurrentStoreId(store_id));
    afterChange?.();
    return true;
  }

  /** Closes the alert that `change()` opens with the default `keyPrefix`. */
  closeConfirmation() {
    this.dialogs.close('catalog');
  }

  /**
   * Opens the choice of a store, as a list or with pictures. Resolves with the `store_id`, with undefined if the
   * customer closes it, or with null if the popup could not open.
   */
  choose(options: StoreChoiceOptions = {}): Promise<string | null | undefined> {
    const { storesForSelection } = options;
    if (this.state.group()?.images_select_store_quenvo && !storesForSelection)
      return this.dialogs.open(selectStoreImagePopup, options);
    const stores = storesForSelection ?? this.state.now(state => state.stores.stores) ?? [];
    return this.dialogs.open(selectStorePopup, options, { size: stores.length > 3 ? [400, 600] : [350, 350] });
  }

  /** Lets the customer choose a store, then opens its catalog. */
  async chooseCatalog() {
    if (await this.choose({ accept: store_id => this.change(store_id) })) await this.showCatalog();
  }

  async openCatalog(store_id: string) {
    if (await this.change(store_id)) await this.showCatalog();
  }

  private showCatalog() {
    return this.router.navigateByUrl('/catalog', { replaceUrl: true });
  }

  /** Returns what the customer would lose by the change of store, as parts of the question's translation key. */
  private lostItems(store_id: string, clearsAddress = false) {
    const { cart, currentStore, deliveryMethodAddress } = this.state.now(state => state);
    if (store_id === currentStore.currentStoreId) return [];
    return [
      ...(isFromOtherStore(cart.products, store_id) ? ['cart-products'] : []),
      ...(clearsAddress && deliveryMethodAddress.selectedAddress ? ['address'] : []),
    ];
  }
}
