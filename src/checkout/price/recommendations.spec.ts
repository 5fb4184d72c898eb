import type { CartProduct, Product } from '../../core/records/product';
import { chosen, option, product } from '../../products/options/samples';
import { markAppeared } from './recommendations';

const cola: Product = { product_id: 'cola', category_id: 'drinks' };
const menu = product([option('drink', [chosen('d', { bundle: true, bundled_product: cola })])], {
  category_id: 'menus',
});

it.each<[string, Product, Product[], boolean | undefined]>([
  ['nothing like it is in the cart', { product_id: 'pie', category_id: 'sweets' }, [], undefined],
  ['it was dismissed before', { product_id: 'pie' }, [{ product_id: 'pie', recommendation_appeared: true }], true],
  ['a bundle in the cart has it', cola, [], true],
  ['the cart has another of its category', { product_id: 'feast', category_id: 'menus' }, [], true],
  ['neither has a category', { product_id: 'pie' }, [{ product_id: 'pie' }], undefined],
])('a recommendation is known when %s', (_, recommended, before, known) => {
  const [marked] = markAppeared([recommended], [menu as CartProduct], before);
  expect(marked.recommendation_appeared).toBe(known);
});
