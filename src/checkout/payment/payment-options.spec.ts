import type { PaymentGatewayId, PaymentGateways } from '../../core/records/payment';
import { type PaymentContext, defaultMethod, paymentOptions } from './payment-options';

const delivery: PaymentContext = {
  pickup: false,
  dinein: false,
  customer: null,
  isInStoreNetwork: false,
  requiresOnlinePayment: false,
};
const takeaway = { ...delivery, pickup: true };
const table = { ...delivery, dinein: true };

const gateways: PaymentGateways = {
  viva: { active: true },
  cash: { active: true },
  mobilePOS: { active: true, only_delivery: true, only_dinein: true },
  klarna: { active: true, disable_payment_gateway: true },
  nexi: { active: true, adminOnly: true },
  alpha: { active: true, customerOnly: true },
  sumup: { active: false },
};
const describeOptions = (context: PaymentContext, store = gateways) =>
  paymentOptions(store, context).map(({ id, disabled, notes }) =>
    [disabled ? `(${id})` : id, ...notes.map(({ text }) => text.slice(text.lastIndexOf('.') + 1))].join(' '),
  );

it.each<[string, PaymentContext, string[]]>([
  ['for a guest', delivery, ['cash', '(klarna) temporary-disabled', 'mobilePOS', 'viva']],
  [
    'for take-away',
    takeaway,
    ['cash', '(klarna) temporary-disabled', '(mobilePOS) only-for-delivery-and-dine-in', 'viva'],
  ],
  [
    'for a customer with an additional method',
    { ...delivery, customer: { customerPaymentMethods: { alpha: true } } },
    ['alpha', 'cash', '(klarna) temporary-disabled', 'mobilePOS', 'viva'],
  ],
  [
    'for an administrator',
    { ...delivery, customer: { admin: true } },
    ['cash', '(klarna) temporary-disabled', 'mobilePOS', 'nexi', 'viva'],
  ],
  [
    'with a promotion for online payment',
    { ...delivery, requiresOnlinePayment: true },
    ['(cash) not-with-discount', '(klarna) temporary-disabled', '(mobilePOS) not-with-discount', 'viva'],
  ],
])('returns the payment methods, with the reasons why some are disabled: %s', (_, context, expected) => {
  expect(describeOptions(context)).toEqual(expected);
});

const visitor = { only_dinein: true };

it.each<[string, object, Partial<PaymentContext>, string]>([
  ['only for the store’s network', { dinein_users: { only_network_users: true } }, {}, 'viva must-connect-to-network'],
  [
    'only for the store’s network, to which the customer is connected',
    { dinein_users: { only_network_users: true } },
    { isInStoreNetwork: true },
    'viva you-are-connected-to-stores-network',
  ],
  ['for all signed-in customers', { dinein_users: { all_users: true } }, {}, 'viva'],
  ['not for signed-in customers', {}, {}, 'viva not-available-for-logged-in-users'],
  ['not for guests', { dinein_users: { all_users: true } }, { customer: visitor }, 'viva not-available-for-visitors'],
  ['for all guests', { dinein_visitors: { all_visitors: true } }, { customer: visitor }, 'viva'],
])('describes the conditions of a payment method for orders at a table: %s', (_, rules, context, expected) => {
  expect(describeOptions({ ...table, ...context }, { viva: { active: true, only_dinein: true, ...rules } })).toEqual([
    expected,
  ]);
});

const active = { active: true };
const forUsers = { ...active, only_dinein: true, dinein_users: { all_users: true } };
const onWifi = { ...active, only_dinein: true, dinein_visitors: { only_network_visitors: true } };
const guestAtTable = { ...table, customer: visitor };

it.each<
  [string, PaymentGatewayId | null, PaymentGateways, Partial<PaymentContext & { isOrderTypeUnknown: boolean }>, string]
>([
  ['no method was selected', null, { viva: active, cash: active }, {}, 'cash'],
  ['no method was selected and the store takes no cash', null, { viva: active }, {}, 'viva'],
  ['the previous method can be used', 'viva', { cash: active, viva: active }, {}, 'viva'],
  ['the store doesn’t have the previous method', 'klarna', { viva: active, cash: active }, {}, 'viva'],
  [
    'the previous method is disabled',
    'klarna',
    { klarna: { ...active, disable_payment_gateway: true }, cash: active },
    {},
    'cash',
  ],
  ['the store has no methods', 'klarna', {}, {}, 'klarna'],
  ['the previous method is for another order type', 'mobilePOS', gateways, takeaway, 'viva'],
  ['the order type is not chosen yet', 'mobilePOS', gateways, { ...takeaway, isOrderTypeUnknown: true }, 'mobilePOS'],
  [
    'a promotion requires online payment',
    'cash',
    { alpha: active, cash: active, viva: active },
    { requiresOnlinePayment: true },
    'viva',
  ],
  ['the previous method excludes guests at tables', 'cash', { cash: forUsers, viva: active }, guestAtTable, 'viva'],
  ['all methods exclude guests at tables', 'cash', { viva: forUsers, cash: forUsers }, guestAtTable, 'cash'],
  ['the previous method is for signed-in customers', 'cash', { viva: active, cash: forUsers }, table, 'cash'],
  ['the previous method requires the store’s Wi-Fi', 'cash', { viva: active, cash: onWifi }, guestAtTable, 'cash'],
])('selects a usable payment method if %s', (_, previous, store, context, expected) => {
  expect(defaultMethod(previous, store, { ...delivery, ...context })).toBe(expected);
});
