import { Injectable, inject, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { omit } from 'es-toolkit';
import { priceValue } from '../../core/euro';
import type { Coupon } from '../../core/records/loyalty';
import type { CartProduct, Product } from '../../core/records/product';
import {
  AddUpdateCartProductItem,
  DeleteCartProductItem,
  SetCartProducts,
  SetCustomerActiveCoupons,
} from '../../core/store/cart';
import { emptyCart } from '../../core/store/empty-cart';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../customer/analytics/analytics';
import { givesOnlyProduct } from '../../loyalty/coupons/coupon-kinds';
import { Announcer } from '../../ui/announcer';
import { injectDialogs } from '../../ui/dialogs';
import { pickPrice } from '../prices/prices';
import { fitsCartMaximum, nextCartId, stepDown, stepUp } from './cart-lines';
import { toCartLine } from './to-cart-line';

/** Adds, changes and removes cart lines, for all pages. */
@Injectable({ providedIn: 'root' })
export class CartLineActions {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly analytics = inject(AnalyticsService);
  private readonly translateService = inject(TranslateService);
  private readonly announcer = inject(Announcer);
  /** Number of times that the customer has emptied the cart. */
  readonly clearCount = signal(0);

  /** Adds a composed product as a new line. */
  add(product: Product) {
    const line = toCartLine(product, nextCartId());
    this.state.dispatch(new AddUpdateCartProductItem(line));
    const unitPrice = priceValue(pickPrice(line, this.state.orderType()));
    this.analytics.addToCart({ ...line, unitPrice });
    this.analytics.report('added_product', { product: line });
    this.announcer.announce(`${this.translateService.instant('product-details.added-to-cart')} ${line.name}`);
  }

  /** Adds the lines of a previous order to the cart. Removes lines of other stores from the cart. */
  repeat(lines: readonly CartProduct[], order_id?: string) {
    const { cart, currentStore } = this.state.now(state => state);
    const store_id = currentStore.currentStoreId ?? undefined;
    const products = lines.map(line => ({
      // The coupons of the previous order have been used.
      ...omit(line, ['product_coupon_timestamp', 'gift_product_coupon_timestamp']),
      store_id,
      cart_id: nextCartId(),
    }));
    const linesOfStore = cart.products?.filter(line => line.store_id === store_id) ?? [];
    this.state.dispatch(new SetCartProducts([...linesOfStore, ...products]));
    this.analytics.report('add_reorder_cart', { products, order_id });
  }

  /** Changes the quantity of a line after a press on plus or minus. Asks the customer before it removes the line. */
  async step(cart_id: string, direction: 'increase' | 'decrease'): Promise<void> {
    // The line may have been removed while the page still showed it.
    const line = this.find(cart_id);
    if (!line) return;
    const changedLine = { ...line, quantity: direction === 'increase' ? stepUp(line) : stepDown(line) };

    const question = 'product-details.do-you-want-to-remove-product-from-cart';
    if (!changedLine.quantity)
      return void ((await this.dialogs.confirm(question, { no: 'no' })) && this.remove(cart_id));
    if (direction === 'increase' && !fitsCartMaximum(this.lines(), changedLine)) {
      const reason: string = this.translateService.instant('product-details.you-have-already-the-max-quantity');
      return this.dialogs.toast(`${reason} ${line.maxQuantityInCart}`);
    }
    this.state.dispatch(new AddUpdateCartProductItem(changedLine));
  }

  async confirmRemove(cart_id: string) {
    const keyPrefix = 'cart.cart-components.cart-list.cart-list-product-item';
    const options = { header: `${keyPrefix}.delete`, yes: `${keyPrefix}.delete`, no: `${keyPrefix}.cancel` };
    if (await this.dialogs.confirm(`${keyPrefix}.do-you-want-to-delete-product-from-cart`, options))
      this.remove(cart_id);
  }

  async confirmClear() {
    if (!(await this.dialogs.confirm('cart.cart-components.cart-list.do-you-want-to-delete-cart'))) return;
    this.clearCount.update(count => count + 1);
    this.state.dispatch(...this.state.now(emptyCart));
  }

  remove(cart_id: string) {
    const line = this.find(cart_id);
    if (!line) return;
    this.untickCoupons(line);
    this.state.dispatch(new DeleteCartProductItem({ cart_id }));
  }

  /**
   * Removes a gift and unticks its coupon. Keeps the gift if it comes from a promotion, or from a coupon that also gives
   * a discount, because the server would add it again.
   */
  refuseGift(cart_id: string) {
    const line = this.find(cart_id);
    if (line && this.untickCoupons(line)) this.remove(cart_id);
  }

  /**
   * Unticks the coupons that added the line, since they are worth nothing without it. Returns false if there are none.
   */
  private untickCoupons({ product_id, product_coupon_timestamp, gift_product_coupon_timestamp }: CartProduct): boolean {
    const timestamps = [product_coupon_timestamp, gift_product_coupon_timestamp];
    const coupons = this.state.now(({ cartActiveCoupons }) => cartActiveCoupons.activeCoupons);
    const hasAddedLine = (coupon: Coupon) =>
      !!coupon.couponCheckbox &&
      givesOnlyProduct(coupon) &&
      coupon.product_id === product_id &&
      timestamps.some(timestamp => `${timestamp}` === `${coupon.timestamp}`);
    if (!coupons?.some(hasAddedLine)) return false;
    this.state.dispatch(
      new SetCustomerActiveCoupons(
        coupons.map(coupon => (hasAddedLine(coupon) ? { ...coupon, couponCheckbox: false } : coupon)),
      ),
    );
    return true;
  }

  private lines = () => this.state.now(({ cart }) => cart.products);
  private find = (cart_id: string): CartProduct | undefined => this.lines()?.find(line => line.cart_id === cart_id);
}
