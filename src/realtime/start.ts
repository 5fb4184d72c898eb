import { inject } from '@angular/core';
import { BankPage } from './bank-page';
import { ConnectionNotice } from './connection-notice';
import { CustomerData } from './customer-data';
import { CustomerEvents } from './customer-events';
import { CustomerLists } from './customer-lists';
import { InvoiceIdentity } from './invoice-identity';
import { OneSignalService } from './one-signal';
import { SignIn } from './sign-in';
import { TokenRenewal } from './token-renewal';

export function start() {
  inject(CustomerEvents);
  inject(TokenRenewal);
  inject(SignIn);
  inject(ConnectionNotice);
  inject(OneSignalService);
  inject(CustomerLists);
  inject(InvoiceIdentity).follow();
  inject(CustomerData).follow();
  inject(BankPage).follow();
}
