import { isEqual } from 'es-toolkit';
import type { SignedCall } from './call';

/** Processed request whose response has not reached the app yet. */
export interface Unheard {
  customer_id: string;
  request: unknown;
  result: object;
  at: number;
}

/**
 * Runs `work` and returns its result. If the response got lost and the app repeats the request within five minutes,
 * returns the first result instead. All other equal requests are intended, such as a second order.
 */
export function once<Result extends object>(
  { state, customer: { customer_id }, now, answered }: SignedCall<unknown>,
  request: unknown,
  work: () => Result,
  succeeded: (result: Result) => boolean,
): Result {
  const known = state.unheard.find(
    one => one.customer_id === customer_id && now - one.at < 300_000 && isEqual(one.request, request),
  );
  const result = known ? (known.result as Result) : work();
  if (!succeeded(result)) return result;

  if (!known) state.unheard.push({ customer_id, request, result, at: now });
  void answered?.then(arrived => {
    if (arrived) state.unheard = state.unheard.filter(one => one.result !== result);
  });
  return result;
}
