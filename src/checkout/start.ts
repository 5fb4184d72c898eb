import { inject } from '@angular/core';
import { OrderSubmission } from './order-submission';
import { PaymentChoice } from './payment-choice';
import { PaymentGatewaysService } from './payment-gateways';

export function start() {
  inject(PaymentChoice).follow();
  inject(PaymentGatewaysService).follow();
  inject(OrderSubmission).follow();
}
