import { TZDate } from '@date-fns/tz';
import { addDays, addMinutes, format, set, startOfDay } from 'date-fns';
import { omit, range } from 'es-toolkit';
import type { ArtistTablesRequest } from '../src/core/data/requests';
import type { OrderRequest } from '../src/core/records/order';
import type { ArtistTable, ArtistTableDay, ArtistTablesResponse, Reservation } from '../src/core/records/reservation';
import type { Store } from '../src/core/records/store';
import { timeZoneOf } from '../src/core/time-zone';
import { bookingHours } from '../src/reservations/booking/hours';
import type { ApiCall } from './call';
import { productFile } from './catalog';
import { type StaffMember, staff } from './data/staff';
import { reservationsOf } from './reservations';
import { findStore } from './store-online';

type CallContext = Pick<ApiCall, 'state' | 'now'>;

const daysAhead = 10;
const slotMinutesOf = ({ reservationTimeSlotSize }: Store) => Number(reservationTimeSlotSize) || 15;

/** Returns the given time, such as "14:30", on `day`. */
function timeOn(day: Date, time: string) {
  const [hours, minutes] = time.split(':').map(Number);
  return set(day, { hours, minutes });
}

/** Returns the times at which a service of `minutes` can start without overlapping other bookings. */
function startTimesOn(
  day: Date,
  { table_id, hours }: StaffMember,
  store: Store,
  minutes: number,
  { state, now }: CallContext,
) {
  const reservations = reservationsOf(state, table_id);
  const isFree = (start: Date) =>
    reservations.every(
      reservation => Number(reservation.dateEnd) <= +start || Number(reservation.date) >= +addMinutes(start, minutes),
    );
  return hours.flatMap(workingHours => {
    const [open, close] = workingHours.split('-').map(time => timeOn(day, time));
    return range(0, (+close - +open) / 60_000 - minutes + 1, slotMinutesOf(store))
      .map(minutesAfterOpening => addMinutes(open, minutesAfterOpening))
      .filter(start => +start > now && isFree(start));
  });
}

function daysOf(member: StaffMember, store: Store, minutes: number, callContext: CallContext): ArtistTableDay[] {
  const today = startOfDay(new TZDate(callContext.now, timeZoneOf(store)));
  return range(daysAhead).map(daysFromToday => {
    const day = addDays(today, daysFromToday);
    // Nobody works on Sundays.
    const startTimes = day.getDay() ? startTimesOn(day, member, store, minutes, callContext) : [];
    const freeHours = startTimes.map(start => format(start, 'HH:mm'));
    return {
      day: +timeOn(day, '12:00') / 1000,
      hours: startTimes.map(start => ({ from: +start / 1000, to: +start / 1000 })),
      ...(member.fixedStartTimes && {
        slotted_hours: member.fixedStartTimes.map(hour => ({ hour, enabled: freeHours.includes(hour) })),
      }),
    };
  });
}

const serviceOf = ({ store_id }: Store, product_id: string, now: number, language = 'el') =>
  productFile(store_id, product_id, language, new Date(now)).productDetails;

function staffForService(store: Store, product_id: string, callContext: CallContext): ArtistTable[] {
  const minutes = Number(serviceOf(store, product_id, callContext.now)?.service_duration_min);
  return (staff[store.store_id] ?? [])
    .filter(({ services }) => services.includes(product_id))
    .map(member => ({
      ...omit(member, ['services', 'hours', 'fixedStartTimes']),
      dates: daysOf(member, store, minutes, callContext),
    }));
}

/** Returns the staff members who offer a service, and their free times. */
export function staffFor({ body, ...callContext }: ApiCall<ArtistTablesRequest>): ArtistTablesResponse {
  const store = findStore(body.store_id);
  if (!store) return { success: false, comment_id: 'general_error', tables: [] };
  return { success: true, tables: staffForService(store, body.product_id, callContext) };
}

/** Returns the requested appointment, or `undefined` if the time isn't free. */
export function appointmentFor(request: OrderRequest, callContext: CallContext) {
  const store = findStore(request.store_id);
  const [line] = request.cart;
  const service = store && line && serviceOf(store, line.product_id, callContext.now, request.selectedLanguage);
  const artist =
    service &&
    staffForService(store, line.product_id, callContext).find(
      member => member.table_id === request.reservation_table_id,
    );
  const day = artist?.dates?.find(({ day }) => day === request.reservation_day);
  const slots = day ? bookingHours(day, slotMinutesOf(store!), timeZoneOf(store!)) : [];
  const slot = slots.find(({ enabled, hour }) => enabled && hour === request.reservation_hour);
  if (!slot) return undefined;
  const start = timeOn(new TZDate(day!.day * 1000, timeZoneOf(store!)), slot.hour);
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
