import { DestroyRef, ElementRef, inject } from '@angular/core';
import { GestureController } from '@ionic/angular/gesture-controller';
import type { GestureDetail } from '@ionic/core/components';
import { injectState } from '../core/store/state';
import { CatalogNav } from './nav';

/**
 * On phones and tablets a finger that moves sideways over the component turns to the next or the former category,
 * unless a menu stands beside it.
 */
export function injectCategorySwipe(isWanted: () => boolean) {
  const { iOSPlatform, androidPlatform } = injectState().now(({ platformInfo }) => platformInfo);
  if (!iOSPlatform && !androidPlatform) return;

  const nav = inject(CatalogNav);
  const gesture = inject(GestureController).create({
    el: inject(ElementRef).nativeElement,
    gestureName: 'swipe-catelog',
    direction: 'x',
    threshold: 10,
    maxAngle: 50,
    // What moves sideways by itself keeps its finger.
    canStart: ({ event }) => isWanted() && !(event.target as Element).closest('app-strip'),
    onEnd: ({ deltaX, velocityX }: GestureDetail) => {
      const turns = iOSPlatform ? Math.abs(deltaX) > 5 : Math.abs(velocityX) > 0.1 && Math.abs(deltaX) > 25;
      if (turns) nav.move(deltaX < 0 ? 1 : -1);
    },
  });
  gesture.enable();
  inject(DestroyRef).onDestroy(() => gesture.destroy());
}
