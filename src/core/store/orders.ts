import type { Order, OrderStatus } from '../records/order';
import type { PendingCardPayment } from '../records/payment';
import type { Reservation, ReservationSelectedDate } from '../records/reservation';
import type { Review } from '../records/review';
import { SetCurrentStoreId } from './app';
import { ClearUser } from './auth';
import { EndOrder } from './checkout';
import { mergeNewestFirst, nil, slice, upsertBy } from './slice';

const orders = slice({
  ordersArray: nil<Order[]>(),
  piraeusPendingPaymentOrder: nil<PendingCardPayment>(),
  /** A new value makes the orders page load its list again. */
  fetchOrdersAgainTimestamp: nil<string>(),
  /** Each payment popup sets its flag to true when it opens, and closes when the flag becomes false. */
  klarnaPopupOpen: false,
  paypalPopupOpen: false,
  braintreePopupOpen: false,
  ethnikiPopupOpen: false,
  nbgSimplifyPopupOpen: false,
  myposPopupOpen: false,
  alphaPopupOpen: false,
});
export const ordersReducer = orders.reducer;
/**
 * Returns true if `knownOrder` is a newer version of the received order. A slow response can contain an old version. An
 * order without `updated_timestamp` counts as current.
 */
const isNewer = (knownOrder: Order, { order_id, store_id, updated_timestamp }: Order) =>
  knownOrder.order_id === order_id &&
  knownOrder.store_id === store_id &&
  !!updated_timestamp &&
  Number(knownOrder.updated_timestamp) > Number(updated_timestamp);
export const SetOrdersArray = orders.set('[ORDERS] Set Orders Array', 'ordersArray');
export const AddUpdateOrdersFromSocket = orders.on<Order>('[ORDERS] Add Update Orders From Socket', (state, order) =>
  state.ordersArray && !state.ordersArray.some(knownOrder => isNewer(knownOrder, order))
    ? { ...state, ordersArray: mergeNewestFirst(state.ordersArray, order, 'order_id', 'store_id') }
    : state,
);
export const SetFetchOrdersAgainTimestamp = orders.set(
  '[ORDERS] Set Fetch Orders Again Timestamp',
  'fetchOrdersAgainTimestamp',
);
export const SetCurrentPendingPaymentPiraeusOrder = orders.set(
  '[ORDERS] Set Current Pending Payment Piraeus Order',
  'piraeusPendingPaymentOrder',
);
export const SetKlarnaPopupOpen = orders.set('[ORDERS] Set Klarna Popup Open', 'klarnaPopupOpen');
export const SetPaypalPopupOpen = orders.set('[ORDERS] Set Paypal Popup Open', 'paypalPopupOpen');
export const SetBraintreePopupOpen = orders.set('[ORDERS] Set Braintree Popup Open', 'braintreePopupOpen');
export const SetEthnikiPopupOpen = orders.set('[ORDERS] Set Ethniki Popup Open', 'ethnikiPopupOpen');
export const SetNbgSimplifyPopupOpen = orders.set('[ORDERS] Set NBG SIMPLIFY Popup Open', 'nbgSimplifyPopupOpen');
/**
 * Actions that set the flags of payment popups with an iframe. `PaymentPopups` sets all flags to false when a payment
 * has arrived.
 */
export const frameFlags = {
  klarnaPopupOpen: SetKlarnaPopupOpen,
  paypalPopupOpen: SetPaypalPopupOpen,
  braintreePopupOpen: SetBraintreePopupOpen,
  ethnikiPopupOpen: SetEthnikiPopupOpen,
  nbgSimplifyPopupOpen: SetNbgSimplifyPopupOpen,
};
export type FrameFlag = keyof typeof frameFlags;
orders.resetOn(ClearUser);

const openStatuses: OrderStatus[] = ['pending', 'pendingPayment', 'processingPayment', 'processing'];
const filterOpen = (list: Order[]) => list.filter(order => openStatuses.includes(order.status));

