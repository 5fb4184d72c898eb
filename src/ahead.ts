import { groupOfHost } from './app/start/group-of';
import { baseLanguage } from './core/base-language';
import { requestAhead } from './core/data/request';
import type { GroupApp } from './core/records/group';
import { fileAddress } from './core/settings';
import { phone } from './platform/phone';
import { showsWebp } from './platform/webp';

/** Asks for what the first page shows while the code that shows it is still under way. */
export async function askAhead() {
  // Only the phone itself knows the group of its app.
  if (phone()) return;
  void showsWebp();
  const { group } = groupOfHost(location.hostname);
  const configuration = requestAhead<GroupApp>(fileAddress('staticDataBaseUrl', group, 'groupapp'));
  void requestAhead(fileAddress('staticDataBaseUrl', group, 'stores'));
  void requestAhead(fileAddress('staticDataBaseUrl', 'quenvothemes', group));

  // Saved texts stand in quotes.
  const saved = navigator.cookieEnabled && localStorage.getItem('default_language')?.slice(1, -1);
  const language = saved || baseLanguage((await configuration.catch(() => null))?.languages);
  void requestAhead(`assets/i18n/${language || 'el'}.json`);
}
