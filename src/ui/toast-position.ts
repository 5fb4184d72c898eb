import { topOverlay } from './autofocus';

/** How much of the screen's height a toast takes, in pixels. */
const toastHeight = 90;

/** Where a toast covers nothing that is to be filled in, nor the button that stays in reach: it may speak of them. */
export function toastPosition() {
  const fields = [...(topOverlay() ?? document).querySelectorAll('input, textarea, ion-select, [appOverPage]')]
    .map(field => field.getBoundingClientRect())
    .filter(({ width, height }) => width && height);
  if (!fields.length) return 'middle';
  const isFree = (from: number) => fields.every(({ top, bottom }) => bottom <= from || top >= from + toastHeight);
  const positions = { top: 0, middle: (innerHeight - toastHeight) / 2, bottom: innerHeight - toastHeight };
  return (['top', 'middle', 'bottom'] as const).find(position => isFree(positions[position])) ?? 'top';
}
