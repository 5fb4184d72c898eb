import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { canReservationBePaid, isFree } from '../../checkout/payment/payable';
import { extendBookingPopup } from '../../checkout/popups';
import { priceValue } from '../../core/euro';
import type { Reservation } from '../../core/records/reservation';
import { serverTime } from '../../core/server-time';
import { hasKiosk } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { KioskCodeComponent } from '../../loyalty/kiosk/kiosk-code';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { EuroPipe } from '../../ui/texts/euro';
import { storeName } from '../../ui/texts/store-name';
import { isCancelled } from '../is-cancelled';
import { BookingFactsComponent } from './booking-facts';
import { isFinished, isUnpaid, selectBookings } from './bookings';
import { BookingStepComponent } from './step';

/**
 * Details of a booking. Until the booking is finished, also shows a button to cancel it, and the code to pay for it at
 * the kiosk.
 */
@Component({
  selector: 'app-reservation-date-info',
  imports: [
    BookingFactsComponent,
    BookingStepComponent,
    EuroPipe,
    IconComponent,
    IonButton,
    KioskCodeComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-booking-step [title]="title()">
      <section slot="facts">
        <h2>
          @if (!isFinished()) {
            {{ 'reservation-app.info' | translate }}
          } @else if (isCancelled()) {
            {{ 'reservation-app.canceledDate' | translate }}
          } @else {
            <app-icon src="assets/icons/check.svg" />
            {{ 'reservation-app.doneDate' | translate }}
          }
          @if (booking().order_id; as id) {
            #{{ id }}
          }
        </h2>
        <app-booking-facts linksToMap [booking]="booking()" />
        @if (total(); as total) {
          <p>
            <app-icon src="assets/icons/cash.svg" />
            <b>{{ 'reservation-app.total' | translate }} {{ total | euro }}</b>
          </p>
        }
        @if (isPaymentExpired()) {
          <b class="off">{{ 'payments.given-up' | translate }}</b>
        }
      </section>
      @if (!isFinished() && !isPaymentExpired() && booking().kiosk_one_time_password) {
        <section class="code">
          <h2>QR Code</h2>
          @if (isPayableAtKiosk()) {
            <p>{{ 'reservation-app.pleaseScanQrcode' | translate }}</p>
          }
          <app-kiosk-code
            neverExpires
            label="kiosk-page.or-enter-the-code"
            [code]="booking().kiosk_one_time_password"
          />
        </section>
      }
      @if (!isFinished()) {
        <ion-button slot="footer" shape="round" (click)="edit()">
          {{ 'reservation-app.editDate' | translate }}
        </ion-button>
      }
    </app-booking-step>
  `,
  styles: `
    section {
      display: grid;
      gap: var(--space-3);
      align-content: start;
    }

    section > p {
      display: flex;
      gap: var(--space-2);
    }

    app-icon {
      height: 1lh;
      font-size: 18px;
    }

    h2 app-icon {
      color: var(--ion-color-success);
      font-size: inherit;
      vertical-align: top;
    }

    .off {
      color: var(--ion-color-danger);
    }

    .code {
      justify-items: center;
      text-align: center;
    }

    ion-button {
      width: min(85%, 500px);
      margin: auto;
    }
  `,
})
export class ReservationDateInfoComponent {
  readonly initialBooking = input.required<Reservation>();

  readonly popup = injectPopup();
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly bookings = this.state.select(selectBookings);
  /** Current state of `initialBooking`: the store may change or cancel the booking while the popup is open. */
  protected readonly booking = computed(
    () => this.bookings()?.find(({ res_id }) => res_id === this.initialBooking().res_id) ?? this.initialBooking(),
  );
  private readonly stores = this.state.select(({ stores }) => stores.stores);
  private readonly store = computed(() => this.stores()?.find(store => store.store_id === this.booking().store_id));
  protected readonly isFinished = computed(() => isFinished(this.booking(), Date.now()));
  protected readonly isCancelled = computed(() => isCancelled(this.booking()));
  protected readonly isPaymentExpired = computed(
    () => isUnpaid(this.booking()) && !canReservationBePaid(this.booking(), serverTime()),
  );
  protected readonly isPayableAtKiosk = computed(() => {
    const { payment_id, grand_total } = this.booking();
    return !payment_id && !isFree(grand_total) && hasKiosk(this.store(), this.state.group());
  });
  protected readonly total = computed(() => priceValue(this.booking().grand_total) && this.booking().grand_total);
  protected readonly title = computed(
    () => (this.isFinished() && storeName(this.store() ?? {}, this.state.language())) || 'reservation-app.myDate',
  );

  protected async edit() {
    const isNowCancelled = await this.dialogs.open(
      extendBookingPopup,
      { reservationForEdit: this.booking() },
      { size: [500, 450], dim: 0.75 },
    );
    if (isNowCancelled) this.popup.close();
  }
}
