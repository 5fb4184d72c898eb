/** The version of this bundle; a phone app around it has its own. */
export { version } from '../../package.json';

/** Whether one version, numbers joined by dots, came before another. */
export function isOlder(version: string, than: string): boolean {
  const [one, other] = [version, than].map(text => text.split('.').map(part => parseInt(part)));
  const first = [0, 1, 2].find(i => one[i] !== other[i]);
  return first !== undefined && one[first] < other[first];
}
