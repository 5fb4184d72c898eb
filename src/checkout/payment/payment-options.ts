import { partition } from 'es-toolkit';
import type { Customer } from '../../core/records/customer';
import type { PaymentGatewayConfig, PaymentGatewayId, PaymentGateways } from '../../core/records/payment';
import { fitsOrderType, isVisibleTo, isPaidAtOnce, mayUseGateway } from './payment-rules';

/** Properties of the order and the customer that decide which payment methods can be used. */
export interface PaymentContext {
  pickup: boolean;
  dinein: boolean;
  customer: Pick<Customer, 'admin' | 'customerPaymentMethods' | 'only_dinein'> | null;
  /** True if the device is in the store's own network. */
  isInStoreNetwork: boolean;
  /** True if the customer has ticked a promotion that requires online payment. */
  requiresOnlinePayment: boolean;
}

interface PaymentNote {
  /** Translation key. */
  text: string;
  /** True for good news, such as a condition that the customer fulfils. */
  isPositive?: boolean;
}

export interface PaymentOption {
  id: PaymentGatewayId;
  gateway: PaymentGatewayConfig;
  disabled: boolean;
  notes: PaymentNote[];
}

const keyPrefix = 'cart.cart-components.payment-methods';
const conflictsWithPromotion = (id: PaymentGatewayId, { requiresOnlinePayment }: PaymentContext) =>
  requiresOnlinePayment && !isPaidAtOnce(id);

const entriesOf = (gateways: PaymentGateways) => Object.entries(gateways) as [PaymentGatewayId, PaymentGatewayConfig][];

/** Returns the payment methods that the customer sees, with the reasons why some are disabled. */
export const paymentOptions = (gateways: PaymentGateways, context: PaymentContext): PaymentOption[] =>
  entriesOf(gateways)
    .filter(([id, gateway]) => isVisibleTo(id, gateway, context.customer))
    .sort(([one], [other]) => (one < other ? -1 : 1))
    .map(([id, gateway]) => {
      const { disable_payment_gateway: isDisabled } = gateway;
      const hasConflict = conflictsWithPromotion(id, context);
      const isForOrderType = fitsOrderType(gateway, context);
      const notes = [
        (isDisabled || hasConflict) && {
          text: isDisabled ? `${keyPrefix}.temporary-disabled` : 'payments.not-with-discount',
        },
        isForOrderType ? tableNote(gateway, context) : { text: `${keyPrefix}.only-for-${orderTypesOf(gateway)}` },
      ];
      return {
        id,
        gateway,
        disabled: !!isDisabled || hasConflict || !isForOrderType,
        notes: notes.filter(note => !!note),
      };
    });

const orderTypesOf = ({ only_delivery, only_takeaway, only_dinein }: PaymentGatewayConfig) =>
  [only_delivery && 'delivery', only_takeaway && 'take-away', only_dinein && 'dine-in'].filter(Boolean).join('-and-');

/**
 * Returns a note on the conditions of a payment method for orders at a table. Some methods require the store's own
 * network, others exclude guests or signed-in customers. The method stays enabled, because the server checks these
 * conditions.
 */
function tableNote(gateway: PaymentGatewayConfig, context: PaymentContext): PaymentNote | undefined {
  const { allowsAll, allowsInNetwork } = tableAccess(gateway, context);
  if (allowsInNetwork && context.isInStoreNetwork)
    return { text: `${keyPrefix}.you-are-connected-to-stores-network`, isPositive: true };
  if (allowsAll) return undefined;
  if (allowsInNetwork) return { text: `${keyPrefix}.must-connect-to-network` };
  return { text: `${keyPrefix}.not-available-for-${context.customer?.only_dinein ? 'visitors' : 'logged-in-users'}` };
}

interface TableAccess {
  allowsAll?: boolean;
  /** True if customers in the store's own network may use the payment method. */
  allowsInNetwork?: boolean;
}

/** Returns who may use a payment method at the table. Guests and signed-in customers have separate settings. */
function tableAccess(gateway: PaymentGatewayConfig, { dinein, customer }: PaymentContext): TableAccess {
  const { only_dinein, dinein_visitors: visitors, dinein_users: users } = gateway;
  if (!only_dinein || !dinein) return { allowsAll: true };
  return customer?.only_dinein
    ? { allowsAll: visitors?.all_visitors, allowsInNetwork: visitors?.only_network_visitors }
    : { allowsAll: users?.all_users, allowsInNetwork: users?.only_network_users };
}

/**
 * Returns the previous payment method, or cash if there is none. If the order can't be paid with that method, returns
 * another one. Until the customer has chosen an order type, methods for any order type are accepted.
 *
 * At a table, prefers methods that this customer may use. Methods that require the store's network count among them,
 * because the customer can connect.
 */
export function defaultMethod(
  previous: PaymentGatewayId | null,
  gateways: PaymentGateways,
  context: PaymentContext & { isOrderTypeUnknown?: boolean },
): PaymentGatewayId | null {
  const usableMethods = entriesOf(gateways)
    .filter(([id, gateway]) => mayUseGateway(id, gateway, context.customer))
    .filter(
      ([id, gateway]) =>
        (context.isOrderTypeUnknown || fitsOrderType(gateway, context)) && !conflictsWithPromotion(id, context),
    );
  const [allowedMethods, refusedMethods] = partition(usableMethods, ([, gateway]) => {
    const { allowsAll, allowsInNetwork } = tableAccess(gateway, context);
    return !!allowsAll || !!allowsInNetwork;
  });
  const methods = (allowedMethods.length ? allowedMethods : refusedMethods).map(([id]) => id);
  const preferredMethod = previous ?? 'cash';
  if (methods.includes(preferredMethod)) return preferredMethod;
  return (context.requiresOnlinePayment ? methods.at(-1) : methods[0]) ?? previous;
}
