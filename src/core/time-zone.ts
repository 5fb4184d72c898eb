import type { Store } from './records/store';

/** The time zone by whose clocks a store lives. */
export const timeZoneOf = (store?: Pick<Store, 'timezone'> | null): string => store?.timezone || 'Europe/Athens';
