import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Time } from '../../core/records/scalars';
import { lastValidDay } from './coupon-facts';

/** "VALID FROM 01/03/2026 10:00 TO 30/06/2026", by the device's clock. */
@Component({
  selector: 'app-coupon-dates',
  imports: [DatePipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    {{ 'discount-coupons.coupons-item.valid' | translate }}
    @if (from(); as from) {
      {{ 'discount-coupons.coupons-item.from' | translate }} {{ +from | date: 'dd/MM/yyyy HH:mm' }}
    }
    @if (lastDay(); as day) {
      {{ 'discount-coupons.coupons-item.to' | translate }} {{ day | date: 'dd/MM/yyyy' }}
    }
  `,
})
export class CouponDatesComponent {
  readonly from = input<Time | null>();
  readonly to = input<Time | null>();

  protected readonly lastDay = computed(() => {
    const to = this.to();
    return to ? lastValidDay(to) : undefined;
  });
}
