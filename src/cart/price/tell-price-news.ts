import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { omit } from 'es-toolkit';
import { distinctUntilChanged, filter, map, switchMap } from 'rxjs';
import { FinalPrice } from '../../checkout/price/final-price';
import { CartAlertsService } from '../../checkout/sending/cart-alerts';
import { injectState } from '../../core/store/state';
import { CartLineActions } from '../../products/cart-lines/cart-line-actions';
import { ProductOpener } from '../../products/product-opener';
import { injectDialogs } from '../../ui/dialogs';

/** Where the cart is on show, customers hear of a coupon that was not taken, and complete what a coupon has brought. */
export function tellPriceNews() {
  const state = injectState();
  const { notices } = inject(FinalPrice);
  const alerts = inject(CartAlertsService);
  const opener = inject(ProductOpener);
  const cart = inject(CartLineActions);
  const dialogs = injectDialogs();

  notices
    .pipe(
      map(({ problem }) => problem),
      filter(Boolean),
      takeUntilDestroyed(),
    )
    .subscribe(problem => {
      notices.next(omit(notices.value, ['problem']));
      alerts.explainCoupon(problem, 6000);
    });

  notices
    .pipe(
      map(({ gift }) => gift),
      distinctUntilChanged(),
      filter(Boolean),
      switchMap(async gift => {
        // At once if nothing is in the way: no order may be sent before it.
        if (!dialogs.isNothingOpen()) await dialogs.whenNothingOpen();
        return gift;
      }),
      takeUntilDestroyed(),
    )
    .subscribe(async gift => {
      notices.next(omit(notices.value, ['gift']));
      // Other popups came first: the line may be gone by now.
      const line = state.now(({ cart }) => cart.products)?.find(({ cart_id }) => cart_id === gift.cart_id);
      if (!line) return;
      const isCompleted = await opener.open(line, { giftFromCalculateFinalPrice: true });
      // In a cart it can be completed later. A booking has no other place for that.
      if (!isCompleted && state.isBookingApp()) cart.remove(line.cart_id);
    });
}
