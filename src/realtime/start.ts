import { inject } from '@angular/core';
import { CardConfirmation } from './card-confirmation';
import { Channel } from './channel';
import { ConnectionNotice } from './connection-notice';
import { CouponCodes } from './coupon-codes';
import { CustomerData } from './customer-data';
import { CustomerEvents } from './customer-events';
import { CustomerLists } from './customer-lists';
import { InvoiceIdentity } from './invoice-identity';
import { OneSignalService } from './one-signal';
import { Session } from './session';
import { SignIn } from './sign-in';
import { TokenRenewal } from './token-renewal';

/** All of this room that runs without a screen. */
export function start() {
  inject(Session).follow();
  inject(CustomerEvents).follow();
  inject(CouponCodes).follow();
  inject(TokenRenewal).follow();
  inject(SignIn).follow();
  inject(ConnectionNotice).follow();
  inject(OneSignalService).follow();
  inject(CustomerLists).follow();
  inject(InvoiceIdentity).follow();
  inject(CustomerData).follow();
  inject(CardConfirmation).follow();
  // Last, so that the others hear its first word.
  inject(Channel).follow();
}
