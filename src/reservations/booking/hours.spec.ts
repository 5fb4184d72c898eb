import { bookingHours } from './hours';

const at = (time: string) => Date.parse(time) / 1000;
const day = (...periods: [from: string, to: string][]) => ({
  day: 0,
  hours: periods.map(([from, to]) => ({ from: at(from), to: at(to) })),
});

/** Lists the free hours, with "-" for taken ones between them. */
const hoursText = (slots: ReturnType<typeof bookingHours>) =>
  slots
    .map(({ hour, enabled }) => (enabled ? hour : '-'))
    .join(' ')
    .replace(/(- )+/g, '- ');

const tuesday = (hour: string) => `2026-03-03T${hour}+02:00`;

it.each([
  ['none without periods', day(), 30, ''],
  ['none without `hours`', { day: 0 }, 30, ''],
  [
    'both ends of each period',
    day([tuesday('10:00'), tuesday('11:00')], [tuesday('15:00'), tuesday('15:30')]),
    30,
    '10:00 10:30 11:00 - 15:00 15:30',
  ],
  ['none if a period lies between two steps', day([tuesday('10:10'), tuesday('10:20')]), 30, ''],
  ['steps of 20 minutes', day([tuesday('10:00'), tuesday('11:00')]), 20, '10:00 10:20 10:40 11:00'],
  ['steps of 15 minutes by default', day([tuesday('10:00'), tuesday('10:30')]), 0, '10:00 10:15 10:30'],
  ['both midnights if the first one is free', day([tuesday('00:00'), tuesday('00:30')]), 30, '00:00 00:30 - 00:00'],
  ['none on the next day', day(['2026-03-03T23:00+02:00', '2026-03-04T01:00+02:00']), 30, '23:00 23:30'],
  [
    'the store’s time after the clocks went forward',
    day(['2026-03-29T10:00+03:00', '2026-03-29T10:30+03:00']),
    30,
    '10:00 10:30',
  ],
  [
    'the store’s time after the clocks went back',
    day(['2026-10-25T10:00+02:00', '2026-10-25T10:30+02:00']),
    30,
    '10:00 10:30',
  ],
])('lists the free hours of a day: %s', (_, bookableDay, minutes, expected) => {
  expect(hoursText(bookingHours(bookableDay, minutes, 'Europe/Athens'))).toBe(expected);
});

it('returns the `slotted_hours` of a day, if it has any, instead of calculating the hours', () => {
  const slotted_hours = [{ hour: '09:50', enabled: false }];
  expect(bookingHours({ ...day([tuesday('10:00'), tuesday('12:00')]), slotted_hours }, 30, 'Europe/Athens')).toBe(
    slotted_hours,
  );
});

it("returns the hours in the store's time zone", () => {
  expect(hoursText(bookingHours(day([tuesday('10:00'), tuesday('10:00')]), 30, 'Europe/Berlin'))).toBe('09:00');
});
