import { Injectable, inject } from '@angular/core';
import { isEqual } from 'es-toolkit';
import { type Subscription, filter, pairwise } from 'rxjs';
import { LocalStorage } from '../../core/data/local-storage';
import type { Store } from '../../core/records/store';
import { ClearStaticPages, SetCheckStoreInfo, SetCheckStoreOnlineExpiresNow } from '../../core/store/app';
import { EndVisit } from '../../core/store/auth';
import { SetCheckboxPromotions } from '../../core/store/cart';
import { selectCurrentStore } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { DeliveryMethod } from '../delivery-method/delivery-method';
import { preorderPopup } from '../popups';
import { PreorderCalendar } from '../preorder/preorder-calendar';
import { SavedCart } from '../saved-cart/saved-cart';
import { changedExtras, offeredExtras, resetExtras } from '../saved-cart/saved-options';
import { StorePages } from './store-pages';

const lostKeys = { address: 'ui.lost-address', table: 'ui.lost-table' };

/** Restores the saved cart, order type and extras when the app starts, and adapts them when the store changes. */
@Injectable({ providedIn: 'root' })
export class StoreChange {
  private readonly state = injectState();
  private readonly localStorage = inject(LocalStorage);
  private readonly storePages = inject(StorePages);
  private readonly calendar = inject(PreorderCalendar);
  private readonly dialogs = injectDialogs();
  private readonly deliveryMethod = inject(DeliveryMethod);
  private readonly savedCart = inject(SavedCart);
  private currentStoreId?: string;
  private subscription?: Subscription;

  /** Called early by the home page and the cart, which need the restored data. For other pages, `start.ts` calls it. */
  startListening() {
    if (this.subscription) return;
    // Resets the extras and the order type for the next customer.
    this.state.each(EndVisit).subscribe(() => {
      const store = this.state.now(selectCurrentStore);
      if (!store || !this.currentStoreId) return;
      this.restoreOptions(store);
      this.selectOnlyMethod(store);
    });
    this.subscription = this.state
      .watch(state => {
        const { currentStoreId } = state.currentStore;
        if (!state.groupApp.groupApp || !state.stores.stores || !currentStoreId) return null;
        const { disableOrderDelivery, disableOrderPickup, dinein } = selectCurrentStore(state) ?? {};
        return { store_id: currentStoreId, offers: { disableOrderDelivery, disableOrderPickup, dinein } };
      })
      .pipe(filter(Boolean))
      // If the store is the same, the order types that it offers have changed.
      .subscribe(({ store_id }) =>
        store_id === this.currentStoreId ? this.restoreMethod() : this.onStoreChange(store_id),
      );
    // The store may change its settings while the app is open. Price responses contain the latest ones.
    this.state
      .watch(selectCurrentStore)
      .pipe(pairwise())
      .subscribe(([before, store]) => {
        if (store && store.store_id === before?.store_id) this.onSettingsChange(before, store);
      });
  }

  private onStoreChange(store_id: string) {
    const store = this.state.now(selectCurrentStore);
    const isFirstStore = !this.currentStoreId;
    if (!isFirstStore) this.clearFormerStore();
    this.currentStoreId = store_id;
    if (store && !store.preorderActive) this.dropPreorder();
    const lastStoreId = this.localStorage.read('store_id');
    if (lastStoreId !== store_id) this.localStorage.remove('cartCustomOptions', 'checkboxPromotions');
    // When the app starts, forgets a payment method that was saved for another store. After later changes of store, the
    // customer may already have chosen a payment method for the new store.
    if (lastStoreId !== store_id && isFirstStore) this.localStorage.remove('selectedPaymentMethodID');
    if (lastStoreId) this.deliveryMethod.addStoreToSavedTable(lastStoreId);
    this.localStorage.write('store_id', store_id);
    this.restore(store);
  }

  private onSettingsChange(before: Store, store: Store) {
    if (before.preorderActive && !store.preorderActive) this.dropPreorder();
    // Restored extras are also saved, which must not happen without need: another window may have saved newer choices.
    if (isEqual(offeredExtras(before), offeredExtras(store))) return;
    const extras = this.state.now(state => state.cartCustomOptionsSelections.cartCustomOptionsSelections);
    // Uses the choices in the state, because those in localStorage may come from another window.
    this.restoreOptions(store, changedExtras(extras, before.cartCustomOptions));
  }

  /** Clears the data that was loaded for the former store. */
  private clearFormerStore() {
    this.state.dispatch(new ClearStaticPages(), new SetCheckStoreInfo(null), new SetCheckStoreOnlineExpiresNow(null));
  }

  private restore(store?: Store) {
    this.savedCart.restore();
    this.restoreMethod();
    this.state.dispatch(new SetCheckboxPromotions(this.localStorage.read('checkboxPromotions')));

    if (!store) return;
    this.restoreOptions(store);
    // Checks that this store offers the saved preorder slot.
    void this.calendar.recheckSlot();
    if (store.staticPagesAllergensActive || store.staticPagesCatalogDisclaimerActive) void this.storePages.load();
  }

  private restoreMethod() {
    const store = this.state.now(selectCurrentStore);
    if (this.state.group()?.active_reservation_app) this.deliveryMethod.forget();
    else if (store) this.showLost(this.deliveryMethod.restore(store));
    if (store) this.selectOnlyMethod(store);
  }

  /** Tells the customer that their address or table isn't available at this store. */
  private showLost(lost: ReturnType<DeliveryMethod['restore']>) {
    if (lost) void this.dialogs.toast(lostKeys[lost], { duration: 6000 });
  }

  private restoreOptions(store: Store, savedOptions = this.localStorage.read('cartCustomOptions')) {
    this.state.dispatch(...resetExtras(store, savedOptions));
  }

  /**
   * Selects take-away if the store offers nothing else. Not saved, so that the customer's own choice returns at other
   * stores.
   */
  private selectOnlyMethod(store: Store) {
    const { disableOrderDelivery, dinein, disableOrderPickup, carTakeawayActive } = store;
    const onlyTakeaway = disableOrderDelivery && !dinein && !disableOrderPickup && !carTakeawayActive;
    if (onlyTakeaway && !this.state.now(state => state.deliveryMethodAddress.orderPickup))
      this.deliveryMethod.autoSelectTakeaway();
  }

  private dropPreorder() {
    const { selectedPreorderDate, preorderResponse } = this.state.now(state => state.deliveryMethodAddress);
    // When the app starts, the slot of the last visit is not in the state yet.
    const savedSlot = this.localStorage.read('deliveryMethodAddress')?.selectedPreorderDate;
    if (!selectedPreorderDate && !savedSlot && !preorderResponse) return;
    this.deliveryMethod.dropPreorder();
    // An open popup would still offer the former hours.
    this.dialogs.close(preorderPopup.id);
    void this.dialogs.alert('popups.pre-order-popup.store-does-not-have-preorder-enalbed');
  }
}
