import type { DaySchedule, SchedulePeriod } from '../../src/core/records/store';

const secondsOfDay = (time: string) => {
  const [hours, minutes] = time.split(':').map(Number);
  return hours * 3600 + minutes * 60;
};

function period(span: string, price?: number): SchedulePeriod {
  const [start, stop] = span.split('-').map(secondsOfDay);
  return { start, stop, ...(price && { price }) };
}

/** Returns a day's opening hours. "11:00-02:00" ends on the next day. Without `spans`, the store is closed. */
export const openingHours = (...spans: string[]): DaySchedule => ({
  active: spans.length > 0,
  time_periods: spans.map(span => period(span)),
});

export const allDay: DaySchedule = { active: true, all_day: true, time_periods: [] };

/** Returns a week with equal days, except for the weekdays in `exceptions`; 0 is Sunday. */
export const week = (day: DaySchedule, exceptions: Partial<Record<number, DaySchedule>> = {}): DaySchedule[] =>
  Array.from({ length: 7 }, (_, weekday) => exceptions[weekday] ?? day);

export const happyHour = (span: string, price: number): DaySchedule[] =>
  week({ active: true, time_periods: [period(span, price)] });
