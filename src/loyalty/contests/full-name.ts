import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { contestEntrantPopup } from '../popups';

/** Returns a function that asks for the customer's full name if it is missing, since contest winners need one. */
export function injectFullNamePrompt() {
  const state = injectState();
  const dialogs = injectDialogs();

  const isNameMissing = () => {
    const user = state.user();
    const hasFullName = user?.firstName?.trim() && user.lastName?.trim();
    return !!user && !hasFullName && !!state.group()?.contestSystemEnabled;
  };

  return async () => {
    if (!isNameMissing()) return;
    const { role } = await dialogs.alert('loyaltySystem.entrant.name-needed', {
      whenIdle: isNameMissing,
      header: 'loyaltySystem.entrant.title',
      backdropDismiss: false,
      buttons: [{ text: 'continue', role: 'confirm' }],
    });
    if (role === 'confirm') await dialogs.open(contestEntrantPopup);
  };
}
