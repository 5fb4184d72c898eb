import { countdown, isExpired, secondsLeft } from './time-left';

const now = 1_772_532_000_000;

it.each([
  [`${now + 90_500}`, '01:30'],
  [(now + 90_000) / 1000, '01:30'],
  [now + 299_600, '04:59'],
  [now - 5000, '00:00'],
  [now + 3_700_000, '01:40'],
  [null, '00:00'],
])('shows the remaining time of a code that is valid until %s as %s', (until, remaining) => {
  expect(countdown(secondsLeft(until, now))).toBe(remaining);
});

it.each([
  [now + 1, false],
  [now / 1000, true],
  [null, true],
])('tells whether a code that is valid until %s has expired: %s', (until, isOver) =>
  expect(isExpired(until, now)).toBe(isOver),
);
