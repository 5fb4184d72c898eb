import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input, output } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { TranslatePipe } from '@ngx-translate/core';
import type { Coupon } from '../../core/records/loyalty';
import { injectState } from '../../core/store/state';
import { IconComponent } from '../../ui/icon';
import { PointsWordPipe } from '../../ui/texts/points-word';
import { CouponDatesComponent } from './coupon-dates';
import { couponBenefits, couponRestrictions, displayedStatus, minimumOrder, statusColour } from './coupon-facts';
import { injectCouponStoreName } from './coupon-store';

const itemKeyPrefix = 'discount-coupons.coupons-item';

/** Card of a coupon with its benefits, dates and restrictions. Tapping a kiosk coupon opens its code. */
@Component({
  selector: 'app-coupon-card',
  imports: [CouponDatesComponent, IconComponent, IonBadge, PointsWordPipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[style.--status]': 'colour() && `var(--ion-color-${colour()})`' },
  templateUrl: './coupon-card.html',
  styleUrl: './coupon-card.scss',
})
export class CouponCardComponent {
  readonly coupon = input.required<Coupon>();
  readonly isForKiosk = input(false, { transform: booleanAttribute });

  /** Emits when an active kiosk coupon is tapped. */
  readonly scan = output();

  protected readonly isBookingApp = injectState().isBookingApp;
  protected readonly keyPrefix = itemKeyPrefix;
  protected readonly benefits = computed(() => couponBenefits(this.coupon()));
  /** Code to tell the cashier of the store, or of another company's shop. */
  protected readonly code = computed(() => {
    const { use_type, short_coupon_code, third_party_code } = this.coupon();
    if (use_type === 'third_party') return third_party_code;
    return use_type === 'instore' ? short_coupon_code : undefined;
  });
  protected readonly minimumOrder = computed(() => minimumOrder(this.coupon()));
  protected readonly status = computed(() => displayedStatus(this.coupon(), Date.now()));
  protected readonly colour = computed(() => statusColour(this.status()));

  /** Translation keys of the coupon's restrictions. */
  protected readonly restrictions = computed(() =>
    couponRestrictions(this.coupon(), { isBookingApp: this.isBookingApp(), isForKiosk: this.isForKiosk() }),
  );

  protected readonly storeName = injectCouponStoreName(this.coupon);
}
