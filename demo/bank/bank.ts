import { readFile } from 'node:fs/promises';
import { resolve } from 'node:path';
import { pick } from 'es-toolkit';
import { accountOf, gatewayInfo } from '../../src/checkout/payment/gateways';
import type { Customer } from '../../src/core/records/customer';
import type { BillingInfo, PaymentGatewayId, SavedCard } from '../../src/core/records/payment';
import type { Store } from '../../src/core/records/store';
import { storeName } from '../../src/ui/texts/store-name';
import type { ApiCall } from '../call';
import { payOrder } from '../card-payments';
import { type Translations, translate } from '../data/words';
import { type EventContext, findOrder } from '../orders';
import { findReservation, payReservation } from '../reservations';
import { type ResponseData, json, notFound, contentTypeOf } from '../server/response-data';
import { customerOf } from '../sign-in';
import { findStore } from '../store-online';

const pageTexts = {
  title: ['Ασφαλής πληρωμή', 'Secure payment', 'Sichere Zahlung'],
  note: [
    'Τράπεζα επίδειξης: καμία κάρτα δεν χρεώνεται.',
    'A demo bank: no card is charged.',
    'Eine Demo-Bank: Keine Karte wird belastet.',
  ],
  card: ['Αριθμός κάρτας', 'Card number', 'Kartennummer'],
  cardNote: [
    'Η κάρτα θα αποθηκευτεί για την επόμενη φορά.',
    'The card will be saved for next time.',
    'Die Karte wird für das nächste Mal gespeichert.',
  ],
  pay: ['Πληρωμή', 'Pay', 'Bezahlen'],
  save: ['Αποθήκευση κάρτας', 'Save card', 'Karte speichern'],
  decline: ['Απόρριψη', 'Decline', 'Ablehnen'],
  paid: [
    'Η πληρωμή έγινε. Επιστρέψτε στην παραγγελία σας.',
    'Paid. You can go back to your order.',
    'Bezahlt. Sie können zu Ihrer Bestellung zurückkehren.',
  ],
  saved: ['Η κάρτα αποθηκεύτηκε.', 'The card is saved.', 'Die Karte ist gespeichert.'],
  declined: [
    'Η πληρωμή απορρίφθηκε. Μπορείτε να δοκιμάσετε ξανά από την παραγγελία σας.',
    'The payment was declined. You can try again from your order.',
    'Die Zahlung wurde abgelehnt. Sie können es bei Ihrer Bestellung erneut versuchen.',
  ],
  unknown: ['Δεν υπάρχει κάτι για πληρωμή εδώ.', 'There is nothing to pay here.', 'Hier gibt es nichts zu bezahlen.'],
} satisfies Record<string, Translations>;

const page = resolve(import.meta.dirname, 'bank.html');

interface ActionRequest {
  action?: 'load' | 'pay' | 'decline';
}

/**
 * Simulates the payment pages of all gateways. Returns the HTML page. If the request has an `action`, handles it and
 * returns the texts that the page then shows.
 */
export async function bankPage(
  gateway: string,
  query: URLSearchParams,
  apiCall: ApiCall<ActionRequest>,
): Promise<ResponseData> {
  if (!gatewayInfo(gateway).page) return notFound();
  if (apiCall.body.action) return json(handleAction(gateway as PaymentGatewayId, query, apiCall));
  return { type: contentTypeOf(page), body: await readFile(page) };
}

/**
 * Handles an action on the payment page. The page's URL identifies customer and order, but the amount comes from the
 * stored order.
 */
function handleAction(gateway: PaymentGatewayId, query: URLSearchParams, apiCall: ApiCall<ActionRequest>) {
  const { state, now, body } = apiCall;
  const language = query.get('language_code') ?? query.get('selectedLanguage') ?? 'en';
  const text = (key: keyof typeof pageTexts) => translate(pageTexts[key], language);
  const customer = customerOf(state, query.get('Authorization') ?? '', now);
  const store = findStore(query.get('store_id') ?? '');
  const bill = findBill(apiCall, {
    type: query.get('type'),
    id: query.get('order_id') ?? '',
    store_id: store?.store_id ?? '',
  });
  const isWithoutPayment = query.get('save_card') === 'true';
  const isPayable = bill?.isUnpaid && bill.customer_id === customer?.customer_id;
  if (!customer || !store || !(isWithoutPayment || isPayable)) return { outcome: text('unknown') };

  const savesCard = isWithoutPayment || query.get('save_card_from_order') === 'scfo';
  if (body.action === 'decline') return { outcome: text('declined') };
  if (body.action === 'pay') {
    if (savesCard) saveCard(apiCall, customer, store, gateway, Object.fromEntries(query));
    if (!isWithoutPayment) bill?.pay();
    return { outcome: text(isWithoutPayment ? 'saved' : 'paid'), closesWindow: true };
  }
  apiCall.sendEvent(customer, { event: 'navigation_to_bank_modal' });
  return {
    title: text('title'),
    note: text('note'),
    card: text('card'),
    cardNote: savesCard && text('cardNote'),
    store: storeName(store, language),
    order: bill && !isWithoutPayment ? `#${bill.id}` : '',
    total: bill && !isWithoutPayment ? `${bill.total}€` : '',
    pay: text(isWithoutPayment ? 'save' : 'pay'),
    decline: text('decline'),
  };
}

/** Finds the order or reservation to pay. */
function findBill(
  apiCall: ApiCall<ActionRequest>,
  { type, id, store_id }: { type: string | null; id: string; store_id: string },
) {
  const { state } = apiCall;
  if (type === 'reservation') {
    const reservation = findReservation(state, { res_id: id, store_id });
    return (
      reservation && {
        id,
        customer_id: reservation.customer_id,
        total: reservation.prepay_amount,
        isUnpaid: reservation.res_status === 'pendingPayment',
        pay: () => payReservation(apiCall, reservation),
      }
    );
  }
  const order = findOrder(state.orders, { order_id: id, store_id });
  return (
    order && {
      id,
      customer_id: order.customer_id,
      total: order.grand_total,
      isUnpaid: order.status === 'pendingPayment',
      pay: () => payOrder(apiCall, order),
    }
  );
}

/** Saves the card if the gateway supports it, so that the next payment needs no payment page. */
function saveCard(
  { state, now, sendEvent }: EventContext,
  customer: Customer,
  store: Store,
  gateway: PaymentGatewayId,
  holder: BillingInfo,
) {
  const config = store.paymentGateways?.[gateway];
  if (!config?.tokenization) return;
  const { store_id, store_name } = store;
  const billingInfo = { ...pick(holder, ['CardHolderName', 'billAddress', 'billZip']), billCountry: 'Greece' };
  const publicKey = accountOf(gateway, config);
  const card: SavedCard = {
    timestamp: now,
    number: '**** **** **** 4242',
    cardType: { Name: 'Visa' },
    bank: 'Demo Bank',
    expiry: Date.UTC(new Date(now).getUTCFullYear() + 3, 5),
    paymentGateway: gateway,
    paymentGatewayLabel: gatewayInfo(gateway).cardLabel,
    stores: [{ store_id, store_name, timestamp: now, token: `card-${now}`, publicKey, billingInfo }],
  };
  const cards = [...(customer.cards ?? []), card];
  state.customers.set(customer.mobile, { ...customer, cards });
  sendEvent(customer, { event: 'customer_cards', customer_id: customer.customer_id, cards });
}
