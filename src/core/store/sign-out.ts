import type { Action } from '@ngrx/store';
import { ClearQvToken, ClearUser, EndVisit, type LoginState, SetLoginState } from './auth';
import { DeliveryMethodAddressClearState } from './delivery';

/**
 * Returns the actions that remove a customer from the state. With `keepOrder`, the choices for the order stay, because
 * the customer only switches to another account.
 *
 * `SetLoginState` must come before `ClearUser`. Otherwise, the state would briefly contain a signed-in customer without
 * a record.
 */
export const forgetCustomer = (keepOrder = false, loginState: LoginState = 'no_login'): Action[] => [
  ...(keepOrder ? [] : [new EndVisit(), new DeliveryMethodAddressClearState()]),
  new SetLoginState(loginState),
  new ClearUser(),
  new ClearQvToken(),
];
