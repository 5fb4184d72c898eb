/** Content of a theme file: CSS variables and a few flags. */
export type Theme = Record<string, string | boolean>;

type Colour = readonly [red: number, green: number, blue: number];

const parseHex = (hex: string): Colour =>
  [1, 3, 5].map(start => parseInt(hex.slice(start, start + 2), 16)) as unknown as Colour;
const toHex = (colour: Colour) =>
  '#' + colour.map(channel => Math.round(channel).toString(16).padStart(2, '0')).join('');
const mix = (colour: Colour, other: Colour, share: number): Colour =>
  colour.map((channel, i) => channel + (other[i] - channel) * share) as unknown as Colour;

const black: Colour = [0, 0, 0];
const white: Colour = [255, 255, 255];

/** Returns the relative luminance (WCAG), from 0 for black to 1 for white. */
const luminance = (colour: Colour) => {
  const [red, green, blue] = colour.map(channel => {
    const share = channel / 255;
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
};

/** Returns white if its contrast with `colour` is at least 4.5, otherwise black. */
const readableOn = (colour: Colour) => (1.05 / (luminance(colour) + 0.05) >= 4.5 ? white : black);

function colourVariables(name: string, value: string): Theme {
  const colour = parseHex(value);
  const contrast = readableOn(colour);
  return {
    [`--ion-color-${name}`]: value,
    [`--ion-color-${name}-rgb`]: colour.join(', '),
    [`--ion-color-${name}-contrast`]: toHex(contrast),
    [`--ion-color-${name}-contrast-rgb`]: contrast.join(', '),
    [`--ion-color-${name}-shade`]: toHex(mix(colour, black, 0.12)),
    [`--ion-color-${name}-tint`]: toHex(mix(colour, white, 0.1)),
  };
}

interface ThemeColours {
  primary: string;
  secondary: string;
  background: string;
  text: string;
}

function theme({ primary, secondary, background, text }: ThemeColours): Theme {
  const [backgroundColour, textColour] = [parseHex(background), parseHex(text)];
  const fadedText = (share: number) => toHex(mix(backgroundColour, textColour, share));
  const colours: Record<string, string> = {
    primary,
    secondary,
    tertiary: '#4b5fa8',
    success: '#217a45',
    warning: '#f2b233',
    danger: '#c5303c',
    dark: text,
    medium: fadedText(0.62),
    light: fadedText(0.05),
    grey: fadedText(0.3),
    completeorder: '#217a45',
    ordererror: '#c5303c',
    selected: secondary,
    black: '#1b1b1b',
    homePageMotoColor: text,
    deliveryMethodAddressButtons: fadedText(0.06),
    homepageBackground: background,
    homepageButtons: primary,
  };
  const steps = Array.from({ length: 19 }, (_, i) => (i + 1) * 50);
  return {
    ...Object.assign({}, ...Object.entries(colours).map(([name, value]) => colourVariables(name, value))),
    ...Object.fromEntries(steps.map(step => [`--ion-color-step-${step}`, fadedText(step / 1000)])),
    '--ion-color-background': background,
    '--ion-background-color': background,
    '--ion-background-color-rgb': backgroundColour.join(', '),
    '--ion-text-color': text,
    '--ion-text-color-rgb': textColour.join(', '),
    '--ion-toolbar-background': background,
    // Light text is readable only on darkened pictures.
    '--homepageBrightnessSlider': luminance(backgroundColour) > luminance(textColour) ? '100%' : '40%',
  };
}

const lightColours = { background: '#fffdfa', text: '#2a2420' };

/** Theme files by name. The group "talvero" has none, so the app loads the default theme "sorvel". */
export const themes: Record<string, Theme> = {
  pondic: theme({ primary: '#bd3f1b', secondary: '#2f6b4f', ...lightColours }),
  zelmira: theme({ primary: '#7a4a2b', secondary: '#a8562c', ...lightColours }),
  orlinda: theme({ primary: '#8a3a66', secondary: '#3f5f7f', ...lightColours }),
  fendrio: {
    ...theme({ primary: '#f0a04b', secondary: '#7fb69a', background: '#1c1b1a', text: '#f3eee8' }),
    '--ion-item-background': '#262422',
    '--ion-card-background': '#262422',
    darkThemeMode: true,
    'ion-modal-border': true,
    'ion-alert-border': true,
  },
  mirandel: theme({ primary: '#1f6f6b', secondary: '#a8562c', ...lightColours }),
  plethora: theme({ primary: '#23629a', secondary: '#2f6b4f', ...lightColours }),
  sorvel: theme({ primary: '#2c5d8f', secondary: '#5a6b7b', background: '#ffffff', text: '#20262d' }),
};
