import { groupOfHost } from './app/start/group-of';
import { baseLanguage } from './core/base-language';
import { availableStorage } from './core/data/available-storage';
import { catalogOptions, prefetch } from './core/data/request';
import type { GroupApp } from './core/records/group';
import type { Store } from './core/records/store';
import { fileUrl } from './core/settings';
import { firstStore, visibleStores, storeIdInUrl } from './ordering/stores/first-store';
import { nativePlatform } from './platform/native-platform';
import { supportsWebp } from './platform/webp';

/** Prefetches the group's files while the scripts are still loading. */
export async function prefetchFirstPage() {
  // In phone apps, the host name doesn't tell the group.
  if (nativePlatform()) return;
  void supportsWebp();
  const { group } = groupOfHost(location.hostname);
  const configuration = prefetch<GroupApp>(fileUrl('staticDataBaseUrl', group, 'groupapp'));
  const stores = prefetch<Store[]>(fileUrl('staticDataBaseUrl', group, 'stores'));
  void prefetch(fileUrl('staticDataBaseUrl', 'quenvothemes', group));

  const storage = availableStorage('localStorage');
  // The value is stored as JSON, with quotes.
  const savedLanguage = storage?.getItem('default_language')?.slice(1, -1);
  const language = savedLanguage || baseLanguage((await configuration.catch(() => null))?.languages) || 'el';
  void prefetch(`assets/i18n/${language}.json`);

  const path = location.hash.slice(1);
  if (!/^\/catalog\b/.test(path)) return;
  const allStores = await stores.catch(() => null);
  if (!Array.isArray(allStores) || !allStores.length) return;
  const store = firstStore(visibleStores(allStores, location.hostname), [
    storeIdInUrl(path),
    storage?.getItem('store_id'),
  ]);
  void prefetch(fileUrl('catalogBaseUrl', store, language, 'catalog'), catalogOptions);
}
