import type { AlertChannels } from '../../core/records/customer';

/** For news that the customer has not asked for. */
export const noAlert: Required<AlertChannels> = { push: false, sms: false, email: false, viber: false };

/** How customers hear of points that expire, until they have said otherwise. */
export const defaultPointsAlert: Required<AlertChannels> = { ...noAlert, email: true };
