import type { Customer } from '../core/records/customer';
import type { Order } from '../core/records/order';
import type { PaymentGatewayConfig, PaymentGatewayId, PaymentGateways } from '../core/records/payment';

type Payer = Pick<Customer, 'admin' | 'customerPaymentMethods'> | null;

/** Whether a store's payment method is shown to this customer; some are kept for administrators or chosen customers. */
export function isOpenTo(id: PaymentGatewayId, gateway: PaymentGatewayConfig, customer: Payer): boolean {
  const { active, adminOnly, customerOnly } = gateway;
  if (!active || (adminOnly && !customer?.admin)) return false;
  return !customerOnly || (!!adminOnly && !!customer?.admin) || !!customer?.customerPaymentMethods?.[id];
}

/** Whether the customer can pay with it now. */
export const mayUseGateway = (
  id: PaymentGatewayId,
  gateway: PaymentGatewayConfig | undefined,
  customer: Payer,
): gateway is PaymentGatewayConfig => !!gateway && !gateway.disable_payment_gateway && isOpenTo(id, gateway, customer);

/** Some methods serve only orders that are delivered, collected or eaten in. */
export function fitsOrderKind(gateway: PaymentGatewayConfig, { pickup, dinein }: Pick<Order, 'pickup' | 'dinein'>) {
  const { only_delivery, only_takeaway, only_dinein } = gateway;
  if (!only_delivery && !only_takeaway && !only_dinein) return true;
  if (dinein) return !!only_dinein;
  return pickup ? !!only_takeaway : !!only_delivery;
}

/** What is chosen for a customer who comes to a store: what they chose before, cash, or whatever can be had. */
export function defaultMethod(
  before: PaymentGatewayId | null,
  gateways: PaymentGateways,
  customer: Payer,
): PaymentGatewayId | null {
  const ids = Object.keys(gateways) as PaymentGatewayId[];
  const usable = ids.filter(id => mayUseGateway(id, gateways[id], customer));
  const wanted = before ?? 'cash';
  return usable.includes(wanted) ? wanted : (usable[0] ?? before);
}
