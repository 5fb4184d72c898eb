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

/**
 * Shows why the server refused a coupon, and opens free products that still need choices. For pages that contain the
 * cart.
 */
export function showPriceNotices() {
  const state = injectState();
  const { notices } = inject(FinalPrice);
  const alerts = inject(CartAlertsService);
  const opener = inject(ProductOpener);
  const lineActions = inject(CartLineActions);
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
        // If no popup is open, continues at once. Even a short delay would let the checkout send the order before the
        // customer has chosen the options of the free product.
        if (!dialogs.isNothingOpen()) await dialogs.whenNothingOpen();
        return gift;
      }),
      takeUntilDestroyed(),
    )
    .subscribe(async gift => {
      notices.next(omit(notices.value, ['gift']));
      // The line may have been removed while other popups were open.
      const line = state.now(({ cart }) => cart.products)?.find(({ cart_id }) => cart_id === gift.cart_id);
      if (!line) return;
      const isCompleted = await opener.open(line, { giftFromCalculateFinalPrice: true });
      // On the cart page, the customer can complete the product later. Bookings don't offer this, so the product is
      // removed.
      if (!isCompleted && state.isBookingApp()) lineActions.remove(line.cart_id);
    });
}
