import { topOverlay } from './autofocus';

/** Approximate height of a toast in pixels. */
const toastHeight = 90;

/**
 * Returns the position where a toast covers neither a field nor an element with `appOverPage`, such as a button to
 * continue, because the message may be about them.
 */
export function toastPosition() {
  const fields = [...(topOverlay() ?? document).querySelectorAll('input, textarea, ion-select, [appOverPage]')]
    .map(field => field.getBoundingClientRect())
    .filter(({ width, height }) => width && height);
  if (!fields.length) return 'middle';
  const isFree = (from: number) => fields.every(({ top, bottom }) => bottom <= from || top >= from + toastHeight);
  const positions = { top: 0, middle: (innerHeight - toastHeight) / 2, bottom: innerHeight - toastHeight };
  return (['top', 'middle', 'bottom'] as const).find(position => isFree(positions[position])) ?? 'top';
}
