import type { Store } from '../../core/records/store';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { mustConnectNetworkInfoPopup } from '../popups';

/** Opens the popup that explains how to join the store's network, which a payment method requires. */
export function injectNetworkInfo() {
  const state = injectState();
  const dialogs = injectDialogs();
  return ({ storeWifiNetworkName, storeWifiNetworkPassword }: Partial<Store> = state.currentStore() ?? {}) => {
    const currentUser = state.user();
    void dialogs.open(mustConnectNetworkInfoPopup, { storeWifiNetworkName, storeWifiNetworkPassword, currentUser });
  };
}
