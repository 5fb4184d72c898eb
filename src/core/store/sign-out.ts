import type { Action } from '@ngrx/store';
import { ClearQvToken, ClearUser, EndVisit, type LoginState, SetLoginState } from './auth';
import { DeliveryMethodAddressClearState } from './delivery';

/**
 * Returns the actions that remove a customer from the state. With `keepOrder`, the choices for the order stay: for a
 * person who only switches accounts. `SetLoginState` comes before `ClearUser`, because a visitor who is signed in
 * without `user` counts as a customer whose record is missing.
 */
export const forgetCustomer = (keepOrder = false, next: LoginState = 'no_login'): Action[] => [
  ...(keepOrder ? [] : [new EndVisit(), new DeliveryMethodAddressClearState()]),
  new SetLoginState(next),
  new ClearUser(),
  new ClearQvToken(),
];
