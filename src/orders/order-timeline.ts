import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Order } from '../core/records/order';
import { PopupShellComponent } from '../ui/popup-shell';
import { milestones } from './order-facts';

@Component({
  selector: 'app-order-timeline-modal',
  imports: [DatePipe, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="orders.order_timeline">
      <p>
        <b>#{{ order().order_id }}{{ shortId() ? ' (#' + shortId() + ')' : '' }}</b>
      </p>
      <dl>
        @for (event of events(); track event.text) {
          <div>
            <dt>{{ event.text | translate }}:</dt>
            <dd>{{ event.time | date: 'dd/MM/yyyy HH:mm' }}</dd>
          </div>
        }
      </dl>
    </app-popup-shell>
  `,
  styles: `
    dl {
      margin: var(--space-3) 0 0;
    }

    /* Draws a vertical line with a dot for each event. */
    div {
      position: relative;
      padding: 0 0 var(--space-4) var(--space-6);

      &::before {
        position: absolute;
        top: 5px;
        left: 0;
        width: 12px;
        height: 12px;
        border-radius: var(--round);
        background: var(--accent);
        content: '';
      }

      &:not(:last-child)::after {
        position: absolute;
        top: 17px;
        bottom: -5px;
        left: 5px;
        width: 2px;
        background: var(--line);
        content: '';
      }
    }

    dt {
      font-weight: 600;
    }

    dd {
      margin: 0;
      color: var(--text-soft);
      font-variant-numeric: tabular-nums;
    }
  `,
})
export class OrderTimelineModalComponent {
  readonly order = input.required<Order>();
  readonly shortId = input<string>();

  protected readonly events = computed(() => milestones(this.order()));
}
