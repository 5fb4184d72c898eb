import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { Product } from '../core/records/product';
import { AddUpdateCartProductItem, DeleteCartProductItem } from '../core/store/cart';
import { injectState } from '../core/store/state';
import { AnalyticsService } from '../realtime/analytics';
import { injectDialogs } from '../ui/dialogs';
import { fitsCartMaximum, nextCartId, stepDown, stepUp } from './cart-lines';
import { toCartLine } from './to-cart-line';

/** How lines come into the cart, grow and go, wherever that is done. */
@Injectable({ providedIn: 'root' })
export class CartLineActions {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly analytics = inject(AnalyticsService);
  private readonly texts = inject(TranslateService);

  /** A composed product becomes a line of its own. */
  add(product: Product) {
    const line = toCartLine(product, nextCartId());
    this.state.dispatch(new AddUpdateCartProductItem(line));
    this.analytics.addToCart(line);
    this.analytics.vlAnalyticsMessage('added_product', { product: line });
  }

  /** Plus and minus beside a line. */
  async step(cart_id: string, direction: 'increase' | 'decrease'): Promise<void> {
    const lines = this.state.now(({ cart }) => cart.products);
    // The screen may still show a line that has gone.
    const line = lines?.find(one => one.cart_id === cart_id);
    if (!line) return;
    const changed = { ...line, quantity: direction === 'increase' ? stepUp(line) : stepDown(line) };

    if (!changed.quantity) return this.askToRemove(cart_id);
    if (direction === 'increase' && !fitsCartMaximum(lines, changed)) {
      const reason: string = this.texts.instant('product-details.you-have-already-the-max-quantity');
      return this.dialogs.toast(`${reason} ${line.maxQuantityInCart}`);
    }
    this.state.dispatch(new AddUpdateCartProductItem(changed));
  }

  private async askToRemove(cart_id: string) {
    const question = 'product-details.do-you-want-to-remove-product-from-cart';
    if (await this.dialogs.confirm(question, { no: 'no' })) this.state.dispatch(new DeleteCartProductItem({ cart_id }));
  }
}
