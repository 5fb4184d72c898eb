import type { Order } from '../records/order';
import type { Reservation } from '../records/reservation';
import {
  AddUpdateOrdersFromSocket,
  CheckPendingOrdersFromFetch,
  SetOrdersArray,
  SetReservations,
  UpdatePendingOrders,
  UpdateReservationFromOrderSocket,
  UpdateReservationFromSocket,
  ordersReducer,
  pendingOrdersReducer,
  reservationsReducer,
} from './orders';

const order = (order_id: string, timestamp: number | string, fields: Partial<Order> = {}): Order => ({
  order_id,
  store_id: 'harbour',
  timestamp,
  status: 'pending',
  ...fields,
});

describe('AddUpdateOrdersFromSocket', () => {
  const first = order('1', 1000, { grand_total: '9.00' });
  const second = order('2', '2000');

  it.each<[string, Order[], Order, Order[]]>([
    [
      'updates a known order in place',
      [second, first],
      order('1', 1000, { status: 'complete' }),
      [second, { ...first, status: 'complete' }],
    ],
    [
      'ignores an update older than the known order',
      [order('1', 1000, { status: 'complete', updated_timestamp: 3000 })],
      order('1', 1000, { updated_timestamp: 2000 }),
      [order('1', 1000, { status: 'complete', updated_timestamp: 3000 })],
    ],
    ['inserts a new order by time, newest first', [second, first], order('3', 1500), [second, order('3', 1500), first]],
    [
      'adds an order of another store with the same number',
      [first],
      { ...first, store_id: 'hill', timestamp: 500 },
      [first, { ...first, store_id: 'hill', timestamp: 500 }],
    ],
  ])('%s', (_, list, event, expected) => {
    const state = ordersReducer(undefined, new SetOrdersArray(list));
    expect(ordersReducer(state, new AddUpdateOrdersFromSocket(event)).ordersArray).toEqual(expected);
  });

  it('ignores orders until the first list has loaded', () => {
    expect(ordersReducer(undefined, new AddUpdateOrdersFromSocket(first)).ordersArray).toBeNull();
  });
});

describe('pendingOrdersReducer', () => {
  const openOrder = order('1', 1000);
  const completeOrder = order('2', 2000, { status: 'complete' });
  const unpaidOrder = order('3', 3000, { status: 'pendingPayment' });

  it.each([
    ['removes an order once it is complete', new UpdatePendingOrders({ ...openOrder, status: 'complete' }), []],
    ['ignores a new order that is already complete', new UpdatePendingOrders(completeOrder), [openOrder]],
    ['inserts a new open order first', new UpdatePendingOrders(unpaidOrder), [unpaidOrder, openOrder]],
    [
      'replaces the pending orders by the open orders of a fetched list',
      new CheckPendingOrdersFromFetch([unpaidOrder, completeOrder]),
      [unpaidOrder],
    ],
    ['keeps the orders if the fetched list is empty', new CheckPendingOrdersFromFetch([]), [openOrder]],
  ])('%s', (_, action, expected) => {
    expect(pendingOrdersReducer({ pendingOrders: [openOrder] }, action).pendingOrders).toEqual(expected);
  });
});

describe('reservationsReducer', () => {
  const table: Reservation = { res_id: 't', store_id: 'harbour', res_status: 'pending' };
  const booking: Reservation = { res_id: 'b', store_id: 'harbour', order_id: '7', payment_id: 'old' };
  const state = reservationsReducer(undefined, new SetReservations([table, booking]));

  it.each([
    [
      'updates a reservation in place',
      new UpdateReservationFromSocket({ res_id: 't', store_id: 'harbour', res_status: 'accepted' }),
      [{ ...table, res_status: 'accepted' }, booking],
    ],
    [
      'inserts a new reservation first',
      new UpdateReservationFromSocket({ res_id: 'n', store_id: 'harbour' }),
      [{ res_id: 'n', store_id: 'harbour' }, table, booking],
    ],
    [
      'copies status and payment from the order of a booked service',
      new UpdateReservationFromOrderSocket(order('7', 5000, { status: 'processing', updated_timestamp: 6000 })),
      [
        table,
        {
          ...booking,
          order_status: 'processing',
          payment_id: '',
          kiosk_one_time_password: '',
          kiosk_expiration_timestamp: '',
          order_updated_timestamp: 6000,
          order_timestamp: 5000,
        },
      ],
    ],
    [
      'ignores an order that belongs to no reservation',
      new UpdateReservationFromOrderSocket(order('8', 5000)),
      [table, booking],
    ],
  ])('%s', (_, action, expected) => {
    expect(reservationsReducer(state, action).reservations).toEqual(expected);
  });
});
