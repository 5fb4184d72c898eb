import { groupBy, mapValues, pickBy, uniq, uniqBy } from 'es-toolkit';
import type { Customer } from '../../core/records/customer';
import type {
  PaymentGatewayConfig,
  PaymentGatewayId,
  PaymentGateways,
  StorePaymentGateway,
} from '../../core/records/payment';
import type { Store } from '../../core/records/store';
import { accountOf, gatewayInfo } from './gateways';

type Payer = Pick<Customer, 'admin' | 'customerOnly' | 'customerPaymentMethods'> | null;

/**
 * Returns the payment gateways for the customer's saved cards, by store. Gateways with the flag `customerOnly` are only
 * for administrators and for customers with the same flag.
 */
export const cardGateways = (stores: readonly Store[], customer: Payer): Record<string, PaymentGateways> =>
  Object.fromEntries(
    stores.map(({ store_id, paymentGateways = {} }) => [
      store_id,
      pickBy(paymentGateways, config => isUsableBy(config, customer)),
    ]),
  );

function isUsableBy(config: PaymentGatewayConfig | undefined, customer: Payer): boolean {
  if (!config?.active) return false;
  return !!customer?.admin || (!config.adminOnly && (!config.customerOnly || !!customer?.customerOnly));
}

const allGateways = (gatewaysByStore: Record<string, PaymentGateways>): StorePaymentGateway[] =>
  Object.entries(gatewaysByStore).flatMap(([store_id, gateways]) =>
    Object.entries(gateways).map(([id, config]) => ({ ...config, id: id as PaymentGatewayId, store_id })),
  );

const savesCards = (gateway: StorePaymentGateway): boolean =>
  !!gateway.tokenization && !gatewayInfo(gateway.id).cannotSaveCards && !!accountOf(gateway.id, gateway);

/** Returns the merchant accounts that can save a new card now, each with the first store that uses it. */
export const accountsForNewCard = (gatewaysByStore: Record<string, PaymentGateways>): StorePaymentGateway[] =>
  uniqBy(
    allGateways(gatewaysByStore).filter(gateway => savesCards(gateway) && !gateway.disable_payment_gateway),
    gateway => accountOf(gateway.id, gateway),
  );

/**
 * Returns the stores among which the customer has to choose before saving a card. Empty if a saved card works in all
 * stores anyway, because each gateway uses the same merchant account everywhere.
 */
export function storeIdsForNewCard(gatewaysByStore: Record<string, PaymentGateways>): string[] {
  const savingGateways = allGateways(gatewaysByStore).filter(savesCards);
  const storeCount = Object.keys(gatewaysByStore).length;
  const hasDifferentAccounts = Object.values(groupBy(savingGateways, ({ id }) => id)).some(
    gateways =>
      gateways.length !== storeCount || uniqBy(gateways, gateway => accountOf(gateway.id, gateway)).length > 1,
  );
  const stores = uniq(savingGateways.map(({ store_id }) => store_id));
  return hasDifferentAccounts && stores.length > 1 ? stores : [];
}

/** Returns three flags: whether everybody, administrators and selected customers see the page of saved cards. */
export function cardPageVisibility(gatewaysByStore: Record<string, PaymentGateways>, customer: Payer) {
  const gatewaysForSavedCards = allGateways(gatewaysByStore).filter(
    ({ id }) => gatewayInfo(id).page && !gatewayInfo(id).cannotSaveCards,
  );
  const canSaveCards = gatewaysForSavedCards.some(gateway => gateway.tokenization && accountOf(gateway.id, gateway));
  return mapValues(
    {
      everybody: ({ id, adminOnly, customerOnly }: StorePaymentGateway) =>
        canSaveCards && gatewayInfo(id).accountField && !adminOnly && !customerOnly,
      admins: ({ adminOnly }: StorePaymentGateway) => adminOnly,
      selectedCustomers: ({ id, customerOnly }: StorePaymentGateway) =>
        customerOnly && customer?.customerPaymentMethods?.[id],
    },
    rule => gatewaysForSavedCards.some(gateway => rule(gateway)),
  );
}
