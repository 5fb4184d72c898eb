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
  ['the one there is, where none was made for the dark', () => catalogLogo(group, true), 'pies/header/bar.svg'],
  ['the logo that was chosen', () => groupLogo(group), 'pies/logos/new.png'],
  ['the same, cut', () => groupLogo(group, 'webp'), 'pies/logos/new512x512.webp'],
  [
    'a product in the format that it was uploaded in',
    () => productPicture(image, '4x3', { webp: false }),
    'grill/pie.png',
  ],
  ['a product in the small format', () => productPicture(image, '4x3', { webp: true }), 'grill/pie.webp'],
  ['no logo', () => headerLogo({ group: 'pies' }, true), undefined],
  ['no picture of a store', () => storePicture({ store_id: 'grill' }), undefined],
  ['no picture in this shape', () => productPicture(image, '16x9', { webp: true }), undefined],
  [
    'no picture in a group that shows none',
    () => productPicture(image, '4x3', { webp: true, group: { group: 'pies', disableCatalogPhoto: true } }),
    undefined,
  ],
])('finds %s', (_, pictureUrl, path) => {
  useSettings({ rootDir: 'https://images.example/' });
  expect(pictureUrl()).toBe(path && `https://images.example/${path}`);
});
