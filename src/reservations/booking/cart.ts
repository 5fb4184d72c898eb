import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { CustomerInfoComponent } from '../../cart/customer/customer-info';
import { OrderCommentsComponent } from '../../cart/customer/order-comments';
import { ExtraChoicesComponent } from '../../cart/extras/extra-choices';
import { showMessageAlerts } from '../../cart/message-alerts';
import { PaymentMethodsComponent } from '../../cart/payment/payment-methods';
import { CartPricesComponent } from '../../cart/price/cart-prices';
import { CheckoutFlow } from '../../checkout/sending/checkout-flow';
import type { ArtistTable } from '../../core/records/reservation';
import { injectState } from '../../core/store/state';
import { timeZoneOf } from '../../core/time-zone';
import { formatLongDate } from '../../ui/dates/dates';
import { injectPopup } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { Spinner } from '../../ui/spinner';
import { storeAddress, storeName } from '../../ui/texts/store-name';
import { textFor } from '../../ui/texts/text-for';
import { BookingCouponsComponent } from './coupons';
import { BookingStepComponent } from './step';

/** Summary of a booking, with coupons, payment methods and the button to send it. */
@Component({
  selector: 'app-reservation-cart',
  imports: [
    BookingCouponsComponent,
    BookingStepComponent,
    CartPricesComponent,
    CustomerInfoComponent,
    ExtraChoicesComponent,
    IconComponent,
    IonButton,
    OrderCommentsComponent,
    PaymentMethodsComponent,
    Spinner,
    TranslatePipe,
  ],
  providers: [CheckoutFlow],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-booking-step title="reservation-app.submitDate">
      <app-customer-info />
      @if (state.currentStore(); as store) {
        <p class="fact">
          <app-icon src="assets/icons/pin.svg" />
          <span>
            <b>{{ storeName(store, state.language()) }}</b>
            <small>{{ storeAddress(store, state.language()) }}</small>
          </span>
        </p>
      }
      @if (selectedDate(); as selected) {
        <p class="fact">
          <app-icon src="assets/icons/calendar.svg" />
          <b>
            {{ formatLongDate(selected.date.day, state.language(), timeZoneOf(state.currentStore())) }},
            {{ selected.hour }}
          </b>
        </p>
      }
      <p class="fact">
        <app-icon src="assets/icons/user.svg" />
        <span>
          <b>{{ service()?.name }}</b> {{ 'reservation-app.with' | translate }}
          {{ textFor(artist().name, state.language(), 'el') }}
        </span>
      </p>
      <app-booking-coupons />
      <app-payment-methods />
      <app-extra-choices />
      <app-order-comments />
      <app-cart-prices />
      <ion-button slot="footer" shape="round" [disabled]="checkout.busy()" (click)="checkout.start()">
        @if (checkout.busy()) {
          <ion-spinner />
        } @else {
          {{ 'reservation-app.submitDate' | translate }}
        }
      </ion-button>
    </app-booking-step>
  `,
  styles: `
    :host {
      --step-width: 600px;
      display: contents;
    }

    .fact {
      display: flex;
      gap: var(--space-3);
      align-items: center;

      app-icon {
        font-size: 22px;
      }
    }

    small {
      display: block;
      font-size: var(--type-xs);
    }

    ion-button {
      width: min(100%, 500px);
      margin: auto;
    }
  `,
})
export class ReservationCartComponent {
  readonly artist = input.required<ArtistTable>();
  readonly product_id = input.required<string>();

  readonly popup = injectPopup();
  protected readonly state = injectState();
  protected readonly checkout = inject(CheckoutFlow);
  protected readonly storeName = storeName;
  protected readonly storeAddress = storeAddress;
  protected readonly textFor = textFor;
  protected readonly formatLongDate = formatLongDate;
  protected readonly timeZoneOf = timeZoneOf;

  private readonly lines = this.state.select(({ cart }) => cart.products);
  protected readonly service = computed(() => this.lines()?.find(line => line.product_id === this.product_id()));
  protected readonly selectedDate = this.state.select(({ reservations }) => reservations.reservationSelectedDate);

  constructor() {
    showMessageAlerts();
    // Closes this summary when a sign-out clears the selected date. The popup below has its own copy of the chosen day
    // and hour, so the customer can continue there.
    this.state
      .watch(({ reservations }) => !reservations.reservationSelectedDate)
      .pipe(filter(Boolean))
      .subscribe(() => this.popup.close());
  }
}
