import { isEqual } from 'es-toolkit';
import type { SignedInCall } from './call';

/** Result of a request whose response has not reached the app yet. */
export interface UndeliveredResult {
  customer_id: string;
  request: unknown;
  result: object;
  time: number;
}

/**
 * Runs `work` and returns its result. If the response got lost and the app repeats the request within `minutes`,
 * returns the first result instead. Once the response has arrived, an equal request runs `work` again, since the
 * customer may want to order the same products twice.
 */
export function runOnce<Result extends object>(
  { state, customer: { customer_id }, now, responseDelivered }: SignedInCall<unknown>,
  request: unknown,
  work: () => Result,
  isSuccess: (result: Result) => boolean,
  minutes = 5,
): Result {
  const previousEntry = state.undeliveredResults.find(
    entry =>
      entry.customer_id === customer_id && now - entry.time < minutes * 60_000 && isEqual(entry.request, request),
  );
  const result = previousEntry ? (previousEntry.result as Result) : work();
  if (!isSuccess(result)) return result;

  if (!previousEntry) state.undeliveredResults.push({ customer_id, request, result, time: now });
  void responseDelivered?.then(isDelivered => {
    if (isDelivered) state.undeliveredResults = state.undeliveredResults.filter(entry => entry.result !== result);
  });
  return result;
}
