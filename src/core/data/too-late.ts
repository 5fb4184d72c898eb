/**
 * Whether what was sent then may no longer be sent again; a phone may have slept since. Much later nobody wants it any
 * more, nor does a server know it by its request.
 */
export const isTooLate = (sent_at: number) => Date.now() - sent_at > 2 * 60_000;
