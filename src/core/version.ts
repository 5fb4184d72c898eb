/** The version of this bundle; a phone app around it has its own. */
export { version } from '../../package.json';

/** Whether one version, numbers joined by dots, came before another. */
export function isOlder(version: string, than: string): boolean {
  const [parts, thanParts] = [version, than].map(text => text.split('.').map(part => parseInt(part)));
  const firstDifference = [0, 1, 2].find(i => parts[i] !== thanParts[i]);
  return firstDifference !== undefined && parts[firstDifference] < thanParts[firstDifference];
}
