import type { Customer } from '../core/records/customer';
import type { Order } from '../core/records/order';
import type { PaymentGatewayConfig, PaymentGatewayId } from '../core/records/payment';

/** Whether a store's payment method is open to this customer; some are kept for administrators or chosen customers. */
export function mayUseGateway(
  id: PaymentGatewayId,
  gateway: PaymentGatewayConfig | undefined,
  customer: Pick<Customer, 'admin' | 'customerPaymentMethods'> | null,
): gateway is PaymentGatewayConfig {
  if (!gateway?.active || gateway.disable_payment_gateway) return false;
  const { adminOnly, customerOnly } = gateway;
  if (adminOnly && !customer?.admin) return false;
  return !customerOnly || (!!adminOnly && !!customer?.admin) || !!customer?.customerPaymentMethods?.[id];
}

/** Some methods serve only orders that are delivered, collected or eaten in. */
export function fitsOrderKind(gateway: PaymentGatewayConfig, { pickup, dinein }: Pick<Order, 'pickup' | 'dinein'>) {
  const { only_delivery, only_takeaway, only_dinein } = gateway;
  if (!only_delivery && !only_takeaway && !only_dinein) return true;
  if (dinein) return !!only_dinein;
  return pickup ? !!only_takeaway : !!only_delivery;
}
