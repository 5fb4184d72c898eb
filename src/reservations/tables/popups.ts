import { popup } from '../../ui/dialogs';

/** What covers the page while a reservation is on its way must be at hand by then: the connection may be gone. */
const withSendingScreen = <T>(file: Promise<T>) =>
  Promise.all([file, import('../../checkout/sending/sending-order')]).then(([file]) => file);

/** The last look at a reservation; answers with the people who come and what they told the store. */
export const reservationSummaryPopup = popup(
  'sendReservationAndPayModal',
  () => withSendingScreen(import('./send-reservation-info')).then(file => file.SendReservationInfoPopupComponent),
  { size: [320, 420], dim: 0.25 },
);

/** Makes a reservation that wants to be paid ahead, or pays for one that is there. */
export const reservationPrepayPopup = popup(
  'sendOrderAndPayModalSmall',
  () => import('./send-reservation').then(file => file.SendReservationPopupComponent),
  { size: [320, 250] },
);

/** When the guests want to come; answers with start and end. */
export const reservationDatePopup = popup(
  'reservationDatePopup',
  () => import('./reservation-date').then(file => file.ReservationDatePopupComponent),
  { size: [350, 340] },
);

/** One of the quarters of an hour within bounds. */
export const timeWheelPopup = popup(
  'invisibleDateTimePicker',
  () => import('./time-wheel').then(file => file.TimeWheelComponent),
  { shape: 'sheet', size: [450, 400] },
);

/** A table and all its free hours; answers with the time that the customer takes. */
export const tableInfoPopup = popup(
  'ReservationTableInfoModal',
  () => import('./table-info').then(file => file.ReservationTableInfoModalComponent),
  { size: [400, 600] },
);
