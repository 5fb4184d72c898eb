import type { CartCustomOption, CartCustomOptionChoice } from '../../core/records/cart';
import { markOutOfPeriod } from './available-hours';

const athens = (time: string, offset = '+02:00') => Date.parse(`2026-03-03T${time}${offset}`);
const hours = (start: string, stop: string): CartCustomOptionChoice => ({
  timestamp: 'soup',
  selected: true,
  enableShowPeriod: true,
  // Saved in summer time. The tests run in winter time, when the choice must have the same hours.
  start_timestamp: Date.parse(`2024-07-01T${start}+03:00`),
  stop_timestamp: `${Date.parse(`2024-07-02T${stop}+03:00`)}`,
});
const option = (choice: CartCustomOptionChoice, fields: Partial<CartCustomOption> = {}): CartCustomOption => ({
  timestamp: 'o',
  type: 'radio',
  choices: [choice],
  ...fields,
});
const chosenAt = (now: number, ...options: CartCustomOption[]) =>
  markOutOfPeriod(options, now, 'Europe/Athens')[0].choices?.map(
    ({ selected, outOfPeriod }) => !!selected && !outOfPeriod,
  )[0];

it.each([
  ['08:00', '12:00', '07:59', false],
  ['08:00', '12:00', '08:00', true],
  ['08:00', '12:00', '12:00', true],
  ['08:00', '12:00', '12:01', false],
  ['22:00', '02:00', '23:30', true],
  ['22:00', '02:00', '01:30', true],
  ['22:00', '02:00', '02:01', false],
])(
  'returns whether a choice with the hours %s to %s is available at %s in the store’s time zone: %s',
  (start, stop, time, chosen) => expect(chosenAt(athens(time), option(hours(start, stop)))).toBe(chosen),
);

it('ignores the hours of a choice that has a quantity, because only choices without a quantity support hours', () => {
  expect(chosenAt(athens('20:00'), option(hours('08:00', '12:00'), { qtyEnabled: true }))).toBe(true);
});

it('ignores the hours of a choice while the customer has selected an extra for which the store waives them', () => {
  const [late, party] = [athens('20:00'), { timestamp: 'party', selected: true }];
  const exception = { option_timestamp: 'p', choices: [party] };
  const soup = { ...hours('08:00', '12:00'), ignoreShowPeriodWhenOptionObject: exception };
  expect(chosenAt(late, option(soup), option(party, { timestamp: 'p' }))).toBe(true);
  expect(chosenAt(late, option(soup), option({ ...party, selected: false }, { timestamp: 'p' }))).toBe(false);
  const soupWithoutException = { ...soup, ignoreShowPeriodWhenOptionObject: { option_timestamp: 'p' } };
  expect(chosenAt(late, option(soupWithoutException), option(party, { timestamp: 'p' }))).toBe(false);
});
