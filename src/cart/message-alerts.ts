import { inject } from '@angular/core';
import { filter } from 'rxjs';
import type { InfoMessage } from '../core/records/group';
import { selectCurrentStore } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { InfoMessagesService } from '../ordering/stores/info-messages';
import { injectDialogs } from '../ui/dialogs';
import { injectGroupText } from '../ui/texts/group-text';
import { withoutMarkup } from '../ui/texts/without-markup';

/** Opens what the store and the group want everybody to read who comes to the cart, anew for each store. */
export function showMessageAlerts() {
  const state = injectState();
  const dialogs = injectDialogs();
  const messages = inject(InfoMessagesService);
  const groupText = injectGroupText();

  function show({ id, title, description, auto_dismiss, auto_dismiss_seconds: seconds }: InfoMessage) {
    const text = [title, description].map(part => withoutMarkup(groupText(part))).filter(Boolean);
    const kind = `cart-message-${id}`;
    void dialogs.alert(text.join('\n'), { kind, cssClass: 'info-message-alert' });
    if (auto_dismiss && seconds) setTimeout(() => dialogs.close(kind), Number(seconds) * 1000);
  }

  state
    .watch(all => selectCurrentStore(all)?.store_id)
    .pipe(filter(Boolean))
    .subscribe(() => {
      const [store, group] = [state.currentStore(), state.group()];
      [
        ...messages.checkForQuenvoInfoMessagesStore(store, 'cart'),
        ...messages.checkForQuenvoInfoMessagesGroupApp(group, store, 'cart'),
      ]
        .filter(({ view_type }) => view_type?.includes('alert'))
        .forEach(show);
    });
}
