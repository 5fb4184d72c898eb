import { isPaidOnline } from '../src/checkout/payment/gateways';
import type { CheckboxPromotion, FinalPriceRequest } from '../src/core/records/cart';
import { type Words, say } from './data/words';

interface Offer extends Pick<CheckboxPromotion, 'promo_id' | 'onlinePaymentOnly' | 'pickupOnly'> {
  words: Words;
  /** Discount on products without a promotion of their own. */
  percent: number;
}

/** Offers by `store_id`. */
const offers: Record<string, Offer[]> = {
  'pondic-grill': [
    {
      promo_id: 'paid-online',
      onlinePaymentOnly: true,
      pickupOnly: false,
      percent: 12,
      words: ['-12% με πληρωμή online', '12% off when you pay online', '12 % Rabatt bei Online-Zahlung'],
    },
    {
      promo_id: 'friends',
      onlinePaymentOnly: false,
      pickupOnly: false,
      percent: 2,
      words: ['-2% για φίλους της σχάρας', '2% off for friends of the grill', '2 % Rabatt für Grillfreunde'],
    },
  ],
};

type Sent = Pick<FinalPriceRequest, 'store_id' | 'selectedLanguage' | 'selectedPaymentMethodID'> &
  Partial<Pick<FinalPriceRequest, 'checkboxPromotions'>>;

/**
 * Returns the store's offers for an order, and the discount of the selected ones. They can't be combined with a coupon.
 */
export function promotionsForOrder(sent: Sent, regular: number, couponSelected: boolean) {
  const { store_id, selectedLanguage, selectedPaymentMethodID: payment, checkboxPromotions: ticks } = sent;
  const judged = (offers[store_id] ?? []).map(({ words, percent, ...offer }) => {
    const wanted = !!ticks?.some(({ promo_id, promoCheckbox }) => promoCheckbox && promo_id === offer.promo_id);
    const paid = !offer.onlinePaymentOnly || (!!payment && isPaidOnline(payment));
    const promoCheckbox = wanted && paid && !couponSelected && regular > 0;
    const descriptionCheckbox = say(words, selectedLanguage);
    return { promotion: { ...offer, descriptionCheckbox, promoCheckbox, couponSelected }, percent };
  });
  const percent = judged.reduce((sum, one) => sum + (one.promotion.promoCheckbox ? one.percent : 0), 0);
  return { promotions: judged.map(({ promotion }) => promotion), discount: (regular * percent) / 100 };
}
