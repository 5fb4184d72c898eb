import { pick, round } from 'es-toolkit';
import type { ReservationRequest, ReservationTable, ReservationTableSlot } from '../../core/records/reservation';
import type { Store } from '../../core/records/store';
import { timeZoneOf } from '../../core/time-zone';
import { dayInWords } from '../../ui/dates/dates';

/** Arrival and departure of the guests at the restaurant, in milliseconds. */
export interface TimeRange {
  start: number;
  end: number;
}

/** The date of a reservation is written in this language and in the store's time zone. */
interface StoreAndLanguage {
  language: string;
  store: Store;
}

/** Returns the prepayment if the customer reserves without choosing a table. */
export const prepayFor = (peopleCount: number, amountPerPerson: number) => round(peopleCount * amountPerPerson, 2);

const storeAndDate = ({ start }: TimeRange, { language, store }: StoreAndLanguage) => ({
  store_id: store.store_id,
  dateString: dayInWords(new Date(start), language, timeZoneOf(store)),
  date: `${start}`,
});

/** Returns the request for a table. Until the customer enters the number of people, `seats` is the table's minimum. */
export const requestForTable = (
  table: ReservationTable,
  period: ReservationTableSlot,
  timeRange: TimeRange,
  storeAndLanguage: StoreAndLanguage,
): ReservationRequest => ({
  ...pick(table, ['table_id']),
  ...storeAndDate(timeRange, storeAndLanguage),
  availablePeriod: period,
  prepay_amount: period.prepay_amount ?? table.prepay_amount,
  table_name: table.name,
  table_category_name: table.category_name,
  table_category_id: table.category_id,
  slot_id: period.slot_id,
  seats: table.max_seats ? table.seats : 1,
  max_seats: table.max_seats ?? table.seats,
  virtual: !!period.virtual,
});

export const requestWithoutTable = (timeRange: TimeRange, storeAndLanguage: StoreAndLanguage): ReservationRequest => ({
  ...storeAndDate(timeRange, storeAndLanguage),
  availablePeriod: timeRange,
  virtual: true,
  no_table: true,
});
