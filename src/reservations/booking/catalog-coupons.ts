import { ChangeDetectionStrategy, Component, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { selectOwnCoupons } from '../../checkout/coupons/coupon-problem';
import { injectState } from '../../core/store/state';
import { isForOnlineOrders } from '../../loyalty/coupons/coupon-facts';

/** Shows how many coupons the customer could still use for a booking. */
@Component({
  selector: 'app-reservation-catalog-coupons',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (count(); as count) {
      <button type="button" (click)="pressed.emit()">
        {{ 'reservation-app.your-active-coupons' | translate }}:
        <b>{{ count }}</b>
      </button>
    }
  `,
  styles: `
    button {
      display: block;
      width: 100%;
      max-width: 400px;
      min-height: 48px;
      margin: 0 auto var(--space-4);
      padding: 0 var(--space-4);
      border: 0;
      border-radius: var(--corner);
      background: var(--accent);
      color: var(--accent-contrast);
      cursor: pointer;
    }
  `,
})
export class ReservationCatalogCouponsComponent {
  readonly pressed = output();

  protected readonly count = injectState().select(
    state => selectOwnCoupons(state).filter(coupon => isForOnlineOrders(coupon) && !coupon.couponCheckbox).length,
  );
}
