import { topOverlay } from './autofocus';

/** Approximate height of a toast in pixels. */
const toastHeight = 90;

/**
 * Returns the position where a toast covers neither a field nor an element with `appFloating`, such as a button to
 * continue, because the message may be about them.
 */
export function toastPosition() {
  const obstacles = [...(topOverlay() ?? document).querySelectorAll('input, textarea, ion-select, [appFloating]')]
    .map(obstacle => obstacle.getBoundingClientRect())
    .filter(({ width, height }) => width && height);
  if (!obstacles.length) return 'middle';
  const isFree = (from: number) => obstacles.every(({ top, bottom }) => bottom <= from || top >= from + toastHeight);
  const positions = { top: 0, middle: (innerHeight - toastHeight) / 2, bottom: innerHeight - toastHeight };
  return (['top', 'middle', 'bottom'] as const).find(position => isFree(positions[position])) ?? 'top';
}
