import { createRequire } from 'node:module';

interface IconSet {
  icons: Record<string, { body: string } | undefined>;
}

let set: IconSet | undefined;

/** The drawing of an icon on a field of 32 by 32; the set is large and read on first use. */
export function icon(name: string): string | undefined {
  set ??= createRequire(import.meta.url)('@iconify-json/fluent-emoji-flat/icons.json') as IconSet;
  return set.icons[name]?.body;
}

/** The icon placed in a picture, turned by some degrees. */
export const placed = (name: string, x: number, y: number, size: number, turn = 0) =>
  `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${size / 32}) translate(-16 -16)">${icon(name)}</g>`;

/** A colour mixed into white; `share` 1 leaves it as it is. */
const tint = (colour: string, share: number) =>
  `rgb(${[1, 3, 5].map(at => Math.round(255 - (255 - parseInt(colour.slice(at, at + 2), 16)) * share))})`;

const colourful = (colour: string) => {
  const parts = [1, 3, 5].map(at => parseInt(colour.slice(at, at + 2), 16));
  return Math.max(...parts) - Math.min(...parts);
};

/** Shades of the icon's first lively colour, for what stands around it. */
export function shades(name: string) {
  const colours = icon(name)?.match(/#[0-9a-f]{6}/g) ?? ['#f5a524'];
  const main = colours.find(colour => colourful(colour) > 110) ?? colours[0];
  return { light: tint(main, 0.1), soft: tint(main, 0.26), main };
}
