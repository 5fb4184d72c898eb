import { Injectable, inject } from '@angular/core';
import type { AlertButton } from '@ionic/core/components';
import { TranslateService } from '@ngx-translate/core';
import { differenceBy, isEqual, omit } from 'es-toolkit';
import { DataStorageService, answerOf } from '../../core/data/data-storage';
import { inTurn } from '../../core/data/in-turn';
import type { Answer } from '../../core/records/answer';
import type { Coupon, Reward } from '../../core/records/loyalty';
import { injectState } from '../../core/store/state';
import { CustomerLists } from '../../realtime/customer-lists';
import { explain } from '../../ui/ask';
import { type Dialogs, injectDialogs } from '../../ui/dialogs';

/** The word of success for what was taken; a film beside it may fail. */
export function congratulate(dialogs: Dialogs, answer: Answer, ...next: AlertButton[]) {
  const header = dialogs.reason({ ...answer, comments: answer.comments || 'success' });
  return dialogs.alert('', { kind: 'promo-taken', header, backdropDismiss: false, buttons: ['OK', ...next] });
}

/** What tells whether a reward was taken. */
interface Purse {
  active: number;
  coupons: Coupon[] | null;
}

/** Whether points have become the coupon of a reward. Others may have been earned meanwhile, or the coupon be still to come. */
export function isTaken({ points }: Reward, before: Purse, now: Purse): boolean {
  const price = Number(points);
  const fresh = before.coupons && now.coupons ? differenceBy(now.coupons, before.coupons, one => one.timestamp) : [];
  return now.active <= before.active - price || fresh.some(coupon => Number(coupon.points) === price);
}

const made: Answer = { success: true, comment_id: 'coupon_created' };

/** Takes rewards for points, each of them once: the server can't tell a second try from a second wish. */
@Injectable({ providedIn: 'root' })
export class CashOut {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly lists = inject(CustomerLists);
  private readonly dialogs = injectDialogs();
  private readonly texts = inject(TranslateService);
  /** Nobody knows whether this reward was taken. */
  private open?: { customer_id?: string; reward: Reward; before: Purse };

  /** There is no answer where the reward was not taken, and the customer has been told why. */
  async take(reward: Reward, store_id: string): Promise<Answer | undefined> {
    const seen = this.purse().active;
    const answer = await inTurn('points', () => this.spend(omit(reward, ['user_points_percent']), store_id, seen));
    if (answer?.success) {
      void this.lists.loadPoints();
      return answer;
    }
    await explain(this.dialogs, answer);
    return undefined;
  }

  /** Only for whoever sees how many points there are: another window may have spent some. */
  private async spend(reward: Reward, store_id: string, seen: number) {
    const balance = await this.look();
    if (!balance?.success) return balance;
    if (this.wasTaken(reward)) return made;
    const before = this.purse();
    if (before.active < seen) {
      const words: string = this.texts.instant('points.rewards.your-points');
      return void this.dialogs.toast(`${words}: ${before.active}`, { color: 'warning' });
    }
    this.open = { customer_id: this.state.user()?.customer_id, reward, before };
    const answer = await answerOf(this.data.usePoints({ store_id, item: reward }));
    if (answer === null) await this.look();
    else this.open = undefined;
    return answer ?? (this.wasTaken(reward) ? made : answer);
  }

  /** By an earlier request, whose answer got lost. */
  private wasTaken(reward: Reward): boolean {
    const { open } = this;
    const same = open && open.customer_id === this.state.user()?.customer_id && isEqual(open.reward, reward);
    if (!same || !isTaken(reward, open.before, this.purse())) return false;
    this.open = undefined;
    return true;
  }

  private async look() {
    const [balance] = await Promise.all([this.lists.loadPoints(), this.lists.loadCoupons()]);
    return balance;
  }

  private purse(): Purse {
    return this.state.now(({ points, customerCoupons }) => ({
      active: points.userPoints?.pointsSystem?.active ?? 0,
      coupons: customerCoupons.allCoupons,
    }));
  }
}
