import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { bookedServicePicture, storeHomePicture } from '../../core/pictures';
import type { Reservation } from '../../core/records/reservation';
import { injectState } from '../../core/store/state';
import { IconComponent } from '../../ui/icon';
import { isCancelled } from '../is-cancelled';
import { BookingFactsComponent } from './booking-facts';
import { isUnpaid } from './bookings';

/** Card in the list of bookings; `opened` emits when it is tapped. */
@Component({
  selector: 'app-booking-card',
  imports: [BookingFactsComponent, IconComponent, IonBadge, IonButton, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <button type="button" class="card" (click)="opened.emit()">
      @if (picture(); as src) {
        <img alt="" loading="lazy" [src]="src" />
      }
      <span class="head">
        @if (booking().order_id; as id) {
          <ion-badge>#{{ id }}</ion-badge>
        }
        @if (isUnpaid()) {
          <ion-badge color="pendingPayment">{{ 'reservations.reservation-item.pendingPayment' | translate }}</ion-badge>
        }
        @if (isCancelled()) {
          <ion-badge color="canceled">{{ 'reservation-app.canceledDate' | translate }}</ion-badge>
        }
        <app-icon [class]="statusIcon().cssClass" [src]="'assets/icons/' + statusIcon().icon + '.svg'" />
      </span>
      <app-booking-facts [booking]="booking()" [isFinished]="isFinished()" />
      @if (isUnpaid() && !isPayable()) {
        <b class="off">{{ 'payments.given-up' | translate }}</b>
      }
    </button>
    @if (isPayable() && isBeingPaid()) {
      <p>{{ 'payments.under-way' | translate }}</p>
    } @else if (isPayable()) {
      <ion-button color="danger" (click)="payPressed.emit()">
        {{ 'orders.order-item.complete-payment' | translate }}
      </ion-button>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-3);
      align-content: start;
      padding: var(--space-3);
      border-radius: var(--corner);
      background: var(--surface);
      box-shadow: var(--shadow);
    }

    .card {
      display: grid;
      gap: var(--space-3);
      padding: 0;
      border: 0;
      background: none;
      text-align: start;
      cursor: pointer;
    }

    img {
      width: 100%;
      aspect-ratio: 16 / 9;
      border-radius: calc(var(--corner) - 4px);
      object-fit: cover;
    }

    .head {
      display: flex;
      gap: var(--space-2);
      align-items: center;

      app-icon {
        margin-inline-start: auto;
        font-size: 24px;
      }
    }

    .done {
      color: var(--ion-color-success);
    }

    .off {
      color: var(--ion-color-danger);
    }
  `,
})
export class BookingCardComponent {
  readonly booking = input.required<Reservation>();
  readonly isFinished = input(false);
  readonly isPayable = input(false);
  readonly isBeingPaid = input(false);
  readonly opened = output();
  readonly payPressed = output();

  private readonly stores = injectState().select(({ stores }) => stores.stores);
  protected readonly picture = computed(() => {
    const store = this.stores()?.find(store => store.store_id === this.booking().store_id);
    return bookedServicePicture(this.booking()) ?? (store && storeHomePicture(store));
  });
  protected readonly isUnpaid = computed(() => isUnpaid(this.booking()));
  protected readonly isCancelled = computed(() => isCancelled(this.booking()));
  protected readonly statusIcon = computed(() => {
    if (!this.isFinished()) return { icon: 'info', cssClass: '' };
    return this.isCancelled() ? { icon: 'close', cssClass: 'off' } : { icon: 'check', cssClass: 'done' };
  });
}
