import { Injectable, inject } from '@angular/core';
import { isEqual } from 'es-toolkit';
import { skip } from 'rxjs';
import { LocalStorage, SessionStorage } from '../../core/data/local-storage';
import { lineFingerprint } from '../../core/line-fingerprint';
import type { CartProduct } from '../../core/records/product';
import { SetCartProducts, SetCustomerActiveCoupons } from '../../core/store/cart';
import { emptyCart } from '../../core/store/empty-cart';
import { injectState } from '../../core/store/state';
import { belongsElsewhere } from './validating-cart';

/**
 * The copy of the cart that the device keeps. Only this class writes it: it follows the state. Windows at one store
 * share one cart; those at different stores leave each other's alone. Since the device keeps but one, each window
 * remembers its own beside it.
 */
@Injectable({ providedIn: 'root' })
export class SavedCart {
  private readonly state = injectState();
  private readonly device = inject(LocalStorage);
  private readonly window = inject(SessionStorage);
  private followed = false;
  /** What the customer wanted when this window last saved its cart, or took it over from another. */
  private wishes?: unknown;
  /** Whose cart was taken up: until a store is known, it tells which of them is meant. */
  private store_id = '';

  /** Takes up the cart of the last visit; from then on every change is saved. */
  restore() {
    if (this.followed || this.state.group()?.active_reservation_app) return;
    this.followed = true;
    const lines = this.lastLines();
    if (lines?.length) this.state.dispatch(new SetCartProducts(lines));
    this.wishes = wishesOf(lines);
    this.store_id = lines?.[0]?.store_id ?? '';
    this.window.write('cart', lines ?? []);
    // What was just read is not written: another window may have ordered it, and this one not heard of that yet.
    this.state
      .watch(state => state.cart.products)
      .pipe(skip(1))
      .subscribe(products => this.save(products));
    this.restoreTick();
    this.device.changes('cart').subscribe(({ now, before }) => this.adopt(now, before));
  }

  /** The first price tells whether the coupon can still be used, and brings the others. */
  private restoreTick() {
    const ticked = this.window.read('tickedCoupons');
    if (ticked?.length) this.state.dispatch(new SetCustomerActiveCoupons(ticked));
    this.state
      .watch(state => state.cartActiveCoupons.activeCoupons?.filter(coupon => coupon.couponCheckbox) ?? [])
      .subscribe(coupons => this.window.write('tickedCoupons', coupons));
  }

  /** The device's, unless another store's has taken its place: then this window's own. */
  private lastLines(): CartProduct[] | null {
    const [saved, own] = [this.device.read('cart'), this.window.read('cart')];
    const isReplaced = saved && own?.length && !saved.some(line => line.store_id === own[0]!.store_id);
    return isReplaced ? own : saved;
  }

  /** Empties the cart because another store comes next. An empty list tells other windows that it was not ordered. */
  leaveBehind() {
    this.state.dispatch(...this.state.now(emptyCart));
    if (this.isOfThisStore(this.device.read('cart'))) this.device.write('cart', []);
  }

  private save(products: CartProduct[] | null) {
    this.window.write('cart', products ?? []);
    const wishes = wishesOf(products);
    const onlyPriced = isEqual(wishes, this.wishes);
    // What another window has saved or ordered since is newer, or the cart of another store.
    if (products && onlyPriced && !isEqual(wishes, wishesOf(this.device.read('cart')))) return;
    this.wishes = wishes;
    if (products?.length) this.device.write('cart', products);
    else if (this.isOfThisStore(this.device.read('cart'))) this.device.remove('cart');
  }

  /** What is added, changed or ordered in one window is so in the others at this store. */
  private adopt(lines: CartProduct[] | null, before: CartProduct[] | null) {
    const shown = this.state.now(({ cart }) => cart.products) ?? [];
    if (!lines && this.isOfThisStore(before)) this.state.dispatch(...this.state.now(emptyCart));
    // The other store's has been ordered: this one takes the place that it has left.
    else if (!lines && before && shown.length) this.device.write('cart', shown);
    if (!this.isOfThisStore(lines)) return;
    this.wishes = wishesOf(lines);
    // Each window has its own prices, which would go back and forth for ever.
    if (!isEqual(this.wishes, wishesOf(shown)))
      this.state.dispatch(new SetCartProducts([...lines.filter(isWished), ...shown.filter(line => !isWished(line))]));
  }

  private isOfThisStore(lines: CartProduct[] | null): lines is CartProduct[] {
    const store_id = this.state.now(state => state.currentStore.currentStoreId) ?? this.store_id;
    return !!lines?.length && !belongsElsewhere(lines, store_id);
  }
}

/** What a coupon brings comes with the price, and only to the window in which the coupon is ticked. */
const isWished = (line: CartProduct) => !line.product_coupon_timestamp && !line.gift_product_coupon_timestamp;

/** What the customer has a say in. */
const wishesOf = (lines: CartProduct[] | null) => lines?.filter(isWished).map(lineFingerprint);
