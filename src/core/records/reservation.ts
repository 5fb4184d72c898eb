import type { ApiResult } from './api-result';
import type { DineInTable } from './delivery';
import type { Order, OrderStatus } from './order';
import type { Amount, Timestamp } from './scalars';
import type { TextsByLanguage } from './texts';

export type ReservationStatus = OrderStatus | 'accepted' | 'rejected';

/** Reserved table or booked service. A booked service also has an order. */
export interface Reservation {
  res_id: string;
  store_id: string;
  customer_id?: string;
  res_status?: ReservationStatus;
  date?: Timestamp;
  dateEnd?: Timestamp;
  /** "no_table" for a reservation without a table. */
  table_id?: string;
  /** Name of the table, or of the staff member for a booked service. */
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
  /** Minimum number of people. */
  seats: number;
  max_seats?: number;
  prepay_amount?: number;
  image?: string;
  store_id?: string;
  description?: TextsByLanguage;
  calendar?: ReservationTableSlot[];
  /** Slot, or part of a slot, that includes the selected time. */
  availablePeriod?: ReservationTableSlot;
}

export interface ReservationTableSlot {
  slot_id: string;
  /** Milliseconds since the epoch, as text. All these texts have 13 digits, so they can be compared directly. */
  start: string;
  end: string;
  active?: boolean;
  taken?: boolean;
  /** True if the customer chooses start and end within the slot. Other slots can only be reserved completely. */
  virtual?: boolean;
  /** Replaces the table's `prepay_amount`. Even 0 replaces it: this slot then needs no prepayment. */
  prepay_amount?: number;
}

export interface ReservationTableCategory {
  /** "none" for the tables that belong to no category. */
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

export interface ReservationRequest {
  availablePeriod: ReservationTableSlot | { start: number; end: number | null };
  prepay_amount?: Amount;
  table_category_name?: TextsByLanguage;
  table_category_id?: string;
  table_name?: TextsByLanguage;
  /** Date in the format that customers see. */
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

/** Staff member with whom customers can book a service. */
export interface ArtistTable {
  table_id: string;
  name?: TextsByLanguage;
  user?: { name?: string };
  img?: string;
  reviewStar?: number;
  /** Table that represents the staff member in orders. */
  dinein_table?: DineInTable;
  dinein_table_id?: string;
  dates?: ArtistTableDay[];
}

/**
 * Day on which a staff member can be booked. Unlike other times, `day`, `from` and `to` are in seconds since the epoch.
 */
export interface ArtistTableDay {
  day: number;
  hours?: { from: number; to: number }[];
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
