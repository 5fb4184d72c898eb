import type { Action } from '@ngrx/store';
import { ClearQvToken, ClearUser, EndVisit, type LoginState, SetLoginState } from './auth';
import { DeliveryMethodAddressClearState } from './delivery';

/** Empties the state of whoever signs out. With `keepOrder` they stay, and keep what they have said about their order. */
export const forgetCustomer = (keepOrder = false, next: LoginState = 'no_login'): Action[] => [
  ...(keepOrder ? [] : [new EndVisit(), new DeliveryMethodAddressClearState()]),
  // Before the record goes: without it, somebody who is still signed in would look like one whose record can't be had.
  new SetLoginState(next),
  new ClearUser(),
  new ClearQvToken(),
];
