import { Injectable, signal } from '@angular/core';

/**
 * Remembers whether the bookings page shows current or finished bookings. Provided by the frame around the tabs, so
 * that the choice survives a change of the tab.
 */
@Injectable()
export class ShownDates {
  readonly areFinished = signal(false);
}
