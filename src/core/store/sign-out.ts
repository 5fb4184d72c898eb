import type { Action } from '@ngrx/store';
import { ClearQvToken, ClearUser, EndVisit, type LoginState, SetLoginState } from './auth';
import { DeliveryMethodAddressClearState } from './delivery';

/**
 * Empties the state of a customer who signs out. With `keepOrder` the person stays, as when they change to another
 * account, and so does what they have said about their order. `SetLoginState` comes first: signed in, but
 * without `user`, they would count as a customer whose record is missing.
 */
export const forgetCustomer = (keepOrder = false, next: LoginState = 'no_login'): Action[] => [
  ...(keepOrder ? [] : [new EndVisit(), new DeliveryMethodAddressClearState()]),
  new SetLoginState(next),
  new ClearUser(),
  new ClearQvToken(),
];
