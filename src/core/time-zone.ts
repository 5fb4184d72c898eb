import { TZDate } from '@date-fns/tz';
import type { Timestamp } from './records/scalars';
import type { Store } from './records/store';

export const timeZoneOf = (store?: Pick<Store, 'timezone'> | null): string => store?.timezone || 'Europe/Athens';

/** Converts a time to the store's time zone. The customer's device may be in another time zone. */
export const storeTime = (time: Timestamp | Date, zone: string): Date => new TZDate(Number(time), zone);
