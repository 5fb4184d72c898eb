import type { GroupApp } from '../../core/records/group';
import { isOlder } from '../../core/version';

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
export const isOutdated = (installed: string, { version, size, url }: ReturnType<typeof publishedApp>) =>
  !!version && !!size && !!url && isOlder(installed, version);
