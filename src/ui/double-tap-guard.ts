import { Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, fromEvent } from 'rxjs';

/** How long it takes to see that something has changed, and to hold the next tap back; in milliseconds. */
export const doubleTapDelay = 400;

/**
 * A second tap means what was there at the first one: when something else shows in its place by then, it meets nothing.
 */
@Injectable({ providedIn: 'root' })
export class DoubleTapGuard {
  private last?: { x: number; y: number };

  constructor() {
    fromEvent<MouseEvent>(document, 'click', { capture: true })
      .pipe(
        // A key presses without a place.
        filter(({ detail }) => detail > 0),
        takeUntilDestroyed(),
      )
      .subscribe(({ clientX: x, clientY: y, target }) => {
        this.last = { x, y };
        // What has its words on it is meant once; plus, arrows and choices are controls of other kinds.
        if ((target as Element).closest('ion-button')) this.block();
      });
  }

  /** Another page shows, something has opened or closed above it, or the place of the tap moves away. */
  block() {
    if (!this.last) return;
    const shield = document.createElement('div');
    shield.className = 'second-tap';
    Object.assign(shield.style, { left: `${this.last.x}px`, top: `${this.last.y}px` });
    document.querySelector('ion-app')?.append(shield);
    // Counts from the first picture of what has changed, which a slow phone takes long to draw. Animations run on while a
    // page's timers rest.
    shield.animate([], 1).onfinish = () => (shield.animate([], doubleTapDelay).onfinish = () => shield.remove());
  }
}
