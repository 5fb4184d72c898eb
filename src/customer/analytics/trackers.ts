import type { GroupApp } from '../../core/records/group';
import { settings } from '../../core/settings';
import { nativePlatform } from '../../platform/native-platform';
import type { Tracker } from '../../platform/tracker';

/** Those that the group has named, and that can be had: an advertising blocker may hold any of them back. */
export async function loadTrackers({ facebookPixel, tikTokPixelId, webFirebase }: GroupApp): Promise<Tracker[]> {
  // The App Store refuses apps that advertisers may follow without a question of its own.
  const { facebookPixelUrl, tikTokPixelUrl } = nativePlatform() === 'ios' ? {} : settings();
  const wanted: (Promise<Tracker> | false)[] = [
    Boolean(facebookPixel && facebookPixelUrl) &&
      import('../../platform/facebook-pixel').then(file => file.facebookPixel(facebookPixel!)),
    Boolean(tikTokPixelId && tikTokPixelUrl) &&
      import('../../platform/tiktok-pixel').then(file => file.tikTokPixel(tikTokPixelId!)),
    nativePlatform()
      ? import('../../platform/firebase-analytics').then(file => file.phoneAnalytics())
      : Boolean(webFirebase?.apiKey) &&
        import('../../platform/firebase-analytics').then(file => file.webAnalytics(webFirebase!)),
  ];
  const loaded = await Promise.allSettled(wanted.filter(tracker => tracker !== false));
  return loaded.flatMap(tracker => (tracker.status === 'fulfilled' ? tracker.value : []));
}
