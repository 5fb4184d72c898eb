import type { CartProduct, Product } from '../../core/records/product';
import { chosen, option, product } from '../../products/options/samples';
import { markSeen } from './recommendations';

const cola: Product = { product_id: 'cola', category_id: 'drinks' };
const menu = product([option('drink', [chosen('d', { bundle: true, bundled_product: cola })])], {
  category_id: 'menus',
});

it.each<[string, Product, Product[], boolean | undefined]>([
  ['shown if the cart has nothing of its category', { product_id: 'pie', category_id: 'sweets' }, [], undefined],
  [
    'hidden if the customer has seen it',
    { product_id: 'pie' },
    [{ product_id: 'pie', recommendation_appeared: true }],
    true,
  ],
  ['hidden if a bundle in the cart contains it', cola, [], true],
  ['hidden if the cart has another product of its category', { product_id: 'feast', category_id: 'menus' }, [], true],
  ['shown if neither product has a category', { product_id: 'pie' }, [{ product_id: 'pie' }], undefined],
])('decides whether to hide a recommendation: %s', (_, recommended, previous, expected) => {
  const [marked] = markSeen([recommended], [menu as CartProduct], previous);
  expect(marked.recommendation_appeared).toBe(expected);
});
