import type { Customer } from '../src/core/records/customer';
import type { DemoState } from './state';

/** What an operation or a channel message works with. */
export interface Call<Body = Record<string, unknown>> {
  body: Body;
  /** The customer whose token it is. */
  customer?: Customer;
  state: DemoState;
  /** Milliseconds since the epoch. */
  now: number;
  /** Sends an event to every open user channel of the customer. */
  tell(customer: Customer, event: object): void;
  /** Prints where the back end was started. */
  log(line: string): void;
  /** Where this very server is reached. */
  origin?: string;
  /** Whether the answer arrives: an app that gives up, or loses the connection, never reads it. */
  answered?: Promise<boolean>;
}

/** A call with a valid token. */
export type SignedCall<Body = Record<string, unknown>> = Call<Body> & { customer: Customer };

/** Gives the answer's body. Each handler names the fields of the body that it reads. */
export type Handler = (call: Call<never>) => object | undefined | Promise<object | undefined>;

export class HttpError extends Error {
  constructor(readonly status: number) {
    super(`Answered with status ${status}`);
  }
}

/** For customers only: without a valid token the answer is a 401. */
export const signedIn =
  <Body>(handler: (call: SignedCall<Body>) => object | Promise<object>) =>
  (call: Call<Body>) => {
    if (!call.customer) throw new HttpError(401);
    return handler({ ...call, customer: call.customer });
  };
