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
import type { StoreChoiceOptions } from './store-question';

interface ChangeOptions {
  /** The section of the dictionaries that asks. */
  texts?: string;
  /** The chosen address is given up, too: with it goes how the order was to be received. */
  address?: boolean;
  /**
   * Chooses in the same step what belongs to the store, such as one of its tables: nobody sees the new store with what
   * was meant for the former one.
   */
  chooseWithIt?: () => void;
  /** Whether the change is still asked for once the customer has answered. */
  isWanted?: () => boolean;
}

/** The only way to another store: the customer is asked before it costs them their cart. */
@Injectable({ providedIn: 'root' })
export class StoreSwitch {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly savedCart = inject(SavedCart);
  private readonly deliveryMethod = inject(DeliveryMethod);

  /**
   * The store that the app opens with: the one whose products wait in the cart, else the first of the wished ones that
   * the group has.
   */
  openFirst(...preferredIds: (string | null | undefined)[]) {
    this.savedCart.restore();
    const { stores, cart } = this.state.now(state => state);
    const store_id = firstStore(stores.stores ?? [], [cart.products?.[0]?.store_id, ...preferredIds]);
    this.state.dispatch(new SetCurrentStoreId(store_id));
  }

  /** Makes a store the current one, unless the customer would rather keep what they have. Answers whether it is now. */
  async change(
    store_id: string,
    { texts = 'catalog', address, chooseWithIt, isWanted }: ChangeOptions = {},
  ): Promise<boolean> {
    const lostKeys = this.lostItems(store_id, address).join('-and-your-');
    const message = `${texts}.if-you-change-store-your-${lostKeys}-will-be-deleted-do-you-want-to-continue`;
    if (lostKeys && !(await this.dialogs.confirm(message, { id: texts }))) return false;
    if (isWanted?.() === false) return false;
    // As things stand now: the question may have been open for long.
    const lostNow = this.lostItems(store_id, address);
    if (lostNow.includes('cart-products')) this.savedCart.emptyForOtherStore();
    if (lostNow.includes('address')) this.deliveryMethod.clear();
    // Another store's menu may show at once, and then not at this one's prices.
    if (store_id !== this.state.now(({ currentStore }) => currentStore.currentStoreId)) {
      this.state.dispatch(new SetCatalog(null), new SetCustomerPricelist(null), new SetFavoriteProducts(null));
    }
    this.state.dispatch(new SetCurrentStoreId(store_id));
    chooseWithIt?.();
    return true;
  }

  /** Closes the question whether the cart may go for another store's catalog. */
  takeBack() {
    this.dialogs.close('catalog');
  }

  /**
   * Shows stores as a list or, where the group has them, as pictures. Answers with the `store_id` of the chosen one, with
   * null when there was nothing to choose from because the popup could not open.
   */
  choose(options: StoreChoiceOptions = {}): Promise<string | null | undefined> {
    const { storesForSelection } = options;
    if (this.state.group()?.images_select_store_quenvo && !storesForSelection)
      return this.dialogs.open(selectStoreImagePopup, options);
    const stores = storesForSelection ?? this.state.now(state => state.stores.stores) ?? [];
    return this.dialogs.open(selectStorePopup, options, { size: stores.length > 3 ? [400, 600] : [350, 350] });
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

  /** What the customer has that the store would not take over, as the questions name it. */
  private lostItems(store_id: string, address = false) {
    const { cart, currentStore, deliveryMethodAddress } = this.state.now(state => state);
    if (store_id === currentStore.currentStoreId) return [];
    return [
      ...(isFromOtherStore(cart.products, store_id) ? ['cart-products'] : []),
      ...(address && deliveryMethodAddress.selectedAddress ? ['address'] : []),
    ];
  }
}
