import type { PaymentGateways, SavedCard, SavedCardStore } from '../../core/records/payment';
import type { Store } from '../../core/records/store';
import { accountOf, gatewayOf } from './gateways';

/** The token stands under one of three names, depending on the gateway. */
export const tokenOf = (entry: SavedCardStore | undefined): string | undefined =>
  entry?.token || entry?.transaction_id || entry?.TransactionId;

export const entryFor = (card: SavedCard | undefined, store_id: string): SavedCardStore | undefined =>
  card?.stores?.find(entry => entry.store_id === store_id);

/**
 * The customer's cards with all stores in which they pay today: a token serves every store with the same merchant
 * account. Worked out anew each time, since a store may take a gateway off for a while, which must not cost the card.
 */
export const matchCards = (
  cards: readonly SavedCard[],
  stores: readonly Pick<Store, 'store_id' | 'store_name'>[],
  offered: Partial<Record<string, PaymentGateways>>,
): SavedCard[] =>
  cards.map(card => {
    const { paymentGateway = 'viva', paymentGatewayLabel = paymentGateway, stores: saved = [] } = card;
    const entries = stores.flatMap(({ store_id, store_name }) => {
      const account = accountOf(paymentGateway, offered[store_id]?.[paymentGateway]);
      const same = saved.filter(({ publicKey }) => account && publicKey === account);
      const known = same.find(entry => entry.store_id === store_id) ?? same[0];
      const token = tokenOf(known) ?? same.map(tokenOf).find(Boolean);
      return known ? { ...known, store_id, store_name, token } : [];
    });
    return {
      ...card,
      paymentGateway,
      paymentGatewayLabel,
      stores: entries,
      // Former versions have saved marks of their own, which say nothing of today.
      invalid: !!gatewayOf(paymentGateway).forgetsCards || !entries.length,
    };
  });

/** Those that can pay in a store through this method; one that has to be saved again is among them, and says so. */
export function cardsFor(cards: readonly SavedCard[], id: string, { store_id, paymentGateways }: Store): SavedCard[] {
  if (gatewayOf(id).forgetsCards || !paymentGateways?.[id as keyof PaymentGateways]?.tokenization) return [];
  const gateway = id.replace('-masterpass', '');
  return cards.filter(card => card.paymentGateway === gateway && !!entryFor(card, store_id));
}
