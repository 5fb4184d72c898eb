import {
  catalogLogo,
  groupLogo,
  headerLogo,
  listPicture,
  productPicture,
  promoPicture,
  staffPicture,
  storeHomePicture,
  storePicture,
  tablePicture,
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

const storeImagesUrl = 'https://stores.example';
it.each([
  [
    'their own hosts',
    { storeImagesUrl, staffImagesUrl: 'https://staff.example', tableImagesUrl: 'https://tables.example' },
    ['stores', 'staff', 'tables'],
  ],
  ['one host, if the settings contain no others', { storeImagesUrl }, ['stores', 'stores', 'stores']],
])('requests pictures of stores, staff and tables from %s', (_, hosts, [stores, staff, tables]) => {
  useSettings({ rootDir: 'https://images.example/', ...hosts });
  const reservation_assets = { reservationHomeImages: [{ fileName: 'door.png' }] };
  expect([
    storeHomePicture({ store_id: 'school', reservation_assets }),
    staffPicture('school', { table_id: 'mara', img: 'mara.png' }),
    tablePicture({ table_id: '1', store_id: 'grill', image: 'window.png', seats: 2 }),
  ]).toEqual([
    `https://${stores}.example/school/reservation_assets/reservationHomeImages/door.png`,
    `https://${staff}.example/school/adminImages/mara.png`,
    `https://${tables}.example/grill/window.png`,
  ]);
});

it.each([
  ['the group has no logo', () => headerLogo({ group: 'pies' }, true)],
  ['the store has no picture', () => storePicture({ store_id: 'grill' })],
  ['the settings contain no URL for these pictures', () => promoPicture(group, 'rewards', 'pie.png')],
  ['the product has no picture in this ratio', () => productPicture(image, '16x9', { webp: true })],
  [
    'the group hides product pictures',
    () => listPicture(image, '4x3', { webp: true, group: { group: 'pies', disableCatalogPhoto: true } }),
  ],
])('returns no picture URL if %s', (_, pictureUrl) => {
  useSettings({ rootDir: 'https://images.example/' });
  expect(pictureUrl()).toBeUndefined();
});

it('returns a silhouette for staff members without a picture if the settings contain no default picture', () => {
  useSettings({ defaultAvatarUrl: '' });
  expect(staffPicture('school', { table_id: 'mara' })).toBe('assets/icons/avatar.svg');
});
