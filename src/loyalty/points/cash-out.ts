import { Injectable, inject } from '@angular/core';
import type { AlertButton } from '@ionic/core/components';
import { TranslateService } from '@ngx-translate/core';
import { differenceBy, isEqual, omit, pick } from 'es-toolkit';
import { DataStorageService, responseOrNull } from '../../core/data/data-storage';
import { LocalStorage } from '../../core/data/local-storage';
import { withLock } from '../../core/data/with-lock';
import type { ApiResult } from '../../core/records/api-result';
import type { RewardBalance, Reward, InFlightReward } from '../../core/records/loyalty';
import { injectState } from '../../core/store/state';
import { CustomerLists } from '../../customer/lists/customer-lists';
import { type Dialogs, injectDialogs } from '../../ui/dialogs';
import { showError } from '../../ui/with-error-alert';

/** Opens an alert that tells the customer that they got a reward or coupon. */
export function congratulate(dialogs: Dialogs, response: ApiResult, ...buttons: AlertButton[]) {
  const header = dialogs.serverMessage(response);
  return dialogs.alert('', { id: 'promo-taken', header, backdropDismiss: false, buttons: ['OK', ...buttons] });
}

/**
 * Returns whether the reward's points were spent. A lower balance proves it even if the new coupon isn't listed yet. A
 * new coupon proves it even if the customer has earned points meanwhile.
 */
export function isTaken({ points }: Reward, before: RewardBalance, now: RewardBalance): boolean {
  const price = Number(points);
  const newCoupons =
    before.coupons && now.coupons ? differenceBy(now.coupons, before.coupons, coupon => coupon.timestamp) : [];
  return now.active <= before.active - price || newCoupons.some(coupon => Number(coupon.points) === price);
}

const hour = 60 * 60_000;
const couponCreated: ApiResult = { success: true, comment_id: 'coupon_created' };

/**
 * Exchanges points for rewards. The server can't tell a retry from a second purchase, so a request without a response
 * is stored on the device. The next attempt first checks whether that request succeeded, even in another window or
 * after a reload.
 */
@Injectable({ providedIn: 'root' })
export class CashOut {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly customerLists = inject(CustomerLists);
  private readonly dialogs = injectDialogs();
  private readonly translateService = inject(TranslateService);
  private readonly localStorage = inject(LocalStorage);

  /** Resolves with undefined if the reward was not taken; the customer then sees the reason. */
  async take(reward: Reward, store_id: string): Promise<ApiResult | undefined> {
    const shownPoints = this.currentBalance().active;
    const response = await withLock('points', () =>
      this.spendPoints(omit(reward, ['user_points_percent']), store_id, shownPoints),
    );
    if (response?.success) {
      void this.customerLists.loadPoints();
      return response;
    }
    void showError(this.dialogs, response);
    return undefined;
  }

  /** Spends the points unless the balance is now lower than the `shownPoints`. Another window may have spent some. */
  private async spendPoints(reward: Reward, store_id: string, shownPoints: number) {
    const pointsResponse = await this.reloadBalance();
    if (!pointsResponse?.success) return pointsResponse;
    const lastAttempt = this.localStorage.read('rewardUnderWay');
    if (lastAttempt && isEqual(lastAttempt.reward, reward) && this.hasSucceeded(lastAttempt)) return couponCreated;
    const before = this.currentBalance();
    if (before.active < shownPoints) {
      const label: string = this.translateService.instant('points.rewards.your-points');
      return void this.dialogs.toast(`${label}: ${before.active}`, { color: 'warning' });
    }
    const attempt = { customer_id: this.state.user()?.customer_id ?? '', reward, before, sent_at: Date.now() };
    this.localStorage.write('rewardUnderWay', attempt);
    const response = await responseOrNull(this.data.usePoints({ store_id, item: reward }));
    if (response !== null) {
      this.localStorage.remove('rewardUnderWay');
      return response;
    }
    // Updates `sent_at`, because the phone may have slept since the request. `hasSucceeded` ignores requests older than
    // an hour.
    const unansweredAttempt = { ...attempt, sent_at: Date.now() };
    this.localStorage.write('rewardUnderWay', unansweredAttempt);
    await this.reloadBalance();
    return this.hasSucceeded(unansweredAttempt) ? couponCreated : null;
  }

  /**
   * Returns whether an earlier request without a response succeeded. Ignores requests older than an hour, since the
   * customer has seen their balance by then.
   */
  private hasSucceeded({ customer_id, reward, before, sent_at }: InFlightReward): boolean {
    const isRecentAndOwn = customer_id === this.state.user()?.customer_id && Date.now() - sent_at < hour;
    const isRewardTaken = isRecentAndOwn && isTaken(reward, before, this.currentBalance());
    if (isRewardTaken) this.localStorage.remove('rewardUnderWay');
    return isRewardTaken;
  }

  private async reloadBalance() {
    const [pointsResponse] = await Promise.all([this.customerLists.loadPoints(), this.customerLists.loadCoupons()]);
    return pointsResponse;
  }

  private currentBalance(): RewardBalance {
    return this.state.now(({ points, customerCoupons }) => ({
      active: points.userPoints?.pointsSystem?.active ?? 0,
      coupons: customerCoupons.allCoupons?.map(coupon => pick(coupon, ['timestamp', 'points'])) ?? null,
    }));
  }
}
