import { sortBy } from 'es-toolkit';
import { lineFingerprint } from '../../core/line-fingerprint';
import type { OrderRequest, InFlightOrder } from '../../core/records/order';

type Reading<T> = (value: Exclude<T, null | undefined>) => unknown;

const asSaid = (value: unknown) => value;
/** The app or a server adds it, and may write it anew: that makes no other order. */
const beside = () => null;

/** What the customer says of an order with each of its fields. */
const readings: { [Field in keyof OrderRequest]-?: Reading<OrderRequest[Field]> } = {
  store_id: asSaid,
  firstName: asSaid,
  lastName: asSaid,
  generalComments: asSaid,
  selectedPaymentMethodID: asSaid,
  migration_customer_id: asSaid,
  customerInvoice: ({ vatNumber }) => vatNumber,

  cart: lines => sortBy(lines, ['cart_id']).map(lineFingerprint),
  coupons: coupons => coupons.map(({ timestamp }) => timestamp),
  checkboxPromotions: all => all.filter(one => one.promoCheckbox).map(({ promo_id }) => promo_id),
  cartCustomOptions: options =>
    options.map(({ timestamp, choices }) => [
      timestamp,
      choices.map(choice => [choice.timestamp, choice.qty, choice.text]),
    ]),

  pickup: asSaid,
  dinein: asSaid,
  dinein_table_id: asSaid,
  dinein_table_name: beside,
  carTakeAwayPlateNumber: asSaid,
  carTakeAwayComments: asSaid,
  preorder: beside,
  preorder_day: asSaid,
  preorder_time: asSaid,
  preorderAcceptDisableDeliveryTime: beside,
  preorderAcceptDisablePickupTime: beside,
  reservation_day: asSaid,
  reservation_hour: asSaid,
  reservation_table_id: asSaid,

  address_id: asSaid,
  floor: asSaid,
  company: asSaid,
  company_manager: asSaid,
  comments: asSaid,
  doorbellname: asSaid,
  altPhone: asSaid,
  // A fresh check may write the address anew.
  address_unverified: beside,
  formatted_address: beside,
  postCode: beside,
  userLat: beside,
  userLng: beside,

  group: beside,
  selectedLanguage: beside,
  baseLanguage: beside,
  deliveryCost: beside,
  paymentTimestamp: beside,
  versionNumber: beside,
  platform: beside,
  timezone: beside,
  channel: beside,
};

/** What is missing, empty or off means the same. */
function said(value: unknown, read: Reading<unknown>) {
  const words = value ? read(value) : null;
  return Array.isArray(words) && !words.length ? null : words || null;
}

/** All that the customer has agreed to: two presses on "Send" mean one order if, and only if, these texts are equal. */
export const orderFingerprint = ({ customer_id, grand_total, request }: InFlightOrder): string =>
  JSON.stringify([
    customer_id,
    Number(grand_total),
    Object.entries(readings).map(([field, read]) =>
      said(request[field as keyof OrderRequest], read as Reading<unknown>),
    ),
  ]);
