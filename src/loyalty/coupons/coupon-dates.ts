import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Timestamp } from '../../core/records/scalars';
import { injectState } from '../../core/store/state';
import { storeTime, timeZoneOf } from '../../core/time-zone';
import { lastValidDay } from './coupon-facts';

/** Validity of a coupon in the store's time zone, such as "VALID FROM 01/03/2026 10:00 TO 30/06/2026". */
@Component({
  selector: 'app-coupon-dates',
  imports: [DatePipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    {{ 'discount-coupons.coupons-item.valid' | translate }}
    @if (start(); as start) {
      {{ 'discount-coupons.coupons-item.from' | translate }} {{ start | date: 'dd/MM/yyyy HH:mm' }}
    }
    @if (lastDay(); as day) {
      {{ 'discount-coupons.coupons-item.to' | translate }} {{ day | date: 'dd/MM/yyyy' }}
    }
  `,
})
export class CouponDatesComponent {
  readonly from = input<Timestamp | null>();
  readonly to = input<Timestamp | null>();

  private readonly store = injectState().currentStore;
  protected readonly start = computed(() => {
    const from = this.from();
    return from ? storeTime(from, timeZoneOf(this.store())) : undefined;
  });
  protected readonly lastDay = computed(() => {
    const to = this.to();
    return to ? lastValidDay(to, timeZoneOf(this.store())) : undefined;
  });
}
