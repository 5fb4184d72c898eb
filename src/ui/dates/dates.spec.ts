import { timeZoneOf } from '../../core/time-zone';
import {
  formatDateTime,
  formatShortDate,
  dayInWords,
  dayName,
  isAfterToday,
  preorderDay,
  formatLongDate,
} from './dates';

const athens = 'Europe/Athens';
const seconds = (moment: string) => Date.parse(moment) / 1000;

it('formats dates in the display language', () => {
  const june = Date.parse('2024-06-01T07:05+03:00');
  expect(formatDateTime(june, 'el', athens)).toBe('Σάββατο 1 Ιουνίου, 07:05');
  expect(formatDateTime(String(june), 'en', athens)).toBe('Saturday 1 June, 07:05');
  expect(formatDateTime(Date.parse('2024-05-05T00:30+03:00'), 'el', athens)).toBe('Κυριακή 5 Μαΐου, 00:30');
  expect(formatDateTime('', 'el', athens)).toBe('');
  const may = seconds('2024-05-16T00:00+03:00');
  expect(formatLongDate(may, 'el', athens)).toBe('Πέμπτη, 16 Μαΐου');
  expect(formatLongDate(may, 'de', athens)).toBe('Donnerstag, 16. Mai');
  const newYearsEve = seconds('2024-12-31T23:59+02:00');
  expect(['el', 'en', 'de'].map(language => formatShortDate(newYearsEve, language, athens))).toEqual([
    '31/12',
    '31/12',
    '31.12.',
  ]);
  expect(preorderDay('05-01-2026', 'el')).toBe('Δευ 05-01');
  expect(preorderDay('05-01-2026', 'en')).toBe('Mon 05-01');
  expect(preorderDay('soon', 'el')).toBe('soon');
  expect(dayInWords(new Date('2024-06-01T00:30+03:00'), 'en', athens)).toBe('Sat, 01 Jun');
});

it('formats a day as "Today", "Tomorrow" or a weekday', () => {
  const now = new Date('2026-01-03T23:30+02:00');
  const days = ['03T01:00', '04T00:00', '05T00:00'].map(day => seconds(`2026-01-${day}+02:00`));
  const dayNames = (language: string) => [...days, 0].map(day => dayName(day, language, athens, now));
  expect(dayNames('el')).toEqual(['Σήμερα', 'Αύριο', 'Δευ', '']);
  expect(dayNames('en')).toEqual(['Today', 'Tomorrow', 'Mon', '']);
  // 25 October 2026 has 25 hours, because summer time ends.
  const [justAfterMidnight, nextNoon] = ['2026-10-25T00:30+03:00', '2026-10-26T12:00+02:00'];
  expect(dayName(seconds(nextNoon), 'el', athens, new Date(justAfterMidnight))).toBe('Αύριο');
});

it("formats dates in the store's time zone", () => {
  const midnight = seconds('2026-04-01T00:00+03:00');
  const inZones = <T>(format: (zone: string) => T) => [athens, 'Europe/London'].map(format);
  expect(inZones(zone => formatShortDate(midnight, 'el', zone))).toEqual(['1/4', '31/3']);
  expect(inZones(zone => formatLongDate(midnight, 'el', zone))).toEqual(['Τετάρτη, 1 Απριλίου', 'Τρίτη, 31 Μαρτίου']);
  const noon = new Date('2026-03-31T12:00+03:00');
  expect(inZones(zone => dayName(midnight, 'el', zone, noon))).toEqual(['Αύριο', 'Σήμερα']);
});

it("tells whether a preorder is for a later day in the store's time zone", () => {
  // In Athens it is a quarter past midnight.
  const now = new Date('2026-01-30T22:15Z');
  const isLaterDay = (date: string, hour?: string) => isAfterToday({ date, hour }, 'Europe/Athens', now);
  expect([
    isLaterDay('31-01-2026', '23:45'),
    isLaterDay('01-02-2026', '00:00'),
    isLaterDay('01-02-2026', '00:15'),
    isLaterDay('01-02-2026'),
    isLaterDay('soon', '12:00'),
    isAfterToday(null, 'Europe/Athens', now),
  ]).toEqual([false, false, true, false, false, false]);
});

it.each([{}, { timezone: null }, { timezone: '' }, undefined])(
  'uses the time zone of Athens for a store without a time zone: %o',
  store => {
    expect(formatShortDate(seconds('2026-04-01T00:00+03:00'), 'el', timeZoneOf(store))).toBe('1/4');
  },
);
