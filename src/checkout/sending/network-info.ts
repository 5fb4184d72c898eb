import type { Store } from '../../core/records/store';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { mustConnectNetworkInfoPopup } from '../popups';

/** Returns a function that shows name and password of the store's Wi-Fi. */
export function injectNetworkInfo() {
  const state = injectState();
  const dialogs = injectDialogs();
  return ({ storeWifiNetworkName, storeWifiNetworkPassword }: Partial<Store> = state.currentStore() ?? {}) => {
    const currentUser = state.user();
    void dialogs.open(mustConnectNetworkInfoPopup, { storeWifiNetworkName, storeWifiNetworkPassword, currentUser });
  };
}
