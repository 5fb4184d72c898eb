import type { PaymentGateways } from '../core/records/payment';
import { type PaymentContext, paymentOptions, replacementFor } from './payment-options';

const delivery: PaymentContext = { pickup: false, dinein: false, customer: null, connected: false, onlyOnline: false };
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
const shown = (context: PaymentContext, store = gateways) =>
  paymentOptions(store, context).map(({ id, disabled, notes }) =>
    [disabled ? `(${id})` : id, ...notes.map(({ text }) => text.slice(text.lastIndexOf('.') + 1))].join(' '),
  );

it.each<[string, PaymentContext, string[]]>([
  ['a guest', delivery, ['cash', '(klarna) temporary-disabled', 'mobilePOS', 'viva']],
  [
    'who collects the order',
    takeaway,
    ['cash', '(klarna) temporary-disabled', '(mobilePOS) only-for-delivery-and-dine-in', 'viva'],
  ],
  [
    'who may more than others',
    { ...delivery, customer: { customerPaymentMethods: { alpha: true } } },
    ['alpha', 'cash', '(klarna) temporary-disabled', 'mobilePOS', 'viva'],
  ],
  [
    'an administrator',
    { ...delivery, customer: { admin: true } },
    ['cash', '(klarna) temporary-disabled', 'mobilePOS', 'nexi', 'viva'],
  ],
  [
    'who wants a promotion for paying online',
    { ...delivery, onlyOnline: true },
    ['(cash) temporary-disabled', '(klarna) temporary-disabled', '(mobilePOS) temporary-disabled', 'viva'],
  ],
])('%s sees these methods', (_, context, expected) => {
  expect(shown(context)).toEqual(expected);
});

const visitor = { only_dinein: true };

it.each<[object, Partial<PaymentContext>, string]>([
  [{ dinein_users: { only_network_users: true } }, {}, 'viva must-connect-to-network'],
  [{ dinein_users: { only_network_users: true } }, { connected: true }, 'viva you-are-connected-to-stores-network'],
  [{ dinein_users: { all_users: true } }, {}, 'viva'],
  [{}, {}, 'viva not-available-for-logged-in-users'],
  [{ dinein_users: { all_users: true } }, { customer: visitor }, 'viva not-available-for-visitors'],
  [{ dinein_visitors: { all_visitors: true } }, { customer: visitor }, 'viva'],
])('at a table a method with %o and %o reads as %s', (rules, context, expected) => {
  expect(shown({ ...table, ...context }, { viva: { active: true, only_dinein: true, ...rules } })).toEqual([expected]);
});

it.each<[string, Parameters<typeof replacementFor>[0], PaymentContext, string | undefined]>([
  ['nothing was chosen', null, delivery, undefined],
  ['the choice holds', 'cash', delivery, undefined],
  ['the store lacks the method, its first', 'paypal', delivery, 'viva'],
  ['the method is for others, its first', 'mobilePOS', takeaway, 'viva'],
  ['the order has to be paid online, its last one that is', 'cash', { ...delivery, onlyOnline: true }, 'viva'],
])('when %s takes its place', (_, chosen, context, expected) => {
  expect(replacementFor(chosen, gateways, context)).toBe(expected);
});
