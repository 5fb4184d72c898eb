import type { DaySchedule } from '../../core/records/store';
import { soonInWords } from './dates';
import { clockTime, isOpen, nextOpening, scheduleAt, weekRows, weekWithExceptions } from './week-schedule';

const hour = 3600;
const open = (start: number, stop: number, price?: number): DaySchedule => ({
  active: true,
  time_periods: [{ start: start * hour, stop: stop * hour, price }],
});
const closed: DaySchedule = { active: false, time_periods: [] };
/** Returns a week, beginning on Sunday, that is closed except on the given days. */
const week = (days: Record<number, DaySchedule>) => Array.from({ length: 7 }, (_, day) => days[day] ?? closed);
const [SUN, MON, FRI, SAT] = [0, 1, 5, 6];

describe('weekly schedule', () => {
  // 2 January 2026 is a Friday. Athens is two hours ahead of UTC.
  const barSchedule = week({ [FRI]: { ...open(20, 2), price: 7 }, [SAT]: { active: true, price: 9 } });
  it.each([
    ['2026-01-02T17:59:59Z', { open: false, day: FRI }],
    ['2026-01-02T18:00:00Z', { open: true, day: FRI }],
    ['2026-01-02T23:59:59Z', { open: true, day: FRI, price: 7 }],
    ['2026-01-03T00:00:00Z', { open: false, day: SAT, price: 9 }],
  ])('returns whether a bar that opens on Fridays from 20:00 to 2:00 is open at %s: %o', (now, state) => {
    expect(scheduleAt(barSchedule, 'Europe/Athens', new Date(now))).toMatchObject(state);
  });

  it.each([
    ['period of an inactive day', week({ [FRI]: { ...open(20, 2), active: false } }), '2026-01-02T23:00:00Z', false],
    ['day that is open all day', week({ [SAT]: { active: true, all_day: true } }), '2026-01-03T21:59:00Z', true],
    ['period that begins and ends at the same hour', week({ [FRI]: open(12, 12) }), '2026-01-03T09:59:00Z', true],
    ['period until 24:00, at midnight', week({ [FRI]: open(12, 24) }), '2026-01-02T22:00:00Z', false],
    ['period of Saturday night, on Sunday', week({ [SAT]: open(20, 2) }), '2026-01-03T23:00:00Z', true],
    [
      'times as text',
      [{}, {}, {}, {}, {}, { available: true, time_periods: [{ start: '36000', stop: '50400' }] }, {}],
      '2026-01-02T09:00:00Z',
      true,
    ],
    ['no schedule', undefined, '2026-01-02T09:00:00Z', false],
  ] as const)('returns whether a store is open: %s', (_, days, now, expected) => {
    expect(isOpen(days as DaySchedule[], 'Europe/Athens', new Date(now))).toBe(expected);
  });

  it('opens at the local time of the store, also on the day when summer time begins', () => {
    const breakfast = week({ [SUN]: open(4, 6) });
    const isOpenAt = (zone: string, now: string) => isOpen(breakfast, zone, new Date(now));
    // Clocks go from 3:00 to 4:00 in Athens and from 2:00 to 3:00 in Berlin.
    expect(isOpenAt('Europe/Athens', '2026-03-29T00:59:00Z')).toBe(false);
    expect(isOpenAt('Europe/Athens', '2026-03-29T01:00:00Z')).toBe(true);
    expect(isOpenAt('Europe/Berlin', '2026-03-29T01:59:00Z')).toBe(false);
    expect(isOpenAt('Europe/Berlin', '2026-03-29T02:00:00Z')).toBe(true);
  });

  it('for scheduled prices, returns the price of the current hours, even if it is 0, or else the price of the day', () => {
    const price = (days: DaySchedule) =>
      scheduleAt(week({ [FRI]: days }), 'Europe/Athens', new Date('2026-01-02T10:00:00Z')).price;
    expect(price({ ...open(9, 17, 0), price: 4 })).toBe(0);
    expect(price({ ...open(9, 17), price: 4 })).toBe(4);
  });

  const monday = new Date('2026-01-05T10:00:00Z');

  it('treats an empty entry among the seven days as a closed day', () => {
    expect(isOpen([{}, open(9, 17), {}, {}, {}, {}, {}], 'Europe/Athens', monday)).toBe(true);
  });

  it('ignores an extra empty entry, which the server adds to some schedules of seven days', () => {
    expect(isOpen([{}, ...week({ [MON]: open(9, 17) })], 'Europe/Athens', monday)).toBe(true);
  });
});

it.each([
  ['2026-01-02T09:00:00Z', '20:00'],
  ['2026-01-01T21:00:00Z', 'tomorrow 20:00'],
  // The bar is still open, so there is no next opening.
  ['2026-01-02T23:00:00Z', undefined],
  ['2026-01-03T09:00:00Z', 'Friday 20:00'],
])('returns the next opening after %s of a bar that opens on Fridays at 20:00: %s', (now, words) => {
  const opening = nextOpening(week({ [FRI]: open(20, 2) }), 'Europe/Athens', new Date(now));
  expect(opening && soonInWords(opening, 'en', 'Europe/Athens', new Date(now))).toBe(words);
});

it('lists the opening hours of a week from Monday to Sunday', () => {
  const shop = week({
    [SUN]: { active: true, all_day: true },
    [MON]: {
      active: true,
      time_periods: [
        { start: 9 * hour, stop: 13 * hour },
        { start: 17 * hour, stop: 23.5 * hour },
      ],
    },
  });
  const rows = weekRows(shop);
  expect(rows).toHaveLength(7);
  expect(rows[0]).toEqual({ day: 'store-schedule.monday', kind: 'hours', hours: ['09:00 - 13:00', '17:00 - 23:30'] });
  expect(rows[1]).toMatchObject({ day: 'store-schedule.tuesday', kind: 'closed' });
  expect(rows[6]).toMatchObject({ day: 'store-schedule.sunday', kind: 'all-day' });
  expect(weekRows(null)).toEqual([]);
  expect([0, '0', 45900, 86400, 93600].map(clockTime)).toEqual(['00:00', '00:00', '12:45', '24:00', '26:00']);
});

it('returns the exceptional opening hours of today and of the next nine days', () => {
  const dates = [undefined, '30-12-2025', '31-12-2025', '01-01-2026', '09-01-2026', '10-01-2026'];
  const {
    week: days,
    today,
    upcoming: coming,
  } = weekWithExceptions(
    week({}),
    dates.map(date => ({ date, ...open(10, 24) })),
    'Europe/Athens',
    // Half past midnight in Athens, still the day before in UTC.
    new Date('2025-12-31T00:30+02:00'),
  );
  expect(today).toMatchObject({ day: 'store-schedule.wednesday', hours: ['10:00 - 00:00'] });
  expect(days).toHaveLength(6);
  expect(coming.map(({ date }) => +date)).toEqual([
    Date.parse('2026-01-01T00:00+02:00'),
    Date.parse('2026-01-09T00:00+02:00'),
  ]);
});
