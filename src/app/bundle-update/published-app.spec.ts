import { isOutdated } from './published-app';

it.each([
  ['3.4.1', '3.4.2', true],
  ['3.4.1', '3.3.9', false],
  ['3.4.1', '4.0.0', true],
  ['3.4.1', '3.4.1', false],
  ['3.10.0', '3.9.9', false],
  ['3.4', '3.4.1', false],
  ['next', '3.4.1', false],
])('the installed version %s is outdated if %s is published: %s', (installed, version, outdated) => {
  expect(isOutdated(installed, { version, size: 20, url: 'https://pondic.example' })).toBe(outdated);
});

it('requires no update if the published app has no download URL', () => {
  expect(isOutdated('3.4.1', { version: '4.0.0', size: 20, url: undefined })).toBe(false);
});
