import { inject } from '@angular/core';
import type { AlertButton } from '@ionic/core/components';
import { TranslateService } from '@ngx-translate/core';
import { DataStorageService, isSessionOver } from '../../core/data/data-storage';
import { inTurn } from '../../core/data/in-turn';
import type { Answer } from '../../core/records/answer';
import type { Reward } from '../../core/records/loyalty';
import { injectState } from '../../core/store/state';
import { CustomerLists } from '../../realtime/customer-lists';
import { type Dialogs, injectDialogs } from '../../ui/dialogs';

/** Null when the server said nothing, undefined when nobody waits for it any more. */
export const answerOf = <A>(reply: Promise<A>) =>
  reply.catch((error: unknown) => (isSessionOver(error) ? undefined : null));

/** Says why something could not be taken, and waits until that is read. */
export async function explain(dialogs: Dialogs, answer: Answer | null | undefined) {
  if (answer) await dialogs.alert(dialogs.reason(answer), { backdropDismiss: false });
  else if (answer === null) await dialogs.unreachable();
}

/** The word of success for what was taken; a film beside it may fail. */
export function congratulate(dialogs: Dialogs, answer: Answer, ...next: AlertButton[]) {
  const header = dialogs.reason({ ...answer, comments: answer.comments || 'success' });
  return dialogs.alert('', { kind: 'promo-taken', header, backdropDismiss: false, buttons: ['OK', ...next] });
}

/** Takes a reward for points, once. There is no answer where it was not taken, and the customer has been told why. */
export function injectCashOut() {
  const state = injectState();
  const data = inject(DataStorageService);
  const lists = inject(CustomerLists);
  const dialogs = injectDialogs();
  const texts = inject(TranslateService);

  /** Only for whoever sees how many there are: another window may have spent some, or an earlier tap whose answer was lost. */
  async function spend(item: Reward, store_id: string, seen: number) {
    const balance = await lists.loadPoints();
    if (!balance?.success) return balance;
    const { active = 0 } = balance.data.pointsSystem ?? {};
    if (active >= seen) return answerOf(data.usePoints({ store_id, item }));
    const words: string = texts.instant('points.rewards.your-points');
    return void dialogs.toast(`${words}: ${active}`, { color: 'warning' });
  }

  return async (reward: Reward, store_id: string) => {
    const seen = state.now(({ points }) => points.userPoints?.pointsSystem?.active) ?? 0;
    const answer = await inTurn('points', () => spend(reward, store_id, seen));
    const loaded = lists.loadPoints();
    if (answer?.success) return answer;
    // It may have been carried out all the same: nobody taps again before the points say so.
    await Promise.all([loaded, explain(dialogs, answer)]);
    return undefined;
  };
}
