import type { Customer } from '../../core/records/customer';
import type { Order } from '../../core/records/order';
import type { PaymentGatewayConfig, PaymentGatewayId, PaymentGateways } from '../../core/records/payment';
import { gatewayOf, isKnownGateway, isPaidOnline } from './gateways';

type Payer = Pick<Customer, 'admin' | 'customerPaymentMethods'> | null;

/**
 * Whether a store's payment method is shown to this customer. Methods that the app doesn't know are not, since they
 * couldn't be used, nor are those that are kept for administrators or chosen customers.
 */
export function isOpenTo(id: PaymentGatewayId, gateway: PaymentGatewayConfig, customer: Payer): boolean {
  const { active, adminOnly, customerOnly } = gateway;
  if (!isKnownGateway(id) || !active || (adminOnly && !customer?.admin)) return false;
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

/** Neither at the door, nor confirmed too late for a promotion. */
export const isPaidAtOnce = (id: PaymentGatewayId): boolean => isPaidOnline(id) && !gatewayOf(id).confirmsLate;

/** Whether an order would keep a discount for paying online though it is paid in another way. */
export const losesDiscount = (
  id: PaymentGatewayId,
  { coupons = [], checkboxPromotions = [] }: Pick<Order, 'coupons' | 'checkboxPromotions'>,
): boolean =>
  (!isPaidOnline(id) && coupons.some(coupon => coupon.online_payment_only)) ||
  (!isPaidAtOnce(id) && checkboxPromotions.some(promotion => promotion.onlinePaymentOnly && promotion.promoCheckbox));

/** How an order that waits for its payment can be paid. Ways that would cost it a discount rest. */
export const waysToPay = (order: Order, gateways: PaymentGateways = {}, customer: Payer = null) =>
  (Object.entries(gateways) as [PaymentGatewayId, PaymentGatewayConfig][])
    .filter(([id, gateway]) => mayUseGateway(id, gateway, customer) && fitsOrderKind(gateway, order))
    .map(([id, gateway]) => ({ id, gateway, rests: losesDiscount(id, order) }));
