import type { OrderType } from '../../core/records/delivery';
import type { OrderCouponRule } from '../../core/records/loyalty';
import { translate } from '../../products/options/samples';
import { nextCoupons } from './next-coupons';

const earned = 'you-will-win-a-coupon-with';
const next = 'discount-lowercase for-your-next-order';

it.each<[string, OrderCouponRule, OrderType | null, string | undefined]>([
  ['a coupon with an amount', { discount: 5 }, 'delivery', `${earned} -5€ ${next}`],
  ['a coupon with a percentage', { discountType: 'percent', discount: 10 }, 'delivery', `${earned} -10% ${next}`],
  [
    'a coupon with an amount and a percentage',
    { discountType: 'combined', discount_percent: 10, discount_fixed: 5 },
    'delivery',
    `${earned} -10% & -5€ ${next}`,
  ],
  [
    'a coupon for a free product',
    { discountType: 'free_product', discount: 1, product_id: 'pie', description: 'A pie' },
    'delivery',
    'you-will-win-a-coupon-for A pie your-next-order',
  ],
  [
    'no coupon if the amount beside the percentage is missing',
    { discountType: 'combined', discount_percent: 10 },
    'delivery',
    undefined,
  ],
  [
    'a coupon with a percentage, and another one for a free product',
    { discountType: 'percent', discount: 10, product_id: 'pie', description: 'A pie' },
    'delivery',
    `${earned} -10% ${next} you-will-win-a-coupon-for A pie your-next-order`,
  ],
  [
    'a coupon that requires a larger order',
    { discount: 5, creationMinOrder: '21,00' },
    'delivery',
    `with-order-over 21,00€ ${earned}-lowercase -5€ ${next}`,
  ],
  ['a coupon for orders from exactly 20€', { discount: 5, creationMinOrder: 20 }, 'delivery', `${earned} -5€ ${next}`],
  ['no coupon for another order type', { discount: 5, createForOnlyTakeawayOrder: true }, 'delivery', undefined],
  [
    'a dine-in coupon at tables with their own prices',
    { discount: 5, createForOnlyDineinOrder: true },
    'altdinein',
    `${earned} -5€ ${next}`,
  ],
  ['no coupon before an order type is chosen', { discount: 5 }, null, undefined],
])('describes the coupon that the customer earns with an order of 20€: %s', (_, rule, orderType, text) => {
  expect(nextCoupons([rule], orderType, '20.00', translate)[0]?.text).toBe(text);
});
