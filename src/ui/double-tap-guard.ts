import { Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, fromEvent } from 'rxjs';

/**
 * Milliseconds for which taps are ignored after a change on the screen, because people need that long to notice the
 * change.
 */
export const doubleTapDelay = 400;

/** Ignores the second tap of an accidental double tap if the screen has changed since the first one. */
@Injectable({ providedIn: 'root' })
export class DoubleTapGuard {
  private lastPosition?: { x: number; y: number };

  constructor() {
    fromEvent<MouseEvent>(document, 'click', { capture: true })
      .pipe(
        // Clicks by keyboard have no position.
        filter(({ detail }) => detail > 0),
        takeUntilDestroyed(),
      )
      .subscribe(({ clientX: x, clientY: y, target }) => {
        this.lastPosition = { x, y };
        // Blocks a second tap on an `ion-button`, because these buttons are meant to be pressed once. Buttons for
        // repeated taps, such as plus and arrows, are other elements.
        if ((target as Element).closest('ion-button')) this.block();
      });
  }

  /**
   * Blocks further taps at the last position. To be called when a page or overlay opens or closes, or the content
   * moves.
   */
  block() {
    if (!this.lastPosition) return;
    const shield = document.createElement('div');
    shield.className = 'double-tap-shield';
    Object.assign(shield.style, { left: `${this.lastPosition.x}px`, top: `${this.lastPosition.y}px` });
    document.querySelector('ion-app')?.append(shield);
    // The first animation ends when the screen shows the change, which takes a while on slow phones. Then the delay
    // begins. It is an animation, too, because timers may be paused while the screen changes.
    shield.animate([], 1).onfinish = () => (shield.animate([], doubleTapDelay).onfinish = () => shield.remove());
  }
}
