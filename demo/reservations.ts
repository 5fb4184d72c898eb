import { TZDate } from '@date-fns/tz';
import { addDays, areIntervalsOverlapping, format, set, startOfDay } from 'date-fns';
import { orderBy, pick, sortBy } from 'es-toolkit';
import type {
  NewReservationRequest,
  ReservationChangeRequest,
  ReservationTablesRequest,
  ReservationsRequest,
} from '../src/core/data/requests';
import type { ApiResult } from '../src/core/records/api-result';
import type {
  Reservation,
  ReservationDay,
  ReservationRequest,
  ReservationTableSlot,
  ReservationTablesResponse,
} from '../src/core/records/reservation';
import type { Store } from '../src/core/records/store';
import { timeZoneOf } from '../src/core/time-zone';
import { isCancelled } from '../src/reservations/is-cancelled';
import { prepayFor } from '../src/reservations/tables/reservation-request';
import { findReservablePeriod } from '../src/reservations/tables/slots';
import type { ApiCall, SignedInCall } from './call';
import { reactivateCoupons } from './coupons';
import { type ReservableTable, type SlotRule, reservationData } from './data/reservation-data';
import { runOnce } from './idempotency';
import { type EventContext, changeOrder, findOrder, sendEventToOwner } from './orders';
import type { DemoState } from './state';
import { findStore } from './store-online';

export interface StoredReservation extends Reservation {
  customer_id: string;
  updated_timestamp: number;
}

const daysAhead = 14;
const generalError = { comment_id: 'general_error' };
const slotTakenError = { comment_id: 'slot_taken' };

/** Returns the reservations of a table or staff member by date, without cancelled ones. */
export const reservationsOf = ({ reservations }: DemoState, table_id: string) =>
  sortBy(
    reservations.filter(reservation => reservation.table_id === table_id && !isCancelled(reservation)),
    [reservation => Number(reservation.date)],
  );

const upcomingMidnights = (store: Store, now: number) => {
  const today = startOfDay(new TZDate(now, timeZoneOf(store)));
  return Array.from({ length: daysAhead }, (_, i) => addDays(today, i));
};

/** Tables can't be reserved on Mondays. */
const isReservable = (midnight: Date) => midnight.getDay() !== 1;

const dayOf = (midnight: Date): ReservationDay => ({
  day: format(midnight, 'dd-MM-yyyy'),
  day_schedule: { active: isReservable(midnight) },
});

function slotOn(midnight: Date, { hours, ...rule }: SlotRule): Omit<ReservationTableSlot, 'slot_id'> {
  const [start, end] = hours.split('-').map(time => {
    const [hours, minutes] = time.split(':').map(Number);
    return +set(midnight, { hours, minutes });
  });
  // A slot until 24:00 ends one millisecond earlier, so that it doesn't end on the next day.
  return { ...rule, active: true, start: `${start}`, end: `${hours.endsWith('24:00') ? end - 1 : end}` };
}

/**
 * Marks reserved times as taken. A reservation takes a normal slot as a whole. A `virtual` slot is split into free and
 * taken parts.
 */
function markReserved(slot: Omit<ReservationTableSlot, 'slot_id'>, reservations: StoredReservation[]) {
  const toInterval = (from: unknown, to: unknown) => ({ start: Number(from), end: Number(to) });
  const overlappingReservations = reservations.filter(reservation =>
    areIntervalsOverlapping(
      toInterval(slot.start, slot.end),
      toInterval(reservation.date, reservation.dateEnd ?? reservation.date),
    ),
  );
  if (!slot.virtual) return [{ ...slot, taken: slot.taken || overlappingReservations.length > 0 }];
  const reservedTimes = overlappingReservations.flatMap(reservation => [
    Math.max(Number(reservation.date), Number(slot.start)),
    Math.min(Number(reservation.dateEnd), Number(slot.end)),
  ]);
  const boundaries = [Number(slot.start), ...reservedTimes, Number(slot.end)];
  return boundaries
    .slice(1)
    .map((end, i) => ({ ...slot, start: `${boundaries[i]}`, end: `${end}`, taken: slot.taken || i % 2 === 1 }))
    .filter(({ start, end }) => start !== end);
}

