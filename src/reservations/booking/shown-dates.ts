import { Injectable, signal } from '@angular/core';

/**
 * Selected list on the bookings page. Provided by the frame around the tabs, so that it survives a change of the tab.
 */
@Injectable()
export class ShownDates {
  readonly finished = signal(false);
}
