import type { Customer } from '../src/core/records/customer';
import type { DemoState } from './state';

/** API request or WebSocket message, with the data that its handler needs. */
export interface ApiCall<Body = Record<string, unknown>> {
  body: Body;
  /** Customer who sent the request; `undefined` without a valid token. */
  customer?: Customer;
  state: DemoState;
  /** Milliseconds since the epoch. */
  now: number;
  /** Sends an event to all open WebSockets of the customer. */
  sendEvent(customer: Customer, event: object): void;
  /** Logs a message for the developer, such as a one-time code. */
  log(line: string): void;
  /** Base URL of this server. Set only for API requests. */
  origin?: string;
  /** Resolves with false if the app gave up or lost the connection before the response arrived. */
  responseDelivered?: Promise<boolean>;
}

/** Request of a signed-in customer. */
export type SignedInCall<Body = Record<string, unknown>> = ApiCall<Body> & { customer: Customer };

/** Handles a request and returns the body of the response. */
export type Handler = (apiCall: ApiCall<never>) => object | undefined | Promise<object | undefined>;

export class HttpError extends Error {
  constructor(readonly status: number) {
    super(`Answered with status ${status}`);
  }
}

/** Restricts a handler to signed-in customers; other requests fail with status 401. */
export const requireSignIn =
  <Body>(handler: (apiCall: SignedInCall<Body>) => object | Promise<object>) =>
  (apiCall: ApiCall<Body>) => {
    if (!apiCall.customer) throw new HttpError(401);
    return handler({ ...apiCall, customer: apiCall.customer });
  };
