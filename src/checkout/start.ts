import { inject } from '@angular/core';
import { PaymentGatewaysService } from './payment-gateways';

export function start() {
  inject(PaymentGatewaysService).startCheckPaymentGateways();
}
