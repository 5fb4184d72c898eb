import { readableShares } from './readable-texts';

it.each([
  ['keeps the share of a dark accent colour in texts', { '--ion-color-primary-rgb': '189, 63, 27' }, '72%', '32%'],
  ['reduces the share of a bright accent colour', { '--ion-color-primary-rgb': '255, 204, 0' }, '42%', '32%'],
  [
    'darkens pale texts, but keeps the accent colour, if the text colour is grey',
    { '--ion-text-color-rgb': '107, 113, 119', '--ion-color-primary-rgb': '25, 118, 210' },
    '72%',
    '4%',
  ],
])('%s', (_, colours, accentShare, pageShare) => {
  const theme = { '--ion-text-color-rgb': '29, 26, 24', '--ion-background-color-rgb': '255, 255, 255', ...colours };
  expect(Object.fromEntries(readableShares(theme))).toMatchObject({
    '--word-tint': accentShare,
    '--page-tint': pageShare,
  });
});
