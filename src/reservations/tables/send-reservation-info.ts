import { ChangeDetectionStrategy, Component, computed, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe } from '@ngx-translate/core';
import { euro, priceValue } from '../../core/euro';
import type { FormAnswer, ReservationRequest } from '../../core/records/reservation';
import { selectReservationStore } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { StoreDatePipe } from '../../loyalty/store-date';
import { injectPopup } from '../../ui/dialogs';
import { InvalidDirective } from '../../ui/invalid';
import { PopupShellComponent } from '../../ui/popup-shell';
import { EuroPipe } from '../../ui/texts/euro';
import { injectGroupText } from '../../ui/texts/group-text';
import { storeName } from '../../ui/texts/store-name';
import { prepayFor } from './reservation-request';
import { roundedEnd } from './slots';

export interface ReservationSummary {
  seats: number;
  formAnswers: FormAnswer[] | null;
}

type SummaryField =
  'table_name' | 'dateString' | 'availablePeriod' | 'prepay_amount' | 'seats' | 'max_seats' | 'formAnswers';

/** Summary of a reservation. Asks for the number of people and for answers to the store's questions. */
@Component({
  selector: 'app-send-reservation-info-popup',
  imports: [EuroPipe, InvalidDirective, IonButton, IonInput, PopupShellComponent, StoreDatePipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './send-reservation-info.html',
  styleUrl: './send-reservation-info.scss',
})
export class SendReservationInfoPopupComponent {
  readonly reservation = input.required<Pick<ReservationRequest, SummaryField>>();
  /** Number of people; undefined if the customer hasn't entered it yet. */
  readonly seats = input<number>();
  /** True if the reservation exists and only has to be paid. */
  readonly isReadonly = input(false);
  readonly withoutTable = input(false);

  readonly popup = injectPopup<ReservationSummary>();
  protected readonly state = injectState();
  protected readonly store = this.state.select(selectReservationStore);
  protected readonly storeName = storeName;
  private readonly groupText = injectGroupText();

  protected readonly roundedEnd = roundedEnd;
  protected readonly peopleCount = linkedSignal(() => this.seats());
  protected readonly minPeople = computed(() => this.reservation().seats ?? 1);
  protected readonly maxPeople = computed(() => this.reservation().max_seats ?? 99);
  /** Number of people for whom the table is meant, such as " (2 - 4)". */
  protected readonly peopleRange = computed(() => {
    const { seats, max_seats } = this.reservation();
    if (!max_seats) return '';
    return seats === max_seats ? ` (${seats})` : ` (${seats} - ${max_seats})`;
  });
  protected readonly isCountValid = computed(() => {
    const peopleCount = this.peopleCount() ?? 0;
    return Number.isInteger(peopleCount) && peopleCount >= this.minPeople() && peopleCount <= this.maxPeople();
  });

  protected readonly prepaymentPerPerson = computed(() => {
    const { prepay_amount } = this.reservation();
    const isPaidPerPerson = this.withoutTable() && !prepay_amount;
    return isPaidPerPerson ? priceValue(this.store()?.reservationPrepayPerPerson) : 0;
  });
  /** Amount of the prepayment as text; empty if none is needed. */
  protected readonly prepayment = computed(() => {
    if (!this.prepaymentPerPerson()) return euro(this.reservation().prepay_amount || null);
    return this.isCountValid() ? euro(prepayFor(this.peopleCount()!, this.prepaymentPerPerson())) : '-';
  });

  protected readonly questions = computed(() => {
    const fields = this.store()?.reservationFormFields ?? [];
    return fields
      .filter(({ active, type }) => active && type === 'text')
      .map(({ id, label }) => ({ id, text: this.groupText(label) }));
  });
  private readonly answers = linkedSignal<Record<string, string>>(() =>
    Object.fromEntries((this.reservation().formAnswers ?? []).map(({ id, answer }) => [id, answer])),
  );

  protected readonly tableName = computed(() => this.groupText(this.reservation().table_name));
  protected answerTo = (id: string) => this.answers()[id] ?? '';

  protected setPeople(typed?: string | null) {
    this.peopleCount.set(typed ? Number(typed) : undefined);
  }

  protected setAnswer(id: string, answer: string) {
    this.answers.update(answers => ({ ...answers, [id]: answer }));
  }

  protected confirm() {
    // Leaves out answers to questions that the store no longer asks.
    const formAnswers = this.questions()
      .filter(({ id }) => id in this.answers())
      .map(({ id }) => ({ id, answer: this.answerTo(id) }));
    this.popup.close({ seats: this.peopleCount()!, formAnswers: formAnswers.length ? formAnswers : null });
  }
}
