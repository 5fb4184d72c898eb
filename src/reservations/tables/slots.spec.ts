import type { ReservationTableSlot } from '../../core/records/reservation';
import { isAllDay, findReservablePeriod, slotsOn } from './slots';

const day = 86_400_000;
const midnight = 1_772_488_800_000;
/** Returns the timestamp of a time such as "18:30"; from "24:00" on, it is on the next day. */
const at = (clock: string) => {
  const [hours, minutes] = clock.split(':').map(Number);
  return midnight + (hours * 60 + minutes) * 60_000;
};
const slot = (start: string, end: string, rules: Partial<ReservationTableSlot> = {}): ReservationTableSlot => ({
  slot_id: start,
  start: `${at(start)}`,
  end: `${at(end)}`,
  active: true,
  ...rules,
});
const virtualSlot = (start: string, end: string, rules = {}) => slot(start, end, { virtual: true, ...rules });
/** Slot that ends one millisecond before midnight. */
const tonight = { ...virtualSlot('12:00', '24:00'), end: `${midnight + day - 1}` };

describe('reserving a table', () => {
  it.each<[string, ReservationTableSlot[], string, string, string | undefined]>([
    ['reserves the whole slot that contains the visit', [slot('20:00', '23:00')], '21:00', '22:30', '20:00-23:00'],
    [
      'reserves only the needed part of a virtual slot',
      [virtualSlot('00:00', '24:00')],
      '18:00',
      '20:00',
      '18:00-20:00',
    ],
    ['reserves at most five hours of a virtual slot', [virtualSlot('00:00', '24:00')], '10:00', '16:00', '10:00-15:00'],
    ['reserves a virtual slot until midnight', [tonight], '22:00', '24:00', '22:00-24:00'],
    [
      'reserves across two virtual slots that meet at midnight',
      [virtualSlot('24:00', '48:00'), tonight],
      '22:00',
      '24:30',
      '22:00-24:30',
    ],
    ['refuses a taken slot', [slot('20:00', '23:00', { taken: true })], '21:00', '22:00', undefined],
    ['refuses an inactive slot', [slot('20:00', '23:00', { active: false })], '21:00', '22:00', undefined],
    ['refuses a slot that ends before the visit', [slot('20:00', '23:00')], '21:00', '23:30', undefined],
    [
      'refuses a visit across two whole slots',
      [slot('18:00', '20:00'), slot('20:00', '22:00')],
      '19:00',
      '21:00',
      undefined,
    ],
    [
      'refuses a visit that continues in a taken virtual slot',
      [tonight, virtualSlot('24:00', '48:00', { taken: true })],
      '22:00',
      '24:30',
      undefined,
    ],
    [
      'refuses a visit across a gap',
      [virtualSlot('12:00', '15:00'), virtualSlot('18:00', '24:00')],
      '14:00',
      '18:30',
      undefined,
    ],
    ['reserves a slot that has begun if the visit is later', [slot('09:45', '12:00')], '10:30', '11:30', '09:45-12:00'],
    ['refuses a time in the past', [virtualSlot('08:00', '12:00')], '09:45', '11:30', undefined],
    ['reserves a time that began 14 minutes ago', [virtualSlot('08:00', '12:00')], '09:46', '11:30', '09:46-11:30'],
    [
      'reserves the remaining time of a virtual slot that has begun',
      [virtualSlot('08:00', '12:00')],
      '10:30',
      '11:30',
      '10:30-11:30',
    ],
    [
      'reserves the earliest of several slots',
      [slot('21:00', '24:00'), slot('20:00', '23:00')],
      '21:00',
      '22:00',
      '20:00-23:00',
    ],
  ])('finds the period to reserve for a visit: %s', (_, calendar, start, end, expected) => {
    const period = findReservablePeriod(calendar, { start: at(start), end: at(end) }, at('10:00'));
    const [from, to] = expected?.split('-').map(at) ?? [];
    expect(period && [period.start, period.end]).toEqual(expected && [`${from}`, `${to}`]);
  });
});

describe.each(['UTC', 'Europe/Athens', 'Asia/Tokyo', 'America/New_York'])('on a device in %s', device => {
  const athens = 'Europe/Athens';
  beforeEach(() => void vi.stubEnv('TZ', device));

  it.each([
    ['a day with 24 hours', '03-03-2026', '2026-03-03T00:00+02:00', '2026-03-04T00:00+02:00'],
    ['a day with 23 hours', '29-03-2026', '2026-03-29T00:00+02:00', '2026-03-30T00:00+03:00'],
    ['a day with 25 hours', '25-10-2026', '2026-10-25T00:00+03:00', '2026-10-26T00:00+02:00'],
  ])("lists the slots of a day in the store's time zone: %s", (_, day, ...midnights) => {
    const [start, end] = midnights.map(Date.parse);
    const slot = (slot_id: string, from: number, to: number) => ({ slot_id, start: `${from}`, end: `${to}` });
    const lastMinute = slot('late', end - 60_000, end - 1);
    const calendar = [slot('tomorrow', end, end + 60_000), lastMinute, slot('all day', start, end - 1)];
    const slots = slotsOn({ day }, calendar, athens);
    expect(slots.map(({ slot_id }) => slot_id)).toEqual(['all day', 'late']);
    expect(slots.map(listedSlot => isAllDay(listedSlot, athens))).toEqual([true, false]);
    expect(slotsOn({ day, day_schedule: { active: false } }, calendar, athens), 'the store is closed').toEqual([]);
  });
});
