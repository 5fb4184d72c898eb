import { DestroyRef, ElementRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { GestureController } from '@ionic/angular/gesture-controller';
import type { GestureDetail } from '@ionic/core/components';
import { fromEvent } from 'rxjs';
import { injectState } from '../core/store/state';

interface SwipeOptions {
  name: string;
  /** Minimum length of a swipe on iOS, in pixels. On other systems, a swipe must be fast and longer than 25 pixels. */
  minDistance: number;
  /** Pixels that the finger must move on iOS before the gesture begins. On other systems, always 10. */
  startDistance?: number;
  canStart?: (event: Event) => boolean;
}

/**
 * Calls `onTurn` when the customer swipes over the component: with 1 for a swipe to the left, with -1 for one to the
 * right.
 */
export function onSwipe(
  onTurn: (step: 1 | -1) => void,
  { name, minDistance, startDistance = 10, canStart = () => true }: SwipeOptions,
) {
  const { iOSPlatform } = injectState().now(({ platformInfo }) => platformInfo);
  // Counts the fingers, because two of them zoom. Ionic's gesture follows only one.
  let fingerCount = 1;
  fromEvent<TouchEvent>(document, 'touchstart')
    .pipe(takeUntilDestroyed())
    .subscribe(({ touches }) => (fingerCount = touches.length));
  const gesture = inject(GestureController).create({
    el: inject(ElementRef).nativeElement,
    gestureName: name,
    direction: 'x',
    threshold: iOSPlatform ? startDistance : 10,
    maxAngle: 50,
    // In a zoomed page, a swipe moves the page.
    canStart: ({ event }) => (visualViewport?.scale ?? 1) < 1.1 && canStart(event),
    onEnd: ({ deltaX, velocityX }: GestureDetail) => {
      if (fingerCount > 1) return;
      const isSwipe = iOSPlatform ? Math.abs(deltaX) > minDistance : Math.abs(velocityX) > 0.1 && Math.abs(deltaX) > 25;
      if (isSwipe) onTurn(deltaX < 0 ? 1 : -1);
    },
  });
  gesture.enable();
  inject(DestroyRef).onDestroy(() => gesture.destroy());
}
