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
  ['for preorders, no hour yet', tagged, {}, false, enable],
  ['for preorders, with an hour', tagged, slot('02-06-2025', '19:00'), true, undefined],
  ['for preorders, the offer is closed', tagged, { categories: [category()] }, false, undefined],
  ['from tomorrow, no hour yet', later, {}, false, tomorrow],
  ['from tomorrow, for today', later, slot('02-06-2025', '19:00'), false, tomorrow],
  ['from tomorrow, at midnight', later, slot('03-06-2025', '00:00'), false, tomorrow],
  ['from tomorrow, for tomorrow', later, slot('03-06-2025', '00:01'), true, undefined],
  [
    'from tomorrow, in a store for today only',
    later,
    { store: { store_id: 's', preorderActive: true, preorderDaysAhead: 1 } },
    false,
    undefined,
  ],
  ['at a table', tagged, { orderType: 'dinein' }, false, undefined],
  ['simply sold out', { availableTotal: false }, {}, false, undefined],
])('can be had: %s', (_, fields, changes, available, question) => {
  const now = { ...context, ...changes };
  const checked = withPreorder(product([], fields), now);
  expect(!!checked.availableTotal).toBe(available);
  expect(preorderQuestion(checked, now)).toEqual(question);
});

it('marks the lines that wait for an hour, and takes the mark back', () => {
  const menu = product([option('main', [chosen('x', { bundle: true, bundled_product: product([], tagged) })])]);
  const marked = markOnlyForPreorder({ ...menu, onlyForPreorder: true }, context);
  expect(marked.onlyForPreorder).toBe(false);
  expect(marked.options![0].choices![0].bundled_product?.onlyForPreorder).toBe(true);
});
