/**
 * Returns true if a request was first sent more than two minutes ago. Don't send it again then, because the customer no
 * longer expects it.
 */
export const isTooLate = (sent_at: number) => Date.now() - sent_at > 2 * 60_000;
