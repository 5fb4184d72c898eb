import type { CartCustomOption } from '../core/records/cart';
import type { PaymentGatewayId } from '../core/records/payment';

interface OrderKind {
  pickup: boolean | null;
  dinein: boolean | null;
  payment?: PaymentGatewayId | null;
}

/** Whether an extra of the order is offered for it. Until a payment method is chosen, it may be one that is paid online. */
export function isApplicable(option: CartCustomOption, { pickup, dinein, payment }: OrderKind): boolean {
  const { active, only_kiosk, showInDinein, onlinePaymentOnly, pickupOnly, deliveryOnly } = option;
  if (!active || only_kiosk || (dinein && !showInDinein)) return false;
  if (onlinePaymentOnly && (payment === 'cash' || payment === 'mobilePOS')) return false;
  return !(pickupOnly && !pickup) && !(deliveryOnly && pickup) && !(pickupOnly && deliveryOnly);
}
