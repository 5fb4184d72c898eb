import { inject } from '@angular/core';
import { CardConfirmation } from './bank/card-confirmation';
import { PaymentPopups } from './bank/payment-popups';
import { Channel } from './channel/channel';
import { ConnectionNotice } from './channel/connection-notice';
import { CustomerEvents } from './channel/customer-events';
import { CouponCodes } from './coupon-codes/coupon-codes';
import { CustomerData } from './lists/customer-data';
import { CustomerLists } from './lists/customer-lists';
import { OneSignalService } from './one-signal';
import { InvoiceCompany } from './record/invoice-company';
import { Session } from './session/session';
import { TokenRenewal } from './session/token-renewal';
import { SignIn } from './sign-in/sign-in';

/** Starts all services of this layer that work without a screen. */
export function start() {
  inject(Session).startListening();
  inject(CustomerEvents).startListening();
  inject(CouponCodes).startListening();
  inject(TokenRenewal).startListening();
  inject(SignIn).startListening();
  inject(ConnectionNotice).startListening();
  inject(OneSignalService).startListening();
  inject(CustomerLists).startListening();
  inject(InvoiceCompany).startListening();
  inject(CustomerData).startListening();
  inject(CardConfirmation).startListening();
  inject(PaymentPopups).startListening();
  // Last, so that the other services receive its first events.
  inject(Channel).startListening();
}
