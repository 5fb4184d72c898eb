import { inject } from '@angular/core';
import { filter } from 'rxjs';
import { selectCurrentStore } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { InfoMessagesService } from '../ordering/stores/info-messages';
import { injectMessageAlerts } from '../ordering/stores/message-alerts';

/** Whoever comes to a cart reads what its store and the group want everybody to know there; anew for each store. */
export function showMessageAlerts() {
  const state = injectState();
  const messages = inject(InfoMessagesService);
  const showAlerts = injectMessageAlerts();
  state
    .watch(state => selectCurrentStore(state)?.store_id)
    .pipe(filter(Boolean))
    .subscribe(() => {
      const [store, group] = [state.currentStore(), state.group()];
      showAlerts([
        ...messages.checkForQuenvoInfoMessagesStore(store, 'cart'),
        ...messages.checkForQuenvoInfoMessagesGroupApp(group, store, 'cart'),
      ]);
    });
}
