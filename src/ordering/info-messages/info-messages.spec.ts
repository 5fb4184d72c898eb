import type { InfoMessage } from '../../core/records/group';
import { type MessageVisitor, messagesForVisitor, activeMessages } from './info-messages';

const allDay = Array(7).fill({ active: true, all_day: true });
const lunch = Array(7).fill({ active: true, time_periods: [{ start: 10 * 3600, stop: 14 * 3600 }] });
const alwaysActive: InfoMessage = {
  id: '1',
  active: true,
  page: ['home', 'cart'],
  activePeriod: 'permanent',
  schedule: allDay,
};
const noon = Date.UTC(2026, 0, 5, 12);
const period = (from?: number, to?: number) =>
  ({ activePeriod: 'discrete', activeDateFrom: from?.toString(), activeDateTo: to?.toString() }) as const;

describe('active messages', () => {
  it.each([
    ['without a time limit', {}, true],
    ['inactive', { active: false }, false],
    ['for another page', { page: ['catalog'] }, false],
    ['without a period', { activePeriod: undefined }, false],
    ['within its period', period(noon - 1, noon + 1), true],
    ['whose period begins now', period(noon, noon + 1), false],
    ['whose period has ended', period(noon - 2, noon - 1), false],
    ['whose period has no end', period(noon - 1), false],
    ['for lunch, which is over in the time zone of Athens', { schedule: lunch }, false],
  ] as [string, Partial<InfoMessage>, boolean][])(
    'decides whether the page shows a message: %s (%j)',
    (_, message, shown) => {
      expect(activeMessages([{ ...alwaysActive, ...message }], 'home', undefined, noon)).toHaveLength(Number(shown));
    },
  );

  it('applies the schedule of a message in the time zone of the store', () => {
    const store = { store_id: 'harbour', timezone: 'Europe/London' };
    expect(activeMessages([{ ...alwaysActive, schedule: lunch }], 'cart', store, noon)).toHaveLength(1);
  });
});

describe('messages for a visitor', () => {
  const hour = 60 * 60 * 1000;
  const closed = (before: number) => [{ id: '1', closing_timestamp: String(noon - before) }];
  const guest: MessageVisitor = { isGuest: true, isRegular: false, closedMessages: [] };
  const regular: MessageVisitor = { isGuest: false, isRegular: true, closedMessages: [] };

  it.each([
    ['shows a message for guests to a guest', { showOnlyToGuests: true }, guest, true],
    ['hides a message for guests from customers', { showOnlyToGuests: true }, regular, false],
    [
      'shows a message for new customers to a new customer',
      { showOnlyNewCustomers: true },
      { ...regular, isRegular: false },
      true,
    ],
    ['hides a message for new customers from other customers', { showOnlyNewCustomers: true }, regular, false],
    ['hides a closed message for 23 hours', {}, { ...guest, closedMessages: closed(23 * hour - 1) }, false],
    ['shows a closed message again after 23 hours', {}, { ...guest, closedMessages: closed(23 * hour) }, true],
    [
      'shows a closed message immediately if `doNotHideOnClose` is set',
      { doNotHideOnClose: true },
      { ...guest, closedMessages: closed(0) },
      true,
    ],
  ] as [string, Partial<InfoMessage>, MessageVisitor, boolean][])(
    'decides whether the visitor sees a message: %s',
    (_, message, visitor, shown) => {
      expect(messagesForVisitor([{ ...alwaysActive, ...message }], visitor, noon)).toHaveLength(Number(shown));
    },
  );
});
