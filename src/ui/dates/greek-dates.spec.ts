import {
  dateDetails,
  dateFormat,
  dayInWords,
  dayName,
  isAfterToday,
  preorderDay,
  timestampToString,
} from './greek-dates';

const seconds = (year: number, month: number, day: number, hour = 0) => +new Date(year, month, day, hour) / 1000;

it('writes dates in Greek', () => {
  const june = new Date(2024, 5, 1, 7, 5).getTime();
  expect(dateDetails(june)).toBe('Σάββατο 1 Ιουνίου, 07:05');
  expect(dateDetails(String(june))).toBe('Σάββατο 1 Ιουνίου, 07:05');
  expect(dateDetails(new Date(2024, 4, 5, 0, 30).getTime())).toBe('Κυριακή 5 Μαΐου, 00:30');
  expect(dateDetails('')).toBe('');
  expect(timestampToString(seconds(2024, 4, 16))).toBe('Πέμπτη, 16 Μαΐου');
  expect(dateFormat(seconds(2024, 11, 31))).toBe('31/12');
  expect(preorderDay('05-01-2026')).toBe('Δευ 05-01');
  expect(preorderDay('soon')).toBe('soon');
  expect(dayInWords(new Date(2024, 5, 1), 'en')).toBe('Sat, 01 Jun');
});

it('names near days by their distance', () => {
  const now = new Date(2026, 0, 3, 23, 30);
  const names = [seconds(2026, 0, 3, 1), seconds(2026, 0, 4), seconds(2026, 0, 5), 0].map(day => dayName(day, now));
  expect(names).toEqual(['Σήμερα', 'Αύριο', 'Δευ', '']);
});

it('tells a preorder for a later day', () => {
  vi.useFakeTimers({ now: new Date(2026, 0, 31, 22, 15) });
  const later = (date: string, hour?: string) => isAfterToday({ date, hour });
  expect([
    later('31-01-2026', '23:45'),
    later('01-02-2026', '00:00'),
    later('01-02-2026', '00:15'),
    later('01-02-2026'),
    later('soon', '12:00'),
    isAfterToday(null),
  ]).toEqual([false, false, true, false, false, false]);
  vi.useRealTimers();
});
