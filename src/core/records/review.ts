import type { Timestamp } from './scalars';

/** A customer's rating of an order. */
export interface Review {
  timestamp: Timestamp;
  order_id?: string;
  storeAnswer?: string;
  questions: ReviewQuestion[];
}

/** A question of the store's review form, with the customer's answer once given. */
export interface ReviewQuestion {
  type: 'stars' | 'radio' | 'checkbox' | 'textarea';
  text: string;
  required?: boolean;
  /** The choices; `selected` marks the chosen ones of a "checkbox" question. */
  answers?: { id: string; text: string; selected?: boolean }[];
  /** The chosen one of a "radio" question. */
  answer_id?: string;
  stars?: number;
  inputted_text?: string;
}
