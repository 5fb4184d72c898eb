import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CartAlertsService } from '../checkout/cart-alerts';
import { couponProblem, isForOrders, selectCouponOrder, selectTickedCoupon } from '../checkout/coupon-problem';
import { usableCoupon } from '../checkout/usable-coupon';
import type { Coupon } from '../core/records/loyalty';
import { SetCustomerActiveCoupons } from '../core/store/cart';
import { injectVerdict } from '../core/store/inject-verdict';
import { injectState } from '../core/store/state';
import { CouponRowComponent } from '../loyalty/coupons/coupon-row';
import { hasCouponHours } from '../loyalty/coupons/coupon-schedule';
import { couponSchedule } from '../loyalty/popups';
import { AnalyticsService } from '../realtime/analytics';
import { injectDialogs } from '../ui/dialogs';
import { IconComponent } from '../ui/icon';

/** The customer's coupons, one of which an order can use. */
@Component({
  selector: 'app-cart-active-coupons',
  imports: [CouponRowComponent, IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[hidden]': '!coupons().length' },
  template: `
    <header>
      <h3>{{ 'cart.cart-components.cart-active-coupons.my-coupons' | translate }}</h3>
      @if (hasHours()) {
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="'popups.coupons-schedule-info-popup.title' | translate"
          (click)="openCouponsScheduleInfoModal()"
        >
          <app-icon src="assets/icons/info.svg" />
        </button>
      }
    </header>
    @if (order().onlyPromotions) {
      <p>{{ 'cart.cart-components.cart-active-coupons.cart-products-cant-get-coupon' | translate }}</p>
    }
    @for (coupon of coupons(); track coupon.timestamp) {
      <app-coupon-row [coupon]="coupon" [disabled]="pricing()" (tick)="clickCheckboxCoupon(coupon)" />
    }
  `,
  styles: `
    :host {
      display: block;
    }

    header {
      display: flex;
      align-items: center;
      justify-content: space-between;
    }

    .icon-button {
      margin: -10px -10px -10px 0;
    }

    p {
      margin-top: var(--space-2);
      color: var(--ion-color-danger);
      font-weight: 600;
    }

    app-coupon-row + app-coupon-row {
      border-top: 1px solid var(--line);
    }
  `,
})
export class CartActiveCouponsComponent {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly alerts = inject(CartAlertsService);
  private readonly analytics = inject(AnalyticsService);

  private readonly all = this.state.select(({ auth, cartActiveCoupons }) =>
    auth.user ? (cartActiveCoupons.activeCoupons ?? []) : [],
  );
  protected readonly coupons = computed(() => this.all().filter(isForOrders));
  protected readonly order = this.state.select(selectCouponOrder);
  protected readonly pricing = this.state.select(({ disableFinalPrice }) => disableFinalPrice.disableFinalPrice);
  protected readonly hasHours = computed(() => hasCouponHours(this.state.currentStore()));

  constructor() {
    injectVerdict('active-coupons', () => {
      const state = this.state.now(all => all);
      const usable = usableCoupon(this.all(), selectCouponOrder(state), [], false);
      return { errorMessages: [], openActiveCouponAlert: !!usable && !selectTickedCoupon(state) };
    });
  }

  /** An order takes one coupon. What speaks against it is told at once; taking the tick away always works. */
  protected clickCheckboxCoupon(coupon: Coupon) {
    const problem = !coupon.couponCheckbox && couponProblem(coupon, this.order());
    if (problem) return this.alerts.explainCoupon(problem);
    if (!coupon.couponCheckbox) this.analytics.vlAnalyticsMessage('selected_coupon', { comment: coupon.description });
    // A price that has just come has brought the coupons anew.
    const ticked = this.all().map(one => ({
      ...one,
      couponCheckbox: one.timestamp === coupon.timestamp && !coupon.couponCheckbox,
    }));
    this.state.dispatch(new SetCustomerActiveCoupons(ticked));
  }

  protected openCouponsScheduleInfoModal() {
    void this.dialogs.open(couponSchedule);
  }
}
