import type { OrderRequest } from '../../core/records/order';

/** Differences between orders and bookings, which are otherwise sent in the same way. */
interface SubmissionInfo {
  /** Route of the page that lists the orders or bookings. */
  page: string;
  /** Beginning of the translation keys for errors that the server returns. */
  errorPrefix?: string;
  /** Beginning of the translation keys shown while sending. */
  sendingPrefix: string;
  /** Translation key for an unknown result: the server may have received the request or not. */
  noResponseText: string;
  /** True if sending changes neither the customer's record nor the delivery method. */
  keepsCustomerData?: boolean;
}

const orderInfo: SubmissionInfo = {
  page: '/orders',
  sendingPrefix: 'popups.sending-order.',
  noResponseText: 'errorMessages.sending-you-order-failed-please-try-again',
};

const bookingInfo: SubmissionInfo = {
  page: '/reservationSystem/reservation-my-dates',
  errorPrefix: 'reservation-app',
  sendingPrefix: 'popups.sending-reservation.',
  noResponseText: 'errorMessages.sending-you-reservation-failed-please-try-again',
  keepsCustomerData: true,
};

export const isBooking = ({ reservation_hour }: OrderRequest) => reservation_hour !== undefined;

export const submissionInfo = (request: OrderRequest): SubmissionInfo => (isBooking(request) ? bookingInfo : orderInfo);
