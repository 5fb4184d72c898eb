import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { contestEntrant } from '../popups';

/** Asks the customer for a full name, without which nobody can win. */
export function injectFullName() {
  const state = injectState();
  const dialogs = injectDialogs();

  return async () => {
    const user = state.user();
    const named = user?.firstName?.trim() && user.lastName?.trim();
    if (!user || named || !state.group()?.contestSystemEnabled) return;
    const { role } = await dialogs.alert('loyaltySystem.entrant.name-needed', {
      header: 'loyaltySystem.entrant.title',
      backdropDismiss: false,
      buttons: [{ text: 'continue', role: 'confirm' }],
    });
    if (role === 'confirm') await dialogs.open(contestEntrant);
  };
}
