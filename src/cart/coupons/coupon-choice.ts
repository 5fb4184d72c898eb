import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import {
  couponProblem,
  selectCouponOrder,
  selectHasDiscount,
  selectOwnCoupons,
} from '../../checkout/coupons/coupon-problem';
import { tickCoupon } from '../../checkout/coupons/tick-coupon';
import { usableCoupon } from '../../checkout/coupons/usable-coupon';
import { FinalPrice } from '../../checkout/price/final-price';
import { CartAlertsService } from '../../checkout/sending/cart-alerts';
import type { Coupon } from '../../core/records/loyalty';
import { registerCheckoutValidator } from '../../core/store/checkout-validators';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../customer/analytics/analytics';
import { CouponRowComponent } from '../../loyalty/coupons/coupon-row';
import { hasCouponHours } from '../../loyalty/coupons/coupon-schedule';
import { couponSchedulePopup } from '../../loyalty/popups';
import { injectDialogs } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';

/** Makes the checkout offer a usable coupon if the customer has ticked neither a coupon nor a promotion. */
export function registerCouponValidator() {
  const state = injectState();
  registerCheckoutValidator('active-coupons', () => {
    const appState = state.now(appState => appState);
    const coupon = usableCoupon(
      selectOwnCoupons(appState),
      selectCouponOrder(appState),
      appState.cart.products ?? [],
      state.isBookingApp(),
    );
    return { errorMessages: [], openActiveCouponAlert: !!coupon && !selectHasDiscount(appState) };
  });
}

/** List of coupons. The customer can tick one of them for the order. */
@Component({
  selector: 'app-coupon-choice',
  imports: [CouponRowComponent, IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  // Removes the attribute `title`, because browsers would show its translation key as a tooltip.
  host: { '[attr.title]': 'null' },
  template: `
    @if (title(); as title) {
      <header>
        <h3>{{ title | translate }}</h3>
        @if (hasHours()) {
          <button
            type="button"
            class="icon-button"
            [attr.aria-label]="'popups.coupons-schedule-info-popup.title' | translate"
            (click)="showHours()"
          >
            <app-icon src="assets/icons/info.svg" />
          </button>
        }
      </header>
    }
    @if (order().hasOnlyPromotions && coupons().length) {
      <p>{{ keyPrefix() + '.cart-products-cant-get-coupon' | translate }}</p>
    }
    @for (coupon of coupons(); track coupon.timestamp) {
      <app-coupon-row [coupon]="coupon" (tick)="toggle(coupon)" />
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
export class CouponChoiceComponent {
  readonly coupons = input.required<readonly Coupon[]>();
  readonly title = input<string>();

  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly alerts = inject(CartAlertsService);
  private readonly analytics = inject(AnalyticsService);
  private readonly price = inject(FinalPrice);

  protected readonly order = this.state.select(selectCouponOrder);
  protected readonly hasHours = computed(() => hasCouponHours(this.state.currentStore()));
  protected readonly keyPrefix = computed(() =>
    this.state.isBookingApp() ? 'reservation-app.cart-active-coupons' : 'cart.cart-components.cart-active-coupons',
  );

  /**
   * Ticks or unticks a coupon. If the coupon can't be used, shows the reason instead of ticking it. While a price is
   * pending, ticks it without this check, because the price response will contain the server's decision.
   */
  protected toggle(coupon: Coupon) {
    const problem = !coupon.couponCheckbox && !this.price.pending() && couponProblem(coupon, this.order());
    if (problem) return this.alerts.explainCoupon(problem);
    if (!coupon.couponCheckbox) this.analytics.report('selected_coupon', { coupon_description: coupon.description });
    this.state.dispatch(...this.state.now(tickCoupon(coupon, !coupon.couponCheckbox)));
  }

  protected showHours() {
    void this.dialogs.open(couponSchedulePopup);
  }
}
