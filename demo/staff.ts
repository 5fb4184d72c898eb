import { TZDate } from '@date-fns/tz';
import { addDays, addMinutes, format, set, startOfDay } from 'date-fns';
import { omit, range } from 'es-toolkit';
import type { ArtistTablesRequest } from '../src/core/data/requests';
import type { OrderRequest } from '../src/core/records/order';
import type { ArtistTable, ArtistTableDay, ArtistTablesResponse, Reservation } from '../src/core/records/reservation';
import type { Store } from '../src/core/records/store';
import { timeZoneOf } from '../src/core/time-zone';
import { hoursOf } from '../src/reservations/booking/hours';
import type { Call } from './call';
import { productFile } from './catalog';
import { type StaffMember, staff } from './data/staff';
import { reservationsOf } from './reservations';
import { findStore } from './store-online';

type Asking = Pick<Call, 'state' | 'now'>;

const daysAhead = 10;
const stepOf = ({ reservationTimeSlotSize }: Store) => Number(reservationTimeSlotSize) || 15;

/** Returns the time "HH:mm" on the given day. */
function clockOn(day: Date, clock: string) {
  const [hours, minutes] = clock.split(':').map(Number);
  return set(day, { hours, minutes });
}

/** Returns the possible start times of a service that takes `minutes` and must not overlap other bookings. */
function startsOn(day: Date, { table_id, hours }: StaffMember, store: Store, minutes: number, { state, now }: Asking) {
  const held = reservationsOf(state, table_id);
  const isFree = (start: Date) =>
    held.every(one => Number(one.dateEnd) <= +start || Number(one.date) >= +addMinutes(start, minutes));
  return hours.flatMap(span => {
    const [open, close] = span.split('-').map(clock => clockOn(day, clock));
    return range(0, (+close - +open) / 60_000 - minutes + 1, stepOf(store))
      .map(passed => addMinutes(open, passed))
      .filter(start => +start > now && isFree(start));
  });
}

function daysOf(member: StaffMember, store: Store, minutes: number, call: Asking): ArtistTableDay[] {
  const today = startOfDay(new TZDate(call.now, timeZoneOf(store)));
  return range(daysAhead).map(ahead => {
    const day = addDays(today, ahead);
    // Nobody works on Sundays.
    const starts = day.getDay() ? startsOn(day, member, store, minutes, call) : [];
    const free = starts.map(start => format(start, 'HH:mm'));
    return {
      day: +clockOn(day, '12:00') / 1000,
      hours: starts.map(start => ({ from: +start / 1000, to: +start / 1000 })),
      ...(member.begins && { slotted_hours: member.begins.map(hour => ({ hour, enabled: free.includes(hour) })) }),
    };
  });
}

const serviceOf = ({ store_id }: Store, product_id: string, now: number, language = 'el') =>
  productFile(store_id, product_id, language, new Date(now)).productDetails;

function staffWith(store: Store, product_id: string, call: Asking): ArtistTable[] {
  const minutes = Number(serviceOf(store, product_id, call.now)?.service_duration_min);
  return (staff[store.store_id] ?? [])
    .filter(({ services }) => services.includes(product_id))
    .map(member => ({
      ...omit(member, ['services', 'hours', 'begins']),
      dates: daysOf(member, store, minutes, call),
    }));
}

/** Returns the staff members who offer a service, and their free times. */
export function staffFor({ body, ...call }: Call<ArtistTablesRequest>): ArtistTablesResponse {
  const store = findStore(body.store_id);
  if (!store) return { success: false, comment_id: 'general_error', tables: [] };
  return { success: true, tables: staffWith(store, body.product_id, call) };
}

/** Returns the requested appointment, or `undefined` if the time isn't free. */
export function appointmentFor(request: OrderRequest, call: Asking) {
  const store = findStore(request.store_id);
  const [line] = request.cart;
  const service = store && line && serviceOf(store, line.product_id, call.now, request.selectedLanguage);
  const artist =
    service && staffWith(store, line.product_id, call).find(one => one.table_id === request.reservation_table_id);
  const day = artist?.dates?.find(({ day }) => day === request.reservation_day);
  const slots = day ? hoursOf(day, stepOf(store!), timeZoneOf(store!)) : [];
  const slot = slots.find(({ enabled, hour }) => enabled && hour === request.reservation_hour);
  if (!slot) return undefined;
  const start = clockOn(new TZDate(day!.day * 1000, timeZoneOf(store!)), slot.hour);
  const appointment: Partial<Reservation> = {
    table_id: artist!.table_id,
    table_name: artist!.name,
    product_name: service!.name,
    product_image: service!.image?.true?.['16x9']?.path?.split('/').at(-1),
    date: +start,
    dateEnd: +addMinutes(start, Number(service!.service_duration_min)),
  };
  return appointment;
}
