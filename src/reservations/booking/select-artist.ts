import { ChangeDetectionStrategy, Component, OnInit, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, map, of, switchMap, timer } from 'rxjs';
import { showPriceNotices } from '../../cart/price/show-price-notices';
import { onCartEmptied } from '../../checkout/sending/cart-emptied';
import { DataStorageService } from '../../core/data/data-storage';
import { staffPicture } from '../../core/pictures';
import type { ArtistTable } from '../../core/records/reservation';
import { SetFetchReservationsTimestamp } from '../../core/store/orders';
import { selectIsPriceLoading } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { DeliveryMethod } from '../../ordering/delivery-method/delivery-method';
import { injectDialogs, injectPopup, preloadPopup } from '../../ui/dialogs';
import { EmptyComponent } from '../../ui/empty';
import { IconComponent } from '../../ui/icon';
import { LoaderComponent } from '../../ui/loader';
import { storeName } from '../../ui/texts/store-name';
import { textFor } from '../../ui/texts/text-for';
import { injectWithErrorAlert } from '../../ui/with-error-alert';
import { dayPopup } from '../popups';
import { BookingContinueComponent } from './continue';
import { ServiceFactsComponent } from './service-facts';
import { isBookable, tableOf } from './staff-table';
import { BookingStepComponent } from './step';

/**
 * Popup to choose the staff member for a service. If somebody else takes the chosen hour before the booking is sent,
 * this popup lets the customer choose another hour.
 */
@Component({
  selector: 'app-reservation-select-artist',
  imports: [
    BookingContinueComponent,
    BookingStepComponent,
    EmptyComponent,
    IconComponent,
    LoaderComponent,
    ServiceFactsComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-booking-step [title]="title()">
      @if (service(); as service) {
        <app-service-facts
          slot="facts"
          heading="reservation-app.chooseArtist"
          [service]="service"
          [isPriceLoading]="isPriceLoading()"
        />
      }
      @if (loading()) {
        <app-loader />
      } @else if (!staff()) {
        <app-empty
          icon="assets/icons/wifi.svg"
          text="errorMessages.problem_reaching_server"
          button="refresh"
          (pressed)="loadStaff()"
        />
      } @else if (!staff()?.length) {
        <app-empty
          animation="sad-emoji-1"
          text="reservation-app.there-are-no-available-artists-at-the-moment"
          [width]="100"
        />
      } @else {
        <div class="rows" role="radiogroup" [attr.aria-label]="'reservation-app.chooseArtist' | translate">
          @for (artist of staff(); track artist.table_id) {
            <label>
              <input
                type="radio"
                name="staff"
                [checked]="artist === chosenArtist()"
                [disabled]="!isBookable(artist)"
                (change)="choose(artist)"
              />
              <img alt="" width="48" height="48" [src]="staffPicture(state.currentStore()?.store_id, artist)" />
              <b>{{ textFor(artist.name, state.language(), 'el') }}</b>
              @if (artist.reviewStar; as stars) {
                <span>{{ stars }} <app-icon src="assets/icons/star-filled.svg" /></span>
              }
            </label>
          }
        </div>
      }
      @if (chosenArtist(); as artist) {
        <app-booking-continue slot="footer" [choice]="artist.table_id" (pressed)="chooseDay()" />
      }
    </app-booking-step>
  `,
  styleUrl: './rows.scss',
  styles: `
    img {
      border-radius: var(--round);
      object-fit: cover;
    }

    b {
      flex: 1;
    }

    app-icon {
      color: var(--accent-text);
      vertical-align: -0.125em;
    }
  `,
})
export class ReservationSelectArtistComponent implements OnInit {
  /** Id of the service that is being booked. The service is in the cart. */
  readonly product_id = input.required<string>();

  readonly popup = injectPopup();
  protected readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly withErrorAlert = injectWithErrorAlert();
  private readonly deliveryMethod = inject(DeliveryMethod);
  protected readonly staffPicture = staffPicture;
  protected readonly textFor = textFor;
  protected readonly isBookable = isBookable;

  private readonly lines = this.state.select(({ cart }) => cart.products);
  protected readonly service = computed(() => this.lines()?.find(line => line.product_id === this.product_id()));
  protected readonly isPriceLoading = this.state.select(selectIsPriceLoading);
  protected readonly title = computed(() => storeName(this.state.currentStore() ?? {}, this.state.language()));

  protected readonly staff = signal<ArtistTable[] | undefined>(undefined);
  protected readonly loading = signal(true);
  private readonly chosenArtistId = signal<string | undefined>(undefined);
  /** Undefined once the chosen staff member can no longer be booked. */
  protected readonly chosenArtist = computed(() =>
    this.staff()
      ?.filter(isBookable)
      .find(({ table_id }) => table_id === this.chosenArtistId()),
  );

  constructor() {
    const { state, popup } = this;
    onCartEmptied(() => popup.close());
    showPriceNotices();
    // Locks the popup while a price is loading, because closing it empties the cart, and a late price response would
    // fill the cart again. Locks it immediately, because the first price request is sent after a moment.
    popup.lock(true);
    state
      .watch(selectIsPriceLoading)
      .pipe(
        switchMap((isPriceLoading, index) =>
          isPriceLoading ? of(true) : timer(index ? 400 : 600).pipe(map(() => false)),
        ),
      )
      .subscribe(isLocked => popup.lock(isLocked));
    state
      .watch(({ reservations }) => reservations.reservationsFetchTimestamp)
      .pipe(filter(Boolean))
      .subscribe(() => void this.chooseAnotherHour());
  }

  ngOnInit() {
    preloadPopup(dayPopup);
    void this.loadStaff();
  }

  protected async loadStaff(): Promise<boolean> {
    this.loading.set(true);
    const group = this.state.group()?.group ?? '';
    const store_id = this.state.currentStore()?.store_id ?? '';
    const response = await this.withErrorAlert(
      this.data.fetchArtistTables({ group, store_id, product_id: this.product_id() }),
    );
    this.loading.set(false);
    if (response) this.staff.set(response.tables);
    return !!response;
  }

  protected choose(artist: ArtistTable) {
    if (!isBookable(artist)) return;
    this.chosenArtistId.set(artist.table_id);
    this.deliveryMethod.chooseDineIn(tableOf(artist));
  }

  protected chooseDay(dayOfTakenHour?: number) {
    const artist = this.chosenArtist();
    if (artist) void this.dialogs.open(dayPopup, { artist, product_id: this.product_id(), dayOfTakenHour });
  }

  /**
   * Lets the customer choose again after somebody else has taken the hour. Reloads the staff and opens the same day.
   */
  private async chooseAnotherHour() {
    const day = this.state.now(({ reservations }) => reservations.reservationSelectedDate?.date.day);
    this.dialogs.close(dayPopup.id);
    this.state.dispatch(new SetFetchReservationsTimestamp(null));
    if (await this.loadStaff()) this.chooseDay(day);
  }
}
