import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../../core/store/state';
import { isReached } from '../../customer/lists/reward-progress';
import { RewardBarComponent } from '../../loyalty/points/reward-bar';
import { injectDialogs } from '../../ui/dialogs';
import { cashOutPointsPopup } from '../popups';

/** The customer's points, their progress towards the highest reward, and a button to exchange them. */
@Component({
  selector: 'app-cart-points',
  imports: [IonButton, RewardBarComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[hidden]': '!activePoints()' },
  template: `
    <div>
      <h3>{{ 'cart.cart-components.cart-points.points' | translate }}</h3>
      <span>{{ 'cart.cart-components.cart-points.your-points' | translate }}: {{ activePoints() }}</span>
    </div>
    @if (highestReward(); as reward) {
      <div>
        <app-reward-bar [reward]="reward" [activePoints]="activePoints()" />
        @if (isRewardReached()) {
          <ion-button size="small" (click)="chooseReward()">
            {{ 'homepage.point-system.cash-out-points' | translate }}
          </ion-button>
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-2);
    }

    div {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2) var(--space-3);
      align-items: center;
      justify-content: space-between;
    }

    app-reward-bar {
      flex: 1 1 7rem;
    }

    ion-button {
      flex: none;
    }

    span {
      color: var(--text-soft);
      font-variant-numeric: tabular-nums;
    }
  `,
})
export class CartPointsComponent {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();

  /** Points that the customer can use. Without any, the section is hidden. */
  protected readonly activePoints = this.state.select(({ points }) => points.userPoints?.pointsSystem?.active ?? 0);
  protected readonly highestReward = this.state.select(({ points }) => points.highestReward);
  protected readonly isRewardReached = computed(
    () => !!this.highestReward() && isReached(this.highestReward()!, this.activePoints()),
  );

  protected chooseReward() {
    void this.dialogs.open(cashOutPointsPopup);
  }
}
