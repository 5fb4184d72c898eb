import { popup } from '../ui/dialogs';

/** Some payment methods work in the store's own network only. */
export const mustConnectNetworkInfo = popup(
  'must-connect-network-info-modal',
  () => import('./must-connect-network-info').then(file => file.MustConnectNetworkInfoModalComponent),
  { size: [320, 500] },
);
