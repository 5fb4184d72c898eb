import { isPlainObject } from 'es-toolkit';
import {
  type Shape,
  validate,
  list,
  listOf,
  omitIfInvalid,
  recordWith,
  text,
  normalize,
} from '../../core/data/validators';
import type { AnonymousEvent, ConnectionTestResponse, SocketEvent, UserEvent } from '../../core/records/channel';
import type { ChannelKind } from './channel';

type FieldOf<E> = Exclude<E extends SocketEvent ? keyof E : never, 'event'>;
type Shapes<E extends SocketEvent> = Record<E['event'], Shape<Record<FieldOf<E>, unknown>>>;

const orderShape = recordWith('order_id', 'store_id', 'status');
const errorFields = { comment_id: omitIfInvalid(text), comments: omitIfInvalid(text) };
const scannedOrder = { address: omitIfInvalid(recordWith()) };
const noFields = {};

const anonymousShapes: Shapes<AnonymousEvent> = {
  one_time_password: { mobile_firebase: omitIfInvalid(text), ...errorFields },
  login: { qv_token: text },
  login_response: { qv_token: omitIfInvalid(text) },
  scanned_order_response: scannedOrder,
  scanned_order_already_customer: scannedOrder,
};

const customerShapes: Shapes<UserEvent> = {
  renew_token: {
    qv_token: omitIfInvalid(text),
    orders: omitIfInvalid(listOf(orderShape)),
    kiosk_orders: omitIfInvalid(list),
  },
  order: { order: orderShape },
  'loyaltyapp-product-updated': { data: recordWith('timestamp') },
  'loyaltyapp-product-removed': { data: recordWith('timestamp') },
  'loyaltyapp-ranked-up': noFields,
  'loyaltyapp-total-products-updated': { data: recordWith() },
  customer_cards: { customer_id: text, cards: listOf(recordWith()) },
  'reservation-updated': { data: recordWith('res_id') },
  piraeus_tds_popup: { tds_url: text },
  piraeus_acs_popup: { acs_url: text },
  piraeus_info_popup: errorFields,
  'coupon-created': noFields,
  'coupon-used': noFields,
  check_coupon_rule_id_response: noFields,
  check_affiliate_coupon_code_response: noFields,
  invalid_token: noFields,
  navigation_to_bank_modal: noFields,
  points_updated: noFields,
};

const shapes: Record<ChannelKind, Partial<Record<string, Shape>>> = {
  anonymous: anonymousShapes,
  customer: customerShapes,
};

export type Message = Record<string, unknown>;

/** Parses a message. Returns an empty object if the text is no JSON object. */
export function parseMessage(json: string): Message {
  try {
    const message = normalize(JSON.parse(json));
    return isPlainObject(message) ? message : {};
  } catch {
    return {};
  }
}

/** Returns whether a message that is no valid event is the response to a test of the connection. */
export const isKeepAlive = ({ statusCode, connectionId }: Message & Partial<ConnectionTestResponse>) =>
  statusCode === 200 && Boolean(connectionId);

/** Returns the message if it is a valid event of this channel. Events without a required field are logged. */
export function validEventOf(kind: ChannelKind, message: Message): Message | undefined {
  const eventName = String(message['event']);
  const shape = Object.hasOwn(shapes[kind], eventName) ? shapes[kind][eventName] : undefined;
  if (!shape) return undefined;
  const { validated, invalidFields } = validate(message, shape);
  if (!invalidFields.length) return validated;
  // Log only the names of the fields: their values may be personal data.
  console.error(`Dropped "${eventName}" for its ${invalidFields.join(', ')}`);
  return undefined;
}
