import { combineReducers } from '@ngrx/store';
import { SetCurrentStoreId, SetStores } from './app';
import { SetCatalog } from './catalog';
import { AddSelectedProduct } from './product-view';
import { reducers } from './root';
import { selectCategoryProduct, selectCurrentStore, selectSelectedProductOption } from './selectors';

const pie = { product_id: 'pie' };
const harbour = { store_id: 'harbour' };
const size = { option_id: 'size' };
const state = [
  new SetStores([{ store_id: 'hill' }, harbour]),
  new SetCurrentStoreId('harbour'),
  new SetCatalog([
    { category_id: 'soups', products: null },
    { category_id: 'pies', products: [pie] },
  ]),
  new AddSelectedProduct({ selectedProductId: 'view', product_id: 'pie', options: [size] }),
].reduce(combineReducers(reducers), undefined)!;

it.each([
  ['the current store', selectCurrentStore, harbour],
  ['a product in its category', selectCategoryProduct('pies', 'pie'), pie],
  ['nothing in a category that is still loading', selectCategoryProduct('soups', 'pie'), undefined],
  ['an option of an open product', selectSelectedProductOption('view', 'size'), size],
  ['no option of a closed one', selectSelectedProductOption('closed', 'size'), undefined],
])('finds %s', (_, pick, found) => {
  expect(pick(state)).toBe(found);
});
