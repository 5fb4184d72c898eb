import { Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, fromEvent } from 'rxjs';

/** How long an impatient finger takes for both taps, in milliseconds. */
const both = 400;

/**
 * Whoever taps twice means what was there at the first tap: when something else shows in its place by then, the second tap
 * meets nothing.
 */
@Injectable({ providedIn: 'root' })
export class SecondTap {
  private last?: { x: number; y: number; at: number; target: EventTarget | null };

  constructor() {
    fromEvent<MouseEvent>(document, 'click', { capture: true })
      .pipe(
        // A key presses without a place.
        filter(({ detail }) => detail > 0),
        takeUntilDestroyed(),
      )
      .subscribe(({ clientX: x, clientY: y, target }) => (this.last = { x, y, target, at: Date.now() }));
  }

  /** The last tap has led to another page, or has closed the popup in which it was. What opens above either is met. */
  ignore(closed?: Element) {
    if (!this.last || closed?.contains(this.last.target as Node) === false) return;
    const { x, y, at } = this.last;
    const left = at + both - Date.now();
    if (left <= 0) return;
    const shield = document.createElement('div');
    shield.className = 'second-tap';
    const zIndex = closed && getComputedStyle(closed).zIndex;
    Object.assign(shield.style, { left: `${x}px`, top: `${y}px`, zIndex });
    // Popups stack here, so that it lies below the next one.
    document.querySelector('ion-app')?.append(shield);
    // Runs on while a page's timers rest.
    shield.animate([], left).onfinish = () => shield.remove();
  }
}
