import type { Contest } from '../../core/records/contest';
import { activeContest, countEntries, maskedMobile, lotteryResult, phaseOf } from './contest-rules';

const contest = (contest_id: string, activeFrom: number, activeTo: number): Contest => ({
  contest_id,
  activeFrom,
  activeTo,
});

it.each([
  [9, 'upcoming', undefined],
  [10, 'running', 'summer'],
  [19, 'running', 'summer'],
  [20, 'ended', 'autumn'],
  [30, 'ended', undefined],
])(
  'at the time %i, a contest from 10 to 20 is %s, and the running contest is %s',
  (now, expectedPhase, expectedContest) => {
    const contests = [contest('summer', 10, 20), contest('autumn', 15, 30)];
    expect([phaseOf(contests[0], now), activeContest(contests, now)?.contest_id]).toEqual([
      expectedPhase,
      expectedContest,
    ]);
  },
);

it('counts the active entries in a contest', () => {
  const draw = { timestamp: 1, draws: 2 };
  expect(
    countEntries([
      { ...draw, status: 'active' },
      { ...draw, status: 'canceled' },
    ]),
  ).toBe(2);
  expect(countEntries([])).toBe(0);
});

it('returns null as the number of entries until they have loaded', () => {
  expect(countEntries(null)).toBeNull();
});

it.each([
  [17, 'winner'],
  ['18', 'alternate'],
  [19, undefined],
])('returns the result of the lottery number %s: %s', (number, expected) => {
  const winners = [
    { type: 'winner_1', lottery_number: '17' },
    { type: 'alternate_1', lottery_number: '18' },
    { type: 'void', lottery_number: '19' },
  ];
  expect(lotteryResult(number, { ...contest('summer', 1, 2), winners })).toBe(expected);
});

it.each([
  ['6912345678', '69******78'],
  ['69******78', '69******78'],
  ['691234567', '69******7'],
  ['306912345678', '30******56'],
  [undefined, undefined],
])('masks the phone number %s: %s', (mobile, expected) => expect(maskedMobile(mobile)).toBe(expected));
