import { sortBy } from 'es-toolkit';
import { lineFingerprint } from '../../core/line-fingerprint';
import type { OrderRequest, InFlightOrder } from '../../core/records/order';

type ReadValue<T> = (value: Exclude<T, null | undefined>) => unknown;

const unchanged = (value: unknown) => value;
/** The app or a server adds it, and may write it anew: that makes no other order. */
const ignored = () => null;

/** What the customer says of an order with each of its fields. */
const comparedValues: { [Field in keyof OrderRequest]-?: ReadValue<OrderRequest[Field]> } = {
  store_id: unchanged,
  firstName: unchanged,
  lastName: unchanged,
  generalComments: unchanged,
  selectedPaymentMethodID: unchanged,
  migration_customer_id: unchanged,
  customerInvoice: ({ vatNumber }) => vatNumber,

  cart: lines => sortBy(lines, ['cart_id']).map(lineFingerprint),
  coupons: coupons => coupons.map(({ timestamp }) => timestamp),
  checkboxPromotions: all => all.filter(promotion => promotion.promoCheckbox).map(({ promo_id }) => promo_id),
  cartCustomOptions: options =>
    options.map(({ timestamp, choices }) => [
      timestamp,
      choices.map(choice => [choice.timestamp, choice.qty, choice.text]),
    ]),

  pickup: unchanged,
  dinein: unchanged,
  dinein_table_id: unchanged,
  dinein_table_name: ignored,
  carTakeAwayPlateNumber: unchanged,
  carTakeAwayComments: unchanged,
  preorder: ignored,
  preorder_day: unchanged,
  preorder_time: unchanged,
  preorderAcceptDisableDeliveryTime: ignored,
  preorderAcceptDisablePickupTime: ignored,
  reservation_day: unchanged,
  reservation_hour: unchanged,
  reservation_table_id: unchanged,

  address_id: unchanged,
  floor: unchanged,
  company: unchanged,
  company_manager: unchanged,
  comments: unchanged,
  doorbellname: unchanged,
  altPhone: unchanged,
  // A fresh check may write the address anew.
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

/** What is missing, empty or off means the same. */
function normalize(value: unknown, read: ReadValue<unknown>) {
  const result = value ? read(value) : null;
  return Array.isArray(result) && !result.length ? null : result || null;
}

/** All that the customer has agreed to: two presses on "Send" mean one order if, and only if, these texts are equal. */
export const orderFingerprint = ({ customer_id, grand_total, request }: InFlightOrder): string =>
  JSON.stringify([
    customer_id,
    Number(grand_total),
    Object.entries(comparedValues).map(([field, read]) =>
      normalize(request[field as keyof OrderRequest], read as ReadValue<unknown>),
    ),
  ]);
