import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { clamp } from 'es-toolkit';
import { DataStorageService } from '../../core/data/data-storage';
import { priceValue } from '../../core/euro';
import type { ReservationRequest, ReservationTable } from '../../core/records/reservation';
import { EndVisit } from '../../core/store/auth';
import { selectReservationStore } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { timeZoneOf } from '../../core/time-zone';
import { onReconnect } from '../../customer/lists/customer-lists';
import { LoginPopupsService } from '../../customer/sign-in/login-popups';
import { PageComponent } from '../../frame/page';
import { customerDetailsPopup } from '../../loyalty/popups';
import { StoreDatePipe } from '../../loyalty/store-date';
import { injectClock } from '../../ui/dates/clock';
import { dayInWords } from '../../ui/dates/dates';
import { injectDialogs } from '../../ui/dialogs';
import { EmptyComponent } from '../../ui/empty';
import { IconComponent } from '../../ui/icon';
import { LoaderComponent } from '../../ui/loader';
import { screenResource } from '../../ui/screen-resource';
import { SelectComponent } from '../../ui/select';
import { injectGroupText } from '../../ui/texts/group-text';
import { telephonesOf } from '../../ui/texts/store-name';
import { TypedQuantityComponent } from '../../ui/typed-quantity';
import { injectWithErrorAlert } from '../../ui/with-error-alert';
import { areasWithAvailability, fitsPeople, peopleBounds, stepPeople } from './free-tables';
import { reservationDatePopup, reservationPrepayPopup, reservationSummaryPopup, tableInfoPopup } from './popups';
import { type TimeRange, prepayFor, requestForTable, requestWithoutTable } from './reservation-request';
import { ReservationSubmission } from './reservation-submission';
import { RestaurantComponent } from './restaurant';
import type { ReservationSummary } from './send-reservation-info';
import { ReservationTableComponent } from './table';

/**
 * Page to reserve a table. The customer chooses time, area and number of people, then a table. If the server refuses
 * the reservation, the page keeps all choices.
 */
