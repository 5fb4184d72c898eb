import type { ThemeFile } from './theme-variables';

type Colour = number[];

/** Returns the approximate relative luminance, plus the 0.05 that the formula for contrasts adds to it. */
const luminance = ([red, green, blue]: Colour) =>
  (0.21 * red ** 2.2 + 0.72 * green ** 2.2 + 0.07 * blue ** 2.2) / 255 ** 2.2 + 0.05;

/**
 * Returns the largest share of the colours in texts, in percent, that leaves the texts readable. Ignores colours that
 * the theme doesn't define: their contrast is `NaN`.
 */
function readableShare(largest: number, minContrast: number, colours: Colour[], text: Colour, page: Colour) {
  const contrast = (colour: Colour) => {
    const ratio = luminance(colour) / luminance(page);
    return Math.max(ratio, 1 / ratio);
  };
  // 4.5 is enough if the text itself is grey. Otherwise, texts would lose their colour.
  const limit = Math.min(minContrast, Math.max(4.5, 0.8 * contrast(text)));
  const isPale = (colour: Colour) =>
    contrast(colour.map((channel, i) => text[i] + ((channel - text[i]) * largest) / 100)) < limit;
  while (largest && colours.some(isPale)) largest -= 2;
  return `${largest}%`;
}

/** Returns the shares with which the app mixes the theme's colours and the colour of the page into texts. */
export function readableShares(theme: ThemeFile): [name: string, value: string][] {
  const read = (name: string): Colour => `${theme[`--ion-${name}-rgb`]}`.split(',').map(Number);
  const [text, page] = [read('text-color'), read('background-color')];
  const shares = (name: string, accents: string[]): [string, string][] => [
    [`--${name}-tint`, readableShare(72, 5.5, accents.map(read), text, page)],
    // Colours of texts and cards in dark mode (`variables.scss`)
    [`--dark-${name}-tint`, readableShare(58, 5.5, accents.map(read), [244, 240, 236], [35, 32, 29])],
  ];
  return [
    ...shares('word', ['color-primary', 'color-selected']),
    // Separate, because white buttons on the home page would take the colour out of the texts on all pages.
    ...shares('home', ['color-homepageButtons', 'color-homeLoginButton']),
    ['--page-tint', readableShare(32, 4.5, [page], text, page)],
  ];
}
