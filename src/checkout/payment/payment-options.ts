import type { Customer } from '../../core/records/customer';
import type { PaymentGatewayConfig, PaymentGatewayId, PaymentGateways } from '../../core/records/payment';
import { fitsOrderType, isOpenTo, isPaidAtOnce, mayUseGateway } from './payment-rules';

/** Properties of the order and the customer that decide which payment methods can be used. */
export interface PaymentContext {
  pickup: boolean;
  dinein: boolean;
  customer: Pick<Customer, 'admin' | 'customerPaymentMethods' | 'only_dinein'> | null;
  /** True if the device is in the store's own network. */
  connected: boolean;
  /** True if the customer has ticked a promotion that requires online payment. */
  onlyOnline: boolean;
}

interface PaymentNote {
  /** Translation key. */
  text: string;
  /** True if the customer fulfils a condition of the payment method. */
  good?: boolean;
}

export interface PaymentOption {
  id: PaymentGatewayId;
  gateway: PaymentGatewayConfig;
  disabled: boolean;
  notes: PaymentNote[];
}

const keyPrefix = 'cart.cart-components.payment-methods';
const isPaused = (id: PaymentGatewayId, { onlyOnline }: PaymentContext) => onlyOnline && !isPaidAtOnce(id);

const entriesOf = (gateways: PaymentGateways) => Object.entries(gateways) as [PaymentGatewayId, PaymentGatewayConfig][];

/** Returns the payment methods that the customer sees, with the reasons why some are disabled. */
export const paymentOptions = (gateways: PaymentGateways, context: PaymentContext): PaymentOption[] =>
  entriesOf(gateways)
    .filter(([id, gateway]) => isOpenTo(id, gateway, context.customer))
    .sort(([one], [other]) => (one < other ? -1 : 1))
    .map(([id, gateway]) => {
      const { disable_payment_gateway: off } = gateway;
      const paused = isPaused(id, context);
      const fits = fitsOrderType(gateway, context);
      const notes = [
        (off || paused) && { text: off ? `${keyPrefix}.temporary-disabled` : 'payments.not-with-discount' },
        fits ? tableNote(gateway, context) : { text: `${keyPrefix}.only-for-${orderTypesOf(gateway)}` },
      ];
      return { id, gateway, disabled: !!off || paused || !fits, notes: notes.filter(note => !!note) };
    });

const orderTypesOf = ({ only_delivery, only_takeaway, only_dinein }: PaymentGatewayConfig) =>
  [only_delivery && 'delivery', only_takeaway && 'take-away', only_dinein && 'dine-in'].filter(Boolean).join('-and-');

/**
 * Returns a note on the method's conditions for orders at a table: some methods require the store's own network, others
 * exclude guests or signed-in customers. The method is not disabled, because the server decides whether it accepts the
 * order.
 */
function tableNote(
  gateway: PaymentGatewayConfig,
  { dinein, customer, connected }: PaymentContext,
): PaymentNote | undefined {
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
 * Returns the previous method, or cash if there is none. If that method can't be used, returns a usable one. While the
 * order type is `undecided`, methods that are limited to certain order types count as usable.
 */
export function defaultMethod(
  previous: PaymentGatewayId | null,
  gateways: PaymentGateways,
  context: PaymentContext & { undecided?: boolean },
): PaymentGatewayId | null {
  const usable = entriesOf(gateways)
    .filter(([id, gateway]) => mayUseGateway(id, gateway, context.customer))
    .filter(([id, gateway]) => (context.undecided || fitsOrderType(gateway, context)) && !isPaused(id, context))
    .map(([id]) => id);
  const preferred = previous ?? 'cash';
  if (usable.includes(preferred)) return preferred;
  return (context.onlyOnline ? usable.at(-1) : usable[0]) ?? previous;
}
