/** Content of a theme file: CSS variables and some flags. */
export type ThemeFile = Record<string, string | boolean>;

const suffixes = ['', '-rgb', '-contrast', '-contrast-rgb', '-shade', '-tint'];
const colourVariables = (name: string) => suffixes.map(suffix => `--ion-color-${name}${suffix}`);

const plainVariables = [
  ...[
    'primary',
    'secondary',
    'tertiary',
    'success',
    'warning',
    'danger',
    'dark',
    'medium',
    'light',
    'grey',
    'completeorder',
    'ordererror',
    'selected',
    'black',
    'homePageMotoColor',
    'deliveryMethodAddressButtons',
    'homepageBackground',
    'homepageButtons',
    'kioskMemberCardColor',
  ].flatMap(colourVariables),
  ...Array.from({ length: 19 }, (_, i) => `--ion-color-step-${(i + 1) * 50}`),
  '--ion-color-background',
  '--ion-background-color',
  '--ion-background-color-rgb',
  '--ion-text-color',
  '--ion-text-color-rgb',
  '--ion-toolbar-background',
  '--ion-item-background',
  '--ion-card-background',
  '--ion-tab-bar-background',
  '--ion-border-color',
  '--homepageBrightnessSlider',
  '--showWhiteLogoVelmora',
  '--sideMenuIconsColor',
  '--ion-menu-selected-opacity',
  '--sideMenuCloseButtonCustomColor',
];

const derive = (name: string, source: string) =>
  colourVariables(name).map((variable, i) => [variable, colourVariables(source)[i]]);

/** CSS variables that take the value of another variable if the theme doesn't set them. */
const derivedVariables = [
  ...derive('changeDarkModeButton', 'primary'),
  ...derive('poweredByTextColor', 'dark'),
  ...derive('verticalCategories', 'primary'),
  ...derive('horizontalCategories', 'primary'),
  ...derive('ionMenuSelectedColor', 'primary'),
  ...derive('homeBurgerButton', 'homepageButtons'),
  ...derive('homeLoginButton', 'homepageButtons'),
  ...derive('ionMenuBadgesColor', 'primary'),
  ['--ion-menu-selected-item-font-color', '--ion-color-primary'],
  ['--customSideMenuBackground', '--ion-color-background'],
  ['--ion-color-customSideMenuItemBackground', '--ion-color-background'],
  ['--ion-color-customSideMenuItemBackground-contrast', '--ion-color-text-contrast'],
];

/** Returns the CSS variables that a theme sets. The others keep the defaults of the app's style sheets. */
export function themeVariables(theme: ThemeFile): [name: string, value: string][] {
  return [...plainVariables.map(name => [name]), ...derivedVariables].flatMap(([name, source]) => {
    const value = theme[name] || theme[source];
    return value ? [[name, String(value)] as [string, string]] : [];
  });
}