function calendarOf(
  { table_id, slots }: ReservableTable,
  store: Store,
  { state, now }: Pick<ApiCall, 'state' | 'now'>,
) {
  const reservations = reservationsOf(state, table_id);
  return upcomingMidnights(store, now)
    .filter(isReservable)
    .flatMap(midnight => slots.flatMap(rule => markReserved(slotOn(midnight, rule), reservations)))
    .map((slot): ReservationTableSlot => ({ ...slot, slot_id: `${table_id}-${slot.start}` }));
}

/** Returns the tables of a store with their free and taken times. */
export function reservationTables(apiCall: ApiCall<ReservationTablesRequest>): ReservationTablesResponse {
  const store = findStore(apiCall.body.store_id);
  const seating = reservationData[store?.store_id ?? ''];
  if (!store?.reservationQuenvoActive || !seating)
    return { success: false, ...generalError, tables: {}, categories: [], reservationDays: [] };
  const tablesIn = (category_id: string) =>
    seating.tables
      .filter(table => table.category_id === category_id)
      .map(({ slots, ...table }) => ({
        ...table,
        store_id: store.store_id,
        category_name: seating.categories.find(category => category.category_id === category_id)?.category_name,
        calendar: calendarOf({ ...table, slots }, store, apiCall),
      }));
  return {
    success: true,
    categories: seating.categories,
    tables: Object.fromEntries(seating.categories.map(({ category_id }) => [category_id, tablesIn(category_id)])),
    reservationDays: upcomingMidnights(store, apiCall.now).map(dayOf),
  };
}

/**
 * Returns the customer's reservations, newest first. In a booking app, `store_id` contains the group's name,
 * and the response contains the reservations at all its stores.
 */
export function customerReservations({ body, customer, state }: SignedInCall<ReservationsRequest>) {
  const { store_id, active_reservation_app } = body;
  const reservations = state.reservations.filter(
    reservation =>
      reservation.customer_id === customer.customer_id &&
      (active_reservation_app ? findStore(reservation.store_id)?.group : reservation.store_id) === store_id,
  );
  return { success: true, reservations: orderBy(reservations, [reservation => Number(reservation.res_id)], ['desc']) };
}

/** Creates or cancels a reservation. */
export function handleReservation(apiCall: SignedInCall<NewReservationRequest | ReservationChangeRequest>) {
  const { body } = apiCall;
  if (!('reservation' in body)) return cancelReservation({ ...apiCall, body });
  const result = runOnce(apiCall, body, () => reserve(apiCall, body.reservation), isReservation);
  return isReservation(result) ? { success: true, reservation: result } : { success: false, ...result };
}

const isReservation = (result: StoredReservation | ApiResult): result is StoredReservation => 'res_id' in result;

function reserve(apiCall: SignedInCall<unknown>, request: ReservationRequest): StoredReservation | ApiResult {
  const store = findStore(request.store_id);
  if (!store?.reservationQuenvoActive) return generalError;
  const period = request.no_table ? periodWithoutTable(apiCall, store, request) : tablePeriod(apiCall, store, request);
  if (!('date' in period)) return period;
  const isPrepaid = Number(period.prepay_amount) > 0;
  if (isPrepaid && !store.paymentGateways?.piraeus?.PosId) return generalError;

  const formFieldIds = store.reservationFormFields?.filter(({ active }) => active).map(({ id }) => id) ?? [];
  return storeReservation(apiCall, {
    ...period,
    store_id: store.store_id,
    customer_id: apiCall.customer.customer_id,
    numberofseats: request.seats,
    formAnswers: request.formAnswers?.filter(({ id }) => formFieldIds.includes(id)) ?? null,
    ...(isPrepaid && { selectedPaymentMethodID: 'piraeus' }),
    res_status: isPrepaid ? 'pendingPayment' : 'pending',
  });
}

type ReservedPeriod = Partial<Reservation> & Required<Pick<Reservation, 'date' | 'dateEnd'>>;

const isSeatCountAllowed = (seats: number | undefined, min: number, max: number) =>
  Number.isInteger(seats) && Number(seats) >= min && Number(seats) <= max;

/**
 * Returns the table and time to reserve, or an error if the table isn't free. The prepayment comes from the server's
 * data, not from the request.
 */