const pending = slice({ pendingOrders: [] as Order[] });
export const pendingOrdersReducer = pending.reducer;
export const UpdatePendingOrders = pending.on<Order>(
  '[PENDING ORDERS] Update Pending Orders',
  ({ pendingOrders }, order) => ({
    pendingOrders: filterOpen(mergeNewestFirst(pendingOrders, order, 'order_id', 'store_id')),
  }),
);
export const CheckPendingOrdersFromFetch = pending.on<Order[] | null>(
  '[PENDING ORDERS] Check Pending Orders From Fetch',
  (state, fetched) => (fetched?.length ? { pendingOrders: filterOpen(fetched) } : state),
);
pending.resetOn(ClearUser);

const reservations = slice({
  reservations: nil<Reservation[]>(),
  /** Store in which the customer wants to reserve a table, if it isn't the current store. */
  reservationStoreId: nil<string>(),
  reservationSelectedDate: nil<ReservationSelectedDate>(),
  /** A new value makes the app fetch the free times again. */
  reservationsFetchTimestamp: nil<string>(),
});
export const reservationsReducer = reservations.reducer;
export const SetReservations = reservations.set('[RESERVATIONS] Set Reservations', 'reservations');
export const ClearReservations = reservations.clear('[RESERVATIONS] Clear Reservations', 'reservations');
export const SetReservationStoreId = reservations.set('[RESERVATIONS] Set Reservation Store Id', 'reservationStoreId');
export const SetReservationSelectedDate = reservations.set(
  '[RESERVATIONS] Set Reservation Selected Date',
  'reservationSelectedDate',
);
export const SetFetchReservationsTimestamp = reservations.set(
  '[RESERVATIONS] Set Fetch Reservations Timestamp',
  'reservationsFetchTimestamp',
);
export const UpdateReservationFromSocket = reservations.on<Reservation>(
  '[RESERVATIONS] Update Reservation From Socket',
  (state, reservation) => {
    const list = state.reservations;
    if (!list) return state;
    const isSame = (old: Reservation) => old.res_id === reservation.res_id;
    return { ...state, reservations: list.some(isSame) ? upsertBy(list, reservation, isSame) : [reservation, ...list] };
  },
);
/** Copies the status and payment of an order to the reservation with the same `order_id`. */
export const UpdateReservationFromOrderSocket = reservations.on<Order>(
  '[RESERVATIONS] Update Reservation From Order Socket',
  (state, order) => {
    const isPaidByOrder = (old: Reservation) => old.order_id === order.order_id;
    if (!state.reservations?.some(isPaidByOrder)) return state;
    const payment: Partial<Reservation> = {
      selectedPaymentMethodID: order.selectedPaymentMethodID,
      order_status: order.status,
      grand_total: order.grand_total,
      payment_id: order.payment_id ?? '',
      kiosk_one_time_password: order.kiosk_one_time_password ?? '',
      kiosk_expiration_timestamp: order.kiosk_expiration_timestamp ?? '',
      order_updated_timestamp: order.updated_timestamp ?? '',
      order_timestamp: order.timestamp,
    };
    return { ...state, reservations: upsertBy(state.reservations, payment, isPaidByOrder) };
  },
);
reservations.resetOn(ClearUser);
reservations.resetOn(EndOrder, 'reservationSelectedDate');
reservations.resetOn(SetCurrentStoreId, 'reservationStoreId');

const reviews = slice({ reviewsArray: nil<Review[]>() });
export const reviewsReducer = reviews.reducer;
export const SetReviews = reviews.set('[REVIEWS] Set Reviews', 'reviewsArray');
reviews.resetOn(ClearUser);

// The app doesn't dispatch these actions. They are for external code that uses the state.
export const SetMyPosPopupOpen = orders.set('[ORDERS] Set MyPos Popup Open', 'myposPopupOpen');
export const SetAlphaPopupOpen = orders.set('[ORDERS] Set Alpha Popup Open', 'alphaPopupOpen');
