import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input, output } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { TranslatePipe } from '@ngx-translate/core';
import type { Coupon } from '../../core/records/loyalty';
import { injectState } from '../../core/store/state';
import { phone } from '../../platform/phone';
import { IconComponent } from '../../ui/icon';
import { EuroPipe } from '../../ui/texts/euro';
import { CouponDatesComponent } from './coupon-dates';
import { couponWorth, onlyFor, statusColour } from './coupon-facts';
import { injectCouponStore } from './coupon-store';

const item = 'discount-coupons.coupons-item';
const inCart = 'cart.cart-components.cart-active-coupons';

/** What a coupon gives, to whom it is open and until when. One for the kiosk opens its code when tapped. */
@Component({
  selector: 'app-coupon-card',
  imports: [CouponDatesComponent, EuroPipe, IonBadge, IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[style.--status]': 'colour() && `var(--ion-color-${colour()})`' },
  templateUrl: './coupon-card.html',
  styleUrl: './coupon-card.scss',
})
export class CouponCardComponent {
  readonly coupon = input.required<Coupon>();
  readonly kiosk = input(false, { transform: booleanAttribute });

  /** An active coupon for the kiosk was tapped. */
  readonly scan = output();

  protected readonly bookings = injectState().bookings;
  protected readonly texts = item;
  protected readonly worth = computed(() => couponWorth(this.coupon()));
  protected readonly colour = computed(() => statusColour(this.coupon().status));

  /** What stands in the way of using it, as keys. */
  protected readonly limits = computed(() => {
    const coupon = this.coupon();
    return [
      coupon.preorder_only && `${item}.coupon-can-be-used-only-for-preorder`,
      coupon.online_payment_only && `${inCart}.coupon-can-be-used-only-for-online-payment`,
      coupon.only_mobile_apps &&
        !phone() &&
        !(this.kiosk() && this.bookings()) &&
        `${inCart}.coupon-can-be-used-only-from-mobile-apps`,
      coupon.status === 'pending_confirmation' && `${item}.coupon-must-be-confirmed-from-store`,
      !this.kiosk() && !this.bookings() && onlyFor(coupon),
    ].filter(limit => !!limit) as string[];
  });

  protected readonly store = injectCouponStore(this.coupon);
}