@Component({
  selector: 'app-create-reservation',
  imports: [
    EmptyComponent,
    IconComponent,
    IonButton,
    LoaderComponent,
    PageComponent,
    ReservationTableComponent,
    RestaurantComponent,
    SelectComponent,
    StoreDatePipe,
    TranslatePipe,
    TypedQuantityComponent,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './new-reservation.html',
  styleUrls: ['../../ui/fold.scss', './new-reservation.scss'],
})
export class CreateReservationPage {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly loginPopups = inject(LoginPopupsService);
  private readonly submission = inject(ReservationSubmission);
  private readonly withErrorAlert = injectWithErrorAlert();
  protected readonly groupText = injectGroupText();
  private readonly language = this.state.language;
  private readonly now = injectClock();

  protected readonly store = this.state.select(selectReservationStore);
  private readonly store_id = computed(() => this.store()?.store_id ?? '');
  private readonly zone = computed(() => timeZoneOf(this.store()));
  private readonly storeQuery = this.state.select(state => {
    const [group, store_id] = [state.groupApp.groupApp?.group, selectReservationStore(state)?.store_id];
    return group && store_id ? { group, store_id } : undefined;
  });
  protected readonly reservationTables = screenResource(this.storeQuery, storeQuery =>
    this.withErrorAlert(this.data.fetchReservationTables({ ...storeQuery, language_code: this.language() })),
  );
  protected readonly days = computed(() => this.reservationTables.value()?.reservationDays ?? []);
  protected readonly telephone = computed(() => telephonesOf(this.store() ?? {})[0]);
  /** Prepayment per person for a reservation without a table. If it is 0, the page offers no such reservation. */
  protected readonly prepaymentPerPerson = computed(() => priceValue(this.store()?.reservationPrepayPerPerson));

  /** Chosen start and end of the visit. Kept when the customer switches to another restaurant. */
  protected readonly timeRange = signal<TimeRange | undefined>(undefined);
  protected readonly dayText = computed(() => {
    const timeRange = this.timeRange();
    return timeRange && dayInWords(new Date(timeRange.start), this.language(), this.zone());
  });

  /** `category_id` of the chosen area, or "all". Resets when the store changes, since each store has its own areas. */
  protected readonly areaId = linkedSignal<string, string | null>({
    source: this.store_id,
    computation: () => 'all',
  });
  protected readonly areaOptions = computed(() => [
    { value: 'all', name: 'reservations.all' },
    ...this.areas().map(area => ({ value: area.category_id, name: this.nameOf(area) })),
  ]);

  protected readonly peopleCount = signal<number | null>(null);
  protected readonly peopleBounds = computed(() => {
    const reservationTables = this.reservationTables.value();
    return reservationTables && peopleBounds(reservationTables);
  });

  private readonly areas = computed(() => {
    const reservationTables = this.reservationTables.value();
    const visit = { now: this.now(), zone: this.zone(), timeRange: this.timeRange() };
    return reservationTables ? areasWithAvailability(reservationTables, visit) : [];
  });
  protected readonly shownAreas = computed(() =>
    this.areas()
      .filter(({ category_id }) => ['all', category_id].includes(this.areaId() ?? 'all'))
      .map(area => ({ ...area, tables: area.tables.filter(table => fitsPeople(table, this.peopleCount())) }))
      .filter(({ tables }) => tables.length),
  );
  /** Number of people that was entered last, on this page or in the summary. */
  private readonly lastPeopleCount = linkedSignal(() => this.peopleCount() ?? undefined);
  /** Answers to the store's questions, kept for the next attempt if the server refuses. */
  private formAnswers?: ReservationSummary['formAnswers'];

  constructor() {
    onReconnect(() => this.reservationTables.reload());
    // Clears the choices, so that the next customer doesn't see them.
    this.state.each(EndVisit).subscribe(() => {
      this.timeRange.set(undefined);
      this.peopleCount.set(null);
      this.lastPeopleCount.set(undefined);
      this.formAnswers = undefined;
    });
  }

  protected nameOf({ category_id, category_name }: { category_id: string; category_name?: ReservationTable['name'] }) {
    return category_id === 'none' ? 'reservations.without_category' : this.groupText(category_name);
  }

  protected changePeople(direction: 'increase' | 'decrease') {
    const bounds = this.peopleBounds();
    if (bounds) this.peopleCount.update(peopleCount => stepPeople(peopleCount, direction, bounds));
  }

  protected setTypedPeople(typed: number) {
    const bounds = this.peopleBounds();
    if (bounds) this.peopleCount.set(clamp(Math.trunc(typed), bounds.minPeople, bounds.maxPeople));
  }

  protected showPeople(peopleRange: string) {
    void this.dialogs.toast(peopleRange, {
      header: 'reservations.recommended_people',
      id: 'recommended-people',
      color: 'dark',
      duration: 1500,
    });
  }

  protected async chooseDate() {
    const timeRange = await this.dialogs.open(reservationDatePopup, { days: this.days(), timeRange: this.timeRange() });
    if (timeRange) this.timeRange.set(timeRange);
  }

  protected async reserveWithoutTable() {
    const options = { days: this.days(), timeRange: this.timeRange(), withoutTable: true };
    const timeRange = await this.dialogs.open(reservationDatePopup, options);
    if (!timeRange) return;
    this.timeRange.set(timeRange);
    await this.reserve();
  }

  protected async showTable(table: ReservationTable) {
    const timeRange = await this.dialogs.open(tableInfoPopup, {
      table,
      days: this.days(),
      timeRange: this.timeRange(),
    });
    if (!timeRange) return;
    this.timeRange.set(timeRange);
    const currentTable = this.areas()
      .flatMap(({ tables }) => tables)
      .find(other => other.table_id === table.table_id);
    if (currentTable?.availablePeriod) await this.reserve(currentTable);
    else void this.dialogs.toast('reservations.not_available');
  }

  /**
   * Reserves a table, or only a time if `table` is undefined. If the customer cancels or the server refuses, the page
   * keeps all choices.
   */
  protected async reserve(table?: ReservationTable): Promise<void> {
    const [store, timeRange, user] = [this.store(), this.timeRange(), this.state.user()];
    if (!user) {
      const isUnchanged = () => timeRange === this.timeRange() && store?.store_id === this.store_id();
      const reason = 'reservations.you-must-login-to-complete-reservation';
      return this.loginPopups.requireLogin(() => isUnchanged() && this.reserve(table), { reason });
    }
    const period = table?.availablePeriod;
    if (!store || !timeRange || (table && !period)) return;
    if (!(user.firstName && user.lastName) && !(await this.promptForName())) return;

    const storeAndLanguage = { language: this.language(), store };
    const request =
      table && period
        ? requestForTable(table, period, timeRange, storeAndLanguage)
        : requestWithoutTable(timeRange, storeAndLanguage);
    const summary = await this.dialogs.open(reservationSummaryPopup, {
      reservation: { ...request, formAnswers: this.formAnswers },
      seats: this.lastPeopleCount(),
      withoutTable: !table,
    });
    if (!summary) return;
    this.lastPeopleCount.set(summary.seats);
    this.formAnswers = summary.formAnswers;
    const prepay_amount = table ? request.prepay_amount : prepayFor(summary.seats, this.prepaymentPerPerson());
    if (!(await this.send({ ...request, ...summary, prepay_amount }))) this.reservationTables.reload();
  }

  /** Resolves with true if the reservation was made. */
  private async send(request: ReservationRequest): Promise<boolean> {
    if (request.prepay_amount) return (await this.dialogs.open(reservationPrepayPopup, { request })) === 'made';
    const response = await this.submission.send(request);
    if (response?.success) await this.router.navigateByUrl('/reservations');
    return !!response?.success;
  }

  private async promptForName(): Promise<boolean> {
    const options = {
      requiredFields: ['firstName', 'lastName'] as const,
      title: 'account-settings.customer-info',
      note: 'reservations.please-fill-your-name',
      buttonLabel: 'reservations.continue',
    };
    return (await this.dialogs.open(customerDetailsPopup, options, { size: [350, 340] })) === 'success';
  }
}
