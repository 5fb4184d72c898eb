import type { Order } from '../../core/records/order';
import type { Reservation } from '../../core/records/reservation';
import type { AppState } from '../../core/store/root';
import { type Payable, canReservationBePaid, isFree, paymentProblem, tooLateText } from './payable';

const minute = 60_000;
const now = 1000 * minute;
const order = (age: number, status: Order['status'] = 'pendingPayment'): Order => ({
  order_id: '1',
  store_id: 's',
  status,
  timestamp: `${now - age * minute}`,
});
const table = (endsIn: number, rest: Partial<Reservation> = {}): Reservation => ({
  res_id: '1',
  store_id: 's',
  res_status: 'pendingPayment',
  date: `${now - 60 * minute}`,
  dateEnd: `${now + endsIn * minute}`,
  ...rest,
});

it.each<[string, Reservation, boolean]>([
  ['a table whose time has begun', table(1), true],
  ['a table whose time has ended', table(0), false],
  ['a table without an end, after its beginning', table(1, { dateEnd: undefined }), false],
  ['a canceled table', table(1, { res_status: 'canceled' }), false],
  ['an appointment whose order can be paid', table(1, { order_timestamp: now - 35 * minute }), true],
  ['an appointment whose order is too old', table(1, { order_timestamp: now - 36 * minute }), false],
  ['an appointment whose order is paid', table(1, { order_status: 'pending', order_timestamp: now }), false],
  ['an appointment that has ended', table(-1, { order_timestamp: now - minute }), false],
])('returns whether %s can be paid', (_, reservation, expected) => {
  expect(canReservationBePaid(reservation, now)).toBe(expected);
});

it.each<[string, Payable['type'], Order | undefined, Reservation | undefined, string | undefined]>([
  ['an unpaid order', 'order', order(35), table(-1), undefined],
  ['an order that is too old', 'order', order(36), undefined, tooLateText],
  ['a paid order', 'order', order(1, 'pending'), undefined, 'payments.nothing-left'],
  ['an unpaid table whose id equals that of a paid order', 'reservation', order(1, 'pending'), table(1), undefined],
  ['a table whose time has ended', 'reservation', undefined, table(-1), tooLateText],
  ['a paid table', 'reservation', undefined, table(1, { res_status: 'pending' }), 'payments.nothing-left'],
  ['an order that is not in the list yet', 'order', undefined, undefined, undefined],
])('returns the reason why %s can’t be paid, or undefined if it can', (_, type, known, reserved, expected) => {
  const state = {
    orders: { ordersArray: known && [known] },
    pendingOrders: { pendingOrders: [] },
    reservations: { reservations: reserved && [reserved] },
  } as unknown as AppState;
  expect(paymentProblem({ type, order_id: '1', store_id: 's' }, state, now)).toBe(expected);
});

it('counts an order as free only if its price is zero, not if it is missing or invalid', () => {
  expect(['0.00', 0, '0', ' ', '', null, undefined, '0.01', 'free'].map(isFree)).toEqual([
    true,
    true,
    true,
    ...Array(6).fill(false),
  ]);
});
