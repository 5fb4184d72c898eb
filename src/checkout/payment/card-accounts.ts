import { groupBy, mapValues, pickBy, uniq, uniqBy } from 'es-toolkit';
import type { Customer } from '../../core/records/customer';
import type {
  PaymentGatewayConfig,
  PaymentGatewayId,
  PaymentGateways,
  StorePaymentGateway,
} from '../../core/records/payment';
import type { Store } from '../../core/records/store';
import { accountOf, gatewayOf } from './gateways';

type Payer = Pick<Customer, 'admin' | 'customerOnly' | 'customerPaymentMethods'> | null;

/**
 * With which gateways a customer's cards can pay in each store. Wider than what can be chosen at checkout: a gateway
 * that is kept for chosen customers still holds the cards of all of them.
 */
export const cardGateways = (stores: readonly Store[], customer: Payer): Record<string, PaymentGateways> =>
  Object.fromEntries(
    stores.map(({ store_id, paymentGateways = {} }) => [
      store_id,
      pickBy(paymentGateways, config => isWithin(config, customer)),
    ]),
  );

function isWithin(config: PaymentGatewayConfig | undefined, customer: Payer): boolean {
  if (!config?.active) return false;
  return !!customer?.admin || (!config.adminOnly && (!config.customerOnly || !!customer?.customerOnly));
}

const all = (offers: Record<string, PaymentGateways>): StorePaymentGateway[] =>
  Object.entries(offers).flatMap(([store_id, gateways]) =>
    Object.entries(gateways).map(([id, config]) => ({ ...config, id: id as PaymentGatewayId, store_id })),
  );

/** Each merchant account once, in the first store that has it. */
export const accounts = (offers: Record<string, PaymentGateways>): StorePaymentGateway[] =>
  uniqBy(
    all(offers).filter(gateway => accountOf(gateway.id, gateway)),
    gateway => accountOf(gateway.id, gateway),
  );

const keepsCards = (gateway: StorePaymentGateway): boolean =>
  !!gateway.tokenization && !gatewayOf(gateway.id).forgetsCards && !!accountOf(gateway.id, gateway);

/** The accounts that keep a new card now, each for the first store that has it. */
export const keepingAccounts = (offers: Record<string, PaymentGateways>): StorePaymentGateway[] =>
  uniqBy(
    all(offers).filter(gateway => keepsCards(gateway) && !gateway.disable_payment_gateway),
    gateway => accountOf(gateway.id, gateway),
  );

/**
 * The stores that a new card can be kept for, where it matters which: not every one of them would take it. Without a
 * choice there are none.
 */
export function storesKeepingCards(offers: Record<string, PaymentGateways>): string[] {
  const keeping = all(offers).filter(keepsCards);
  const everywhere = Object.keys(offers).length;
  const differ = Object.values(groupBy(keeping, ({ id }) => id)).some(
    same => same.length !== everywhere || uniqBy(same, one => accountOf(one.id, one)).length > 1,
  );
  const stores = uniq(keeping.map(({ store_id }) => store_id));
  return differ && stores.length > 1 ? stores : [];
}

/** For whom there is a page of saved cards. */
export function cardsShown(offers: Record<string, PaymentGateways>, customer: Payer) {
  const paid = all(offers).filter(({ id }) => gatewayOf(id).page && !gatewayOf(id).forgetsCards);
  const keeps = paid.some(gateway => gateway.tokenization && accountOf(gateway.id, gateway));
  return mapValues(
    {
      everybody: ({ id, adminOnly, customerOnly }: StorePaymentGateway) =>
        keeps && gatewayOf(id).account && !adminOnly && !customerOnly,
      admins: ({ adminOnly }: StorePaymentGateway) => adminOnly,
      chosen: ({ id, customerOnly }: StorePaymentGateway) => customerOnly && customer?.customerPaymentMethods?.[id],
    },
    rule => paid.some(gateway => rule(gateway)),
  );
}
