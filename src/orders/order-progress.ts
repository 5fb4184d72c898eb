import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { clamp } from 'es-toolkit';
import type { Order } from '../core/records/order';
import { IconComponent } from '../ui/icon';
import { courierOf, estimateName, estimateOf, kindOf, preparation } from './order-facts';

/** What stands at the end of the way. */
const ends = { delivery: 'scooter', 'take-away': 'walk', 'car-take-away': 'car', 'dine-in': 'table' };

const notes: Partial<Record<Order['status'], string>> = {
  pendingPayment: 'orders.order-item.order-not-send-yet',
  processing: 'orders.order-item.your-order-is-proccessing',
};

/** Where an order is, and how long it still takes. */
@Component({
  selector: 'app-order-progress',
  imports: [DatePipe, IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './order-progress.html',
  styleUrl: './order-progress.scss',
})
export class OrderProgressComponent {
  readonly order = input.required<Order>();
  readonly status = input.required<string>();
  readonly now = input.required<number>();
  /** The customer is paying for it. */
  readonly underWay = input(false);

  protected readonly note = computed(() =>
    this.underWay() && !this.paid() ? 'payments.under-way' : notes[this.order().status],
  );
  protected readonly estimate = computed(() => estimateOf(this.order()));
  protected readonly estimateName = computed(() => estimateName(this.order()));
  protected readonly ready = computed(() => preparation(this.order())?.end);
  protected readonly courier = computed(() => courierOf(this.order()));
  protected readonly paid = computed(() => !/payment/i.test(this.order().status));

  private readonly stage = computed(() => {
    if (this.order().status === 'pending') return 0;
    return this.courier()?.hasLeft ? 2 : 1;
  });

  /** The way from one stop to the next fills as time goes by; its end is for the store to tell. */
  protected readonly stops = computed(() => {
    const [stage, cooking] = [this.stage(), preparation(this.order())];
    const share = cooking ? (this.now() - cooking.start) / (cooking.end - cooking.start) : 0.3;
    return ['receipt', 'dish', ends[kindOf(this.order())]].map((icon, i) => ({
      icon,
      reached: i <= stage,
      current: i === stage,
      way: i < stage ? 1 : i === stage && stage ? clamp(share, 0.08, 0.92) : 0,
    }));
  });
}
