import { unconditionalPromotions } from './promotion-rules';

it('returns the promotions for the general list in the cart: those not limited to online payment or take-away', () => {
  const open = { onlinePaymentOnly: false, pickupOnly: false };
  const promotions = [
    { promo_id: 'all', ...open },
    { promo_id: 'online', ...open, onlinePaymentOnly: true },
    { promo_id: 'pickup', ...open, pickupOnly: true },
    { promo_id: 'unsaid', onlinePaymentOnly: false },
  ];
  expect(unconditionalPromotions(promotions).map(one => one.promo_id)).toEqual(['all']);
  expect(unconditionalPromotions(null)).toEqual([]);
});
