import { combineReducers } from '@ngrx/store';
import type { Category } from '../../core/records/catalog';
import type { Product } from '../../core/records/product';
import { SetCurrentStoreId, SetStores } from '../../core/store/app';
import { SetDineIn } from '../../core/store/delivery';
import { reducers } from '../../core/store/root';
import { chosen, option, product } from '../options/samples';
import { productContext } from '../product-context';
import { type PreorderContext, markOnlyForPreorder, preorderQuestion, withPreorder } from './preorder';

const preorderProduct = { availableTotal: false, tags: { availableForPreorder: true } };
const availableLater: Partial<Product> = {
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
const preorderCategory = category({ promoCategory: true, tags: { availableForPreorder: true } });
const context: PreorderContext = {
  now: new Date('2025-06-02T12:00+03:00'),
  store: { store_id: 's', preorderActive: true, preorderDaysAhead: 3 },
  selectedPreorderDate: null,
  categories: [category(), preorderCategory],
};
const slot = (date: string, hour: string) => ({ selectedPreorderDate: { date, hour } });
const enablePreorderQuestion = expect.stringContaining('enable-preorder-mode');
const tomorrowQuestion = expect.stringContaining('after-tommorow');

it.each<[string, Partial<Product>, Partial<PreorderContext>, boolean, unknown]>([
  ['preorder product, no preorder time chosen', preorderProduct, {}, false, enablePreorderQuestion],
  ['preorder product, preorder time chosen', preorderProduct, slot('02-06-2025', '19:00'), true, undefined],
  [
    'preorder product, its preorder category is missing',
    preorderProduct,
    { categories: [category()] },
    false,
    undefined,
  ],
  ['available from tomorrow, no preorder time chosen', availableLater, {}, false, tomorrowQuestion],
  ['available from tomorrow, preorder for today', availableLater, slot('02-06-2025', '19:00'), false, tomorrowQuestion],
  [
    'available from tomorrow, preorder for midnight tonight',
    availableLater,
    slot('03-06-2025', '00:00'),
    false,
    tomorrowQuestion,
  ],
  ['available from tomorrow, preorder for tomorrow', availableLater, slot('03-06-2025', '00:01'), true, undefined],
  [
    'available from tomorrow, store takes preorders for today only',
    availableLater,
    { store: { store_id: 's', preorderActive: true, preorderDaysAhead: 1 } },
    false,
    undefined,
  ],
  ['sold out without a preorder tag', { availableTotal: false }, {}, false, undefined],
])(
  'checks whether a product is available, available only by preorder, or unavailable: %s',
  (_, fields, changes, available, question) => {
    const now = { ...context, ...changes };
    const checked = withPreorder(product([], fields), now);
    expect(!!checked.availableTotal).toBe(available);
    expect(preorderQuestion(checked, now)).toEqual(question);
  },
);

it.each([
  ['take-away', enablePreorderQuestion, false],
  ['dine-in', undefined, true],
])('offers a preorder only if the customer is not at a table: %s', (_, question, isDineIn) => {
  const actions = [new SetStores([context.store]), new SetCurrentStoreId('s'), new SetDineIn(isDineIn)];
  const state = actions.reduce(combineReducers(reducers), undefined)!;
  const stateContext = productContext(state, key => key, context.now, context.categories);
  expect(preorderQuestion(product([], preorderProduct), stateContext)).toEqual(question);
});

it('determines `onlyForPreorder` separately for a bundle and its products', () => {
  const menu = product([
    option('main', [chosen('x', { bundle: true, bundled_product: product([], preorderProduct) })]),
  ]);
  const marked = markOnlyForPreorder({ ...menu, onlyForPreorder: true }, context);
  expect(marked.onlyForPreorder).toBe(false);
  expect(marked.options![0].choices![0].bundled_product?.onlyForPreorder).toBe(true);
});
