import { unconditionalPromotions } from './promotion-rules';

it('leaves out promotions with a condition for the payment method or order type', () => {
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
