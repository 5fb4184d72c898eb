import { Injectable, signal } from '@angular/core';
import { BehaviorSubject, distinctUntilChanged, skip } from 'rxjs';

/** Where the product list stands. */
export interface ListPosition {
  /** Pixels that are scrolled away at its beginning, and that are still to come at its end. */
  top: number;
  bottom: number;
  /** It came there by itself, to a category that was chosen, and not by the customer's hand. */
  isAutomatic: boolean;
  /** The customer reads on, so that bars below the list leave it their room. */
  hidesBottomBar: boolean;
}

/** Up to here the list counts as standing at its beginning. */
const startHeight = 80;
/** The most that a bar below the list gives it by going, in pixels. */
const barHeight = 100;

/** A bar stays below a list that would come back to its beginning by the bar's going alone: else both move without end. */
export function hidesBottomBar({ top, bottom }: Pick<ListPosition, 'top' | 'bottom'>, wasHidden: boolean): boolean {
  const length = top + bottom - (wasHidden ? 0 : barHeight);
  return Math.min(top, length) > startHeight;
}

/**
 * The list tells here where it stands: what floats over the page comes and goes by it.
 * A stream, since a signal would have the page looked through at every step of a scroll.
 */
@Injectable()
export class ListScroll extends BehaviorSubject<ListPosition> {
  /** Each move from now on; a list that only got another height has not moved. */
  readonly moves = this.pipe(
    distinctUntilChanged((previous, next) => previous.top === next.top && previous.isAutomatic === next.isAutomatic),
    skip(1),
  );

  /** The way to the checkout stands below the list, with a search of its own: a change of the cart brings it back. */
  readonly checkoutShown = signal(false);

  constructor() {
    super({ top: 0, bottom: 0, isAutomatic: false, hidesBottomBar: false });
  }

  report(position: Omit<ListPosition, 'hidesBottomBar'>) {
    this.next({ ...position, hidesBottomBar: hidesBottomBar(position, this.value.hidesBottomBar) });
  }
}
