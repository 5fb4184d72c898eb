import type { Action } from '@ngrx/store';
import { ClearQvToken, ClearUser, EndVisit, type LoginState, SetLoginState } from './auth';
import { DeliveryMethodAddressClearState } from './delivery';

/**
 * Empties the state of whoever signs out. With `keepOrder` they stay, and keep what they have said about their order.
 * What comes next is said before they are gone, or they would pass for somebody without a record.
 */
export const forgetCustomer = (keepOrder = false, next: LoginState = 'no_login'): Action[] => [
  ...(keepOrder ? [] : [new EndVisit(), new DeliveryMethodAddressClearState()]),
  new SetLoginState(next),
  new ClearUser(),
  new ClearQvToken(),
];
