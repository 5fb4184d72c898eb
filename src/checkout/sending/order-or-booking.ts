import type { OrderRequest } from '../../core/records/order';

/** Orders and bookings go to the server in the same way. This is all in which they end differently. */
interface SubmissionInfo {
  /** Where the customer finds it. */
  page: string;
  /** Section of the dictionaries with the reasons against it. */
  errorPrefix?: string;
  /** Section of the dictionaries with the words while it is on its way. */
  sendingPrefix: string;
  /** What the customer reads when it isn't known whether it has arrived. */
  lostText: string;
  /** The customer's record and the way to get an order are those of before. */
  keepsCustomer?: boolean;
}

const orderInfo: SubmissionInfo = {
  page: '/orders',
  sendingPrefix: 'popups.sending-order.',
  lostText: 'errorMessages.sending-you-order-failed-please-try-again',
};

const bookingInfo: SubmissionInfo = {
  page: '/reservationSystem/reservation-my-dates',
  errorPrefix: 'reservation-app',
  sendingPrefix: 'popups.sending-reservation.',
  lostText: 'errorMessages.sending-you-reservation-failed-please-try-again',
  keepsCustomer: true,
};

export const isBooking = ({ reservation_hour }: OrderRequest) => reservation_hour !== undefined;

export const submissionInfo = (request: OrderRequest): SubmissionInfo => (isBooking(request) ? bookingInfo : orderInfo);
