import { ListScroll, hidesBottomBar } from './list-scroll';

const bar = 89;

/** Scrolls a list to `top`. Returns whether the bar is hidden in the end, and how often it was hidden or shown. */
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

it('hides or shows the bottom bar at most once after scrolling, so that it does not flicker beside short lists', () => {
  for (let length = 0; length < 500; length += 5)
    for (let top = 0; top <= length; top += 5)
      expect(settle(length, top).changes, `${top} of ${length}`).toBeLessThan(2);
});

it.each([
  [81, 2000],
  [2000, 2000],
])('hides the bottom bar after the customer has scrolled %i of %i pixels', (top, length) => {
  expect(settle(length, top).isHidden).toBe(true);
});

it.each([
  [80, 2000],
  [135, 135],
])('keeps the bottom bar visible after the customer has scrolled %i of %i pixels', (top, length) => {
  expect(settle(length, top).isHidden).toBe(false);
});

it('reports no movement if only the height of the list changes after the customer has pressed a key', () => {
  const scroll = new ListScroll();
  const tops: number[] = [];
  scroll.moves.subscribe(({ top }) => tops.push(top));
  scroll.report({ top: 900, bottom: 500, isAutomatic: true });
  scroll.report({ top: 900, bottom: 450, isAutomatic: false });
  scroll.report({ top: 920, bottom: 430, isAutomatic: false });
  expect(tops).toEqual([900, 920]);
});
