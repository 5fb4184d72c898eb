import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonBadge } from '@ionic/angular/ion-badge';
import { TranslateService } from '@ngx-translate/core';
import type { Reward } from '../core/records/loyalty';
import { injectState } from '../core/store/state';
import { CustomerLists } from '../customer/lists/customer-lists';
import { isReached } from '../customer/lists/reward-progress';
import { LoginPopupsService } from '../customer/sign-in/login-popups';
import { filterByChannel } from '../loyalty/coupons/coupon-facts';
import { CashOut, congratulate } from '../loyalty/points/cash-out';
import { CelebrationComponent } from '../loyalty/points/celebration';
import { injectChooseStore } from '../loyalty/points/choose-store';
import { selectRewards, storeGivesReward, storesWithReward } from '../loyalty/points/promo-rules';
import { RewardCardComponent } from '../loyalty/points/reward-card';
import { RewardLimitsComponent } from '../loyalty/points/reward-limits';
import { injectDialogs } from '../ui/dialogs';
import { injectGroupText } from '../ui/texts/group-text';
import { showError } from '../ui/with-error-alert';
import { levelName, levelsOf } from './card-levels';

const keyPrefix = 'points.rewards';

/** Rewards for points; tapping a card takes the reward. */
@Component({
  selector: 'app-reservation-rewards',
  imports: [CelebrationComponent, IonBadge, RewardCardComponent, RewardLimitsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @for (reward of rewards(); track $index) {
      <app-reward-card [reward]="reward" [hasDetailsButton]="false">
        <div class="levels" [class.plain]="!reward.image">
          @for (level of requiredLevels(reward); track level.id) {
            <ion-badge>{{ levelName(level, state.language()) }}</ion-badge>
          }
        </div>
        <app-reward-limits [reward]="reward" />
        <button type="button" [attr.aria-label]="reward.title" (click)="take(reward)"></button>
      </app-reward-card>
    }
    @if (isCelebrating()) {
      <app-celebration [speed]="1" (finished)="isCelebrating.set(false)" />
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-4);
    }

    @media (width >= 650px) {
      :host {
        grid-template-columns: 1fr 1fr;
      }
    }

    .levels {
      display: flex;
      position: absolute;
      top: var(--space-2);
      right: var(--space-2);
      gap: var(--space-1);
    }

    /* Without a picture, the levels would cover the title. */
    .plain:not(:empty) {
      position: static;
      flex-wrap: wrap;
      justify-content: center;
    }

    app-reward-limits {
      color: var(--text-soft);
      font-size: var(--type-xs);
    }

    /* Makes the whole card a button. */
    button {
      position: absolute;
      inset: 0;
      border: 0;
      border-radius: var(--corner);
      background: none;
      cursor: pointer;
    }
  `,
})
export class ReservationRewardsComponent {
  protected readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly translateService = inject(TranslateService);
  private readonly router = inject(Router);
  private readonly loginPopups = inject(LoginPopupsService);
  private readonly customerLists = inject(CustomerLists);
  private readonly chooseStore = injectChooseStore();
  private readonly cashOut = inject(CashOut);
  private readonly groupText = injectGroupText();

  private readonly allRewards = this.state.select(selectRewards);
  protected readonly rewards = computed(() => filterByChannel(this.allRewards(), 'quenvo'));
  protected readonly levelName = levelName;
  protected readonly isCelebrating = signal(false);
  private isTaking = false;

  /** Returns the card levels whose customers can take the reward; empty if every customer can. */
  protected requiredLevels({ loyaltyCardLevelsActive, loyaltyCardLevels }: Reward) {
    const levels = levelsOf(this.state.group());
    return loyaltyCardLevelsActive ? levels.filter(({ id }) => loyaltyCardLevels?.includes(id)) : [];
  }

  protected async take(reward: Reward): Promise<void> {
    const stores = this.state.now(({ stores }) => stores.stores ?? []);
    if (!storesWithReward(reward, stores, this.state.group()).length)
      return this.showAlert('homepage.store-doesnt-have-the-offer');
    const user = this.state.user();
    if (!user)
      return this.loginPopups.requireLogin(() => this.take(reward), { reason: 'please-connect-to-get-the-promo' });
    const levels = this.requiredLevels(reward);
    if (levels.length && !levels.some(({ id }) => id === user.current_loyalty_card_level?.id))
      return this.showAlert(`${keyPrefix}.you-need-loyalty-card-level-to-take-coupon`, this.groupText(levels[0].name));
    if (this.isTaking) return;
    this.isTaking = true;
    await this.confirmAndTake(reward).finally(() => (this.isTaking = false));
  }

  private async confirmAndTake(reward: Reward) {
    const { customer_id } = this.state.user()!;
    // The points may still be loading if the customer has just signed in.
    if (!this.state.now(({ points }) => points.userPoints)) {
      const hideSpinner = this.dialogs.showSpinner();
      const response = await this.customerLists.loadPoints().finally(hideSpinner);
      if (!response?.success) return void showError(this.dialogs, response);
    }
    const activePoints = this.state.now(({ points }) => points.userPoints?.pointsSystem?.active);
    if (!isReached(reward, activePoints))
      return this.showAlert(`${keyPrefix}.you-need`, reward.points, `${keyPrefix}.points-to-cash-out`);
    const question = `${this.translate(`${keyPrefix}.do-you-want-to-cash-out-your-points-to-get`, reward.title)};`;
    if (!(await this.dialogs.confirm(question, { header: `${keyPrefix}.pointsCapital` }))) return;
    const store_id = await this.chooseStore(store => storeGivesReward(reward, store, this.state.group()));
    // Another customer may have signed in since the confirmation.
    if (!store_id || customer_id !== this.state.user()?.customer_id) return;
    const hideSpinner = this.dialogs.showSpinner();
    const response = await this.cashOut.take(reward, store_id).finally(hideSpinner);
    if (!response) return;
    this.isCelebrating.set(true);
    const { role } = await congratulate(this.dialogs, response, {
      text: 'reservation-app.show-active-coupons',
      role: 'coupons',
    });
    if (role !== 'coupons') return;
    const catalogUrl = `/reservationSystem/reservation-catalog/${store_id}?showCouponsModal=true`;
    void this.router.navigateByUrl(catalogUrl, { replaceUrl: true });
  }

  private translate(...texts: unknown[]) {
    return texts.map(text => (text ? (this.translateService.instant(`${text}`) as string) : '')).join(' ');
  }

  private showAlert(...texts: unknown[]) {
    void this.dialogs.alert(this.translate(...texts));
  }
}
