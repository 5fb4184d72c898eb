import type { GroupApp, OrderButton } from '../../core/records/group';
import type { Visitor } from '../../core/store/selectors';

export type NotedButton = Extract<OrderButton, 'delivery_button' | 'takeaway_button' | 'dinein_button'>;

interface VisitorInfo {
  visitor: Visitor;
  isRegular: boolean;
}

/** Returns the note on an order button. Groups can set a different one for new customers. */
export function noteFor(
  texts: NonNullable<GroupApp['quenvo_buttons_info_messages']>,
  button: NotedButton,
  { visitor, isRegular }: VisitorInfo,
) {
  const newCustomerText = texts[`new_customer_${button}`];
  if (!newCustomerText) return texts[button];
  if (visitor === 'unknown') return undefined;
  return isRegular ? texts[button] : newCustomerText;
}
