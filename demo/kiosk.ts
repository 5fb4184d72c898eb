import { randomInt } from 'node:crypto';

/** Returns a code that identifies a customer or a coupon at the kiosk for five minutes. */
export const kioskCode = (now: number) => ({
  kiosk_one_time_password: String(randomInt(1_000_000)).padStart(6, '0'),
  kiosk_expiration_timestamp: now + 300_000,
});
