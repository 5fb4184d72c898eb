import { inject } from '@angular/core';
import { filter, switchMap } from 'rxjs';
import { selectCurrentStore } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { InfoMessagesService } from '../ordering/stores/info-messages';
import { injectMessageAlerts } from '../ordering/stores/message-alerts';
import { injectDialogs } from '../ui/dialogs';

/** Whoever comes to a cart reads what its store and the group want everybody to know there; anew for each store. */
export function showMessageAlerts() {
  const state = injectState();
  const messages = inject(InfoMessagesService);
  const dialogs = injectDialogs();
  const showAlerts = injectMessageAlerts();
  state
    .watch(state => selectCurrentStore(state)?.store_id)
    .pipe(
      filter(Boolean),
      switchMap(() => dialogs.whenClear()),
    )
    .subscribe(() => {
      const [store, group] = [state.currentStore(), state.group()];
      showAlerts([
        ...messages.checkForQuenvoInfoMessagesStore(store, 'cart'),
        ...messages.checkForQuenvoInfoMessagesGroupApp(group, store, 'cart'),
      ]);
    });
}
