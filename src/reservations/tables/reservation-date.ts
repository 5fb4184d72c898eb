import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { ReservationDay } from '../../core/records/reservation';
import { selectReservationStore } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { storeTime, timeZoneOf } from '../../core/time-zone';
import { dayInWords, parseDay } from '../../ui/dates/dates';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { PopupShellComponent } from '../../ui/popup-shell';
import { SelectComponent } from '../../ui/select';
import { timeWheelPopup } from './popups';
import type { TimeRange } from './reservation-request';
import { findOpenDay } from './slots';
import { endBounds, proposedEnd, proposedStart, startBounds } from './time-bounds';

/** Minimum time until the end of a slot, in milliseconds. A slot that ends sooner has no hours left to choose. */
const minimumNotice = 50 * 60_000;

/** Popup to choose day, start and end of a visit. */
@Component({
  selector: 'app-reservation-date-popup',
  imports: [DatePipe, IconComponent, IonButton, PopupShellComponent, SelectComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="reservations.reservation-date">
      @if (slot()) {
        <p>{{ 'popups.pre-order-popup.select-date' | translate }}: {{ day() }}</p>
      } @else {
        <app-select
          label="popups.pre-order-popup.select-date"
          [options]="dayOptions()"
          [value]="day()"
          (valueChange)="selectDate($event)"
        />
      }
      <button type="button" [disabled]="!startRange()" (click)="chooseStart()">
        @if (isTooLate()) {
          <b>{{ 'reservations.there-are-no-available-hours' | translate }}</b>
        } @else {
          {{ 'reservations.from' | translate }}
        }
        <time>{{ start() | date: 'HH:mm' }}</time>
        <app-icon src="assets/icons/chevron-right.svg" />
      </button>
      <button type="button" [disabled]="!start()" (click)="chooseEnd()">
        {{ 'reservations.to' | translate }}
        <time>{{ end() | date: 'HH:mm' }}</time>
        <app-icon src="assets/icons/chevron-right.svg" />
      </button>
      <ion-button slot="footer" [class.capital]="!withoutTable()" [disabled]="!start() || !end()" (click)="confirm()">
        {{ (withoutTable() ? 'reservations.create-reservation' : 'select') | translate }}
      </ion-button>
    </app-popup-shell>
  `,
  styles: `
    app-select {
      padding-top: var(--space-2);
    }

    button {
      display: flex;
      gap: var(--space-2);
      align-items: center;
      width: 100%;
      min-height: 48px;
      margin-top: var(--space-2);
      padding: 0 var(--space-4);
      border: 1px solid color-mix(in srgb, var(--text) 50%, var(--page));
      border-radius: var(--corner);
      background: none;
      cursor: pointer;

      &:disabled {
        opacity: 0.5;
        cursor: default;
      }
    }

    b {
      color: var(--ion-color-danger);
      font-size: var(--type-xs);
    }

    time {
      margin-inline-start: auto;
      font-weight: 600;
      font-variant-numeric: tabular-nums;
    }
  `,
})
export class ReservationDatePopupComponent {
  readonly days = input.required<ReservationDay[]>();
  /** Previous choice of the customer. */
  readonly timeRange = input<TimeRange>();
  /** If set, the customer can only choose a time within this slot. */
  readonly slot = input<TimeRange>();
  readonly withoutTable = input(false);

  readonly popup = injectPopup<TimeRange>();
  private readonly dialogs = injectDialogs();
  private readonly state = injectState();
  private readonly zone = computed(() => timeZoneOf(this.state.now(selectReservationStore)));
  private readonly now = computed(() => storeTime(Date.now(), this.zone()));

  protected readonly dayOptions = computed(() =>
    this.days().map(({ day, day_schedule }) => ({
      value: day,
      name: dayInWords(this.midnightOf(day) ?? this.now(), this.state.language(), this.zone()),
      disabled: day_schedule?.active === false,
    })),
  );
  protected readonly day = linkedSignal<string | null>(() => {
    const knownTimeRange = this.slot() ?? this.timeRange();
    return (knownTimeRange && findOpenDay(this.days(), knownTimeRange.start, this.zone())?.day) ?? null;
  });
  private readonly chosenTimeRange = computed(() => (this.day() && !this.slot() ? this.timeRange() : undefined));
  protected readonly start = linkedSignal(() => this.toStoreTime(this.chosenTimeRange()?.start));
  protected readonly end = linkedSignal(() => this.toStoreTime(this.chosenTimeRange()?.end));

  /** Earliest and latest start of the visit. `undefined` if no day is chosen, or if the day has no hours left. */
  protected readonly startRange = computed(() => {
    const day = this.midnightOf(this.day());
    const bounds = day && startBounds(day, this.now(), this.slot());
    return bounds && bounds.min <= bounds.max ? bounds : undefined;
  });
  protected readonly isTooLate = computed(() => {
    const slot = this.slot();
    return (this.day() && !this.startRange()) || (!!slot && slot.end - +this.now() < minimumNotice);
  });

  protected selectDate(day: string | null) {
    this.day.set(day);
    this.start.set(undefined);
    this.end.set(undefined);
  }

  protected async chooseStart() {
    const [day, bounds] = [this.midnightOf(this.day()), this.startRange()];
    if (!day || !bounds) return;
    const start = await this.openTimeWheel(proposedStart(day, this.now(), bounds, this.start()), bounds);
    if (!start) return;
    this.start.set(start);
    this.end.set(undefined);
  }

  protected async chooseEnd() {
    const start = this.start();
    if (!start) return;
    const bounds = endBounds(start, this.slot());
    const end = await this.openTimeWheel(proposedEnd(start, bounds, this.end()), bounds);
    if (end) this.end.set(end);
  }

  protected confirm() {
    const [start, end] = [this.start(), this.end()];
    if (start && end) this.popup.close({ start: +start, end: +end });
  }

  private readonly openTimeWheel = (value: Date, bounds: { min: Date; max: Date }) =>
    this.dialogs.open(timeWheelPopup, { value, bounds });

  private toStoreTime = (time?: number) => (time === undefined ? undefined : storeTime(time, this.zone()));
  private midnightOf = (day: string | null) => parseDay(day ?? '', '00:00', this.zone());
}
