import { themeVariables } from './theme-variables';

it('uses the main colours of a theme for elements without a colour of their own', () => {
  const theme = {
    '--ion-color-primary': '#bd3f1b',
    '--ion-color-primary-contrast': '#ffffff',
    '--ion-color-homepageButtons': '#2f6b4f',
    '--ion-color-verticalCategories': '#111111',
    darkThemeMode: true,
  };
  expect(Object.fromEntries(themeVariables(theme))).toEqual({
    '--ion-color-primary': '#bd3f1b',
    '--ion-color-primary-contrast': '#ffffff',
    '--ion-color-homepageButtons': '#2f6b4f',
    '--ion-color-homeBurgerButton': '#2f6b4f',
    '--ion-color-homeLoginButton': '#2f6b4f',
    '--ion-color-verticalCategories': '#111111',
    '--ion-color-verticalCategories-contrast': '#ffffff',
    '--ion-color-horizontalCategories': '#bd3f1b',
    '--ion-color-horizontalCategories-contrast': '#ffffff',
    '--ion-color-changeDarkModeButton': '#bd3f1b',
    '--ion-color-changeDarkModeButton-contrast': '#ffffff',
    '--ion-color-ionMenuSelectedColor': '#bd3f1b',
    '--ion-color-ionMenuSelectedColor-contrast': '#ffffff',
    '--ion-color-ionMenuBadgesColor': '#bd3f1b',
    '--ion-color-ionMenuBadgesColor-contrast': '#ffffff',
    '--ion-menu-selected-item-font-color': '#bd3f1b',
  });
});

it('ignores unknown and empty variables in a theme file', () =>
  expect(themeVariables({ '--made-up': 'red', '--ion-color-danger': '' })).toEqual([]));
