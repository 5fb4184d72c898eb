import { hidesBottomBar } from './list-scroll';

const bar = 89;

/** Has list and bar answer each other until they rest; tells how often the bar changed. */
function settle(length: number, top: number) {
  let [isHidden, changes] = [false, 0];
  for (let i = 0; i < 20; i++) {
    const scrollLength = length - (isHidden ? bar : 0);
    top = Math.min(top, scrollLength);
    const next = hidesBottomBar({ top, bottom: scrollLength - top }, isHidden);
    if (next === isHidden) break;
    [isHidden, changes] = [next, changes + 1];
  }
  return { isHidden, changes };
}

it('a bar below the list comes to rest, however long the list is and wherever it stands', () => {
  for (let length = 0; length < 500; length += 5)
    for (let top = 0; top <= length; top += 5)
      expect(settle(length, top).changes, `${top} of ${length}`).toBeLessThan(2);
});

it.each([
  [2000, 80, false],
  [2000, 81, true],
  [2000, 2000, true],
  [135, 135, false],
])('a list of %i pixels at %i is being read: %s', (length, top, isHidden) => {
  expect(settle(length, top).isHidden).toBe(isHidden);
});
