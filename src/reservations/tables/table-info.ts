import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { format } from 'date-fns';
import { sortBy } from 'es-toolkit';
import type { ReservationDay, ReservationTable, ReservationTableSlot } from '../../core/records/reservation';
import { injectState } from '../../core/store/state';
import { dayInWords, readDay } from '../../ui/dates/greek-dates';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { PopupShellComponent } from '../../ui/popup-shell';
import { injectGroupText } from '../../ui/texts/group-text';
import { reservationDate } from './popups';
import type { Stay } from './reservation-request';
import { continuation, endOf } from './slots';

const dayOf = (time: number | string) => format(Number(time), 'dd-MM-yyyy');

/** A table and when it can be had; answers with the time that the customer takes. */
@Component({
  selector: 'app-reservation-table-info-modal',
  imports: [DatePipe, IconComponent, IonButton, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './table-info.html',
  styleUrls: ['../../ui/fold.scss', './table-info.scss'],
})
export class ReservationTableInfoModalComponent {
  readonly table = input.required<ReservationTable>();
  readonly days = input.required<ReservationDay[]>();
  /** The time that is looked at. */
  readonly stay = input<Stay>();

  readonly popup = injectPopup<Stay>();
  private readonly dialogs = injectDialogs();
  private readonly language = injectState().language;
  protected readonly textIn = injectGroupText();
  private readonly now = Date.now();

  protected readonly schedule = computed(() => {
    const { calendar } = this.table();
    const chosen = this.stay();
    return this.days().map(({ day }) => ({
      day,
      name: dayInWords(readDay(day) ?? new Date(), this.language() ?? 'el'),
      open: !chosen || dayOf(chosen.start) === day,
      slots: sortBy(
        calendar.filter(({ start, end }) => start !== end && dayOf(start) === day),
        [({ start }) => Number(start)],
      ),
    }));
  });

  /** Also what has passed. */
  protected readonly isTaken = ({ taken, end }: ReservationTableSlot) => taken || Number(end) <= this.now;
  protected readonly endOf = endOf;
  protected readonly isAllDay = (slot: ReservationTableSlot) =>
    [Number(slot.start), endOf(slot.end)].every(time => format(time, 'HH:mm') === '00:00');

  /** A slot is taken whole, of a window the customer says which part. */
  protected async select(slot: ReservationTableSlot) {
    const stay = { start: Number(slot.start), end: endOf(slot.end) };
    if (!slot.virtual) return this.popup.close(stay);
    const next = continuation(slot, this.table().calendar);
    const part = await this.dialogs.open(reservationDate, {
      days: this.days(),
      slot: next ? { ...stay, end: endOf(next.end) } : stay,
    });
    if (part) this.popup.close(part);
  }
}
