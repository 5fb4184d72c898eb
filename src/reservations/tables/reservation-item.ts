import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { isPaidOnline } from '../../checkout/payment/gateways';
import type { Reservation } from '../../core/records/reservation';
import { injectState } from '../../core/store/state';
import { StoreDatePipe } from '../../loyalty/store-date';
import { EuroPipe } from '../../ui/texts/euro';
import { injectGroupText } from '../../ui/texts/group-text';
import { storeName } from '../../ui/texts/store-name';
import { isCancelled } from '../is-cancelled';
import { roundedEnd } from './slots';
import { reservationColour } from './status';

/** Card of a reserved table with its status. */
@Component({
  selector: 'app-reservations-item',
  imports: [EuroPipe, IonBadge, IonButton, StoreDatePipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    role: 'article',
    '[class.waiting]': 'reservation().res_status === "pending"',
    '[style.--status]': '`var(--ion-color-${colour()})`',
  },
  templateUrl: './reservation-item.html',
  styleUrls: ['../../ui/status-card.scss', './reservation-item.scss'],
})
export class ReservationsItemComponent {
  readonly reservation = input.required<Reservation>();
  readonly isPayable = input(false);
  readonly isBeingPaid = input(false);
  readonly payPressed = output();

  protected readonly state = injectState();
  private readonly stores = this.state.select(({ stores }) => stores.stores);
  protected readonly store = computed(() =>
    this.stores()?.find(store => store.store_id === this.reservation().store_id),
  );
  protected readonly storeName = storeName;
  protected readonly roundedEnd = roundedEnd;
  protected readonly colour = computed(() => reservationColour(this.reservation().res_status));
  protected readonly rejectionReason = computed(
    () => isCancelled(this.reservation()) && this.reservation().rejectionReason,
  );
  protected readonly paidAt = computed(() => {
    const { selectedPaymentMethodID, payment_timestamp } = this.reservation();
    return isPaidOnline(selectedPaymentMethodID) && payment_timestamp;
  });
  protected readonly groupText = injectGroupText();
}
