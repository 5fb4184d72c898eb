import type { Timestamp } from './scalars';

/** A customer's rating of an order. */
export interface Review {
  timestamp: Timestamp;
  order_id?: string;
  storeAnswer?: string;
  questions: ReviewQuestion[];
}

/** Question in a store's review form. It also contains the customer's answer, once there is one. */
export interface ReviewQuestion {
  type: 'stars' | 'radio' | 'checkbox' | 'textarea';
  text: string;
  required?: boolean;
  /** Possible answers. `selected` is used only by "checkbox" questions. */
  answers?: { id: string; text: string; selected?: boolean }[];
  /** Id of the selected answer to a "radio" question. */
  answer_id?: string;
  stars?: number;
  inputted_text?: string;
}
