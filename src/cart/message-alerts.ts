import { filter, switchMap } from 'rxjs';
import { selectCurrentStore } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { activeMessages } from '../ordering/info-messages/info-messages';
import { injectMessageAlerts } from '../ordering/info-messages/message-alerts';
import { injectDialogs } from '../ui/dialogs';

/** Shows alerts from the store and the group in the cart, and again after each change of the store. */
export function showMessageAlerts() {
  const state = injectState();
  const dialogs = injectDialogs();
  const showAlerts = injectMessageAlerts();
  state
    .watch(state => selectCurrentStore(state)?.store_id)
    .pipe(
      filter(Boolean),
      switchMap(() => dialogs.whenNothingOpen()),
    )
    .subscribe(() => {
      const store = state.currentStore();
      // Alerts open on top of each other. The group's alerts open last, so that the customer reads them first.
      showAlerts([store, state.group()].flatMap(source => activeMessages(source?.quenvo_info_messages, 'cart', store)));
    });
}
