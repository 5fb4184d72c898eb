import { TZDate } from '@date-fns/tz';
import { differenceInCalendarDays } from 'date-fns';
import { minBy } from 'es-toolkit';
import type { Amount, Numeric } from '../../core/records/scalars';
import type { DaySchedule, ExceptionDay, Schedule, SchedulePeriod } from '../../core/records/store';
import { readDay } from './dates';

export interface ScheduleState {
  open: boolean;
  /** The weekday that decided, 0 for Sunday: after midnight it may be yesterday's. */
  day: number;
  all_day: boolean;
  /** The period's, else the day's. */
  price?: Amount;
}

/** What a weekly schedule says at a moment by the clocks of its time zone. */
export function scheduleAt(
  days: Schedule | null | undefined,
  zone: string,
  now: number | Date = Date.now(),
): ScheduleState {
  const week = sevenDays(days);
  const clock = new TZDate(+now, zone);
  const minute = clock.getHours() * 60 + clock.getMinutes();
  const today = clock.getDay();
  const yesterday = (today + 6) % 7;

  const state = (open: boolean, day: number, period?: SchedulePeriod) => {
    const { all_day = false, price } = week[day] ?? {};
    return { open, day, all_day, price: period?.price ?? price };
  };
  if (week[today]?.all_day && isOpenDay(week[today])) return state(true, today);
  const running = periodAt(minute, week[today]);
  if (running) return state(true, today, running);
  // Yesterday's last period may run past midnight.
  const pastMidnight = periodAt(minute + minutesOfDay, week[yesterday]);
  return pastMidnight ? state(true, yesterday, pastMidnight) : state(false, today);
}

/** A week that is open throughout needs no clock of a time zone, which takes long to make. */
export const isOpen = (...when: Parameters<typeof scheduleAt>) =>
  sevenDays(when[0]).every(day => day.all_day && isOpenDay(day)) || scheduleAt(...when).open;

/** When it opens next; nothing while it is open, or when it stays closed for a week. */
export function nextOpening(
  days: Schedule | null | undefined,
  zone: string,
  now: number | Date = Date.now(),
): Date | undefined {
  if (isOpen(days, zone, now)) return undefined;
  const week = sevenDays(days);
  const clock = new TZDate(+now, zone);
  const openings = Array.from({ length: 8 }, (_, ahead) => {
    const timeAt = (minute: number) =>
      new TZDate(clock.getFullYear(), clock.getMonth(), clock.getDate() + ahead, 0, minute, clock.timeZone ?? '');
    const day = week[timeAt(0).getDay()];
    if (!isOpenDay(day)) return [];
    return day.all_day ? [timeAt(0)] : (day.time_periods ?? []).map(({ start }) => timeAt(minutes(start)));
  });
  return minBy(
    openings.flat().filter(opening => +opening > +now),
    Number,
  );
}

const minutesOfDay = 24 * 60;
const minutes = (seconds: Numeric) => Math.floor(Number(seconds) / 60) || 0;
const isOpenDay = (day?: DaySchedule) => !!(day?.active || day?.available);

/** The minute counts from the midnight on which the day begins. */
function periodAt(minute: number, day?: DaySchedule) {
  if (!isOpenDay(day)) return undefined;
  return day?.time_periods?.find(period => {
    const [start, stop] = [minutes(period.start), minutes(period.stop)];
    return start <= minute && minute < (stop > start ? stop : stop + minutesOfDay);
  });
}

/** Empty entries are padding where seven days remain without them; else each keeps the place of a closed day. */
function sevenDays(days?: Schedule | null): DaySchedule[] {
  const all = Object.values(days ?? {});
  const filled = all.filter(day => day && Object.keys(day).length);
  const week = filled.length < 7 ? all : filled;
  return Array.from({ length: 7 }, (_, weekday) => week[weekday] ?? {});
}

/** When a day is open, as it is shown. */
export interface DayHours {
  /** Translation key of the weekday. */
  day: string;
  kind: 'closed' | 'all-day' | 'hours';
  /** "09:00 - 13:00" each; only of the kind "hours". */
  hours: string[];
}

/** The rows of a week, Monday first; none without a schedule. */
export function weekRows(days?: Schedule | null): DayHours[] {
  if (!days || !Object.keys(days).length) return [];
  const [sunday, ...others] = sevenDays(days).map((day, weekday) => dayHours(day, weekday, clockTime));
  return [...others, sunday];
}

/** A week with its exception days: today's takes the place of its weekday, those of the next nine days are told. */
export function weekWithExceptions(
  days: Schedule | null | undefined,
  exceptions: ExceptionDay[] | null | undefined,
  zone: string,
  now: number | Date = Date.now(),
) {
  const clock = new TZDate(+now, zone);
  const dated = (exceptions ?? []).flatMap(day => {
    const date = readDay(day.date, '00:00', zone);
    return date
      ? { date, ahead: differenceInCalendarDays(date, clock), ...dayHours(day, date.getDay(), timeOfDay) }
      : [];
  });
  const today = dated.findLast(({ ahead }) => ahead === 0);
  return {
    week: weekRows(days).filter(({ day }) => day !== today?.day),
    today,
    coming: dated.filter(({ ahead }) => ahead > 0 && ahead < 10),
  };
}

const weekdays = ['sunday', 'monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday'];

function dayHours(day: DaySchedule, weekday: number, write: (seconds: Numeric) => string): DayHours {
  const kind = !day.active ? 'closed' : day.all_day ? 'all-day' : 'hours';
  const periods = (kind === 'hours' && day.time_periods) || [];
  return {
    day: `store-schedule.${weekdays[weekday]}`,
    kind,
    hours: periods.map(({ start, stop }) => `${write(start)} - ${write(stop)}`),
  };
}

/** Seconds after midnight as "HH:mm", up to 24:00 and beyond. */
export function clockTime(seconds: Numeric) {
  const all = minutes(seconds);
  return [Math.floor(all / 60), all % 60].map(part => String(part).padStart(2, '0')).join(':');
}

/** The same as a clock shows it: a day ends at 00:00. */
const timeOfDay = (seconds: Numeric) => clockTime(Number(seconds) % (minutesOfDay * 60));
