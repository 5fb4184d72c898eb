import type { OrderRequest } from '../../core/records/order';

/** Differences between orders and bookings, which are otherwise sent in the same way. */
interface SubmissionInfo {
  /** Route of the page that lists the orders or bookings. */
  page: string;
  /** Beginning of the translation keys for errors that the server returns. */
  errorPrefix?: string;
  /** Beginning of the translation keys of the texts that are shown while sending. */
  sendingPrefix: string;
  /** Translation key of the error if no response arrives. The order may have been made or not. */
  noResponseText: string;
  /** True if the customer's record and the delivery method stay unchanged after sending. */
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
