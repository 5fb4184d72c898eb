import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import type { Reward } from '../../core/records/loyalty';
import { selectHasKiosk } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { isReached } from '../../customer/lists/reward-progress';
import { injectDialogs } from '../../ui/dialogs';
import { SegmentComponent } from '../../ui/segment';
import { type PromoChannel, filterByChannel, promoChannels } from '../coupons/coupon-facts';
import { injectPromo } from './promo-opener';
import { selectRewards } from './promo-rules';
import { RewardCardsComponent } from './reward-cards';

/** Rewards for points, with the customer's progress towards each. */
@Component({
  selector: 'app-rewards',
  imports: [RewardCardsComponent, SegmentComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (points(); as points) {
      <p class="balance">
        {{ 'points.rewards.your-points' | translate }}: <b>{{ points.active }}</b>
      </p>
    }
    @if (hasKiosk() && hasKioskOnlyRewards()) {
      <app-segment [options]="channels" [value]="channel()" (choose)="channel.set($event)" />
    }
    <app-reward-cards
      [rewards]="shownRewards()"
      [points]="points()"
      [hasTakeButtons]="isAnyRewardReached()"
      (opened)="openReward($event)"
    />
    @if (hasKiosk() && !shownRewards().length) {
      <p class="none">
        {{
          (channel() === 'kiosk' ? 'points.rewards.no-kiosk-rewards-found' : 'points.rewards.no-rewards-found')
            | translate
        }}
      </p>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-4);
    }

    .balance {
      justify-self: center;
      padding: var(--space-2) var(--space-4);
      border-radius: var(--round);
      background: var(--accent-soft);
      color: var(--accent-text);
    }

    .none {
      text-align: center;
    }
  `,
})
export class RewardsComponent {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly openPromoPopup = injectPromo();

  protected readonly channels = promoChannels;
  protected readonly channel = signal<PromoChannel>('quenvo');
  protected readonly hasKiosk = this.state.select(selectHasKiosk);
  protected readonly points = this.state.select(({ auth, points }) =>
    auth.user ? points.userPoints?.pointsSystem : undefined,
  );
  private readonly rewards = this.state.select(selectRewards);
  protected readonly shownRewards = computed(() =>
    filterByChannel(this.rewards(), this.hasKiosk() ? this.channel() : 'quenvo'),
  );
  protected readonly hasKioskOnlyRewards = computed(() => this.rewards().some(({ only_kiosk }) => only_kiosk));
  protected readonly isAnyRewardReached = computed(
    () => !!this.points() && this.rewards().some(reward => isReached(reward, this.points()?.active)),
  );

  protected async openReward(reward: Reward) {
    const result = await this.openPromoPopup(reward, 'reward');
    if (!result) return;
    const isForKiosk = this.hasKiosk() && (reward.only_kiosk || reward.kiosk);
    const question = 'kiosk-page.do-you-want-to-use-the-coupon-to-kiosk';
    if (isForKiosk && (reward.only_kiosk || (await this.dialogs.confirm(question, { header: 'information' }))))
      void this.router.navigateByUrl('/kiosk?openFirstCoupon=true', { replaceUrl: true });
    else if (result === 'navigate_coupons_tab')
      void this.router.navigateByUrl('/discount-coupons', { replaceUrl: true });
  }
}
