import { Injectable, inject } from '@angular/core';
import { isEqual } from 'es-toolkit';
import { skip } from 'rxjs';
import { LocalStorage, SessionStorage } from '../../core/data/local-storage';
import { lineFingerprint } from '../../core/line-fingerprint';
import type { CartProduct } from '../../core/records/product';
import { SetCartProducts, SetCustomerActiveCoupons } from '../../core/store/cart';
import { emptyCart } from '../../core/store/empty-cart';
import { injectState } from '../../core/store/state';
import { isFromOtherStore } from './validating-cart';

/**
 * The copy of the cart that the device keeps. Only this class writes it: it follows the state. Windows at one store
 * share one cart; those at different stores leave each other's alone. Since the device keeps but one, each window
 * remembers its own beside it.
 */
@Injectable({ providedIn: 'root' })
export class SavedCart {
  private readonly state = injectState();
  private readonly localStorage = inject(LocalStorage);
  private readonly sessionStorage = inject(SessionStorage);
  private isRestored = false;
  /** What the customer wanted when this window last saved its cart, or took it over from another. */
  private savedFingerprint?: unknown;
  /** Whose cart was taken up: until a store is known, it tells which of them is meant. */
  private savedStoreId = '';

  /** Takes up the cart of the last visit; from then on every change is saved. */
  restore() {
    if (this.isRestored || this.state.group()?.active_reservation_app) return;
    this.isRestored = true;
    const lines = this.readSavedLines();
    if (lines?.length) this.state.dispatch(new SetCartProducts(lines));
    this.savedFingerprint = cartFingerprint(lines);
    this.savedStoreId = lines?.[0]?.store_id ?? '';
    this.sessionStorage.write('cart', lines ?? []);
    // What was just read is not written: another window may have ordered it, and this one not heard of that yet.
    this.state
      .watch(state => state.cart.products)
      .pipe(skip(1))
      .subscribe(products => this.save(products));
    this.restoreTickedCoupons();
    this.localStorage.changes('cart').subscribe(({ now, before }) => this.applyFromOtherWindow(now, before));
  }

  /** The first price tells whether the coupon can still be used, and brings the others. */
  private restoreTickedCoupons() {
    const coupons = this.sessionStorage.read('tickedCoupons');
    if (coupons?.length) this.state.dispatch(new SetCustomerActiveCoupons(coupons));
    this.state
      .watch(state => state.cartActiveCoupons.activeCoupons?.filter(coupon => coupon.couponCheckbox) ?? [])
      .subscribe(coupons => this.sessionStorage.write('tickedCoupons', coupons));
  }

  /** The device's, unless another store's has taken its place: then this window's own. */
  private readSavedLines(): CartProduct[] | null {
    const [saved, ownLines] = [this.localStorage.read('cart'), this.sessionStorage.read('cart')];
    const isReplaced = saved && ownLines?.length && !saved.some(line => line.store_id === ownLines[0]!.store_id);
    return isReplaced ? ownLines : saved;
  }

  /** Empties the cart because another store comes next. An empty list tells other windows that it was not ordered. */
  emptyForOtherStore() {
    this.state.dispatch(...this.state.now(emptyCart));
    if (this.isFromThisStore(this.localStorage.read('cart'))) this.localStorage.write('cart', []);
  }

  private save(products: CartProduct[] | null) {
    this.sessionStorage.write('cart', products ?? []);
    const fingerprint = cartFingerprint(products);
    const hasOnlyNewPrices = isEqual(fingerprint, this.savedFingerprint);
    // What another window has saved or ordered since is newer, or the cart of another store.
    if (products && hasOnlyNewPrices && !isEqual(fingerprint, cartFingerprint(this.localStorage.read('cart')))) return;
    this.savedFingerprint = fingerprint;
    if (products?.length) this.localStorage.write('cart', products);
    else if (this.isFromThisStore(this.localStorage.read('cart'))) this.localStorage.remove('cart');
  }

  /** What is added, changed or ordered in one window is so in the others at this store. */
  private applyFromOtherWindow(lines: CartProduct[] | null, before: CartProduct[] | null) {
    const currentLines = this.state.now(({ cart }) => cart.products) ?? [];
    if (!lines && this.isFromThisStore(before)) this.state.dispatch(...this.state.now(emptyCart));
    // The other store's has been ordered: this one takes the place that it has left.
    else if (!lines && before && currentLines.length) this.localStorage.write('cart', currentLines);
    if (!this.isFromThisStore(lines)) return;
    this.savedFingerprint = cartFingerprint(lines);
    // Each window has its own prices, which would go back and forth for ever.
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

/** What a coupon brings comes with the price, and only to the window in which the coupon is ticked. */
const isAddedByCustomer = (line: CartProduct) => !line.product_coupon_timestamp && !line.gift_product_coupon_timestamp;

/** What the customer has a say in. */
const cartFingerprint = (lines: CartProduct[] | null) => lines?.filter(isAddedByCustomer).map(lineFingerprint);
