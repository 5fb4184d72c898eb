import type { GroupApp, OrderButton } from '../../core/records/group';
import type { LoginState } from '../../core/store/auth';

export type NotedButton = Extract<OrderButton, 'delivery_button' | 'takeaway_button' | 'dinein_button'>;

interface Visitor {
  loginState: LoginState | null;
  /** An order of theirs was completed. */
  ordered: boolean;
}

/** What a button says to this visitor: new customers may get a text of their own. */
export function noteFor(
  texts: NonNullable<GroupApp['quenvo_buttons_info_messages']>,
  button: NotedButton,
  { loginState, ordered }: Visitor,
) {
  const forNew = texts[`new_customer_${button}`];
  if (!loginState || (forNew && loginState === 'login_loading')) return undefined;
  return forNew && !(loginState === 'login_completed' && ordered) ? forNew : texts[button];
}
