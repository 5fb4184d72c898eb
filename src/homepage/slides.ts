import { homePicture } from '../core/pictures';
import type { HomeImage, ImageRatio } from '../core/records/group';

interface Screen {
  ratio?: ImageRatio;
  webp: boolean;
  browser: boolean;
}

/** Addresses of the pictures behind the home page: those that suit every screen, and those cut for this one. */
export function slideAddresses(
  group: string,
  images: HomeImage[] | null | undefined,
  { ratio, webp, browser }: Screen,
) {
  return (images ?? []).flatMap(({ fileName, settings }) => {
    const cut = ratio && settings?.[ratio];
    const fits = settings ? cut?.tinified && (browser ? cut.browser : cut.mobile) : fileName;
    if (!fits) return [];
    const address = homePicture(group, settings ? `${ratio}/${fileName}` : fileName);
    return webp ? address.replace(/\.(jpg|png)$/, '.webp') : address;
  });
}
