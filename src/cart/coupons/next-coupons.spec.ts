import type { OrderType } from '../../core/records/delivery';
import type { OrderCouponRule } from '../../core/records/loyalty';
import { translate } from '../../products/options/samples';
import { nextCoupons } from './next-coupons';

const earned = 'you-will-win-a-coupon-with';
const next = 'discount-lowercase for-your-next-order';

it.each<[string, OrderCouponRule, OrderType | null, string | undefined]>([
  ['an amount', { discount: 5 }, 'delivery', `${earned} -5€ ${next}`],
  ['a share', { discountType: 'percent', discount: 10 }, 'delivery', `${earned} -10% ${next}`],
  [
    'both',
    { discountType: 'combined', discount_percent: 10, discount_fixed: 5 },
    'delivery',
    `${earned} -10% & -5€ ${next}`,
  ],
  [
    'a product',
    { discountType: 'free_product', discount: 1, product_id: 'pie', description: 'A pie' },
    'delivery',
    'you-will-win-a-coupon-for A pie your-next-order',
  ],
  ['half of both, which is nothing', { discountType: 'combined', discount_percent: 10 }, 'delivery', undefined],
  [
    'a share and a product',
    { discountType: 'percent', discount: 10, product_id: 'pie', description: 'A pie' },
    'delivery',
    `${earned} -10% ${next} you-will-win-a-coupon-for A pie your-next-order`,
  ],
  [
    'more than the order is large enough for',
    { discount: 5, creationMinOrder: 21 },
    'delivery',
    `with-order-over 21.00€ ${earned}-lowercase -5€ ${next}`,
  ],
  ['what it has just reached', { discount: 5, creationMinOrder: 20 }, 'delivery', `${earned} -5€ ${next}`],
  ['nothing, being of another kind', { discount: 5, createForOnlyTakeawayOrder: true }, 'delivery', undefined],
  ['the same at every table', { discount: 5, createForOnlyDineinOrder: true }, 'altdinein', `${earned} -5€ ${next}`],
  ['nothing before its kind is known', { discount: 5 }, null, undefined],
])('an order of 20€ earns %s', (_, rule, orderType, text) => {
  expect(nextCoupons([rule], orderType, '20.00', translate)[0]?.text).toBe(text);
});
