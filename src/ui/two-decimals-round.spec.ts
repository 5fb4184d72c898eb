import { TwoDecimalsRoundPipe } from './two-decimals-round';

it.each([
  [12.5, '12.50', '12.50'],
  ['7', '7.00', '7.00'],
  ['12.5 kg', '12.50', '12.50'],
  [0.125, '0.13', '0.10'],
  [1.005, '1.00', '1.00'],
  [2.349, '2.35', '2.30'],
  [1.25, '1.25', '1.30'],
  [0, '0.00', '0.00'],
  [-1.5, '-1.50', '-1.50'],
])('writes %s as %s, rounded to one decimal first as %s', (value, exact, rounded) => {
  const { transform } = new TwoDecimalsRoundPipe();
  expect([transform(value), transform(value, true)]).toEqual([exact, rounded]);
});
