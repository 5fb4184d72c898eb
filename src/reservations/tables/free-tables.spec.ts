import type { ReservationTable } from '../../core/records/reservation';
import { fitsPeople, peopleBounds, stepPeople } from './free-tables';

const table = (seats: number, max_seats?: number): ReservationTable => ({
  table_id: `${seats}`,
  seats,
  max_seats,
  calendar: [],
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
