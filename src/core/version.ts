/** Version of this bundle. The phone app that contains the bundle has a version of its own. */
export { version } from '../../package.json';

/** Compares the first three numbers of two versions, such as "7.1.0". */
export function isOlder(version: string, otherVersion: string): boolean {
  const [parts, otherParts] = [version, otherVersion].map(text => text.split('.').map(part => parseInt(part)));
  const firstDifference = [0, 1, 2].find(i => parts[i] !== otherParts[i]);
  return firstDifference !== undefined && parts[firstDifference] < otherParts[firstDifference];
}
