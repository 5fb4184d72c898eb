import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DataStorageService, responseOrNull } from '../../core/data/data-storage';
import type { Reservation } from '../../core/records/reservation';
import { injectState } from '../../core/store/state';
import { CustomerLists } from '../../customer/lists/customer-lists';
import { AnimationComponent } from '../../ui/animation';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';
import { Spinner } from '../../ui/spinner';
import { showError } from '../../ui/with-error-alert';
import { catalogPath } from '../catalog-path';
import { isCancelled } from '../is-cancelled';

/**
 * After a booking, offers to book another service.
 *
 * With `reservationForEdit`, offers to cancel that booking instead, and resolves with true once it is cancelled.
 */
@Component({
  selector: 'app-extend-modal',
  imports: [AnimationComponent, IonButton, PopupShellComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (reservationForEdit()) {
      <app-popup-shell title="reservation-app.editDate">
        <app-animation name="cancel-reservations-animation" />
        <div slot="footer" class="choices">
          @for (choice of choices; track choice.label) {
            <ion-button [color]="choice.color" [disabled]="popup.locked()" (click)="cancel(choice)">
              @if (popup.locked()) {
                <ion-spinner />
              } @else {
                {{ choice.label | translate }}
              }
            </ion-button>
          }
        </div>
      </app-popup-shell>
    } @else {
      <app-popup-shell title="reservation-app.booked" [closable]="false">
        <app-animation name="checkmark-reservations-animation" [loop]="false" />
        <p>{{ 'reservation-app.moreDate' | translate }}</p>
        <ion-button slot="footer" color="light" (click)="popup.close()">{{ 'no' | translate }}</ion-button>
        <ion-button slot="footer" (click)="bookAnother()">{{ 'yes' | translate }}</ion-button>
      </app-popup-shell>
    }
  `,
  styles: `
    p {
      font-size: 19px;
      font-weight: 700;
      text-align: center;
    }

    .choices {
      display: grid;
      gap: var(--space-2);
    }
  `,
})
export class ExtendModalComponent {
  readonly reservationForEdit = input<Reservation>();

  readonly popup = injectPopup<true>();
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly translateService = inject(TranslateService);
  private readonly dialogs = injectDialogs();
  private readonly customerLists = inject(CustomerLists);
  private readonly router = inject(Router);

  protected readonly choices = [
    { label: 'reservation-app.cancelDate', color: 'dark', question: ['reservation-app.areYouSureUwantCancelDate'] },
    {
      label: 'reservation-app.cancelRecreate',
      color: 'primary',
      question: ['reservation-app.cancelAndRecreate', 'reservation-app.hour-is-given-up'],
      opensCatalog: true,
    },
  ];

  protected async bookAnother() {
    await this.router.navigateByUrl(catalogPath, { replaceUrl: true });
    this.popup.close();
  }

  protected async cancel({ question, opensCatalog }: (typeof this.choices)[number]) {
    const booking = this.reservationForEdit();
    const options = { header: 'reservation-app.confirmation', no: 'no' };
    const message = question.map(text => this.translateService.instant(text)).join(' ');
    if (!booking || !(await this.dialogs.confirm(message, { ...options, backdropDismiss: true }))) return;
    this.popup.lock(true);
    const response = await responseOrNull(this.data.changeReservation(booking, 'cancel'));
    // Reloads the bookings, because the WebSocket may be interrupted. The server may also have cancelled the booking
    // although its response was lost.
    const reload = this.customerLists.loadReservations();
    const hasSucceeded = response?.success || (await reload.then(() => this.isCancelled(booking)));
    this.popup.lock(false);
    if (!hasSucceeded) return void showError(this.dialogs, response);
    this.popup.close(true);
    // Names the booking's store, because the customer may have viewed another store since.
    if (opensCatalog) await this.router.navigateByUrl(`${catalogPath}/${booking.store_id}`, { replaceUrl: true });
    void this.dialogs.alert('', { id: 'booking-cancelled', header: 'reservation-app.successful_cancel' });
  }

  private isCancelled({ res_id }: Reservation): boolean {
    const listedBooking = this.state.now(({ reservations }) =>
      reservations.reservations?.find(reservation => reservation.res_id === res_id),
    );
    return !!listedBooking && isCancelled(listedBooking);
  }
}
