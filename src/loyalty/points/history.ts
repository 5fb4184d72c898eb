import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { TranslatePipe } from '@ngx-translate/core';
import { addYears } from 'date-fns';
import type { PointsRecord } from '../../core/records/loyalty';
import { injectState } from '../../core/store/state';
import { ContinueOrderComponent } from '../../ordering/delivery-method/continue-order';
import { EmptyComponent } from '../../ui/empty';
import { StoreDatePipe } from '../store-date';

/** Where points come from, in Greek in every language. */
const wordings = {
  orders: {
    texts: 'points.history',
    sources: { order: 'Online Παραγγελία', instore_order: 'Παραγγελία', login_register: 'Εγγραφή' },
  },
  bookings: {
    texts: 'reservation-app.points-history',
    sources: { order: 'Online Ραντεβού', instore_order: 'Ραντεβού', login_register: 'Εγγραφή' },
  },
};

/** What is worth a word. Servers know of more, which have none. */
const fates: PointsRecord['status'][] = ['pending', 'canceled', 'expired'];

/** Points that are still there, but not for much longer. */
export function endsSoon({ expiration, points = 0, used_points = 0, status }: PointsRecord, now = Date.now()) {
  return !!expiration && status === 'active' && points > used_points && Number(expiration) < +addYears(now, 1);
}

/** What has brought the customer points, and what has become of them. */
@Component({
  selector: 'app-history',
  imports: [ContinueOrderComponent, EmptyComponent, IonBadge, StoreDatePipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @for (record of records(); track record.timestamp) {
      <article>
        <h3>
          {{ record.points }} {{ wording().texts + '.points' | translate }}
          <time>{{ record.timestamp | storeDate: 'd/M/yyyy HH:mm' }}</time>
        </h3>
        @if (record.type === 'order') {
          <p>{{ wording().texts + '.order' | translate }} #{{ record.order_id }}</p>
        }
        @if (record.used_points) {
          <p>
            {{ wording().texts + '.used' | translate }} {{ record.used_points }}
            {{ wording().texts + '.points' | translate }}
          </p>
        }
        @if (record.points) {
          @if (fates.includes(record.status)) {
            <p [class.lost]="record.status === 'expired'">
              {{ record.points }} {{ wording().texts + '.points' | translate }}
              {{ wording().texts + '.' + record.status | translate }}
              @if (record.status === 'expired' && record.expiration) {
                {{ record.expiration | storeDate: 'dd/MM/yyyy' }}
              }
            </p>
          }
          <div>
            @if (record.type && wording().sources[record.type]; as source) {
              <ion-badge>{{ source }}</ion-badge>
            }
            @if (endsSoon(record) && record.expiration) {
              <ion-badge color="danger">
                {{ wording().texts + '.expiration' | translate }}: {{ record.expiration | storeDate: 'dd/MM/yyyy' }}
              </ion-badge>
            }
          </div>
        }
      </article>
    } @empty {
      <app-empty animation="history-animation" [width]="120" [text]="wording().texts + '.no-points-history'">
        @if (!state.group()?.only_loyalty_app && !state.bookings()) {
          <app-continue-order />
        }
      </app-empty>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-3);
    }

    article {
      display: grid;
      gap: var(--space-1);
      padding: var(--space-3) var(--space-4);
      border-radius: var(--corner);
      background: var(--surface);
      box-shadow: var(--shadow);
    }

    h3 {
      display: flex;
      justify-content: space-between;
      font-size: var(--type-s);
    }

    time {
      color: var(--text-soft);
      font-weight: 400;
      font-size: var(--type-xs);
    }

    .lost {
      color: var(--ion-color-danger);
    }

    div {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
      margin-top: var(--space-1);
    }
  `,
})
export class HistoryComponent {
  protected readonly state = injectState();
  protected readonly records = computed(() => (this.state.user() && this.points()?.records) || []);
  protected readonly wording = computed(() => wordings[this.state.bookings() ? 'bookings' : 'orders']);
  protected readonly fates = fates;
  protected readonly endsSoon = endsSoon;
  private readonly points = this.state.select(({ points }) => points.userPoints);
}
