import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Reward } from '../../core/records/loyalty';
import { recalculatePrice } from '../../core/store/cart';
import { injectState } from '../../core/store/state';
import { CustomerLists } from '../../customer/lists/customer-lists';
import { isReached } from '../../customer/lists/reward-progress';
import { CashOut, congratulate } from '../../loyalty/points/cash-out';
import { CelebrationComponent } from '../../loyalty/points/celebration';
import { storeGivesReward } from '../../loyalty/points/promo-rules';
import { RewardCardComponent } from '../../loyalty/points/reward-card';
import { RewardLimitsComponent } from '../../loyalty/points/reward-limits';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';

/** Popup in which the customer exchanges points for rewards. */
@Component({
  selector: 'app-cart-points-rewards-modal',
  imports: [CelebrationComponent, PopupShellComponent, RewardCardComponent, RewardLimitsComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="cart.cart-components.cart-points.cart-points-rewards-modal.title">
      @if (points(); as points) {
        <p>
          {{ 'cart.cart-components.cart-points.your-points' | translate }}: <b>{{ points.active }}</b>
        </p>
      }
      @for (reward of rewards(); track $index) {
        <app-reward-card
          [reward]="reward"
          [points]="points()"
          [hasDetailsButton]="false"
          [hasTakeButton]="isGivenHere(reward) && isReached(reward, points()?.active)"
          [busy]="popup.locked()"
          (takePressed)="take(reward)"
        >
          <app-reward-limits [reward]="reward" />
          @if (!isGivenHere(reward)) {
            <p class="limit">{{ 'homepage.store-doesnt-have-the-offer' | translate }}</p>
          }
        </app-reward-card>
      }
      @if (isCelebrating()) {
        <app-celebration (finished)="isCelebrating.set(false)" />
      }
    </app-popup-shell>
  `,
  styles: `
    p {
      text-align: center;
    }

    app-reward-card {
      margin-top: var(--space-3);
    }

    app-reward-limits,
    .limit {
      color: var(--ion-color-danger);
      font-size: var(--type-xs);
    }
  `,
})
export class CartPointsRewardsModalComponent {
  readonly popup = injectPopup();
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly cashOut = inject(CashOut);

  protected readonly isCelebrating = signal(false);

  protected readonly points = this.state.select(({ points }) => points.userPoints?.pointsSystem);
  protected readonly rewards = computed(() =>
    (this.state.group()?.points?.rewards ?? []).filter(({ active }) => active),
  );
  protected readonly isReached = isReached;

  constructor() {
    void inject(CustomerLists).loadPoints();
  }

  protected isGivenHere(reward: Reward): boolean {
    const store = this.state.currentStore();
    return !!store && storeGivesReward(reward, store, this.state.group());
  }

  protected async take(reward: Reward) {
    const question = 'points.rewards.do-you-want-to-cash-out-your-points';
    if (this.popup.locked() || !(await this.dialogs.confirm(question, { header: 'points.rewards.pointsCapital' })))
      return;
    this.popup.lock(true);
    const response = await this.cashOut.take(reward, this.state.currentStore()?.store_id ?? '').catch(() => undefined);
    this.popup.lock(false);
    if (response) {
      // The next price response contains the new coupon.
      this.state.dispatch(recalculatePrice());
      this.isCelebrating.set(true);
      await congratulate(this.dialogs, response);
      this.popup.close();
    }
  }
}
