import { Injectable } from '@angular/core';
import { injectDialogs } from '../ui/dialogs';

// TODO(land): the order submission
@Injectable({ providedIn: 'root' })
export class CartAlertsService {
  private readonly dialogs = injectDialogs();

  openActivateCouponAlert = () => void this.dialogs.alert('coupon');
  openPendingOrderAlert = () => void this.dialogs.alert('open order');
  presentSendOrderModal = () => void this.dialogs.alert('send');
  presentSendOrderAndPayModal = () => void this.dialogs.alert('pay');
  close = () => undefined;
}
