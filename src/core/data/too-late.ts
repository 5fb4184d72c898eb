/**
 * Two minutes after it was first sent, a request is not sent again: a phone may have slept since, the customer no
 * longer expects it, and the server no longer recognises it as the same.
 */
export const isTooLate = (sent_at: number) => Date.now() - sent_at > 2 * 60_000;
