import { popup } from '../../ui/dialogs';

/**
 * Loads a popup together with the screen that covers the page while a reservation is sent. Without a connection, the
 * screen couldn't be loaded later.
 */
const withSendingScreen = <T>(file: Promise<T>) =>
  Promise.all([file, import('../../checkout/sending/sending-order')]).then(([file]) => file);

/** Summary of a reservation; resolves with the number of people and the answers to the store's questions. */
export const reservationSummaryPopup = popup(
  'sendReservationAndPayModal',
  () => withSendingScreen(import('./send-reservation-info')).then(file => file.SendReservationInfoPopupComponent),
  { size: [320, 420], dim: 0.25 },
);

/** Makes a reservation with a prepayment, or pays for an existing one. */
export const reservationPrepayPopup = popup(
  'sendOrderAndPayModalSmall',
  () => import('./send-reservation').then(file => file.SendReservationPopupComponent),
  { size: [320, 420] },
);

/** Resolves with the start and end of the visit. */
export const reservationDatePopup = popup(
  'reservationDatePopup',
  () => import('./reservation-date').then(file => file.ReservationDatePopupComponent),
  { size: [350, 340] },
);

/** Resolves with a time in steps of 15 minutes. */
export const timeWheelPopup = popup(
  'invisibleDateTimePicker',
  () => import('./time-wheel').then(file => file.TimeWheelComponent),
  { shape: 'sheet', size: [450, 400] },
);

/** Details and free hours of a table; resolves with the time that the customer chooses. */
export const tableInfoPopup = popup(
  'ReservationTableInfoModal',
  () => import('./table-info').then(file => file.ReservationTableInfoModalComponent),
  { size: [400, 600] },
);
