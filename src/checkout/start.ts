import { inject } from '@angular/core';
import { PaymentChoice } from './payment/payment-choice';
import { PaymentGatewaysService } from './payment/payment-gateways';
import { OrderSubmission } from './sending/order-submission';

export function start() {
  inject(PaymentChoice).startListening();
  inject(PaymentGatewaysService).startListening();
  inject(OrderSubmission).startListening();
}