function tablePeriod(
  apiCall: SignedInCall<unknown>,
  store: Store,
  request: ReservationRequest,
): ReservedPeriod | ApiResult {
  const { categories, tables } = reservationData[store.store_id] ?? { categories: [], tables: [] };
  const table = tables.find(({ table_id }) => table_id === request.table_id);
  if (!table || !isSeatCountAllowed(request.seats, table.max_seats ? table.seats : 1, table.max_seats ?? table.seats))
    return generalError;
  // The guests arrive at `date`. `availablePeriod` may start earlier, since some slots are reserved as a whole.
  const requestedPeriod = { start: Number(request.date), end: Number(request.availablePeriod.end) };
  const period = findReservablePeriod(calendarOf(table, store, apiCall), requestedPeriod, apiCall.now);
  if (!period) return slotTakenError;
  return {
    ...pick(table, ['table_id']),
    table_name: table.name,
    table_category_name: categories.find(({ category_id }) => category_id === table.category_id)?.category_name,
    slot_id: period.slot_id,
    date: period.start,
    dateEnd: period.end,
    prepay_amount: period.prepay_amount ?? table.prepay_amount,
  };
}

function periodWithoutTable(
  { now }: SignedInCall<unknown>,
  store: Store,
  request: ReservationRequest,
): ReservedPeriod | ApiResult {
  const perPerson = Number(store.reservationPrepayPerPerson ?? 0);
  const [start, end] = [request.availablePeriod.start, request.availablePeriod.end].map(Number);
  const isReservableDay = upcomingMidnights(store, now).some(
    day => isReservable(day) && start >= +day && start < +addDays(day, 1),
  );
  if (!perPerson || !isReservableDay || end <= now || end <= start || !isSeatCountAllowed(request.seats, 1, 99))
    return generalError;
  const prepay_amount = prepayFor(Number(request.seats), perPerson);
  return { table_id: 'no_table', date: `${start}`, dateEnd: `${end}`, prepay_amount };
}

function cancelReservation(apiCall: SignedInCall<ReservationChangeRequest>): ApiResult {
  const { body, customer, ...context } = apiCall;
  const reservation = findReservation(context.state, body);
  const isOwn = reservation?.customer_id === customer.customer_id;
  if (!isOwn || body.type !== 'cancel' || isCancelled(reservation)) return { success: false, ...generalError };
  const order = findOrder(context.state.orders, { order_id: reservation.order_id ?? '', store_id: body.store_id });
  if (order) {
    changeOrder(context, order, { status: 'canceled' });
    reactivateCoupons(apiCall, order);
  }
  changeReservation(context, reservation, { res_status: 'canceled' });
  return { success: true };
}

export const findReservation = ({ reservations }: DemoState, request: Pick<Reservation, 'res_id' | 'store_id'>) =>
  reservations.find(reservation => reservation.res_id === request.res_id && reservation.store_id === request.store_id);

/** Saves a new reservation and notifies the customer's app. */
export function storeReservation(
  context: EventContext,
  reservation: Omit<StoredReservation, 'res_id' | 'updated_timestamp'>,
) {
  const res_id = `${5001 + context.state.reservations.length}`;
  const savedReservation: StoredReservation = { res_id, updated_timestamp: context.now, ...reservation };
  context.state.reservations.push(savedReservation);
  notifyCustomer(context, savedReservation);
  return savedReservation;
}

/** Changes a reservation and notifies the customer's app. */
export function changeReservation(
  context: EventContext,
  reservation: StoredReservation,
  changes: Partial<Reservation>,
) {
  Object.assign(reservation, { updated_timestamp: context.now }, changes);
  notifyCustomer(context, reservation);
}

/** Marks a reservation as paid if it is waiting for a prepayment. */
export function payReservation(context: EventContext, reservation: StoredReservation) {
  if (reservation.res_status !== 'pendingPayment') return;
  changeReservation(context, reservation, { res_status: 'pending', payment_timestamp: context.now });
}

const notifyCustomer = (context: EventContext, reservation: StoredReservation) =>
  sendEventToOwner(context, reservation, { event: 'reservation-updated', data: reservation });
