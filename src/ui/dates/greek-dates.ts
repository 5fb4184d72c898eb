import { TZDate } from '@date-fns/tz';
import { addDays, differenceInCalendarDays, startOfDay } from 'date-fns';

/**
 * Where a time zone is given, dates are those of its clocks, else the device's. Some are written in Greek whatever the
 * display language.
 */
const write = (date: Date, parts: Intl.DateTimeFormatOptions, language = 'el') =>
  new Intl.DateTimeFormat(language, parts).format(date);
const weekday = (date: Date, width: 'long' | 'short', timeZone?: string) => write(date, { weekday: width, timeZone });
const dayOfMonth = (date: Date, timeZone?: string) => write(date, { day: 'numeric', month: 'long', timeZone });
const time = (date: Date, timeZone?: string) =>
  write(date, { hour: '2-digit', minute: '2-digit', hourCycle: 'h23', timeZone });

/** Undefined for a missing, zero or unreadable time. */
const at = (milliseconds: number) => (milliseconds ? new Date(milliseconds) : undefined);

/** How many midnights of a time zone lie before a moment. */
const daysAhead = (moment: Date, zone: string, now: number | Date) =>
  differenceInCalendarDays(new TZDate(+moment, zone), new TZDate(+now, zone));

/** "Σάββατο 1 Ιουνίου, 07:00", from milliseconds. */
export function dateDetails(milliseconds: number | string | null | undefined, zone: string) {
  const date = at(Number(milliseconds));
  return date ? `${weekday(date, 'long', zone)} ${dayOfMonth(date, zone)}, ${time(date, zone)}` : '';
}

/** "Πέμπτη, 16 Μαΐου", from seconds. */
export function timestampToString(seconds: number | string, zone: string) {
  const date = at(Number(seconds) * 1000);
  return date ? `${weekday(date, 'long', zone)}, ${dayOfMonth(date, zone)}` : '';
}

/** "Σήμερα", "Αύριο" or "Δευ", from seconds. */
export function dayName(seconds: number | null | undefined, zone: string, now = new Date()) {
  const date = at(Number(seconds) * 1000);
  if (!date) return '';
  const ahead = daysAhead(date, zone, now);
  if (ahead === 0) return 'Σήμερα';
  return ahead === 1 ? 'Αύριο' : weekday(date, 'short', zone);
}

/** "31/12", from seconds. */
export function dateFormat(seconds: number | null | undefined, zone: string) {
  const date = at(Number(seconds) * 1000);
  return date ? write(date, { day: 'numeric', month: 'numeric', timeZone: zone }) : '';
}

/** "Δευ 05-01" or "Mon 05-01" for a day "05-01-2026", in the display language. */
export function preorderDay(day: string, language: string) {
  const date = readDay(day);
  return date ? `${write(date, { weekday: 'short' }, language)} ${day.slice(0, 5)}` : day;
}

/** "Sat, 01 Jun" in the display language, by the clocks of a time zone. */
export function dayInWords(date: Date, language: string, timeZone: string) {
  const part = (parts: Intl.DateTimeFormatOptions) => write(date, { ...parts, timeZone }, language);
  return `${part({ weekday: 'short' })}, ${part({ day: '2-digit' })} ${part({ month: 'short' })}`;
}

/** "17:00", "tomorrow 09:00" or "Monday 09:00" in the display language, by the clocks of a time zone. */
export function soonInWords(moment: Date, language: string, zone: string, now: number | Date = Date.now()) {
  const ahead = daysAhead(moment, zone, now);
  const hour = write(moment, { hour: '2-digit', minute: '2-digit', hourCycle: 'h23', timeZone: zone }, language);
  if (ahead === 0) return hour;
  if (ahead === 1) return `${new Intl.RelativeTimeFormat(language, { numeric: 'auto' }).format(1, 'day')} ${hour}`;
  return `${write(moment, { weekday: 'long', timeZone: zone }, language)} ${hour}`;
}

/** The moment of a day "DD-MM-YYYY", at "HH:mm" or midnight; undefined for any other text. */
export function readDay(day: string, hour = '00:00', zone?: string) {
  const [date, month, year] = day.split('-').map(Number);
  const [hours, minutes] = hour.split(':').map(Number);
  const parts = [year, month - 1, date, hours, minutes] as const;
  const moment = zone ? new TZDate(...parts, zone) : new Date(...parts);
  return isNaN(moment.getTime()) ? undefined : moment;
}

/** A preorder for a later day than today: what is sold out or closed today does not concern it. */
export function isAfterToday(preorder: { date?: string; hour?: string } | null | undefined, now = new Date()) {
  if (!preorder?.date || !preorder.hour) return false;
  const moment = readDay(preorder.date, preorder.hour);
  return !!moment && moment > startOfDay(addDays(now, 1));
}
