import { isOutdated } from './published-app';

const published = (version: string) => ({ version, size: 20, url: 'https://pondic.example' });

it.each([
  ['3.4.1', '3.4.2'],
  ['3.4.1', '4.0.0'],
])('requires an update from version %s to the published version %s', (installed, version) => {
  expect(isOutdated(installed, published(version))).toBe(true);
});

it.each([
  ['3.4.1', '3.3.9'],
  ['3.4.1', '3.4.1'],
  ['3.10.0', '3.9.9'],
  ['3.4', '3.4.1'],
  ['next', '3.4.1'],
])('requires no update from version %s to the published version %s', (installed, version) => {
  expect(isOutdated(installed, published(version))).toBe(false);
});

it('requires no update if the published app has no download URL', () => {
  expect(isOutdated('3.4.1', { ...published('4.0.0'), url: undefined })).toBe(false);
});
