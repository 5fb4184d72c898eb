import { DestroyRef, ElementRef, inject } from '@angular/core';
import { GestureController } from '@ionic/angular/gesture-controller';
import type { GestureDetail } from '@ionic/core/components';
import { injectState } from '../core/store/state';

interface Swipe {
  name: string;
  /** How many pixels it takes on iOS; elsewhere speed counts, too. */
  travel: number;
  /** How many pixels it takes there to tell it from a tap. */
  start?: number;
  canStart?: (event: Event) => boolean;
}

/** What moves sideways over the component turns to the next thing, or back to the former. */
export function onSwipe(turn: (step: 1 | -1) => void, { name, travel, start = 10, canStart = () => true }: Swipe) {
  const { iOSPlatform } = injectState().now(({ platformInfo }) => platformInfo);
  const gesture = inject(GestureController).create({
    el: inject(ElementRef).nativeElement,
    gestureName: name,
    direction: 'x',
    threshold: iOSPlatform ? start : 10,
    maxAngle: 50,
    canStart: ({ event }) => canStart(event),
    onEnd: ({ deltaX, velocityX }: GestureDetail) => {
      const turns = iOSPlatform ? Math.abs(deltaX) > travel : Math.abs(velocityX) > 0.1 && Math.abs(deltaX) > 25;
      if (turns) turn(deltaX < 0 ? 1 : -1);
    },
  });
  gesture.enable();
  inject(DestroyRef).onDestroy(() => gesture.destroy());
}
