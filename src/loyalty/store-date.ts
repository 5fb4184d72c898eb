import { formatDate } from '@angular/common';
import { Pipe, PipeTransform } from '@angular/core';
import type { Timestamp } from '../core/records/scalars';
import type { Store } from '../core/records/store';
import { injectState } from '../core/store/state';
import { storeTime, timeZoneOf } from '../core/time-zone';

/**
 * Formats a time in the time zone of `store`, by default the current store. Only for numeric formats, since the names
 * of days and months would be English.
 */
@Pipe({ name: 'storeDate' })
export class StoreDatePipe implements PipeTransform {
  private readonly store = injectState().currentStore;

  transform(time: Timestamp | Date, format: string, store: Store | null | undefined = this.store()): string {
    return formatDate(storeTime(time, timeZoneOf(store)), format, 'en');
  }
}
