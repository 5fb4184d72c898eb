import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Order } from '../core/records/order';
import { shownCourierStatus } from './order-facts';

/** Status from the delivery service. Hidden until there is one to show. */
@Component({
  selector: 'app-courier-status',
  imports: [DatePipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (courierStatus(); as status) {
      {{ 'orders.delivery-status' | translate }}: {{ status.text | translate }}
      @if (status.time; as time) {
        <b>~{{ time | date: 'HH:mm' }}</b>
      }
    }
  `,
  styles: `
    :host:empty {
      display: none;
    }
  `,
})
export class CourierStatusComponent {
  readonly order = input.required<Order>();

  protected readonly courierStatus = computed(() => shownCourierStatus(this.order()));
}
