import { inject } from '@angular/core';
import { injectState } from '../core/store/state';
import { onSwipe } from '../ui/swipe';
import { CatalogNav } from './nav';

/**
 * On phones and tablets a finger that moves sideways over the component turns to the next or the former category,
 * unless a menu stands beside it.
 */
export function injectCategorySwipe(isWanted: () => boolean) {
  const { iOSPlatform, androidPlatform } = injectState().now(({ platformInfo }) => platformInfo);
  if (!iOSPlatform && !androidPlatform) return;

  const nav = inject(CatalogNav);
  onSwipe(step => nav.move(step), {
    name: 'swipe-catelog',
    travel: 5,
    // A strip is moved sideways itself.
    canStart: ({ target }) => isWanted() && !(target as Element).closest('app-strip'),
  });
}
