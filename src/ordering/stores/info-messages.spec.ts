import type { InfoMessage } from '../../core/records/group';
import { inForce } from './info-messages';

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
