import { mapValues, pickBy } from 'es-toolkit';
import { accountOf, gateways } from '../src/checkout/payment/gateways';
import type { CardPaymentRequest, OrderKey, PiraeusCardPaymentRequest } from '../src/core/data/requests';
import type { BillingInfo, BillingInfoResponse, PaymentGatewayId, SavedCard } from '../src/core/records/payment';
import type { SignedInCall } from './call';
import { type Translations, translate } from './data/words';
import { type StoredOrder, type EventContext, changeOrder, findOrder } from './orders';
import { issueToken } from './sign-in';
import { findStore } from './store-online';

type CardPaymentCall<Query> = SignedInCall<Query & { languageCode: string | null; token?: string } & OrderKey>;

const messages = {
  paid: ['Η πληρωμή ολοκληρώθηκε.', 'Your payment went through.', 'Ihre Zahlung ist eingegangen.'],
  refused: [
    'Η τράπεζα δεν δέχτηκε την κάρτα.',
    'The bank did not accept the card.',
    'Die Bank hat die Karte nicht akzeptiert.',
  ],
  unknownAddress: [
    'Η τράπεζα δεν βρήκε αυτή τη διεύθυνση.',
    'The bank does not know this address.',
    'Die Bank kennt diese Adresse nicht.',
  ],
} satisfies Record<string, Translations>;

/** Marks an order as paid. Returns false if the order isn't waiting for a payment. */
export function payOrder(context: EventContext, order: StoredOrder): boolean {
  if (order.status !== 'pendingPayment') return false;
  // These two payment services confirm a payment only some time after the customer has paid.
  const isConfirmedLater = order.selectedPaymentMethodID === 'paypal' || order.selectedPaymentMethodID === 'braintree';
  const payment = { payment_id: `demo-${order.order_id}`, payment_timestamp: context.now };
  changeOrder(context, order, { ...payment, status: isConfirmedLater ? 'processingPayment' : 'pending' });
  return true;
}

/**
 * Returns the unpaid order that the request pays by card. Returns `undefined` unless order and card belong to the
 * customer and `gateway` accepts the card in that store.
 */
function findPayableOrder(gateway: PaymentGatewayId, { body, customer, state }: CardPaymentCall<object>) {
  const order = findOrder(state.orders, body);
  const account = accountOf(gateway, findStore(body.store_id)?.paymentGateways?.[gateway]);
  const isAccepted = (card: SavedCard) =>
    card.paymentGateway === gateway &&
    card.stores?.some(({ token, publicKey }) => !!token && token === body.token && publicKey === account);
  const isPayable = order?.customer_id === customer.customer_id && order.status === 'pendingPayment';
  return isPayable && customer.cards?.some(isAccepted) ? order : undefined;
}

export function chargeCard(apiCall: CardPaymentCall<CardPaymentRequest>) {
  const order = findPayableOrder(apiCall.body.selectedPaymentMethodID, apiCall);
  const language = apiCall.body.languageCode ?? 'el';
  if (!order || !payOrder(apiCall, order)) return { success: false, comments: translate(messages.refused, language) };
  return { success: true, comments: translate(messages.paid, language) };
}

/** Starts a card payment that the customer then has to confirm on the bank's page. */
export function chargeWithConfirmation(apiCall: CardPaymentCall<PiraeusCardPaymentRequest>) {
  const order = findPayableOrder('piraeus', apiCall);
  if (!order) return { success: false, comments: translate(messages.refused, apiCall.body.languageCode ?? 'el') };
  order.payment_timestamp = apiCall.now;
  return { success: true, do_not_show_response_popup: true, last_payment_timestamp: apiCall.now };
}

/**
 * Returns the URL of the bank's confirmation page. For five seconds after the start of the payment, returns an
 * error, because a real bank needs some time to provide the URL.
 */
export function confirmationPageUrl({ body, customer, state, now, origin }: SignedInCall<OrderKey>) {
  const order = findOrder(state.orders, body);
  if (order?.customer_id !== customer.customer_id) return { success: false, comment_id: 'order_not_found' };
  if (order.status !== 'pendingPayment') return { success: false, comment_id: 'status_changed_fetch_orders' };
  if (now - Number(order.payment_timestamp) < 5000)
    return { success: false, comment_id: 'piraeus_3ds_url_not_found_yet' };
  const Authorization = issueToken(state, customer.mobile, now);
  const query = new URLSearchParams({ Authorization, order_id: order.order_id, store_id: order.store_id });
  return { success: true, piraeus_3ds_url: `${origin}/bank/piraeus/confirm.html?${query}` };
}

/** Returns the address in two formats: `billingInfo` for the customer, and `banks` with the same data for each bank. */
export function checkBillingAddress({ body, customer }: SignedInCall<BillingInfo>): BillingInfoResponse {
  const { CardHolderName = '', order_formatted_address: orderAddress, billAddress = '', billAddressNumber = '' } = body;
  const street = orderAddress ?? `${billAddress} ${billAddressNumber}`.trim();
  const postal_code = orderAddress?.match(/\d{3} ?\d{2}/)?.[0] ?? body.billZip?.trim();
  if (!street || !postal_code) return { success: false, comments: translate(messages.unknownAddress, 'en') };
  const bankData: BillingInfo = {
    CardHolderName,
    billAddress: street,
    billCity: 'Athens',
    billZip: postal_code,
    billState: 'I',
    billCountry: 'GR',
    formatted_mobile: `30-${customer.mobile}`,
  };
  return {
    success: true,
    banks: mapValues(
      pickBy(gateways, ({ wantsAddress }) => !!wantsAddress),
      () => bankData,
    ),
    billingInfo: { CardHolderName, address: street, postal_code, city: 'Athens', state: 'Attica', countryCode: 'GR' },
    mobile: customer.mobile,
  };
}
