import { popup } from '../ui/dialogs';

export const bankPage = popup('paymentModal', () =>
  import('./piraeus-three-ds-popup').then(file => file.PiraeusThreeDsPopupComponent),
);
