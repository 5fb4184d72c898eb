import type { Customer } from '../../core/records/customer';
import type { Order } from '../../core/records/order';
import type { PaymentGatewayConfig, PaymentGatewayId, PaymentGateways } from '../../core/records/payment';
import { gatewayInfo, isKnownGateway, isPaidOnline } from './gateways';

type Payer = Pick<Customer, 'admin' | 'customerPaymentMethods'> | null;

/**
 * Returns whether the customer sees a payment method. Some methods are only for administrators or selected customers.
 * Methods that the app doesn't support are always hidden.
 */
export function isVisibleTo(id: PaymentGatewayId, gateway: PaymentGatewayConfig, customer: Payer): boolean {
  const { active, adminOnly, customerOnly } = gateway;
  if (!isKnownGateway(id) || !active || (adminOnly && !customer?.admin)) return false;
  return !customerOnly || (!!adminOnly && !!customer?.admin) || !!customer?.customerPaymentMethods?.[id];
}

export const mayUseGateway = (
  id: PaymentGatewayId,
  gateway: PaymentGatewayConfig | undefined,
  customer: Payer,
): gateway is PaymentGatewayConfig =>
  !!gateway && !gateway.disable_payment_gateway && isVisibleTo(id, gateway, customer);

/** Returns whether a payment method is available for an order. Some are only for delivery, take-away or dine-in. */
export function fitsOrderType(gateway: PaymentGatewayConfig, { pickup, dinein }: Pick<Order, 'pickup' | 'dinein'>) {
  const { only_delivery, only_takeaway, only_dinein } = gateway;
  if (!only_delivery && !only_takeaway && !only_dinein) return true;
  if (dinein) return !!only_dinein;
  return pickup ? !!only_takeaway : !!only_delivery;
}

/** Returns whether payments are made online and confirmed immediately. Promotions for online payment require both. */
export const isPaidAtOnce = (id: PaymentGatewayId): boolean => isPaidOnline(id) && !gatewayInfo(id).confirmsLate;

/** Returns whether the customer has ticked a promotion that requires online payment. */
export const hasOnlinePromotion = (promotions: Order['checkboxPromotions'] | null): boolean =>
  !!promotions?.some(({ onlinePaymentOnly, promoCheckbox: isTicked }) => onlinePaymentOnly && isTicked);

/** Returns whether the order has a discount for online payment that it would lose with this payment method. */
export const losesDiscount = (
  id: PaymentGatewayId,
  { coupons = [], checkboxPromotions }: Pick<Order, 'coupons' | 'checkboxPromotions'>,
): boolean =>
  (!isPaidOnline(id) && coupons.some(coupon => coupon.online_payment_only)) ||
  (!isPaidAtOnce(id) && hasOnlinePromotion(checkboxPromotions));

/** Returns the payment methods for an unpaid order. Those with `losesDiscount` are shown, but can't be selected. */
export const paymentMethodsFor = (order: Order, gateways: PaymentGateways = {}, customer: Payer = null) =>
  (Object.entries(gateways) as [PaymentGatewayId, PaymentGatewayConfig][])
    .filter(([id, gateway]) => mayUseGateway(id, gateway, customer) && fitsOrderType(gateway, order))
    .map(([id, gateway]) => ({ id, gateway, losesDiscount: losesDiscount(id, order) }));
