import type { AlertChannels } from '../core/records/customer';

/** How customers hear of points that expire, until they have said otherwise. */
export const defaultPointsAlert: AlertChannels = { email: true };
