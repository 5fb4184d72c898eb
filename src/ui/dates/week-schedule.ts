import { TZDate } from '@date-fns/tz';
import { differenceInCalendarDays } from 'date-fns';
import { minBy } from 'es-toolkit';
import type { Amount, Numeric } from '../../core/records/scalars';
import type { DaySchedule, ExceptionDay, Schedule, SchedulePeriod } from '../../core/records/store';
import { parseDay } from './dates';

export interface ScheduleState {
  open: boolean;
  /** Weekday whose hours apply, 0 for Sunday. After midnight, yesterday's hours may still apply. */
  day: number;
  all_day: boolean;
  /** Price of the current period, or the day's price if the period has none. */
  price?: Amount;
}

/** Returns whether the schedule is open at `now` in the given time zone, with the day and price that apply. */
export function scheduleAt(
  days: Schedule | null | undefined,
  zone: string,
  now: number | Date = Date.now(),
): ScheduleState {
  const week = sevenDays(days);
  const localTime = new TZDate(+now, zone);
  const minute = localTime.getHours() * 60 + localTime.getMinutes();
  const today = localTime.getDay();
  const yesterday = (today + 6) % 7;

  const stateOf = (open: boolean, day: number, period?: SchedulePeriod) => {
    const { all_day = false, price } = week[day] ?? {};
    return { open, day, all_day, price: period?.price ?? price };
  };
  if (week[today]?.all_day && isOpenDay(week[today])) return stateOf(true, today);
  const currentPeriod = periodAt(minute, week[today]);
  if (currentPeriod) return stateOf(true, today, currentPeriod);
  // Yesterday's last period may run past midnight.
  const pastMidnight = periodAt(minute + minutesPerDay, week[yesterday]);
  return pastMidnight ? stateOf(true, yesterday, pastMidnight) : stateOf(false, today);
}

/** Returns whether the schedule is open. A week that never closes needs no `TZDate`, which is slow to create. */
export const isOpen = (...options: Parameters<typeof scheduleAt>) =>
  sevenDays(options[0]).every(day => day.all_day && isOpenDay(day)) || scheduleAt(...options).open;

/** Returns the next opening; undefined if the schedule is open now, or closed for a week. */
export function nextOpening(
  days: Schedule | null | undefined,
  zone: string,
  now: number | Date = Date.now(),
): Date | undefined {
  if (isOpen(days, zone, now)) return undefined;
  const week = sevenDays(days);
  const localTime = new TZDate(+now, zone);
  const openings = Array.from({ length: 8 }, (_, ahead) => {
    const timeAt = (minute: number) =>
      new TZDate(
        localTime.getFullYear(),
        localTime.getMonth(),
        localTime.getDate() + ahead,
        0,
        minute,
        localTime.timeZone ?? '',
      );
    const day = week[timeAt(0).getDay()];
    if (!isOpenDay(day)) return [];
    return day.all_day ? [timeAt(0)] : (day.time_periods ?? []).map(({ start }) => timeAt(toMinutes(start)));
  });
  return minBy(
    openings.flat().filter(opening => +opening > +now),
    Number,
  );
}

const minutesPerDay = 24 * 60;
const toMinutes = (seconds: Numeric) => Math.floor(Number(seconds) / 60) || 0;
const isOpenDay = (day?: DaySchedule) => !!(day?.active || day?.available);

/** Returns the period at `minute`, counted from the beginning of `day`: 1500 is 1:00 on the next day. */
function periodAt(minute: number, day?: DaySchedule) {
  if (!isOpenDay(day)) return undefined;
  return day?.time_periods?.find(period => {
    const [start, stop] = [toMinutes(period.start), toMinutes(period.stop)];
    return start <= minute && minute < (stop > start ? stop : stop + minutesPerDay);
  });
}

/**
 * Returns seven days from Sunday on. Some schedules contain empty entries in addition to the seven days; these entries
 * are dropped. In other schedules, an empty entry is a closed day.
 */
function sevenDays(days?: Schedule | null): DaySchedule[] {
  const entries = Object.values(days ?? {});
  const filledEntries = entries.filter(day => day && Object.keys(day).length);
  const week = filledEntries.length < 7 ? entries : filledEntries;
  return Array.from({ length: 7 }, (_, weekday) => week[weekday] ?? {});
}

/** Opening hours of a day, formatted for display. */
export interface DayHours {
  /** Translation key of the weekday. */
  day: string;
  kind: 'closed' | 'all-day' | 'hours';
  /** Periods such as "09:00 - 13:00"; empty unless `kind` is "hours". */
  hours: string[];
}

/** Returns the rows of a week, Monday first; empty without a schedule. */
export function weekRows(days?: Schedule | null): DayHours[] {
  if (!days || !Object.keys(days).length) return [];
  const [sunday, ...otherDays] = sevenDays(days).map((day, weekday) => dayHours(day, weekday, clockTime));
  return [...otherDays, sunday];
}

/**
 * Returns the usual opening hours of the week and the exceptions. If today is an exception, `today` contains its hours,
 * and `week` lacks this weekday. `upcoming` contains the exceptions of the next nine days.
 */
export function weekWithExceptions(
  days: Schedule | null | undefined,
  exceptions: ExceptionDay[] | null | undefined,
  zone: string,
  now: number | Date = Date.now(),
) {
  const localTime = new TZDate(+now, zone);
  const exceptionDays = (exceptions ?? []).flatMap(day => {
    const date = parseDay(day.date ?? '', '00:00', zone);
    return date
      ? { date, ahead: differenceInCalendarDays(date, localTime), ...dayHours(day, date.getDay(), timeOfDay) }
      : [];
  });
  const today = exceptionDays.findLast(({ ahead }) => ahead === 0);
  return {
    week: weekRows(days).filter(({ day }) => day !== today?.day),
    today,
    upcoming: exceptionDays.filter(({ ahead }) => ahead > 0 && ahead < 10),
  };
}

const weekdays = ['sunday', 'monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday'];

function dayHours(day: DaySchedule, weekday: number, formatTime: (seconds: Numeric) => string): DayHours {
  const kind = !day.active ? 'closed' : day.all_day ? 'all-day' : 'hours';
  const periods = (kind === 'hours' && day.time_periods) || [];
  return {
    day: `store-schedule.${weekdays[weekday]}`,
    kind,
    hours: periods.map(({ start, stop }) => `${formatTime(start)} - ${formatTime(stop)}`),
  };
}

/** Formats seconds after midnight as "HH:mm"; the result may be 24:00 or later. */
export function clockTime(seconds: Numeric) {
  const totalMinutes = toMinutes(seconds);
  return [Math.floor(totalMinutes / 60), totalMinutes % 60].map(part => String(part).padStart(2, '0')).join(':');
}

/** Formats like `clockTime`, but with 00:00 for the end of a day. */
const timeOfDay = (seconds: Numeric) => clockTime(Number(seconds) % (minutesPerDay * 60));
