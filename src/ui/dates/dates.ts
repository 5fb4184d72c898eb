import { TZDate } from '@date-fns/tz';
import { addDays, differenceInCalendarDays, startOfDay } from 'date-fns';
import { capitalize } from 'es-toolkit';

/** Returns the locale for dates: British for English, so that 31 December is "31/12". */
export const dateLocale = (language: string): string => (language === 'en' ? 'en-GB' : language);

/** Returns a function that formats parts of the date, in the device's time zone by default. */
const formatterFor = (date: Date, language: string, timeZone?: string) => (parts: Intl.DateTimeFormatOptions) =>
  new Intl.DateTimeFormat(dateLocale(language), { ...parts, timeZone }).format(date);

const timeFormat = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const;
const dayFormat = { day: 'numeric', month: 'long' } as const;

const toDate = (milliseconds: number) => (milliseconds ? new Date(milliseconds) : undefined);

/** Returns how many days `moment` is after `now` in the time zone, 0 for the same day. */
const daysAhead = (moment: Date, zone: string, now: number | Date) =>
  differenceInCalendarDays(new TZDate(+moment, zone), new TZDate(+now, zone));

/** Returns "today" or "tomorrow" in the display language. */
const nearDay = (ahead: number, language: string) =>
  new Intl.RelativeTimeFormat(language, { numeric: 'auto' }).format(ahead, 'day');

/** Formats milliseconds as "Saturday 1 June, 07:00". */
export function formatDateTime(milliseconds: number | string | null | undefined, language: string, zone: string) {
  const date = toDate(Number(milliseconds));
  if (!date) return '';
  const format = formatterFor(date, language, zone);
  return `${format({ weekday: 'long' })} ${format(dayFormat)}, ${format(timeFormat)}`;
}

/** Formats seconds as "Thursday, 16 May". */
export function formatLongDate(seconds: number | string, language: string, zone: string) {
  const date = toDate(Number(seconds) * 1000);
  if (!date) return '';
  const format = formatterFor(date, language, zone);
  return `${format({ weekday: 'long' })}, ${format(dayFormat)}`;
}

/** Formats seconds as "Today", "Tomorrow" or "Mon". */
export function dayName(seconds: number | null | undefined, language: string, zone: string, now = new Date()) {
  const date = toDate(Number(seconds) * 1000);
  if (!date) return '';
  const ahead = daysAhead(date, zone, now);
  if (ahead === 0 || ahead === 1) return capitalize(nearDay(ahead, language));
  return formatterFor(date, language, zone)({ weekday: 'short' });
}

/** Formats seconds as "31/12". */
export function formatShortDate(seconds: number | null | undefined, language: string, zone: string) {
  const date = toDate(Number(seconds) * 1000);
  return date ? formatterFor(date, language, zone)({ day: 'numeric', month: 'numeric' }) : '';
}

/** Formats the day "05-01-2026" as "Mon 05-01". */
export function preorderDay(day: string, language: string) {
  const date = parseDay(day);
  return date ? `${formatterFor(date, language)({ weekday: 'short' })} ${day.slice(0, 5)}` : day;
}

/** Formats a date as "Sat, 01 Jun". */
export function dayInWords(date: Date, language: string, zone: string) {
  const format = formatterFor(date, language, zone);
  return `${format({ weekday: 'short' })}, ${format({ day: '2-digit' })} ${format({ month: 'short' })}`;
}

/** Formats a date as "17:00", "tomorrow 09:00" or "Monday 09:00". */
export function soonInWords(moment: Date, language: string, zone: string, now: number | Date = Date.now()) {
  const ahead = daysAhead(moment, zone, now);
  const format = formatterFor(moment, language, zone);
  if (ahead === 0) return format(timeFormat);
  return `${ahead === 1 ? nearDay(1, language) : format({ weekday: 'long' })} ${format(timeFormat)}`;
}

/** Parses a day "DD-MM-YYYY" and an hour "HH:mm"; returns undefined for any other text. */
export function parseDay(day: string, hour = '00:00', zone?: string) {
  const [date, month, year] = day.split('-').map(Number);
  const [hours, minutes] = hour.split(':').map(Number);
  const parts = [year, month - 1, date, hours, minutes] as const;
  const moment = zone ? new TZDate(...parts, zone) : new Date(...parts);
  return isNaN(moment.getTime()) ? undefined : moment;
}

/**
 * Returns whether the preorder is for a later day, so that today's opening hours and sold-out products don't matter.
 * The midnight at the end of today still belongs to today.
 */
export function isAfterToday(
  preorder: { date?: string; hour?: string } | null | undefined,
  zone: string,
  now: number | Date,
) {
  if (!preorder?.date || !preorder.hour) return false;
  const moment = parseDay(preorder.date, preorder.hour, zone);
  return !!moment && moment > startOfDay(addDays(new TZDate(+now, zone), 1));
}
