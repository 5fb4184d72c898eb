import { Injectable, signal } from '@angular/core';
import { BehaviorSubject, distinctUntilChanged, skip } from 'rxjs';

/** Scroll position of the product list. */
export interface ListPosition {
  /** Pixels hidden above and below the visible part. */
  top: number;
  bottom: number;
  /** True if the app has scrolled to a selected category, false if the customer scrolls. */
  isAutomatic: boolean;
  /** True if the bars below the list are hidden to make space. They are visible while the list is at its start. */
  hidesBottomBar: boolean;
}

/** Up to this position in pixels, the list counts as being at its start. */
const startHeight = 80;
/** Maximum height that the list gains when a bar below it hides. */
const barHeight = 100;

/**
 * Returns whether the bars below the list hide. They stay visible in a short list: hiding them would move the list back
 * to its start, where they would appear again, and so on endlessly.
 */
export function hidesBottomBar({ top, bottom }: Pick<ListPosition, 'top' | 'bottom'>, wasHidden: boolean): boolean {
  const length = top + bottom - (wasHidden ? 0 : barHeight);
  return Math.min(top, length) > startHeight;
}

/**
 * Scroll position of the product list. Floating buttons and bars use it to appear and hide. An observable, because a
 * signal would trigger change detection with every scroll event.
 */
@Injectable()
export class ListScroll extends BehaviorSubject<ListPosition> {
  /**
   * Emits when the list is scrolled or the customer selects a category, not when only the list's height changes.
   */
  readonly moves = this.pipe(
    distinctUntilChanged((previous, next) => previous.top === next.top && (previous.isAutomatic || !next.isAutomatic)),
    skip(1),
  );

  /** True while the checkout bar, which has its own search button, is below the list. */
  readonly isCheckoutBarVisible = signal(false);

  constructor() {
    super({ top: 0, bottom: 0, isAutomatic: false, hidesBottomBar: false });
  }

  report(position: Omit<ListPosition, 'hidesBottomBar'>) {
    this.next({ ...position, hidesBottomBar: hidesBottomBar(position, this.value.hidesBottomBar) });
  }
}
