import type { Contest } from '../../core/records/contest';
import { activeContest, countEntries, maskedMobile, lotteryResult, phaseOf } from './contest-rules';

const contest = (contest_id: string, activeFrom: number, activeTo: number): Contest => ({
  contest_id,
  activeFrom,
  activeTo,
});

it.each([
  [9, 'upcoming'],
  [10, 'running'],
  [19, 'running'],
  [20, 'ended'],
])('returns the phase at the timestamp %i of a contest that runs from 10 to 20: %s', (now, expected) => {
  expect(phaseOf(contest('summer', 10, 20), now)).toBe(expected);
});

it.each([
  [9, undefined],
  [10, 'summer'],
  [19, 'summer'],
  [20, 'autumn'],
  [30, undefined],
])('returns the contest that is running at the timestamp %i: %s', (now, expected) => {
  const contests = [contest('summer', 10, 20), contest('autumn', 15, 30)];
  expect(activeContest(contests, now)?.contest_id).toBe(expected);
});

it('counts only the active entries in a contest', () => {
  const draw = { timestamp: 1, draws: 2 };
  expect(
    countEntries([
      { ...draw, status: 'active' },
      { ...draw, status: 'canceled' },
    ]),
  ).toBe(2);
  expect(countEntries([])).toBe(0);
});

it('returns null instead of the number of entries until the entries have loaded', () => {
  expect(countEntries(null)).toBeNull();
});

it.each([
  [17, 'winner'],
  ['18', 'alternate'],
  [19, undefined],
])('returns the result of the contest entry with the number %s: %s', (number, expected) => {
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
