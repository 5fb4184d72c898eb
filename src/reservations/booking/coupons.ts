import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CouponChoiceComponent, registerCouponValidator } from '../../cart/coupons/coupon-choice';
import { selectOwnCoupons } from '../../checkout/coupons/coupon-problem';
import { injectState } from '../../core/store/state';
import { isForOnlineOrders } from '../../loyalty/coupons/coupon-facts';

/** The customer's coupons that are valid for the booked service. */
@Component({
  selector: 'app-booking-coupons',
  imports: [CouponChoiceComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[hidden]': '!state.group()?.pointsSystem' },
  template: `
    <app-coupon-choice title="reservation-app.cart-active-coupons.your-active-coupons" [coupons]="usableCoupons()" />
    @if (!usableCoupons().length) {
      <p>
        {{
          'reservation-app.cart-active-coupons.there-are-no-coupons' +
            (orderCoupons().length ? '-that-you-can-use-in-this-reservation' : '') | translate
        }}
      </p>
    }
  `,
  styles: `
    p {
      margin-top: var(--space-3);
      text-align: center;
    }
  `,
})
export class BookingCouponsComponent {
  protected readonly state = injectState();
  private readonly serviceId = this.state.select(({ cart }) => cart.products?.[0]?.product_id);
  private readonly ownCoupons = this.state.select(selectOwnCoupons);
  protected readonly orderCoupons = computed(() => this.ownCoupons().filter(isForOnlineOrders));
  protected readonly usableCoupons = computed(() =>
    this.orderCoupons().filter(({ product_id }) => !product_id || product_id === this.serviceId()),
  );

  constructor() {
    registerCouponValidator();
  }
}
