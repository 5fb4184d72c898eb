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

describe('an event with an order', () => {
  const first = order('1', 1000, { grand_total: '9.00' });
  const second = order('2', '2000');

  it.each<[string, Order[], Order, Order[]]>([
    [
      'a listed order',
      [second, first],
      order('1', 1000, { status: 'complete' }),
      [second, { ...first, status: 'complete' }],
    ],
    [
      'an event older than the listed order',
      [order('1', 1000, { status: 'complete', updated_timestamp: 3000 })],
      order('1', 1000, { updated_timestamp: 2000 }),
      [order('1', 1000, { status: 'complete', updated_timestamp: 3000 })],
    ],
    [
      'an event without a time of change',
      [order('1', 1000, { updated_timestamp: 3000 })],
      order('1', 1000, { status: 'complete', updated_timestamp: '' }),
      [order('1', 1000, { status: 'complete', updated_timestamp: '' })],
    ],
    ['a new order, sorted by time', [second, first], order('3', 1500), [second, order('3', 1500), first]],
    [
      'a new order with the number of a listed order, but of another store',
      [first],
      { ...first, store_id: 'hill', timestamp: 500 },
      [first, { ...first, store_id: 'hill', timestamp: 500 }],
    ],
  ])(
    'adds a new order to the list, or updates the listed order if the event is newer: %s',
    (_, list, event, expected) => {
      const state = ordersReducer(undefined, new SetOrdersArray(list));
      expect(ordersReducer(state, new AddUpdateOrdersFromSocket(event)).ordersArray).toEqual(expected);
    },
  );

  it('is ignored until the list of orders has loaded', () => {
    expect(ordersReducer(undefined, new AddUpdateOrdersFromSocket(first)).ordersArray).toBeNull();
  });
});

describe('the list of pending orders', () => {
  const openOrder = order('1', 1000);
  const completeOrder = order('2', 2000, { status: 'complete' });
  const unpaidOrder = order('3', 3000, { status: 'pendingPayment' });
  const paidOrder = order('4', 4000, { status: 'processingPayment' });

  it.each([
    ['after a listed order is finished', new UpdatePendingOrders({ ...openOrder, status: 'complete' }), []],
    ['after an event with an order that is already finished', new UpdatePendingOrders(completeOrder), [openOrder]],
    ['after a new order, which becomes the first', new UpdatePendingOrders(unpaidOrder), [unpaidOrder, openOrder]],
    [
      'after all orders have been fetched',
      new CheckPendingOrdersFromFetch([paidOrder, unpaidOrder, completeOrder]),
      [paidOrder, unpaidOrder],
    ],
    ['after an empty list has been fetched, which is ignored', new CheckPendingOrdersFromFetch([]), [openOrder]],
  ])('contains only orders that are not finished yet: %s', (_, action, expected) => {
    expect(pendingOrdersReducer({ pendingOrders: [openOrder] }, action).pendingOrders).toEqual(expected);
  });
});

describe('the list of reservations', () => {
  const table: Reservation = { res_id: 't', store_id: 'harbour', res_status: 'pending' };
  const booking: Reservation = { res_id: 'b', store_id: 'harbour', order_id: '7', payment_id: 'old' };
  const state = reservationsReducer(undefined, new SetReservations([table, booking]));

  it.each([
    [
      'an update of a listed reservation',
      new UpdateReservationFromSocket({ res_id: 't', store_id: 'harbour', res_status: 'accepted' }),
      [{ ...table, res_status: 'accepted' }, booking],
    ],
    [
      'a new reservation, which becomes the first',
      new UpdateReservationFromSocket({ res_id: 'n', store_id: 'harbour' }),
      [{ res_id: 'n', store_id: 'harbour' }, table, booking],
    ],
    [
      'the order of a booked service, whose status and payment are copied',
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
      'an order without a reservation, which is ignored',
      new UpdateReservationFromOrderSocket(order('8', 5000)),
      [table, booking],
    ],
  ])('is updated by events about reservations and their orders: %s', (_, action, expected) => {
    expect(reservationsReducer(state, action).reservations).toEqual(expected);
  });
});
