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
import { periodFor } from '../src/reservations/tables/slots';
import type { Call, SignedCall } from './call';
import { returnCoupons } from './coupons';
import { type ReservableTable, type SlotRule, reservable } from './data/reservable';
import { once } from './idempotency';
import { type Office, changeOrder, findOrder, tellOwner } from './orders';
import type { DemoState } from './state';
import { findStore } from './store-online';

export interface KeptReservation extends Reservation {
  customer_id: string;
  updated_timestamp: number;
}

const daysAhead = 14;
const refused = { comment_id: 'general_error' };
const taken = { comment_id: 'slot_taken' };

/** Returns the reservations of a table or staff member by date, without cancelled ones. */
export const reservationsOf = ({ reservations }: DemoState, table_id: string) =>
  sortBy(
    reservations.filter(one => one.table_id === table_id && !isCancelled(one)),
    [one => Number(one.date)],
  );

const midnights = (store: Store, now: number) => {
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
  const [start, end] = hours.split('-').map(clock => {
    const [hours, minutes] = clock.split(':').map(Number);
    return +set(midnight, { hours, minutes });
  });
  // A slot until 24:00 ends one millisecond earlier, so that it doesn't end on the next day.
  return { ...rule, active: true, start: `${start}`, end: `${hours.endsWith('24:00') ? end - 1 : end}` };
}

/**
 * Marks reserved times as taken. A normal slot is taken as a whole, a `virtual` one is split into free and taken parts.
 */
function shareOut(slot: Omit<ReservationTableSlot, 'slot_id'>, held: KeptReservation[]) {
  const span = (from: unknown, to: unknown) => ({ start: Number(from), end: Number(to) });
  const inside = held.filter(one =>
    areIntervalsOverlapping(span(slot.start, slot.end), span(one.date, one.dateEnd ?? one.date)),
  );
  if (!slot.virtual) return [{ ...slot, taken: slot.taken || inside.length > 0 }];
  const cuts = inside.flatMap(one => [
    Math.max(Number(one.date), Number(slot.start)),
    Math.min(Number(one.dateEnd), Number(slot.end)),
  ]);
  const edges = [Number(slot.start), ...cuts, Number(slot.end)];
  return edges
    .slice(1)
    .map((end, i) => ({ ...slot, start: `${edges[i]}`, end: `${end}`, taken: slot.taken || i % 2 === 1 }))
    .filter(({ start, end }) => start !== end);
}

function calendar({ table_id, slots }: ReservableTable, store: Store, { state, now }: Pick<Call, 'state' | 'now'>) {
  const held = reservationsOf(state, table_id);
  return midnights(store, now)
    .filter(isReservable)
    .flatMap(midnight => slots.flatMap(rule => shareOut(slotOn(midnight, rule), held)))
    .map((slot): ReservationTableSlot => ({ ...slot, slot_id: `${table_id}-${slot.start}` }));
}

/** Returns the tables of a store with their free and taken times. */
export function reservationTables(call: Call<ReservationTablesRequest>): ReservationTablesResponse {
  const store = findStore(call.body.store_id);
  const offer = reservable[store?.store_id ?? ''];
  if (!store?.reservationQuenvoActive || !offer)
    return { success: false, ...refused, tables: {}, categories: [], reservationDays: [] };
  const tablesIn = (category_id: string) =>
    offer.tables
      .filter(table => table.category_id === category_id)
      .map(({ slots, ...table }) => ({
        ...table,
        store_id: store.store_id,
        category_name: offer.categories.find(one => one.category_id === category_id)?.category_name,
        calendar: calendar({ ...table, slots }, store, call),
      }));
  return {
    success: true,
    categories: offer.categories,
    tables: Object.fromEntries(offer.categories.map(({ category_id }) => [category_id, tablesIn(category_id)])),
    reservationDays: midnights(store, call.now).map(dayOf),
  };
}

/**
 * Returns the customer's reservations, newest first. For a booking app `store_id` contains the group, and the
 * reservations of all its stores are returned.
 */
export function customerReservations({ body, customer, state }: SignedCall<ReservationsRequest>) {
  const { store_id, active_reservation_app } = body;
  const own = state.reservations.filter(
    one =>
      one.customer_id === customer.customer_id &&
      (active_reservation_app ? findStore(one.store_id)?.group : one.store_id) === store_id,
  );
  return { success: true, reservations: orderBy(own, [one => Number(one.res_id)], ['desc']) };
}

/** Creates or cancels a reservation. */
export function handleReservation(call: SignedCall<NewReservationRequest | ReservationChangeRequest>) {
  const { body } = call;
  if (!('reservation' in body)) return cancel({ ...call, body });
  const result = once(call, body, () => reserve(call, body.reservation), isKept);
  return isKept(result) ? { success: true, reservation: result } : { success: false, ...result };
}

