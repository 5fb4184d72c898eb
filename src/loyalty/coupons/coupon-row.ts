import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { TranslatePipe } from '@ngx-translate/core';
import type { Coupon } from '../../core/records/loyalty';
import { injectState } from '../../core/store/state';
import { IconComponent } from '../../ui/icon';
import { PointsWordPipe } from '../../ui/texts/points-word';
import { CouponDatesComponent } from './coupon-dates';
import { couponBenefits, couponRestrictions, displayedStatus, minimumOrder, statusColour } from './coupon-facts';

const cartKeyPrefix = 'cart.cart-components.cart-active-coupons';
const itemKeyPrefix = 'discount-coupons.coupons-item';

/** Coupon with a checkbox to use it for an order. A tap only emits `tick`; the parent then changes `couponCheckbox`. */
@Component({
  selector: 'app-coupon-row',
  imports: [CouponDatesComponent, IconComponent, IonBadge, PointsWordPipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './coupon-row.html',
  styleUrl: './coupon-row.scss',
})
export class CouponRowComponent {
  readonly coupon = input.required<Coupon>();

  readonly tick = output();

  protected readonly isBookingApp = injectState().isBookingApp;
  protected readonly keyPrefix = computed(() =>
    this.isBookingApp() ? 'reservation-app.cart-active-coupons' : cartKeyPrefix,
  );
  protected readonly itemKeyPrefix = itemKeyPrefix;
  protected readonly benefits = computed(() => couponBenefits(this.coupon()));
  protected readonly minimumOrder = computed(() => minimumOrder(this.coupon()));
  protected readonly status = computed(() => displayedStatus(this.coupon(), Date.now()));
  protected readonly colour = computed(() => statusColour(this.status()));

  /** True if the order's amount is the only reason why the coupon can't be used. */
  protected readonly isOrderTooSmall = computed(() => {
    const { validCombo, validDate, validMinOrder } = this.coupon();
    return !!validCombo && !!validDate && !validMinOrder;
  });

  protected readonly restrictions = computed(() =>
    couponRestrictions(this.coupon(), { isBookingApp: this.isBookingApp() }),
  );
}
