import { inject } from '@angular/core';
import { PaymentChoice } from './payment/payment-choice';
import { PaymentGatewaysService } from './payment/payment-gateways';
import { OrderSubmission } from './sending/order-submission';

export function start() {
  inject(PaymentChoice).follow();
  inject(PaymentGatewaysService).follow();
  inject(OrderSubmission).follow();
}
