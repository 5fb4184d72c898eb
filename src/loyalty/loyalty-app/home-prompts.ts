import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { filter, take } from 'rxjs';
import { LocalStorage } from '../../core/data/local-storage';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { contestWinnerPopup } from '../popups';
import { injectPointsTransfer } from './migrate-points';

/**
 * Opens two popups on the loyalty app's home page, each once per device: one offers to transfer an old member card, the
 * other announces a win in a contest.
 */
export function injectHomePrompts() {
  const state = injectState();
  const localStorage = inject(LocalStorage);
  const dialogs = injectDialogs();
  const translateService = inject(TranslateService);
  const transferPoints = injectPointsTransfer();

  let isTransferring = false;
  /** Resolves with true if the points were transferred. Otherwise, the alert stays open. */
  async function transferOldCard(number: string) {
    if (!number || isTransferring) return false;
    isTransferring = true;
    const response = await transferPoints(number);
    isTransferring = false;
    if (response && !response.success) {
      const reason: string = translateService.instant(dialogs.serverMessage(response, 'loyaltySystem'));
      void dialogs.toast('', {
        header: translateService.instant('loyaltySystem.old-card.failed', { reason }),
        duration: 4000,
      });
    } else if (response === null) void dialogs.toast('errorMessages.problem_reaching_server');
    return !!response?.success;
  }

  async function offerTransfer() {
    const { role } = await dialogs.alert('loyaltySystem.old-card.question', {
      whenIdle: () => true,
      header: 'loyaltySystem.old-card.title',
      backdropDismiss: false,
      inputs: [{ name: 'member_number', placeholder: 'loyaltySystem.old-card.number' }],
      buttons: [
        { text: 'cancel', role: 'cancel' },
        {
          text: 'OK',
          role: 'confirm',
          handler: ({ member_number }: { member_number: string }) => transferOldCard(member_number.trim()),
        },
      ],
    });
    // The alert closes without a `role` if the customer leaves the page. In this case, it opens again at the next
    // visit.
    if (role) localStorage.write('migration_modal_shown', Date.now());
    if (role === 'confirm')
      void dialogs.toast('', { header: 'loyaltySystem.old-card.transferred', color: 'success', duration: 2000 });
  }

  state
    .watch(({ auth }) => !!auth.user && !auth.user.migration_points_taken)
    .pipe(filter(Boolean), take(1))
    .subscribe(() => {
      if (!localStorage.read('migration_modal_shown')) void offerTransfer();
    });

  state
    .watch(({ auth, loyaltySystem }) =>
      loyaltySystem.latestContestWinners?.find(({ customer_id }) => customer_id === auth.user?.customer_id),
    )
    .pipe(
      filter(winner => !!winner && !localStorage.read('winnerModalSeen')),
      take(1),
    )
    .subscribe(winner => void dialogs.open(contestWinnerPopup, { winner }, { whenIdle: () => true }));
}
