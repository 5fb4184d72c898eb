import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { clamp } from 'es-toolkit';
import type { Order } from '../core/records/order';
import { IconComponent } from '../ui/icon';
import {
  courierStatusOf,
  deliveryModeOf,
  estimateLabel,
  estimateOf,
  preparationTimes,
  shownCourierStatus,
} from './order-facts';

/** Icons of the last step in the progress bar, by the result of `deliveryModeOf`. */
const lastStepIcons = { delivery: 'scooter', 'take-away': 'walk', 'car-take-away': 'car', 'dine-in': 'table' };

const statusNotes: Partial<Record<Order['status'], string>> = {
  pendingPayment: 'orders.order-item.order-not-send-yet',
  processing: 'orders.order-item.your-order-is-proccessing',
};

/** Status of an order in progress, with its estimated time. */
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
  readonly isBeingPaid = input(false);

  protected readonly note = computed(() =>
    this.isBeingPaid() && !this.isPaid() ? 'payments.under-way' : statusNotes[this.order().status],
  );
  protected readonly estimate = computed(() => estimateOf(this.order()));
  protected readonly estimateLabel = computed(() => estimateLabel(this.order()));
  protected readonly readyAt = computed(() => preparationTimes(this.order())?.end);
  protected readonly courierStatus = computed(() => shownCourierStatus(this.order()));
  protected readonly isPaid = computed(() => !/payment/i.test(this.order().status));

  private readonly currentStep = computed(() => {
    if (this.order().status === 'pending') return 0;
    return courierStatusOf(this.order())?.hasLeft ? 2 : 1;
  });

  /** Steps of the progress bar. The bar fills as time passes, but only a new status completes a step. */
  protected readonly steps = computed(() => {
    const [currentStep, preparation] = [this.currentStep(), preparationTimes(this.order())];
    const preparationProgress = preparation
      ? (this.now() - preparation.start) / (preparation.end - preparation.start)
      : 0.3;
    return ['receipt', 'dish', lastStepIcons[deliveryModeOf(this.order())]].map((icon, i) => ({
      icon,
      isReached: i <= currentStep,
      isCurrent: i === currentStep,
      progress: i < currentStep ? 1 : i === currentStep && currentStep ? clamp(preparationProgress, 0.08, 0.92) : 0,
    }));
  });
}
