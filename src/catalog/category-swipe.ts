import { inject } from '@angular/core';
import { injectState } from '../core/store/state';
import { onSwipe } from '../ui/swipe';
import { CatalogNav } from './nav';

/** Lets customers swipe to the next or previous category on phones and tablets, while `isEnabled` returns true. */
export function injectCategorySwipe(isEnabled: () => boolean) {
  const { iOSPlatform, androidPlatform } = injectState().now(({ platformInfo }) => platformInfo);
  if (!iOSPlatform && !androidPlatform) return;

  const nav = inject(CatalogNav);
  onSwipe(step => nav.move(step), {
    name: 'swipe-catelog',
    minDistance: 5,
    // Ignores swipes on a strip, because it scrolls sideways itself.
    canStart: ({ target }) => isEnabled() && !(target as Element).closest('app-strip'),
  });
}
