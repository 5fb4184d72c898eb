import type { Action } from '@ngrx/store';
import { ClearQvToken, ClearUser, EndVisit } from './auth';
import { DeliveryMethodAddressClearState } from './delivery';

/** Empties the state of whoever signs out. With `keepOrder` they stay, and keep what they have said about their order. */
export const forgetCustomer = (keepOrder = false): Action[] => [
  ...(keepOrder ? [] : [new EndVisit(), new DeliveryMethodAddressClearState()]),
  new ClearUser(),
  new ClearQvToken(),
];
