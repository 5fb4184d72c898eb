import { ChangeDetectionStrategy, Component, OnInit, computed, inject, input, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { payableOf } from '../../checkout/payment/payable';
import { injectCloseWhenUnpayable } from '../../checkout/payment/payment-check';
import type { Reservation, ReservationRequest } from '../../core/records/reservation';
import { selectReservationStore } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';
import { EuroPipe } from '../../ui/texts/euro';
import { storeName } from '../../ui/texts/store-name';
import { ReservationSubmission } from './reservation-submission';

/** Makes a reservation with a prepayment, or pays for an existing one, after the customer has accepted the terms. */
@Component({
  selector: 'app-send-reservation-popup',
  imports: [EuroPipe, IonButton, IonCheckbox, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell [title]="keyPrefix + 'reservation-title'">
      @if (store(); as store) {
        <p>{{ storeName(store, state.language()) }}</p>
      }
      <ion-checkbox
        labelPlacement="end"
        justify="start"
        [checked]="areTermsAccepted()"
        (ionChange)="areTermsAccepted.set($event.detail.checked)"
      >
        {{ keyPrefix + 'i-accept-the-payment-terms' | translate }}
      </ion-checkbox>
      <ion-button slot="footer" [disabled]="sending()" (click)="pay()">
        {{ keyPrefix + 'send-order-button' | translate }} {{ amount() | euro }}
      </ion-button>
    </app-popup-shell>
  `,
  styles: `
    ion-checkbox {
      display: block;
      padding-block: var(--space-3);
    }
  `,
})
export class SendReservationPopupComponent implements OnInit {
  /** Set for a new reservation. For an existing one, `unpaidReservation` is set instead. */
  readonly request = input<ReservationRequest>();
  readonly unpaidReservation = input<Reservation>();

  readonly popup = injectPopup<'made'>();
  private readonly closeWhenUnpayable = injectCloseWhenUnpayable();
  protected readonly state = injectState();
  protected readonly store = this.state.select(selectReservationStore);
  protected readonly storeName = storeName;
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly submission = inject(ReservationSubmission);

  protected readonly keyPrefix = 'popups.send-order-and-pay-popup.';
  protected readonly amount = computed(() => (this.request() ?? this.unpaidReservation())?.prepay_amount);
  protected readonly areTermsAccepted = signal(false);
  protected readonly sending = signal(false);

  ngOnInit() {
    const unpaid = this.unpaidReservation();
    if (unpaid) this.closeWhenUnpayable(payableOf(unpaid));
  }

  protected async pay() {
    const { submission } = this;
    if (this.sending()) return;
    if (!this.areTermsAccepted()) return void this.dialogs.alert(`${this.keyPrefix}please-accept-the-payment-terms`);
    const [unpaid, request] = [this.unpaidReservation(), this.request()];
    if (!submission.takesPayment((unpaid ?? request)?.store_id)) return;
    this.sending.set(true);
    if (unpaid) {
      this.popup.close();
      return submission.pay(unpaid, true);
    }
    const response = request && (await submission.send(request));
    this.sending.set(false);
    // Closes the popup if the table is taken, because another attempt would fail, too.
    if (response?.comment_id?.startsWith('slot_')) return this.popup.close();
    if (!response?.success) return;
    this.popup.close('made');
    // Opens the list of reservations before the payment, since leaving a page cancels its payments.
    await this.router.navigateByUrl('/reservations', { replaceUrl: true });
    // If the response lacks the reservation, the customer can pay for it in the list.
    if (response.reservation) return submission.pay(response.reservation);
  }
}
