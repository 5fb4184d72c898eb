import type { Category } from '../../core/records/catalog';
import type { Product } from '../../core/records/product';
import { chosen, option, product } from '../options/samples';
import { type PreorderContext, markOnlyForPreorder, preorderQuestion, withPreorder } from './preorder';

const tagged = { availableTotal: false, tags: { availableForPreorder: true } };
const later: Partial<Product> = {
  availableTotal: false,
  availableInitializationActive: true,
  availableInitializationTime: 1,
  product_categories_availability_check: true,
  product_categories_active_check: true,
};
const category = (fields: Partial<Category> = {}): Category => ({
  category_id: 'c',
  availableTotal: true,
  activeTotal: true,
  products: [product()],
  ...fields,
});
const ahead = category({ promoCategory: true, tags: { availableForPreorder: true } });
const context: PreorderContext = {
  now: new Date('2025-06-02T12:00+03:00'),
  orderType: 'delivery',
  store: { store_id: 's', preorderActive: true, preorderDaysAhead: 3 },
  selectedPreorderDate: null,
  categories: [category(), ahead],
};
const slot = (date: string, hour: string) => ({ selectedPreorderDate: { date, hour } });
const enable = expect.stringContaining('enable-preorder-mode');
const tomorrow = expect.stringContaining('after-tommorow');

it.each<[string, Partial<Product>, Partial<PreorderContext>, boolean, unknown]>([
  ['preorder product, no preorder time chosen', tagged, {}, false, enable],
  ['preorder product, preorder time chosen', tagged, slot('02-06-2025', '19:00'), true, undefined],
  ['preorder product, its preorder category is missing', tagged, { categories: [category()] }, false, undefined],
  ['available from tomorrow, no preorder time chosen', later, {}, false, tomorrow],
  ['available from tomorrow, preorder for today', later, slot('02-06-2025', '19:00'), false, tomorrow],
  ['available from tomorrow, preorder for midnight tonight', later, slot('03-06-2025', '00:00'), false, tomorrow],
  ['available from tomorrow, preorder for tomorrow', later, slot('03-06-2025', '00:01'), true, undefined],
  [
    'available from tomorrow, store takes preorders for today only',
    later,
    { store: { store_id: 's', preorderActive: true, preorderDaysAhead: 1 } },
    false,
    undefined,
  ],
  ['preorder product, dine-in order', tagged, { orderType: 'dinein' }, false, undefined],
  ['sold out without a preorder tag', { availableTotal: false }, {}, false, undefined],
])(
  'returns whether a product is available, and the question that offers a preorder: %s',
  (_, fields, changes, available, question) => {
    const now = { ...context, ...changes };
    const checked = withPreorder(product([], fields), now);
    expect(!!checked.availableTotal).toBe(available);
    expect(preorderQuestion(checked, now)).toEqual(question);
  },
);

it('sets `onlyForPreorder` on bundled products, and resets it when no longer true', () => {
  const menu = product([option('main', [chosen('x', { bundle: true, bundled_product: product([], tagged) })])]);
  const marked = markOnlyForPreorder({ ...menu, onlyForPreorder: true }, context);
  expect(marked.onlyForPreorder).toBe(false);
  expect(marked.options![0].choices![0].bundled_product?.onlyForPreorder).toBe(true);
});
