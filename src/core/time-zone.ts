import { TZDate } from '@date-fns/tz';
import type { Timestamp } from './records/scalars';
import type { Store } from './records/store';

/** The time zone by whose clocks a store lives. */
export const timeZoneOf = (store?: Pick<Store, 'timezone'> | null): string => store?.timezone || 'Europe/Athens';

/** By the clocks of a store: a traveller's phone may still live in the day before. */
export const storeTime = (time: Timestamp | Date, zone: string): Date => new TZDate(Number(time), zone);
