import { pick, round } from 'es-toolkit';
import type { ReservationRequest, ReservationTable, ReservationTableSlot } from '../../core/records/reservation';
import { dayInWords } from '../../ui/dates/greek-dates';

/** When somebody comes and goes, in milliseconds. */
export interface Stay {
  start: number;
  end: number;
}

/** What people without a table pay ahead. */
export const prepayFor = (people: number, perPerson: number) => round(people * perPerson, 2);

const when = ({ start }: Stay, language: string) => ({
  dateString: dayInWords(new Date(start), language),
  date: `${start}`,
});

/** How many people come is still to be said. */
export const requestForTable = (
  table: ReservationTable,
  period: ReservationTableSlot,
  stay: Stay,
  language: string,
): ReservationRequest => ({
  ...pick(table, ['table_id']),
  ...when(stay, language),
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

export const requestWithoutTable = (stay: Stay, language: string): ReservationRequest => ({
  ...when(stay, language),
  availablePeriod: stay,
  virtual: true,
  no_table: true,
});
