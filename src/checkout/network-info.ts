import { injectState } from '../core/store/state';
import { injectDialogs } from '../ui/dialogs';
import { mustConnectNetworkInfo } from './popups';

/** Tells the customer how to join the store's network, without which a payment method does not work. */
export function injectNetworkInfo() {
  const state = injectState();
  const dialogs = injectDialogs();
  return () => {
    const { storeWifiNetworkName, storeWifiNetworkPassword } = state.currentStore() ?? {};
    const currentUser = state.user();
    void dialogs.open(mustConnectNetworkInfo, { storeWifiNetworkName, storeWifiNetworkPassword, currentUser });
  };
}
