import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, untracked } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ArtistTable, ArtistTableDay } from '../../core/records/reservation';
import { SetReservationSelectedDate } from '../../core/store/orders';
import { injectState } from '../../core/store/state';
import { timeZoneOf } from '../../core/time-zone';
import { DeliveryMethod } from '../../ordering/delivery-method/delivery-method';
import { formatShortDate, dayName } from '../../ui/dates/dates';
import { injectDialogs, preloadPopup } from '../../ui/dialogs';
import { StripComponent } from '../../ui/strip';
import { storeName } from '../../ui/texts/store-name';
import { bookingCartPopup } from '../popups';
import { BookingContinueComponent } from './continue';
import { bookingHours } from './hours';
import { ServiceFactsComponent } from './service-facts';
import { isBookable, tableOf } from './staff-table';
import { BookingStepComponent } from './step';

/** Popup to choose day and hour of a booking. */
@Component({
  selector: 'app-reservation-select-date',
  imports: [BookingContinueComponent, BookingStepComponent, ServiceFactsComponent, StripComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-booking-step [title]="title()">
      @if (service(); as service) {
        <app-service-facts slot="facts" heading="reservation-app.chooseDate" [service]="service" />
      }
      <h3>{{ 'reservation-app.whenDoYouWant' | translate }}</h3>
      <app-strip [current]="dayIndex()" [hidden]="!artist().dates?.length">
        @for (offeredDay of artist().dates; track offeredDay.day) {
          <button
            type="button"
            class="day"
            [class.full]="!isFree(offeredDay)"
            [attr.aria-pressed]="offeredDay === day()"
            (click)="day.set(offeredDay)"
          >
            <b>{{ formatShortDate(offeredDay.day, language(), zone()) }}</b>
            {{ dayName(offeredDay.day, language(), zone()) }}
            @if (!isFree(offeredDay)) {
              <span class="heard">{{ 'reservation-app.emptyDate' | translate }}</span>
            }
          </button>
        }
      </app-strip>
      @if (day(); as chosenDay) {
        <h3 id="hours">{{ 'reservation-app.whatTime' | translate }}</h3>
        <div class="rows" role="radiogroup" aria-labelledby="hours">
          @for (slot of hours(); track slot) {
            <label>
              <input
                type="radio"
                name="hour"
                [checked]="$index === hourIndex()"
                [disabled]="!slot.enabled"
                (change)="hourIndex.set($index)"
              />
              {{ slot.hour }}
            </label>
          }
        </div>
        @if (!isFree(chosenDay)) {
          <p>{{ 'reservation-app.emptyDate' | translate }}</p>
        }
      } @else {
        <p>{{ 'reservations.there-are-no-available-hours' | translate }}</p>
      }
      @if (hour(); as hour) {
        <app-booking-continue slot="footer" [choice]="hour" (pressed)="openCart()" />
      }
    </app-booking-step>
  `,
  styleUrl: './rows.scss',
  styles: `
    :host {
      --strip-gap: 20px;
      display: contents;
    }

    .day {
      display: grid;
      flex: none;
      gap: var(--space-1);
      justify-items: center;
      padding: 0;
      border: 0;
      background: none;
      font-size: var(--type-xs);
      cursor: pointer;

      b {
        display: grid;
        place-items: center;
        min-width: 50px;
        min-height: 50px;
        padding: 0 var(--space-1);
        border-radius: var(--round);
        background: var(--soft);
        transition: background var(--quick);
      }

      &.full {
        position: relative;
        color: var(--text-soft);
        text-decoration: line-through;
      }

      &[aria-pressed='true'] b {
        background: var(--accent);
        color: var(--accent-contrast);
      }
    }

    label {
      justify-content: center;
    }

    p {
      text-align: center;
    }
  `,
})
export class ReservationSelectDateComponent {
  readonly artist = input.required<ArtistTable>();
  readonly product_id = input.required<string>();
  /** Day on which somebody else has taken the chosen hour. This day is selected first if it still has free hours. */
  readonly dayOfTakenHour = input<number>();

  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly deliveryMethod = inject(DeliveryMethod);
  protected readonly formatShortDate = formatShortDate;
  protected readonly dayName = dayName;
  protected readonly language = this.state.language;

  private readonly lines = this.state.select(({ cart }) => cart.products);
  protected readonly service = computed(() => this.lines()?.find(line => line.product_id === this.product_id()));
  protected readonly title = computed(() => storeName(this.state.currentStore() ?? {}, this.state.language()));

  protected readonly zone = computed(() => timeZoneOf(this.state.currentStore()));
  /**
   * Selected day. Resets only when the staff member's dates change. Without `untracked`, each price response would
   * reset the day, too, because the response replaces the store's record, which `isFree()` reads.
   */
  protected readonly day = linkedSignal<ArtistTableDay[], ArtistTableDay | undefined>({
    source: () => this.artist().dates ?? [],
    computation: days =>
      untracked(() => {
        const lastChosenDay = days.find(({ day }) => day === this.dayOfTakenHour());
        return lastChosenDay && this.isFree(lastChosenDay) ? lastChosenDay : days.find(day => this.isFree(day));
      }),
  });
  protected readonly dayIndex = computed(() => this.artist().dates?.findIndex(offeredDay => offeredDay === this.day()));
  private readonly hoursByDay = computed(() => {
    const slotMinutes = Number(this.state.currentStore()?.reservationTimeSlotSize);
    return new Map(this.artist().dates?.map(day => [day, bookingHours(day, slotMinutes, this.zone())]));
  });
  protected readonly hours = computed(() => this.hoursByDay().get(this.day()!) ?? []);
  /**
   * Index of the chosen hour in `hours`; -1 if none is chosen. The text of the hour isn't unique, because a day can
   * begin and end with "00:00".
   */
  protected readonly hourIndex = linkedSignal<unknown, number>({ source: this.day, computation: () => -1 });
  protected readonly hour = computed(() => this.hours()[this.hourIndex()]?.hour);

  constructor() {
    preloadPopup(bookingCartPopup);
  }

  protected isFree(day: ArtistTableDay) {
    return !!this.hoursByDay()
      .get(day)
      ?.some(({ enabled }) => enabled);
  }

  protected openCart() {
    const [artist, date, hour] = [this.artist(), this.day(), this.hour()];
    if (!date || !hour || !isBookable(artist)) return;
    // Selects the staff member again, because a sign-out may have cleared the choice.
    this.deliveryMethod.chooseDineIn(tableOf(artist));
    this.state.dispatch(new SetReservationSelectedDate({ date, hour }));
    void this.dialogs.open(bookingCartPopup, { artist, product_id: this.product_id() });
  }
}
