import type { ApiResult } from './api-result';
import type { DineInTable } from './delivery';
import type { Order, OrderStatus } from './order';
import type { Amount, Timestamp } from './scalars';
import type { TextsByLanguage } from './texts';

export type ReservationStatus = OrderStatus | 'accepted' | 'rejected';

/** A reserved table, or a booked service: the latter is carried by an order. */
export interface Reservation {
  res_id: string;
  store_id: string;
  customer_id?: string;
  res_status?: ReservationStatus;
  date?: Timestamp;
  dateEnd?: Timestamp;
  /** "no_table" for a reservation without one. */
  table_id?: string;
  /** For a booked service the name of the staff member. */
  table_name?: TextsByLanguage;
  table_category_name?: TextsByLanguage;
  slot_id?: string;
  numberofseats?: number;
  prepay_amount?: Amount;
  formAnswers?: FormAnswer[] | null;
  selectedPaymentMethodID?: Order['selectedPaymentMethodID'];
  payment_timestamp?: Timestamp;
  refund?: { refund_id?: string; amount?: Amount };
  rejectionReason?: string;

  order_id?: string;
  product_name?: string;
  product_image?: string;
  grand_total?: Amount;
  kiosk_one_time_password?: string;
  order_status?: OrderStatus;
  payment_id?: string;
  kiosk_expiration_timestamp?: Timestamp;
  order_updated_timestamp?: Timestamp;
  order_timestamp?: Timestamp;
}

export interface FormAnswer {
  id: string;
  answer: string;
}

export interface ReservationTable {
  table_id: string;
  name?: TextsByLanguage;
  category_id?: string;
  category_name?: TextsByLanguage;
  /** The smallest number of people. */
  seats: number;
  max_seats?: number;
  prepay_amount?: number;
  image?: string;
  store_id?: string;
  description?: TextsByLanguage;
  calendar: ReservationTableSlot[];
  /** The slot, or part of one, that covers the chosen time. */
  availablePeriod?: ReservationTableSlot;
}

export interface ReservationTableSlot {
  slot_id: string;
  /** Milliseconds in 13 digits, so that texts compare in the order of time. */
  start: string;
  end: string;
  active?: boolean;
  taken?: boolean;
  /** A window within which the customer chooses start and end; others are reserved whole. */
  virtual?: boolean;
  /** Takes the place of the table's, 0 included. */
  prepay_amount?: number;
}

export interface ReservationTableCategory {
  /** "none" gathers the tables without a category. */
  category_id: string;
  category_name?: TextsByLanguage;
  position?: number;
}

export interface ReservationDay {
  /** "DD-MM-YYYY" */
  day: string;
  day_schedule?: { active?: boolean };
}

export interface ReservationTablesResponse extends ApiResult {
  tables: Record<string, ReservationTable[]>;
  categories: ReservationTableCategory[];
  reservationDays: ReservationDay[];
}

/** What a new reservation sends; without a table it carries `no_table`. */
export interface ReservationRequest {
  availablePeriod: ReservationTableSlot | { start: number; end: number | null };
  prepay_amount?: Amount;
  table_category_name?: TextsByLanguage;
  table_category_id?: string;
  table_name?: TextsByLanguage;
  /** The day as the customer reads it. */
  dateString: string;
  date: string;
  table_id?: string;
  slot_id?: string;
  seats?: number;
  max_seats?: number;
  virtual?: boolean;
  no_table?: boolean;
  customer_id?: string;
  store_id?: string;
  formAnswers?: FormAnswer[] | null;
}

/** A staff member with whom a service can be booked. */
export interface ArtistTable {
  table_id: string;
  name?: TextsByLanguage;
  user?: { name?: string };
  img?: string;
  reviewStar?: number;
  /** The table on which the booking's order is placed. */
  dinein_table?: DineInTable;
  dinein_table_id?: string;
  dates?: ArtistTableDay[];
}

/** Unlike elsewhere, the times of a staff member are seconds since the epoch. */
export interface ArtistTableDay {
  day: number;
  hours: { from: number; to: number }[];
  slotted_hours?: HourSlot[];
}

export interface HourSlot {
  /** "HH:mm" */
  hour: string;
  enabled: boolean;
}

export interface ArtistTablesResponse extends ApiResult {
  tables: ArtistTable[];
}

export interface ReservationSelectedDate {
  date: ArtistTableDay;
  /** "HH:mm" */
  hour: string;
}
