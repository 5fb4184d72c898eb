import type { AlertChannels } from '../../core/records/customer';

/** Default for notifications that customers have to turn on themselves. */
export const noAlert: Required<AlertChannels> = { push: false, sms: false, email: false, viber: false };

/** Default for notifications about expiring points: e-mail only. */
export const defaultPointsAlert: Required<AlertChannels> = { ...noAlert, email: true };
