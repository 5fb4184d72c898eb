import type { Reservation } from '../../core/records/reservation';
import { splitBookings } from './bookings';

const hour = 3_600_000;
const now = 1000 * hour;
const booking = (res_id: string, endedAgo: number | undefined, changes: Partial<Reservation> = {}): Reservation => ({
  res_id,
  store_id: 's',
  date: `${now}`,
  dateEnd: endedAgo && `${now - endedAgo}`,
  ...changes,
});

it('lists a booking as finished as soon as it is cancelled, or else 25 hours after its end', () => {
  const { current, finished } = splitBookings(
    [
      booking('almost a day and an hour ago', 25 * hour - 60_000),
      booking('later', -hour, { date: now + hour }),
      booking('as early as the first', -hour),
      booking('longer ago', 25 * hour),
      booking('without an end', undefined, { date: now - hour }),
      booking('cancelled', -hour, { res_status: 'canceled', date: now + hour }),
      booking('rejected', -hour, { res_status: 'rejected', date: now + 2 * hour }),
    ],
    now,
  );
  const names = (list: Reservation[]) => list.map(({ res_id }) => res_id);
  expect(names(current)).toEqual(['almost a day and an hour ago', 'as early as the first', 'later']);
  expect(names(finished)).toEqual(['rejected', 'cancelled', 'longer ago', 'without an end']);
});
