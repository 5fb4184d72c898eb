import type { HomeImage, ImageRatio } from '../core/records/group';

interface Screen {
  /** Of the images host, ending in "/". */
  rootDir: string;
  ratio?: ImageRatio;
  webp: boolean;
  browser: boolean;
}

/** Addresses of the pictures behind the home page: those that suit every screen, and those cut for this one. */
export function slideAddresses(group: string, images: HomeImage[] = [], { rootDir, ratio, webp, browser }: Screen) {
  return images.flatMap(({ fileName, settings }) => {
    const cut = ratio && settings?.[ratio];
    const fits = settings ? cut?.tinified && (browser ? cut.browser : cut.mobile) : fileName;
    if (!fits) return [];
    const address = `${rootDir}${group}/home/${settings ? `${ratio}/` : ''}${fileName}`;
    return webp ? address.replace(/\.(jpg|png)$/, '.webp') : address;
  });
}
