/** A theme file: style variables with their values, and a few flags. */
export type ThemeFile = Record<string, string | boolean>;

const tones = ['', '-rgb', '-contrast', '-contrast-rgb', '-shade', '-tint'];
const family = (name: string) => tones.map(tone => `--ion-color-${name}${tone}`);

const own = [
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
  ].flatMap(family),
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

const follow = (name: string, other: string) => family(name).map((variable, i) => [variable, family(other)[i]]);

/** What follows another variable of the theme that does not set it. */
const followers = [
  ...follow('changeDarkModeButton', 'primary'),
  ...follow('poweredByTextColor', 'dark'),
  ...follow('verticalCategories', 'primary'),
  ...follow('horizontalCategories', 'primary'),
  ...follow('ionMenuSelectedColor', 'primary'),
  ...follow('homeBurgerButton', 'homepageButtons'),
  ...follow('homeLoginButton', 'homepageButtons'),
  ...follow('ionMenuBadgesColor', 'primary'),
  ['--ion-menu-selected-item-font-color', '--ion-color-primary'],
  ['--customSideMenuBackground', '--ion-color-background'],
  ['--ion-color-customSideMenuItemBackground', '--ion-color-background'],
  ['--ion-color-customSideMenuItemBackground-contrast', '--ion-color-text-contrast'],
];

/** The style variables that a theme sets; where it says nothing, the app's own look stays. */
export function themeVariables(theme: ThemeFile): [name: string, value: string][] {
  return [...own.map(name => [name]), ...followers].flatMap(([name, other]) => {
    const value = theme[name] || theme[other];
    return value ? [[name, String(value)] as [string, string]] : [];
  });
}
