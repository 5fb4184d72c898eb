import { isPaidOnline } from '../src/checkout/payment/gateways';
import type { CheckboxPromotion, FinalPriceRequest } from '../src/core/records/cart';
import { type Translations, translate } from './data/words';

interface Offer extends Pick<CheckboxPromotion, 'promo_id' | 'onlinePaymentOnly' | 'pickupOnly'> {
  description: Translations;
  /** Discount in percent on products that aren't on promotion. */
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
      description: ['-12% με πληρωμή online', '12% off when you pay online', '12 % Rabatt bei Online-Zahlung'],
    },
    {
      promo_id: 'friends',
      onlinePaymentOnly: false,
      pickupOnly: false,
      percent: 2,
      description: ['-2% για φίλους της σχάρας', '2% off for friends of the grill', '2 % Rabatt für Grillfreunde'],
    },
  ],
};

type PromotionsRequest = Pick<FinalPriceRequest, 'store_id' | 'selectedLanguage' | 'selectedPaymentMethodID'> &
  Partial<Pick<FinalPriceRequest, 'checkboxPromotions'>>;

/**
 * Returns the store's offers for an order, and the discount of the selected offers. Offers can't be combined with a
 * coupon.
 */
export function promotionsForOrder(request: PromotionsRequest, regularTotal: number, couponSelected: boolean) {
  const { store_id, selectedLanguage, selectedPaymentMethodID: payment, checkboxPromotions: sentPromotions } = request;
  const evaluatedOffers = (offers[store_id] ?? []).map(({ description, percent, ...offer }) => {
    const isSelected = !!sentPromotions?.some(
      ({ promo_id, promoCheckbox }) => promoCheckbox && promo_id === offer.promo_id,
    );
    const isPaymentAccepted = !offer.onlinePaymentOnly || (!!payment && isPaidOnline(payment));
    const promoCheckbox = isSelected && isPaymentAccepted && !couponSelected && regularTotal > 0;
    const descriptionCheckbox = translate(description, selectedLanguage);
    return { promotion: { ...offer, descriptionCheckbox, promoCheckbox, couponSelected }, percent };
  });
  const percent = evaluatedOffers.reduce(
    (sum, result) => sum + (result.promotion.promoCheckbox ? result.percent : 0),
    0,
  );
  return { promotions: evaluatedOffers.map(({ promotion }) => promotion), discount: (regularTotal * percent) / 100 };
}
