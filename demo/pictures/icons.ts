import { createRequire } from 'node:module';

interface IconSet {
  icons: Record<string, { body: string } | undefined>;
}

let iconSet: IconSet | undefined;

/** Returns an icon as SVG content of 32 by 32 units. The icon set is large, so it is loaded on first use. */
export function icon(name: string): string | undefined {
  iconSet ??= createRequire(import.meta.url)('@iconify-json/fluent-emoji-flat/icons.json') as IconSet;
  return iconSet.icons[name]?.body;
}

/** Returns the icon centred at `x` and `y`, rotated by `rotation` degrees. */
export const placeIcon = (name: string, x: number, y: number, size: number, rotation = 0) =>
  `<g transform="translate(${x} ${y}) rotate(${rotation}) scale(${size / 32}) translate(-16 -16)">${icon(name)}</g>`;

/** Mixes a colour with white. `share` is the part of the colour, from 0 (white) to 1 (unchanged). */
const tint = (colour: string, share: number) =>
  `rgb(${[1, 3, 5].map(start => Math.round(255 - (255 - parseInt(colour.slice(start, start + 2), 16)) * share))})`;

const saturation = (colour: string) => {
  const channels = [1, 3, 5].map(start => parseInt(colour.slice(start, start + 2), 16));
  return Math.max(...channels) - Math.min(...channels);
};

/** Returns the icon's first saturated colour, and two lighter shades for the background. */
export function shades(name: string) {
  const colours = icon(name)?.match(/#[0-9a-f]{6}/g) ?? ['#f5a524'];
  const main = colours.find(colour => saturation(colour) > 110) ?? colours[0];
  return { light: tint(main, 0.1), soft: tint(main, 0.26), main };
}
