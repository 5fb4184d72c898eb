import { catalogLogo, groupLogo, headerLogo, productPicture, storePicture } from './pictures';
import { useSettings } from './settings';

const group = {
  group: 'pies',
  headerLogo: 'wide.svg',
  headerLogoDark: 'wide-dark.svg',
  olvaneMenuHeaderLogo: 'bar.svg',
  logosImages: [{ fileName: 'old.png' }, { fileName: 'new.png', selected: true }],
};
const image = { true: { '4x3': { path: 'grill/pie', type: '.png' } } };

it.each([
  ['the logo of the light theme', () => headerLogo(group, false), 'pies/header/wide.svg'],
  ['the logo of the dark theme', () => headerLogo(group, true), 'pies/header/wide-dark.svg'],
  ['the light logo in dark mode, if there is no dark one', () => catalogLogo(group, true), 'pies/header/bar.svg'],
  ['the selected logo', () => groupLogo(group), 'pies/logos/new.png'],
  ['the selected logo in 512 × 512 pixels', () => groupLogo(group, 'webp'), 'pies/logos/new512x512.webp'],
  [
    'the product picture as uploaded, without WebP',
    () => productPicture(image, '4x3', { webp: false }),
    'grill/pie.png',
  ],
  ['the product picture as WebP', () => productPicture(image, '4x3', { webp: true }), 'grill/pie.webp'],
  ['no logo if the group has none', () => headerLogo({ group: 'pies' }, true), undefined],
  ['no store picture if there is none', () => storePicture({ store_id: 'grill' }), undefined],
  ['no product picture in a missing ratio', () => productPicture(image, '16x9', { webp: true }), undefined],
  [
    'no product picture if the group shows none',
    () => productPicture(image, '4x3', { webp: true, group: { group: 'pies', disableCatalogPhoto: true } }),
    undefined,
  ],
])('picture URLs: returns %s', (_, pictureUrl, path) => {
  useSettings({ rootDir: 'https://images.example/' });
  expect(pictureUrl()).toBe(path && `https://images.example/${path}`);
});
