import { formatDate } from '@angular/common';
import { Pipe, PipeTransform } from '@angular/core';
import type { Timestamp } from '../core/records/scalars';
import type { Store } from '../core/records/store';
import { injectState } from '../core/store/state';
import { storeTime, timeZoneOf } from '../core/time-zone';

/** Formats a time in the time zone of `store`, which is the current store by default. For numeric formats only. */
@Pipe({ name: 'storeDate' })
export class StoreDatePipe implements PipeTransform {
  private readonly store = injectState().currentStore;

  transform(time: Timestamp | Date, format: string, store: Store | null | undefined = this.store()): string {
    return formatDate(storeTime(time, timeZoneOf(store)), format, 'en');
  }
}
