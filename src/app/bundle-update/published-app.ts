import type { GroupApp } from '../../core/records/group';
import { isOlder } from '../../core/version';

/** Version, size and download URL of the newest phone app that the group has published. */
export const publishedApp = (group: GroupApp, system: 'android' | 'ios') =>
  system === 'android'
    ? {
        version: group.androidBundleAppVersion,
        size: group.androidBundleAppVersionSize,
        url: group.androidNativeUrl,
      }
    : { version: group.iOSBundleAppVersion, size: group.iOSBundleAppVersionSize, url: group.iOSNativeUrl };

/** Compares versions such as "3.4.1". Returns false if version, size or URL of the published app is missing. */
export const isOutdated = (installedVersion: string, { version, size, url }: ReturnType<typeof publishedApp>) =>
  !!version && !!size && !!url && isOlder(installedVersion, version);
