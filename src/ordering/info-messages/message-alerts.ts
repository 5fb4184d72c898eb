import type { InfoMessage } from '../../core/records/group';
import { injectDialogs } from '../../ui/dialogs';
import { injectGroupText } from '../../ui/texts/group-text';
import { withoutMarkup } from '../../ui/texts/without-markup';

/** Returns a function that opens messages of type "alert" as alerts. */
export function injectMessageAlerts() {
  const dialogs = injectDialogs();
  const groupText = injectGroupText();

  function openAlert({ id, title, description, auto_dismiss, auto_dismiss_seconds: seconds }: InfoMessage) {
    const lines = [title, description].map(part => withoutMarkup(groupText(part))).filter(Boolean);
    const alertId = `info-message-${id}`;
    void dialogs.alert(lines.join('\n'), { id: alertId, cssClass: 'info-message-alert' });
    if (auto_dismiss && seconds) setTimeout(() => dialogs.close(alertId), Number(seconds) * 1000);
  }

  return (messages: InfoMessage[]) =>
    messages.filter(({ view_type }) => view_type?.includes('alert')).forEach(openAlert);
}
