import { homePicture } from '../core/pictures';
import type { HomeImage, ImageRatio } from '../core/records/group';

interface PictureOptions {
  ratio?: ImageRatio;
  webp: boolean;
  browser: boolean;
}

/** Returns the URLs of the background pictures for this screen. Pictures without `settings` suit every screen. */
export function slideUrls(
  group: string,
  images: HomeImage[] | null | undefined,
  { ratio, webp, browser }: PictureOptions,
) {
  return (images ?? []).flatMap(({ fileName, settings }) => {
    const ratioSettings = ratio && settings?.[ratio];
    const isSuitable = settings
      ? ratioSettings?.tinified && (browser ? ratioSettings.browser : ratioSettings.mobile)
      : fileName;
    if (!isSuitable) return [];
    const url = homePicture(group, settings ? `${ratio}/${fileName}` : fileName);
    return webp ? url.replace(/\.(jpg|png)$/, '.webp') : url;
  });
}
