import { topOverlay } from './autofocus';

/** Approximate height of a toast in pixels. */
const toastHeight = 90;

/**
 * Returns a position at which the toast covers neither fields nor elements with `appFloating`, such as the checkout
 * button, because the message may be about one of them.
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
