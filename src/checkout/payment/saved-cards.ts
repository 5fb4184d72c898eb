import type { PaymentGateways, SavedCard, SavedCardStore } from '../../core/records/payment';
import type { Store } from '../../core/records/store';
import { accountOf, gatewayOf } from './gateways';

/** Returns the card's token. The name of the token's field depends on the gateway. */
export const tokenOf = (cardData: SavedCardStore | undefined): string | undefined =>
  cardData?.token || cardData?.transaction_id || cardData?.TransactionId;

export const cardDataFor = (card: SavedCard | undefined, store_id: string): SavedCardStore | undefined =>
  card?.stores?.find(entry => entry.store_id === store_id);

/**
 * Returns the customer's cards, each with all stores in which it can be used now. A token works in every store with the
 * same merchant account. The result is not saved, so that a card is not lost while a store has disabled its gateway.
 */
export const matchCards = (
  cards: readonly SavedCard[],
  stores: readonly Pick<Store, 'store_id' | 'store_name'>[],
  gatewaysByStore: Partial<Record<string, PaymentGateways>>,
): SavedCard[] =>
  cards.map(card => {
    const { paymentGateway = 'viva', paymentGatewayLabel = paymentGateway, stores: savedEntries = [] } = card;
    const entries = stores.flatMap(({ store_id, store_name }) => {
      const merchantAccount = accountOf(paymentGateway, gatewaysByStore[store_id]?.[paymentGateway]);
      const accountEntries = savedEntries.filter(({ publicKey }) => merchantAccount && publicKey === merchantAccount);
      const savedEntry = accountEntries.find(entry => entry.store_id === store_id) ?? accountEntries[0];
      const token = tokenOf(savedEntry) ?? accountEntries.map(tokenOf).find(Boolean);
      return savedEntry ? { ...savedEntry, store_id, store_name, token } : [];
    });
    return {
      ...card,
      paymentGateway,
      paymentGatewayLabel,
      stores: entries,
      // Calculates `invalid` anew, because a value saved by a former version may be outdated.
      invalid: !!gatewayOf(paymentGateway).cannotSaveCards || !entries.length,
    };
  });

/** Returns the cards that can pay in a store by this method. */
export function cardsFor(cards: readonly SavedCard[], id: string, { store_id, paymentGateways }: Store): SavedCard[] {
  if (gatewayOf(id).cannotSaveCards || !paymentGateways?.[id as keyof PaymentGateways]?.tokenization) return [];
  const gateway = id.replace('-masterpass', '');
  return cards.filter(card => card.paymentGateway === gateway && !!cardDataFor(card, store_id));
}
