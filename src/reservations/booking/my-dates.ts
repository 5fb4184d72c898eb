import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { canReservationBePaid } from '../../checkout/payment/payable';
import { PaymentGatewaysService } from '../../checkout/payment/payment-gateways';
import type { Reservation } from '../../core/records/reservation';
import { injectState } from '../../core/store/state';
import { CustomerLists } from '../../customer/lists/customer-lists';
import { injectCustomerListLoader } from '../../customer/lists/list-loader';
import { ListStatusComponent } from '../../customer/lists/list-status';
import { FreshLoginComponent } from '../../customer/sign-in/fresh-login';
import { LoginPopupsService } from '../../customer/sign-in/login-popups';
import { PageComponent } from '../../frame/page';
import { injectPaymentChange } from '../../orders/payment-change';
import { injectClock } from '../../ui/dates/clock';
import { injectDialogs } from '../../ui/dialogs';
import { EmptyComponent } from '../../ui/empty';
import { IconComponent } from '../../ui/icon';
import { HomeButtonComponent } from '../home-button';
import { bookingDetailsPopup } from '../popups';
import { BookingCardComponent } from './booking-card';
import { isUnpaid, selectBookings, splitBookings } from './bookings';
import { ShownDates } from './shown-dates';

/** Page with the customer's bookings, current and finished. */
@Component({
  selector: 'app-reservation-my-dates',
  imports: [
    BookingCardComponent,
    EmptyComponent,
    FreshLoginComponent,
    HomeButtonComponent,
    IconComponent,
    ListStatusComponent,
    PageComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-page title="reservation-app.myDates" screen="reservation-my-dates" [tabs]="false">
      <app-home-button slot="start" />
      @if (state.user()) {
        <button
          slot="end"
          type="button"
          class="icon-button"
          [attr.aria-label]="'refresh' | translate"
          [disabled]="list.loading()"
          (click)="list.load()"
        >
          <app-icon src="assets/icons/refresh.svg" />
        </button>
      }

      @if (state.visitor() === 'guest') {
        <app-empty
          animation="login-reservations-animation"
          text="reservation-app.loginToSeeYourDates"
          button="reservation-app.login"
          (pressed)="loginPopups.openLogin()"
        />
      } @else if (bookingLists(); as lists) {
        <div class="lists">
          @for (areFinished of [false, true]; track areFinished) {
            <button
              type="button"
              [attr.aria-pressed]="areFinished === shownDates.areFinished()"
              (click)="shownDates.areFinished.set(areFinished)"
            >
              {{ 'reservation-app.' + (areFinished ? 'done' : 'current') | translate }}
            </button>
          }
        </div>
        <div class="cards">
          @for (booking of shownDates.areFinished() ? lists.finished : lists.current; track booking.res_id) {
            <app-booking-card
              [booking]="booking"
              [isFinished]="shownDates.areFinished()"
              [isPayable]="canReservationBePaid(booking, now())"
              [isBeingPaid]="
                gateways.isPaying({ type: 'order', order_id: booking.order_id, store_id: booking.store_id })
              "
              (opened)="openDetails(booking)"
              (payPressed)="pay(booking)"
            />
          } @empty {
            <app-empty
              animation="no-reservations-animation-1"
              [text]="
                'reservation-app.' + (shownDates.areFinished() ? 'completed' : 'active') + '-reservations-not-found'
              "
            />
          }
        </div>
      } @else {
        <app-list-status [list]="list" />
      }
    </app-page>
    <app-fresh-login />
  `,
  styles: `
    app-page {
      --page-width: 1100px;
    }

    .lists {
      display: flex;
      gap: var(--space-3);
      justify-content: center;
      margin-bottom: var(--space-4);

      button {
        min-width: 130px;
        min-height: 44px;
        padding: 0 var(--space-4);
        border: 0;
        border-radius: var(--round);
        background: var(--soft);
        font-weight: 600;
        cursor: pointer;

        &[aria-pressed='true'] {
          background: var(--accent);
          color: var(--accent-contrast);
        }
      }
    }

    .cards {
      display: grid;
      gap: var(--space-4);

      > * {
        width: min(100%, 500px);
        margin-inline: auto;
      }

      @media (width >= 600px) {
        &:has(app-booking-card) {
          grid-template-columns: 1fr 1fr;
        }
      }
    }
  `,
})
export class ReservationMyDatesPage {
  protected readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly customerLists = inject(CustomerLists);
  protected readonly loginPopups = inject(LoginPopupsService);
  protected readonly shownDates = inject(ShownDates);

  private readonly payOrder = injectPaymentChange();
  protected readonly gateways = inject(PaymentGatewaysService);
  protected readonly now = injectClock();
  protected readonly canReservationBePaid = canReservationBePaid;
  private readonly bookings = this.state.select(selectBookings);
  protected readonly list = injectCustomerListLoader(() => this.customerLists.loadReservations(), this.bookings);
  protected readonly bookingLists = computed(() => {
    const bookings = this.state.user() && this.bookings();
    return bookings ? splitBookings(bookings, this.now()) : undefined;
  });

  constructor() {
    // Loads the orders if a booking is unpaid, because its order contains the time until which it can be paid.
    this.state
      .watch(({ orders, reservations }) => !orders.ordersArray && !!reservations.reservations?.some(isUnpaid))
      .pipe(filter(Boolean))
      .subscribe(() => void this.customerLists.loadOrders());
  }

  protected openDetails(booking: Reservation) {
    void this.dialogs.open(bookingDetailsPopup, { initialBooking: booking });
  }

  /** Pays for the order that belongs to the booking. */
  protected async pay({ order_id = '', store_id }: Reservation) {
    await this.payOrder({ order_id, store_id });
    void this.list.load();
  }
}
