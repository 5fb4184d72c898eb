import { formatDate } from '@angular/common';
import { Pipe, PipeTransform } from '@angular/core';
import type { Time } from '../core/records/scalars';
import { injectState } from '../core/store/state';
import { timeZoneOf } from '../core/time-zone';
import { storeTime } from './coupons/coupon-facts';

/** A time by the clocks of the current store, in numbers. */
@Pipe({ name: 'storeDate' })
export class StoreDatePipe implements PipeTransform {
  private readonly store = injectState().currentStore;

  transform(time: Time, format: string): string {
    return formatDate(storeTime(time, timeZoneOf(this.store())), format, 'en');
  }
}
