import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Store } from '../../core/records/store';
import { injectState } from '../../core/store/state';
import { timeZoneOf } from '../../core/time-zone';
import { type DayHours, weekWithExceptions } from '../../ui/dates/week-schedule';
import { PopupShellComponent } from '../../ui/popup-shell';

const scheduleOf = (store: Store | undefined) =>
  weekWithExceptions(store?.couponsSchedule, store?.couponsExceptionDays, timeZoneOf(store));

/** Returns false for a day on which the store accepts coupons at any time. Such days are not listed. */
const isLimited = ({ kind, hours }: DayHours) => kind === 'closed' || !!hours.length;

/** Returns whether the store accepts coupons only at certain times, or has special hours today. */
export function hasCouponHours(store: Store | undefined): boolean {
  const { week, today } = scheduleOf(store);
  return !!today || week.some(isLimited);
}

/** Days and hours at which a store accepts coupons. */
@Component({
  selector: 'app-coupon-schedule',
  imports: [DatePipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @for (row of schedule().week; track row.day) {
      @if (isLimited(row)) {
        <p>
          <b>{{ row.day | translate }}:</b> {{ statusKey(row) | translate }} {{ row.hours.join(', ') }}
        </p>
      }
    }
    @if (schedule().today; as today) {
      <p>
        <b>{{ 'discount-coupons.today' | translate }}:</b> {{ statusKey(today) | translate }}
        @for (hours of today.hours; track hours) {
          ({{ hours }})
        }
      </p>
    }
    @for (day of schedule().upcoming; track day.date) {
      <p>
        <b>{{ day.day | translate }} {{ day.date | date: 'dd/MM/yyyy' }}:</b>
        @if (isLimited(day)) {
          {{ statusKey(day) | translate }} {{ day.hours.join(' ') }}
        }
      </p>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-2);
    }
  `,
})
export class CouponScheduleComponent {
  readonly store = input.required<Store | undefined>();

  protected readonly isLimited = isLimited;
  protected readonly schedule = computed(() => scheduleOf(this.store()));
  protected readonly statusKey = ({ kind }: DayHours) =>
    `discount-coupons.${kind === 'closed' ? 'coupons-not-active' : 'coupons-is-active'}`;
}

/** Popup with the coupon hours of the current store. */
@Component({
  selector: 'app-coupons-schedule-info-popup',
  imports: [CouponScheduleComponent, PopupShellComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="popups.coupons-schedule-info-popup.title">
      <app-coupon-schedule [store]="store()" />
    </app-popup-shell>
  `,
})
export class CouponsScheduleInfoPopupComponent {
  protected readonly store = injectState().currentStore;
}
