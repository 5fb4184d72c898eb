import { sortBy } from 'es-toolkit';
import { lineFingerprint } from '../../core/line-fingerprint';
import type { OrderRequest, InFlightOrder } from '../../core/records/order';

type ReadValue<T> = (value: Exclude<T, null | undefined>) => unknown;

const compared = (value: unknown) => value;
/** For fields that the app or a server fills in. Orders that differ only in these fields count as the same order. */
const ignored = () => null;

/** For each field of the request, a function that returns what the customer has chosen. */
const comparedValues: { [Field in keyof OrderRequest]-?: ReadValue<OrderRequest[Field]> } = {
  store_id: compared,
  firstName: compared,
  lastName: compared,
  generalComments: compared,
  selectedPaymentMethodID: compared,
  migration_customer_id: compared,
  customerInvoice: ({ vatNumber }) => vatNumber,

  cart: lines => sortBy(lines, ['cart_id']).map(lineFingerprint),
  coupons: coupons => coupons.map(({ timestamp }) => timestamp),
  checkboxPromotions: promotions =>
    promotions.filter(({ promoCheckbox: isTicked }) => isTicked).map(({ promo_id }) => promo_id),
  cartCustomOptions: options =>
    options.map(({ timestamp, choices }) => [
      timestamp,
      choices.map(choice => [choice.timestamp, choice.qty, choice.text]),
    ]),

  pickup: compared,
  dinein: compared,
  dinein_table_id: compared,
  dinein_table_name: ignored,
  carTakeAwayPlateNumber: compared,
  carTakeAwayComments: compared,
  preorder: ignored,
  preorder_day: compared,
  preorder_time: compared,
  preorderAcceptDisableDeliveryTime: ignored,
  preorderAcceptDisablePickupTime: ignored,
  reservation_day: compared,
  reservation_hour: compared,
  reservation_table_id: compared,

  address_id: compared,
  floor: compared,
  company: compared,
  company_manager: compared,
  comments: compared,
  doorbellname: compared,
  altPhone: compared,
  // A new check of the address may change its text and position.
  address_unverified: ignored,
  formatted_address: ignored,
  postCode: ignored,
  userLat: ignored,
  userLng: ignored,

  group: ignored,
  selectedLanguage: ignored,
  baseLanguage: ignored,
  deliveryCost: ignored,
  paymentTimestamp: ignored,
  versionNumber: ignored,
  platform: ignored,
  timezone: ignored,
  channel: ignored,
};

/** Treats missing, empty and false values as equal. */
function normalize(value: unknown, readValue: ReadValue<unknown>) {
  const result = value ? readValue(value) : null;
  return Array.isArray(result) && !result.length ? null : result || null;
}

/**
 * Returns a text with everything that the customer has agreed to. If two requests have equal texts, they are for the
 * same order.
 */
export const orderFingerprint = ({ customer_id, grand_total, request }: InFlightOrder): string =>
  JSON.stringify([
    customer_id,
    Number(grand_total),
    Object.entries(comparedValues).map(([field, readValue]) =>
      normalize(request[field as keyof OrderRequest], readValue as ReadValue<unknown>),
    ),
  ]);
