import type { InfoMessage } from '../../core/records/group';
import { type Reader, forReader, inForce } from './info-messages';

const allDay = Array(7).fill({ active: true, all_day: true });
const lunch = Array(7).fill({ active: true, time_periods: [{ start: 10 * 3600, stop: 14 * 3600 }] });
const always: InfoMessage = {
  id: '1',
  active: true,
  page: ['home', 'cart'],
  activePeriod: 'permanent',
  schedule: allDay,
};
const noon = Date.UTC(2026, 0, 5, 12);
const period = (from?: number, to?: number) =>
  ({ activePeriod: 'discrete', activeDateFrom: from?.toString(), activeDateTo: to?.toString() }) as const;

describe('info messages', () => {
  it.each([
    ['a permanent one', {}, true],
    ['one that is off', { active: false }, false],
    ['one for another page', { page: ['catalog'] }, false],
    ['one without a period', { activePeriod: undefined }, false],
    ['one of these days', period(noon - 1, noon + 1), true],
    ['one that begins now', period(noon, noon + 1), false],
    ['one that has ended', period(noon - 2, noon - 1), false],
    ['one without an end', period(noon - 1), false],
    ['one for lunch, which is over by the clock of Athens', { schedule: lunch }, false],
  ] as [string, Partial<InfoMessage>, boolean][])('show %s: %j', (_, message, shown) => {
    expect(inForce([{ ...always, ...message }], 'home', undefined, noon)).toHaveLength(Number(shown));
  });

  it('go by the clock of the store', () => {
    const store = { store_id: 'harbour', timezone: 'Europe/London' };
    expect(inForce([{ ...always, schedule: lunch }], 'cart', store, noon)).toHaveLength(1);
  });
});

describe('an info message is shown', () => {
  const hour = 60 * 60 * 1000;
  const closed = (before: number) => [{ id: '1', closing_timestamp: String(noon - before) }];
  const guest: Reader = { guest: true, regular: false, closed: [] };
  const regular: Reader = { guest: false, regular: true, closed: [] };

  it.each([
    ['to guests, if it is for them', { showOnlyToGuests: true }, guest, true],
    ['to nobody else', { showOnlyToGuests: true }, regular, false],
    ['to new customers, if it is for them', { showOnlyNewCustomers: true }, { ...regular, regular: false }, true],
    ['not to others', { showOnlyNewCustomers: true }, regular, false],
    ['not on the day on which it was closed', {}, { ...guest, closed: closed(23 * hour - 1) }, false],
    ['on the next day', {}, { ...guest, closed: closed(23 * hour) }, true],
    ['at once, if it does not mind', { doNotHideOnClose: true }, { ...guest, closed: closed(0) }, true],
  ] as [string, Partial<InfoMessage>, Reader, boolean][])('%s', (_, message, reader, shown) => {
    expect(forReader([{ ...always, ...message }], reader, noon)).toHaveLength(Number(shown));
  });
});
