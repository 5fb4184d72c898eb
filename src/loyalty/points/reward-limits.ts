import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Reward } from '../../core/records/loyalty';
import { injectState } from '../../core/store/state';
import { storeName } from '../../ui/texts/store-name';
import { minimumOrder, orderTypeLimitKey } from '../coupons/coupon-facts';
import { storesWhereValid } from './promo-rules';

/**
 * Limits of the coupon that a reward gives: only for the kiosk, for orders from an amount, for some order types, or for
 * one of the stores.
 */
@Component({
  selector: 'app-reward-limits',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (reward().only_kiosk) {
      <p>{{ 'kiosk-page.kiosk-get-promo-modal.this-promo-is-only-kiosk' | translate }}</p>
    }
    @if (minimumOrder(); as amount) {
      <p>
        {{
          (isBookingApp() ? 'reservation-app.cart-active-coupons.minimum-order' : 'points.rewards.order-greater-than')
            | translate
        }}: {{ amount }}
      </p>
    }
    @if (orderTypeLimit(); as text) {
      <p>{{ text | translate }}</p>
    }
    @if (onlyStoreName(); as name) {
      <p>
        {{ 'discount-coupons.coupons-item.valid-to-store' | translate }} <b>{{ name }}</b>
      </p>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-2);
    }

    :host(:empty) {
      display: none;
    }
  `,
})
export class RewardLimitsComponent {
  readonly reward = input.required<Reward>();

  private readonly state = injectState();
  private readonly stores = this.state.select(({ stores }) => stores.stores ?? []);
  protected readonly isBookingApp = this.state.isBookingApp;
  protected readonly minimumOrder = computed(() => minimumOrder(this.reward()));
  protected readonly orderTypeLimit = computed(() =>
    this.isBookingApp() ? undefined : orderTypeLimitKey(this.reward()),
  );
  /** Name of the only store that gives the reward. Empty if several stores give it, or none. */
  protected readonly onlyStoreName = computed(() => {
    const [store, ...otherStores] = storesWhereValid(this.reward(), this.stores(), this.state.group());
    const isLimited = store && !otherStores.length && this.stores().length > 1;
    return isLimited ? storeName(store, this.state.language()) : '';
  });
}
