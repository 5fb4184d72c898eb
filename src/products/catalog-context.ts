import { InjectionToken, Signal, computed, inject } from '@angular/core';
import type { ProductImage } from '../core/records/product';
import { injectState } from '../core/store/state';
import type { BadgeContext } from './row/badges';

/** What all products on a page are shown by. Lists hand it down, so that a row reads no state. */
export interface CatalogContext extends BadgeContext {
  /** Address of the image host, ending with a slash. */
  rootDir: string | null;
  webp: boolean;
}

const Shared = new InjectionToken<Signal<CatalogContext>>('catalog context', {
  factory: () => {
    const state = injectState();
    const preorder = state.select(({ deliveryMethodAddress }) => deliveryMethodAddress.selectedPreorderDate);
    const rootDir = state.select(({ groupApp }) => groupApp.rootDir);
    const webp = state.select(({ groupApp }) => groupApp.webp);
    return computed(() => ({
      store: state.currentStore(),
      group: state.group(),
      language: state.language(),
      kind: state.method(),
      preorder: preorder(),
      rootDir: rootDir(),
      webp: webp(),
    }));
  },
});

export const injectCatalogContext = () => inject(Shared);

/** Where a picture lies on the image host; nothing for a product without one, or for a group that shows none. */
export function pictureUrl(
  image: ProductImage | null | undefined,
  ratio: '4x3' | '16x9',
  { rootDir, webp, group }: CatalogContext,
): string | undefined {
  const picture = image?.true?.[ratio];
  if (!picture?.path || group?.disableCatalogPhoto) return undefined;
  return `${rootDir ?? ''}${picture.path}${webp ? '.webp' : picture.type || '.jpg'}`;
}
