import { Injectable, inject } from '@angular/core';
import { isEqual } from 'es-toolkit';
import { skip } from 'rxjs';
import { withStoreId } from '../../core/data/data-storage';
import { LocalStorage, SessionStorage } from '../../core/data/local-storage';
import { lineFingerprint } from '../../core/line-fingerprint';
import type { CartProduct } from '../../core/records/product';
import { SetCartProducts, SetCustomerActiveCoupons } from '../../core/store/cart';
import { emptyCart } from '../../core/store/empty-cart';
import { injectState } from '../../core/store/state';
import { isFromOtherStore } from './validating-cart';

/**
 * Saves the cart in localStorage; no other code writes it there. Windows at the same store share this cart.
 * localStorage has room for one store's cart only, so each window also keeps its own cart in sessionStorage.
 */
@Injectable({ providedIn: 'root' })
export class SavedCart {
  private readonly state = injectState();
  private readonly localStorage = inject(LocalStorage);
  private readonly sessionStorage = inject(SessionStorage);
  private isRestored = false;
  /** Fingerprint of the cart when this window last saved it or took it over from another window. */
  private savedFingerprint?: unknown;
  /** Store of the restored cart, used until the current store is known. */
  private savedStoreId = '';

  /** Restores the saved cart, then saves every change. */
  restore() {
    if (this.isRestored || this.state.group()?.active_reservation_app) return;
    this.isRestored = true;
    // Products that were saved by former versions may lack a `store_id`. They belong to the store of the last visit.
    const lastStoreId = this.localStorage.read('store_id') ?? '';
    const lines = this.readSavedLines()?.map(line => withStoreId(line, lastStoreId)) ?? null;
    if (lines?.length) this.state.dispatch(new SetCartProducts(lines));
    this.savedFingerprint = cartFingerprint(lines);
    this.savedStoreId = lines?.[0]?.store_id ?? '';
    this.sessionStorage.write('cart', lines ?? []);
    // Doesn't save the restored cart again, because another window may have ordered and removed it in the meantime.
    this.state
      .watch(state => state.cart.products)
      .pipe(skip(1))
      .subscribe(products => this.save(products));
    this.restoreTickedCoupons();
    this.localStorage.changes('cart').subscribe(({ now, before }) => this.applyFromOtherWindow(now, before));
  }

  /** Restores the ticked coupons after a reload. The first price response checks them and loads the other coupons. */
  private restoreTickedCoupons() {
    const coupons = this.sessionStorage.read('tickedCoupons');
    if (coupons?.length) this.state.dispatch(new SetCustomerActiveCoupons(coupons));
    this.state
      .watch(state => state.cartActiveCoupons.activeCoupons?.filter(coupon => coupon.couponCheckbox) ?? [])
      .subscribe(coupons => this.sessionStorage.write('tickedCoupons', coupons));
  }

  /** Returns the cart in localStorage, or this window's own cart if another store's cart has replaced it there. */
  private readSavedLines(): CartProduct[] | null {
    const [sharedLines, ownLines] = [this.localStorage.read('cart'), this.sessionStorage.read('cart')];
    const isReplaced =
      sharedLines && ownLines?.length && !sharedLines.some(line => line.store_id === ownLines[0]!.store_id);
    return isReplaced ? ownLines : sharedLines;
  }

  /**
   * Empties the cart before a change of store. Saves an empty list instead of removing the cart from localStorage,
   * because other windows treat a removed cart as ordered.
   */
  emptyForOtherStore() {
    this.state.dispatch(...this.state.now(emptyCart));
    if (this.isFromThisStore(this.localStorage.read('cart'))) this.localStorage.write('cart', []);
  }

  private save(products: CartProduct[] | null) {
    this.sessionStorage.write('cart', products ?? []);
    const fingerprint = cartFingerprint(products);
    const hasOnlyNewPrices = isEqual(fingerprint, this.savedFingerprint);
    // Saves new prices only if localStorage still contains the same products. Otherwise, this window would overwrite
    // what another window has saved: a changed cart, or the cart of another store.
    if (products && hasOnlyNewPrices && !isEqual(fingerprint, cartFingerprint(this.localStorage.read('cart')))) return;
    this.savedFingerprint = fingerprint;
    if (products?.length) this.localStorage.write('cart', products);
    else if (this.isFromThisStore(this.localStorage.read('cart'))) this.localStorage.remove('cart');
  }

  /** Applies changes that another browser window has made to the cart of the same store. */
  private applyFromOtherWindow(lines: CartProduct[] | null, linesBefore: CartProduct[] | null) {
    const currentLines = this.state.now(({ cart }) => cart.products) ?? [];
    if (!lines && this.isFromThisStore(linesBefore)) this.state.dispatch(...this.state.now(emptyCart));
    // Another window had overwritten the saved cart with the cart of another store, and has now ordered that cart.
    // Saves this window's cart again.
    else if (!lines && linesBefore && currentLines.length) this.localStorage.write('cart', currentLines);
    if (!this.isFromThisStore(lines)) return;
    this.savedFingerprint = cartFingerprint(lines);
    // Ignores changed prices, because windows would otherwise overwrite each other's prices endlessly.
    if (!isEqual(this.savedFingerprint, cartFingerprint(currentLines)))
      this.state.dispatch(
        new SetCartProducts([
          ...lines.filter(isAddedByCustomer),
          ...currentLines.filter(line => !isAddedByCustomer(line)),
        ]),
      );
  }

  private isFromThisStore(lines: CartProduct[] | null): lines is CartProduct[] {
    const store_id = this.state.now(state => state.currentStore.currentStoreId) ?? this.savedStoreId;
    return !!lines?.length && !isFromOtherStore(lines, store_id);
  }
}

/**
 * Returns false for gifts and products of coupons. The server adds them together with the prices, and only in the
 * window in which the customer has ticked the coupon.
 */
const isAddedByCustomer = (line: CartProduct) => !line.product_coupon_timestamp && !line.gift_product_coupon_timestamp;

/** Returns the products and options that the customer has chosen, without prices, to detect changes of the cart. */
const cartFingerprint = (lines: CartProduct[] | null) => lines?.filter(isAddedByCustomer).map(lineFingerprint);
