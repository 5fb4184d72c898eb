import type { PaymentGateways, SavedCard, SavedCardStore } from '../../core/records/payment';
import type { Store } from '../../core/records/store';
import { accountOf, gatewayInfo } from './gateways';

/** Returns the card's token. The name of the token's field depends on the gateway. */
export const tokenOf = (cardData: SavedCardStore | undefined): string | undefined =>
  cardData?.token || cardData?.transaction_id || cardData?.TransactionId;

/** Returns what a card needs for payments in a store, such as its token; `undefined` if it can't be used there. */
export const cardDataFor = (card: SavedCard | undefined, store_id: string): SavedCardStore | undefined =>
  card?.stores?.find(entry => entry.store_id === store_id);

/**
 * Returns the customer's cards, each with all stores that accept it now. A token works in every store with the same
 * merchant account. Don't save the result: it lacks the stores that have disabled the card's gateway for a while.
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
      // Ignores the saved value of `invalid`, which may be outdated.
      invalid: !!gatewayInfo(paymentGateway).cannotSaveCards || !entries.length,
    };
  });

/** Returns the cards with which the customer can pay by method `id` in a store. */
export function cardsFor(cards: readonly SavedCard[], id: string, { store_id, paymentGateways }: Store): SavedCard[] {
  if (gatewayInfo(id).cannotSaveCards || !paymentGateways?.[id as keyof PaymentGateways]?.tokenization) return [];
  const gateway = id.replace('-masterpass', '');
  return cards.filter(card => card.paymentGateway === gateway && !!cardDataFor(card, store_id));
}
