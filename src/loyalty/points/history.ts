import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { TranslatePipe } from '@ngx-translate/core';
import { addYears } from 'date-fns';
import type { PointsRecord } from '../../core/records/loyalty';
import { injectState } from '../../core/store/state';
import { ContinueOrderComponent } from '../../ordering/delivery-method/continue-order';
import { EmptyComponent } from '../../ui/empty';
import { PointsWordPipe } from '../../ui/texts/points-word';
import { StoreDatePipe } from '../store-date';

/** Sources of points for which a translation exists. */
const sourcesWithText: PointsRecord['type'][] = ['order', 'instore_order', 'login_register'];

/** Statuses for which a translation exists; servers also send others. */
const statusesWithText: PointsRecord['status'][] = ['pending', 'canceled', 'expired'];

/** Returns whether points that are still unused expire within a year. */
export function expiresSoon({ expiration, points = 0, used_points = 0, status }: PointsRecord, now = Date.now()) {
  return !!expiration && status === 'active' && points > used_points && Number(expiration) < +addYears(now, 1);
}

/** History of the customer's points: earned, used and expired ones. */
@Component({
  selector: 'app-history',
  imports: [ContinueOrderComponent, EmptyComponent, IonBadge, StoreDatePipe, PointsWordPipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @for (record of records(); track record.timestamp) {
      <article>
        <h3>
          {{ record.points }} {{ record.points | pointsWord: keyPrefix() + '.points' | translate }}
          <time>{{ record.timestamp | storeDate: 'd/M/yyyy HH:mm' }}</time>
        </h3>
        @if (record.type === 'order') {
          <p>{{ keyPrefix() + '.order' | translate }} #{{ record.order_id }}</p>
        }
        @if (record.used_points) {
          <p>
            {{ keyPrefix() + '.used' | translate }} {{ record.used_points }}
            {{ record.used_points | pointsWord: keyPrefix() + '.points' | translate }}
          </p>
        }
        @if (record.points) {
          @if (statusesWithText.includes(record.status)) {
            <p [class.lost]="record.status === 'expired'">
              {{ record.points }} {{ record.points | pointsWord: keyPrefix() + '.points' | translate }}
              {{ keyPrefix() + '.' + record.status | translate }}
              @if (record.status === 'expired' && record.expiration) {
                {{ record.expiration | storeDate: 'dd/MM/yyyy' }}
              }
            </p>
          }
          <div>
            @if (sourcesWithText.includes(record.type)) {
              <ion-badge>{{ keyPrefix() + '.sources.' + record.type | translate }}</ion-badge>
            }
            @if (expiresSoon(record) && record.expiration) {
              <ion-badge color="danger">
                {{ keyPrefix() + '.expiration' | translate }}: {{ record.expiration | storeDate: 'dd/MM/yyyy' }}
              </ion-badge>
            }
          </div>
        }
      </article>
    } @empty {
      <app-empty animation="history-animation" [width]="120" [text]="keyPrefix() + '.no-points-history'">
        @if (!state.group()?.only_loyalty_app && !state.isBookingApp()) {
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
  protected readonly keyPrefix = computed(() =>
    this.state.isBookingApp() ? 'reservation-app.points-history' : 'points.history',
  );
  protected readonly sourcesWithText = sourcesWithText;
  protected readonly statusesWithText = statusesWithText;
  protected readonly expiresSoon = expiresSoon;
  private readonly points = this.state.select(({ points }) => points.userPoints);
}
