import type { GroupApp } from '../../core/records/group';
import { settings } from '../../core/settings';
import { nativePlatform } from '../../platform/native-platform';
import type { Tracker } from '../../platform/tracker';

/**
 * Loads the trackers that the group has configured. Ignores trackers that fail to load, for example because of an ad
 * blocker.
 */
export async function loadTrackers({ facebookPixel, tikTokPixelId, webFirebase }: GroupApp): Promise<Tracker[]> {
  // iOS apps load no advertising pixels: the App Store rejects apps that track customers without asking for permission.
  const { facebookPixelUrl, tikTokPixelUrl } = nativePlatform() === 'ios' ? {} : settings();
  const trackers: (Promise<Tracker> | false)[] = [
    Boolean(facebookPixel && facebookPixelUrl) &&
      import('../../platform/facebook-pixel').then(file => file.facebookPixel(facebookPixel!)),
    Boolean(tikTokPixelId && tikTokPixelUrl) &&
      import('../../platform/tiktok-pixel').then(file => file.tikTokPixel(tikTokPixelId!)),
    nativePlatform()
      ? import('../../platform/firebase-analytics').then(file => file.phoneAnalytics())
      : Boolean(webFirebase?.apiKey) &&
        import('../../platform/firebase-analytics').then(file => file.webAnalytics(webFirebase!)),
  ];
  const results = await Promise.allSettled(trackers.filter(tracker => tracker !== false));
  return results.flatMap(result => (result.status === 'fulfilled' ? result.value : []));
}
