import type { OrderRequest } from '../../core/records/order';

/** Orders and bookings go to the server in the same way. This is all in which they end differently. */
interface Ending {
  /** Where the customer finds it. */
  page: string;
  /** Section of the dictionaries with the reasons against it. */
  reasons?: string;
  /** Section of the dictionaries with the words while it is on its way. */
  sending: string;
  /** What the customer reads when it isn't known whether it has arrived. */
  lost: string;
  /** The customer's record and the way to get an order are those of before. */
  leavesCustomer?: boolean;
}

const order: Ending = {
  page: '/orders',
  sending: 'popups.sending-order.',
  lost: 'errorMessages.sending-you-order-failed-please-try-again',
};

const booking: Ending = {
  page: '/reservationSystem/reservation-my-dates',
  reasons: 'reservation-app',
  sending: 'popups.sending-reservation.',
  lost: 'errorMessages.sending-you-reservation-failed-please-try-again',
  leavesCustomer: true,
};

export const isBooking = ({ reservation_hour }: OrderRequest) => reservation_hour !== undefined;

export const endingOf = (request: OrderRequest): Ending => (isBooking(request) ? booking : order);
