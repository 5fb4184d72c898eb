import type { GroupApp, OrderButton } from '../../core/records/group';
import type { Visitor } from '../../core/store/selectors';

export type NotedButton = Extract<OrderButton, 'delivery_button' | 'takeaway_button' | 'dinein_button'>;

interface VisitorInfo {
  visitor: Visitor;
  /** An order of theirs was completed. */
  hasOrdered: boolean;
}

/** What a button says to this visitor: new customers may get a text of their own. */
export function noteFor(
  texts: NonNullable<GroupApp['quenvo_buttons_info_messages']>,
  button: NotedButton,
  { visitor, hasOrdered }: VisitorInfo,
) {
  const newCustomerText = texts[`new_customer_${button}`];
  if (!newCustomerText) return texts[button];
  if (visitor === 'unknown') return undefined;
  // A customer without a record is signed in, so this is hardly their first visit.
  return visitor === 'no-record' || hasOrdered ? texts[button] : newCustomerText;
}
