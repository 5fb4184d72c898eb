import { isEqual } from 'es-toolkit';
import type { SignedCall } from './call';

/** A request that was carried out, but whose answer has not arrived. */
export interface Unheard {
  customer_id: string;
  request: unknown;
  result: object;
  at: number;
}

/**
 * Two equal requests can be meant, so each is carried out. Only an app that has not got the answer, and sends the same
 * again within a few minutes, gets the result that is there.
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
