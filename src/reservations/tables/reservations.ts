import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { canReservationBePaid, payableOf } from '../../checkout/payment/payable';
import { injectPaymentCheck } from '../../checkout/payment/payment-check';
import { PaymentGatewaysService } from '../../checkout/payment/payment-gateways';
import type { Reservation } from '../../core/records/reservation';
import { ClearReservations } from '../../core/store/orders';
import { selectReservationStore, selectHasBottomButtonRoom, selectVisitor } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { timeZoneOf } from '../../core/time-zone';
import { CustomerLists } from '../../customer/lists/customer-lists';
import { injectListLoader } from '../../customer/lists/list-loader';
import { ListStatusComponent } from '../../customer/lists/list-status';
import { PageComponent } from '../../frame/page';
import { injectClock } from '../../ui/dates/clock';
import { dayInWords } from '../../ui/dates/dates';
import { injectDialogs } from '../../ui/dialogs';
import { EmptyComponent } from '../../ui/empty';
import { IconComponent } from '../../ui/icon';
import { reservationPrepayPopup, reservationSummaryPopup } from './popups';
import { ReservationsItemComponent } from './reservation-item';
import { RestaurantComponent } from './restaurant';

/** Page with the customer's table reservations at one store. */
@Component({
  selector: 'app-reservations',
  imports: [
    EmptyComponent,
    IconComponent,
    IonButton,
    ListStatusComponent,
    PageComponent,
    ReservationsItemComponent,
    RestaurantComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-page title="pages.reservations">
      <button
        slot="end"
        type="button"
        class="icon-button"
        [title]="'reservations.new-reservation' | translate"
        [attr.aria-label]="'reservations.new-reservation' | translate"
        (click)="addNewReservation()"
      >
        <app-icon src="assets/icons/plus.svg" />
      </button>

      <app-restaurant />
      @for (reservation of storeReservations(); track reservation.res_id) {
        <app-reservations-item
          [reservation]="reservation"
          [isPayable]="canReservationBePaid(reservation, now())"
          [isBeingPaid]="gateways.isPaying(payableOf(reservation))"
          (payPressed)="pay(reservation)"
        />
      } @empty {
        @if (showsListStatus()) {
          <app-list-status [list]="list" />
        } @else {
          <app-empty animation="dinning-table" text="reservations.no-reservations" [width]="animationWidth()" />
        }
      }

      @if (hasBottomButton()) {
        <footer slot="footer">
          <ion-button (click)="addNewReservation()">{{ 'reservations.new-reservation' | translate }}</ion-button>
        </footer>
      }
    </app-page>
  `,
  styles: `
    app-page {
      --page-width: var(--ordersPageMaxWidth);
    }

    app-reservations-item {
      margin-bottom: var(--space-3);
    }

    footer {
      display: grid;
      justify-content: center;
      padding: var(--space-3);
    }
  `,
})
export class ReservationsPage {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly customerLists = inject(CustomerLists);
  private readonly checkPayment = injectPaymentCheck();
  protected readonly gateways = inject(PaymentGatewaysService);
  protected readonly now = injectClock();
  protected readonly canReservationBePaid = canReservationBePaid;
  protected readonly payableOf = payableOf;

  private readonly allReservations = this.state.select(({ reservations }) => reservations.reservations);
  private readonly store = this.state.select(selectReservationStore);
  private readonly visitor = this.state.select(selectVisitor);
  protected readonly hasBottomButton = this.state.select(selectHasBottomButtonRoom);
  protected readonly animationWidth = this.state.select(
    ({ windowInfo }) => (windowInfo.windowDimensions?.height ?? 0) / 2,
  );
  protected readonly list = injectListLoader(() => this.customerLists.loadReservations(), this.allReservations);
  /**
   * Reservations at the selected store. The list may contain others, because the WebSocket reports reservations at all
   * stores.
   */
  protected readonly storeReservations = computed(() =>
    this.allReservations()?.filter(({ store_id }) => store_id === this.store()?.store_id),
  );
  protected readonly showsListStatus = computed(
    () => this.visitor() !== 'guest' && (!this.allReservations() || this.list.loading() || this.list.failed()),
  );

  constructor() {
    this.state
      .watch(state => !!state.auth.user && selectReservationStore(state)?.store_id)
      .pipe(filter(Boolean))
      .subscribe(() => void this.list.load());
    inject(DestroyRef).onDestroy(() => this.state.dispatch(new ClearReservations()));
  }

  protected addNewReservation() {
    void this.router.navigateByUrl('/reservations/new-reservation', { replaceUrl: true });
  }

  /** Shows the summary of the reservation again before the payment. */
  protected async pay(reservation: Reservation) {
    if (!(await this.checkPayment(payableOf(reservation)))) return;
    const { date, dateEnd = date, numberofseats, table_id } = reservation;
    const seats = Number(numberofseats);
    const timeRange = { start: Number(date), end: Number(dateEnd) };
    const dateString = dayInWords(new Date(timeRange.start), this.state.language(), timeZoneOf(this.store()));
    const summary = await this.dialogs.open(reservationSummaryPopup, {
      reservation: { ...reservation, dateString, seats, availablePeriod: timeRange },
      seats,
      isReadonly: true,
      withoutTable: table_id === 'no_table',
    });
    if (summary) void this.dialogs.open(reservationPrepayPopup, { unpaidReservation: reservation });
  }
}
