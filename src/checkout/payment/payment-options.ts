import type { Customer } from '../../core/records/customer';
import type { PaymentGatewayConfig, PaymentGatewayId, PaymentGateways } from '../../core/records/payment';
import { fitsOrderKind, isOpenTo, isPaidAtOnce, mayUseGateway } from './payment-rules';

/** What bears on how an order can be paid. */
export interface PaymentContext {
  pickup: boolean;
  dinein: boolean;
  customer: Pick<Customer, 'admin' | 'customerPaymentMethods' | 'only_dinein'> | null;
  /** In the store's own network. */
  connected: boolean;
  /** A promotion was ticked that wants the order to be paid online. */
  onlyOnline: boolean;
}

export interface PaymentOption {
  id: PaymentGatewayId;
  gateway: PaymentGatewayConfig;
  disabled: boolean;
  notes: { text: string; good?: boolean }[];
}

const keyPrefix = 'cart.cart-components.payment-methods';
const isPaused = (id: PaymentGatewayId, { onlyOnline }: PaymentContext) => onlyOnline && !isPaidAtOnce(id);

const entriesOf = (gateways: PaymentGateways) => Object.entries(gateways) as [PaymentGatewayId, PaymentGatewayConfig][];

/** The store's payment methods as the customer sees them. */
export const paymentOptions = (gateways: PaymentGateways, context: PaymentContext): PaymentOption[] =>
  entriesOf(gateways)
    .filter(([id, gateway]) => isOpenTo(id, gateway, context.customer))
    .sort(([one], [other]) => (one < other ? -1 : 1))
    .map(([id, gateway]) => {
      const { disable_payment_gateway: off } = gateway;
      const paused = isPaused(id, context);
      const fits = fitsOrderKind(gateway, context);
      const notes = [
        (off || paused) && { text: off ? `${keyPrefix}.temporary-disabled` : 'payments.not-with-discount' },
        fits ? tableNote(gateway, context) : { text: `${keyPrefix}.only-for-${orderTypesOf(gateway)}` },
      ];
      return { id, gateway, disabled: !!off || paused || !fits, notes: notes.filter(note => !!note) };
    });

const orderTypesOf = ({ only_delivery, only_takeaway, only_dinein }: PaymentGatewayConfig) =>
  [only_delivery && 'delivery', only_takeaway && 'take-away', only_dinein && 'dine-in'].filter(Boolean).join('-and-');

/** At a table some methods ask for the store's own network. Whether the order is taken is up to the server. */
function tableNote(gateway: PaymentGatewayConfig, { dinein, customer, connected }: PaymentContext) {
  if (!gateway.only_dinein || !dinein) return undefined;
  const { dinein_visitors: visitors, dinein_users: users } = gateway;
  const guest = !!customer?.only_dinein;
  const [all, inNetwork] = guest
    ? [visitors?.all_visitors, visitors?.only_network_visitors]
    : [users?.all_users, users?.only_network_users];
  if (inNetwork && connected) return { text: `${keyPrefix}.you-are-connected-to-stores-network`, good: true };
  if (all) return undefined;
  if (inNetwork) return { text: `${keyPrefix}.must-connect-to-network` };
  return { text: `${keyPrefix}.not-available-for-${guest ? 'visitors' : 'logged-in-users'}` };
}

/**
 * With what the customer pays: as before, in cash, or with whatever this order can be paid with. Until it is known how
 * the order is received, no method is ruled out for that.
 */
export function defaultMethod(
  previous: PaymentGatewayId | null,
  gateways: PaymentGateways,
  context: PaymentContext & { undecided?: boolean },
): PaymentGatewayId | null {
  const usable = entriesOf(gateways)
    .filter(([id, gateway]) => mayUseGateway(id, gateway, context.customer))
    .filter(([id, gateway]) => (context.undecided || fitsOrderKind(gateway, context)) && !isPaused(id, context))
    .map(([id]) => id);
  const preferred = previous ?? 'cash';
  if (usable.includes(preferred)) return preferred;
  return (context.onlyOnline ? usable.at(-1) : usable[0]) ?? previous;
}
