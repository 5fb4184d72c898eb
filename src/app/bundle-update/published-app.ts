import type { GroupApp } from '../../core/records/group';

/** The newest phone app that the group has published. */
export const publishedApp = (group: GroupApp, system: 'android' | 'ios') =>
  system === 'android'
    ? {
        version: group.androidBundleAppVersion,
        size: group.androidBundleAppVersionSize,
        url: group.androidNativeUrl,
      }
    : { version: group.iOSBundleAppVersion, size: group.iOSBundleAppVersionSize, url: group.iOSNativeUrl };

/** The installed version is older than that, numbers joined by dots. Without all that an update needs, there is none. */
export function isOutdated(installed: string, { version, size, url }: ReturnType<typeof publishedApp>) {
  if (!version || !size || !url) return false;
  const [mine, newest] = [installed, version].map(text => text.split('.').map(part => parseInt(part)));
  const first = [0, 1, 2].find(i => mine[i] !== newest[i]);
  return first !== undefined && mine[first] < newest[first];
}
