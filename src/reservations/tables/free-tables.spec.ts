import type { ReservationTable } from '../../core/records/reservation';
import { areasWithAvailability, fitsPeople, peopleBounds, stepPeople } from './free-tables';

const table = (seats: number, max_seats?: number): ReservationTable => ({
  table_id: `${seats}`,
  seats,
  max_seats,
});

describe('number of people', () => {
  const bounds = peopleBounds({ tables: { hall: [table(2, 4), table(8, 10)], roof: [table(3)] } })!;

  it('is limited by the smallest and the largest table', () => {
    expect(bounds).toEqual({ minPeople: 2, maxPeople: 10 });
    expect(peopleBounds({ tables: {} })).toBeUndefined();
    expect(peopleBounds({ tables: { roof: [table(3)] } }), 'no table has `max_seats`').toBeUndefined();
  });

  it.each([
    [null, 'increase', 2],
    [null, 'decrease', null],
    [9, 'increase', 10],
    [10, 'increase', 10],
    [3, 'decrease', 2],
    [2, 'decrease', 2],
  ] as const)('changes from %s with the button "%s" to %s', (from, direction, to) =>
    expect(stepPeople(from, direction, bounds)).toBe(to),
  );
});

it('offers all tables until the number of people is chosen, then only tables of a suitable size', () => {
  const checkTables = (peopleCount: number | null) =>
    [table(2, 4), table(5, 8), table(2, 3), table(2)].map(candidate => fitsPeople(candidate, peopleCount));
  expect(checkTables(4)).toEqual([true, false, false, false]);
  expect(checkTables(null)).toEqual([true, true, true, true]);
});

it.each([
  ['open', [{ day: '03-03-2026' }], true],
  ['closed', [{ day: '03-03-2026', day_schedule: { active: false } }], false],
  ['not listed', [{ day: '04-03-2026' }], false],
])('offers free tables only if the restaurant is open on the chosen day: %s', (_, reservationDays, isOffered) => {
  const [start, end] = ['20:00', '23:00'].map(time => Date.parse(`2026-03-03T${time}+02:00`));
  const calendar = [{ slot_id: 'evening', start: `${start}`, end: `${end}`, active: true }];
  const [hall] = areasWithAvailability(
    {
      categories: [{ category_id: 'hall' }],
      tables: { hall: [{ ...table(2), calendar }, table(4)] },
      reservationDays,
    },
    { now: 0, zone: 'Europe/Athens', timeRange: { start, end } },
  );
  expect(!!hall.tables[0].availablePeriod).toBe(isOffered);
});
