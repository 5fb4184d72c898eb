import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { ReservationDay, ReservationTable, ReservationTableSlot } from '../../core/records/reservation';
import { selectReservationStore } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { timeZoneOf } from '../../core/time-zone';
import { StoreDatePipe } from '../../loyalty/store-date';
import { dayInWords, parseDay } from '../../ui/dates/dates';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { PopupShellComponent } from '../../ui/popup-shell';
import { EuroPipe } from '../../ui/texts/euro';
import { injectGroupText } from '../../ui/texts/group-text';
import { reservationDatePopup } from './popups';
import type { TimeRange } from './reservation-request';
import { continuation, storeDay, roundedEnd, isAllDay, hasPassed, slotsOn } from './slots';

/** Details and hours of a table; resolves with the time that the customer chooses. */
@Component({
  selector: 'app-reservation-table-info-modal',
  imports: [EuroPipe, IconComponent, IonButton, PopupShellComponent, StoreDatePipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './table-info.html',
  styleUrls: ['../../ui/fold.scss', './table-info.scss'],
})
export class ReservationTableInfoModalComponent {
  readonly table = input.required<ReservationTable>();
  readonly days = input.required<ReservationDay[]>();
  /** Time already chosen on the page. If set, only the slots of that day are unfolded, otherwise those of all days. */
  readonly timeRange = input<TimeRange>();

  readonly popup = injectPopup<TimeRange>();
  private readonly dialogs = injectDialogs();
  private readonly state = injectState();
  protected readonly store = this.state.select(selectReservationStore);
  protected readonly zone = computed(() => timeZoneOf(this.store()));
  protected readonly groupText = injectGroupText();
  private readonly now = Date.now();

  private readonly calendar = computed(() => this.table().calendar ?? []);
  protected readonly schedule = computed(() => {
    const [chosenTimeRange, zone] = [this.timeRange(), this.zone()];
    return this.days().map(({ day, day_schedule }) => ({
      day,
      name: dayInWords(parseDay(day, '00:00', zone) ?? new Date(), this.state.language(), zone),
      isOpen: !chosenTimeRange || storeDay(chosenTimeRange.start, zone) === day,
      slots: slotsOn({ day, day_schedule }, this.calendar(), zone),
    }));
  });

  protected readonly isUnavailable = (slot: ReservationTableSlot) => slot.taken || hasPassed(slot, this.now);
  protected readonly roundedEnd = roundedEnd;
  protected readonly isAllDay = isAllDay;

  /** Closes the popup with the chosen slot. If the slot is `virtual`, the customer first chooses a part of it. */
  protected async select(slot: ReservationTableSlot) {
    const timeRange = { start: Number(slot.start), end: roundedEnd(slot.end) };
    if (!slot.virtual) return this.popup.close(timeRange);
    const followingSlot = continuation(slot, this.calendar());
    const chosenPart = await this.dialogs.open(reservationDatePopup, {
      days: this.days(),
      slot: followingSlot ? { ...timeRange, end: roundedEnd(followingSlot.end) } : timeRange,
    });
    if (chosenPart) this.popup.close(chosenPart);
  }
}
