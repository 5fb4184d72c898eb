import { topCover } from './autofocus';

/** How much of the screen's height a toast takes, in pixels. */
const room = 90;

/** Where a toast covers nothing that is to be filled in, nor the button that stays in reach: it may speak of them. */
export function clearOfFields() {
  const fields = [...(topCover() ?? document).querySelectorAll('input, textarea, ion-select, [appOverPage]')]
    .map(field => field.getBoundingClientRect())
    .filter(({ width, height }) => width && height);
  if (!fields.length) return 'middle';
  const isFree = (from: number) => fields.every(({ top, bottom }) => bottom <= from || top >= from + room);
  const places = { top: 0, middle: (innerHeight - room) / 2, bottom: innerHeight - room };
  return (['top', 'middle', 'bottom'] as const).find(place => isFree(places[place])) ?? 'top';
}
