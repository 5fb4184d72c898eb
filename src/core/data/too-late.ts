/**
 * Returns true if a request was first sent more than two minutes ago. Don't send it again then: the customer no longer
 * expects it, and the server no longer recognises it as the same request.
 */
export const isTooLate = (sent_at: number) => Date.now() - sent_at > 2 * 60_000;
