import {
  catalogLogo,
  groupLogo,
  headerLogo,
  productPicture,
  promoPicture,
  staffPicture,
  storePicture,
} from './pictures';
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
  ['the light logo in dark mode, if the group has no dark one', () => catalogLogo(group, true), 'pies/header/bar.svg'],
  ['the selected logo', () => groupLogo(group), 'pies/logos/new.png'],
  ['the selected logo in 512 × 512 pixels', () => groupLogo(group, 'webp'), 'pies/logos/new512x512.webp'],
  [
    'the product picture in its original format, if the browser does not support WebP',
    () => productPicture(image, '4x3', { webp: false }),
    'grill/pie.png',
  ],
  [
    'the product picture as WebP, if the browser supports it',
    () => productPicture(image, '4x3', { webp: true }),
    'grill/pie.webp',
  ],
])('returns the URL of %s', (_, pictureUrl, path) => {
  useSettings({ rootDir: 'https://images.example/' });
  expect(pictureUrl()).toBe(`https://images.example/${path}`);
});

it.each([
  ['the group has no logo', () => headerLogo({ group: 'pies' }, true)],
  ['the store has no picture', () => storePicture({ store_id: 'grill' })],
  ['the settings contain no URL for these pictures', () => promoPicture(group, 'rewards', 'pie.png')],
  ['the product has no picture in this ratio', () => productPicture(image, '16x9', { webp: true })],
  [
    'the group hides product pictures',
    () => productPicture(image, '4x3', { webp: true, group: { group: 'pies', disableCatalogPhoto: true } }),
  ],
])('returns no picture URL if %s', (_, pictureUrl) => {
  useSettings({ rootDir: 'https://images.example/' });
  expect(pictureUrl()).toBeUndefined();
});

it('returns a silhouette for staff members without a picture if the settings contain no default picture', () => {
  useSettings({ defaultAvatarUrl: '' });
  expect(staffPicture('school', { table_id: 'mara' })).toBe('assets/icons/avatar.svg');
});
