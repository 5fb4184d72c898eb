import type { DaySchedule, SchedulePeriod } from '../../src/core/records/store';

const seconds = (clock: string) => {
  const [hours, minutes] = clock.split(':').map(Number);
  return hours * 3600 + minutes * 60;
};

function period(span: string, price?: number): SchedulePeriod {
  const [start, stop] = span.split('-').map(seconds);
  return { start, stop, ...(price && { price }) };
}

/** "11:00-02:00" ends on the next day; no span at all is a closed day. */
export const open = (...spans: string[]): DaySchedule => ({
  active: spans.length > 0,
  time_periods: spans.map(span => period(span)),
});

export const allDay: DaySchedule = { active: true, all_day: true, time_periods: [] };

/** Sunday first, as the app counts. */
export const week = (day: DaySchedule, others: Partial<Record<number, DaySchedule>> = {}): DaySchedule[] =>
  Array.from({ length: 7 }, (_, weekday) => others[weekday] ?? day);

export const happyHour = (span: string, price: number): DaySchedule[] =>
  week({ active: true, time_periods: [period(span, price)] });