const isKept = (result: KeptReservation | ApiResult): result is KeptReservation => 'res_id' in result;

function reserve(call: SignedCall<unknown>, wanted: ReservationRequest): KeptReservation | ApiResult {
  const store = findStore(wanted.store_id);
  if (!store?.reservationQuenvoActive) return refused;
  const place = wanted.no_table ? anyPlace(call, store, wanted) : tableFor(call, store, wanted);
  if (!('date' in place)) return place;
  const online = Number(place.prepay_amount) > 0;
  if (online && !store.paymentGateways?.piraeus?.active) return refused;

  const asked = store.reservationFormFields?.filter(({ active }) => active).map(({ id }) => id) ?? [];
  return keepReservation(call, {
    ...place,
    store_id: store.store_id,
    customer_id: call.customer.customer_id,
    numberofseats: wanted.seats,
    formAnswers: wanted.formAnswers?.filter(({ id }) => asked.includes(id)) ?? null,
    ...(online && { selectedPaymentMethodID: 'piraeus' }),
    res_status: online ? 'pendingPayment' : 'pending',
  });
}

type Place = Partial<Reservation> & Required<Pick<Reservation, 'date' | 'dateEnd'>>;

const holds = (seats: number | undefined, least: number, most: number) =>
  Number.isInteger(seats) && Number(seats) >= least && Number(seats) <= most;

/**
 * Returns the requested table and time, or an error if they aren't free. The prepayment is the server's, not the one
 * sent.
 */
function tableFor(call: SignedCall<unknown>, store: Store, wanted: ReservationRequest): Place | ApiResult {
  const { categories, tables } = reservable[store.store_id] ?? { categories: [], tables: [] };
  const table = tables.find(({ table_id }) => table_id === wanted.table_id);
  if (!table || !holds(wanted.seats, table.max_seats ? table.seats : 1, table.max_seats ?? table.seats)) return refused;
  // Begins at `date`, not at the start of the period: a slot that is reserved as a whole may begin before the guests
  // arrive.
  const stay = { start: Number(wanted.date), end: Number(wanted.availablePeriod.end) };
  const period = periodFor(calendar(table, store, call), stay, call.now);
  if (!period) return taken;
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

function anyPlace({ now }: SignedCall<unknown>, store: Store, wanted: ReservationRequest): Place | ApiResult {
  const perPerson = Number(store.reservationPrepayPerPerson ?? 0);
  const [start, end] = [wanted.availablePeriod.start, wanted.availablePeriod.end].map(Number);
  const isDay = midnights(store, now).some(day => isReservable(day) && start >= +day && start < +addDays(day, 1));
  if (!perPerson || !isDay || end <= now || end <= start || !holds(wanted.seats, 1, 99)) return refused;
  const prepay_amount = prepayFor(Number(wanted.seats), perPerson);
  return { table_id: 'no_table', date: `${start}`, dateEnd: `${end}`, prepay_amount };
}

function cancel(call: SignedCall<ReservationChangeRequest>): ApiResult {
  const { body, customer, ...office } = call;
  const reservation = findReservation(office.state, body);
  const own = reservation?.customer_id === customer.customer_id;
  if (!own || body.type !== 'cancel' || isCancelled(reservation)) return { success: false, ...refused };
  const order = findOrder(office.state.orders, { order_id: reservation.order_id ?? '', store_id: body.store_id });
  if (order) {
    changeOrder(office, order, { status: 'canceled' });
    returnCoupons(call, order);
  }
  changeReservation(office, reservation, { res_status: 'canceled' });
  return { success: true };
}

export const findReservation = ({ reservations }: DemoState, wanted: Pick<Reservation, 'res_id' | 'store_id'>) =>
  reservations.find(one => one.res_id === wanted.res_id && one.store_id === wanted.store_id);

/** Saves a new reservation and notifies the customer's app. */
export function keepReservation(office: Office, reservation: Omit<KeptReservation, 'res_id' | 'updated_timestamp'>) {
  const res_id = `${5001 + office.state.reservations.length}`;
  const kept: KeptReservation = { res_id, updated_timestamp: office.now, ...reservation };
  office.state.reservations.push(kept);
  tellOf(office, kept);
  return kept;
}

/** Changes a reservation and notifies the customer's app. */
export function changeReservation(office: Office, reservation: KeptReservation, changes: Partial<Reservation>) {
  Object.assign(reservation, { updated_timestamp: office.now }, changes);
  tellOf(office, reservation);
}

/** Marks the prepayment as made, unless the reservation isn't waiting for one. */
export function payReservation(office: Office, reservation: KeptReservation) {
  if (reservation.res_status !== 'pendingPayment') return;
  changeReservation(office, reservation, { res_status: 'pending', payment_timestamp: office.now });
}

const tellOf = (office: Office, reservation: KeptReservation) =>
  tellOwner(office, reservation, { event: 'reservation-updated', data: reservation });
