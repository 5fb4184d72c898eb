import { inject } from '@angular/core';
import { OrderSubmission } from './sending/order-submission';
import { PaymentChoice } from './payment/payment-choice';
import { PaymentGatewaysService } from './payment/payment-gateways';

export function start() {
  inject(PaymentChoice).follow();
  inject(PaymentGatewaysService).follow();
  inject(OrderSubmission).follow();
}
