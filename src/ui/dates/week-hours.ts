import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Schedule } from '../../core/records/store';
import { weekRows } from './week-schedule';

@Component({
  selector: 'app-week-hours',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <dl>
      @for (row of rows(); track row.day) {
        <div>
          <dt>{{ row.day | translate }}</dt>
          <dd>
            @switch (row.kind) {
              @case ('closed') {
                {{ 'store-schedule.closed' | translate }}
              }
              @case ('all-day') {
                {{ 'store-schedule.24-hours' | translate }}
              }
              @default {
                @for (span of row.hours; track $index) {
                  <span>{{ span }}{{ $last ? '' : ',' }}</span
                  >{{ ' ' }}
                }
              }
            }
          </dd>
        </div>
      }
    </dl>
  `,
  styles: `
    dl {
      margin: 0;
    }

    div {
      display: flex;
      flex-wrap: wrap;
      gap: 0 var(--space-3);
      align-items: baseline;
      min-height: 44px;
      padding: var(--space-3) 0;
      border-top: 1px solid var(--line);

      &:first-child {
        border-top: 0;
      }
    }

    dt {
      min-width: 33%;
      font-size: var(--type-xs);
      font-weight: 700;
    }

    dd {
      flex: 1;
      margin: 0;
      font-variant-numeric: tabular-nums;
      text-align: end;
    }

    span {
      white-space: nowrap;
    }
  `,
})
export class WeekHoursComponent {
  readonly schedule = input.required<Schedule | null | undefined>();
  protected readonly rows = computed(() => weekRows(this.schedule()));
}
