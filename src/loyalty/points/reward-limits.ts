import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Reward } from '../../core/records/loyalty';
import { minimumOrder, orderTypeLimitKey } from '../coupons/coupon-facts';

/** Limits of the coupon that a reward gives: only for the kiosk, for orders from an amount, or for some order types. */
@Component({
  selector: 'app-reward-limits',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (reward().only_kiosk) {
      <p>{{ 'kiosk-page.kiosk-get-promo-modal.this-promo-is-only-kiosk' | translate }}</p>
    }
    @if (minimumOrder(); as amount) {
      <p>{{ 'points.rewards.order-greater-than' | translate }}: {{ amount }}</p>
    }
    @if (orderTypeLimit(); as text) {
      <p>{{ text | translate }}</p>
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

  protected readonly minimumOrder = computed(() => minimumOrder(this.reward()));
  protected readonly orderTypeLimit = computed(() => orderTypeLimitKey(this.reward()));
}
