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

const texts = 'cart.cart-components.cart-active-coupons';
const item = 'discount-coupons.coupons-item';

/** A coupon to tick for an order. Its host owns the tick: one that it does not take up changes nothing. */
@Component({
  selector: 'app-coupon-row',
  imports: [CouponDatesComponent, EuroPipe, IconComponent, IonBadge, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './coupon-row.html',
  styleUrl: './coupon-row.scss',
})
export class CouponRowComponent {
  readonly coupon = input.required<Coupon>();
  readonly disabled = input(false, { transform: booleanAttribute });

  readonly tick = output();

  protected readonly bookings = injectState().bookings;
  protected readonly texts = computed(() => (this.bookings() ? 'reservation-app.cart-active-coupons' : texts));
  protected readonly item = item;
  protected readonly worth = computed(() => couponWorth(this.coupon()));
  protected readonly colour = computed(() => statusColour(this.coupon().status));

  /** The amount is what keeps it from being used. */
  protected readonly tooSmall = computed(() => {
    const { validCombo, validDate, validMinOrder } = this.coupon();
    return !!validCombo && !!validDate && !validMinOrder;
  });

  /** What the order has to be like, as keys. */
  protected readonly limits = computed(() => {
    const coupon = this.coupon();
    return [
      coupon.preorder_only && `${texts}.coupon-can-be-used-only-for-preorder`,
      coupon.online_payment_only && `${texts}.coupon-can-be-used-only-for-online-payment`,
      coupon.only_mobile_apps && !phone() && `${texts}.coupon-can-be-used-only-from-mobile-apps`,
      !this.bookings() && onlyFor(coupon),
      coupon.status === 'pending_confirmation' && `${item}.coupon-must-be-confirmed-from-store`,
    ].filter(limit => !!limit) as string[];
  });
}
