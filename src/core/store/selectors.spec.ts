import { combineReducers } from '@ngrx/store';
import { SetCurrentStoreId, SetStores } from './app';
import { SetCartPrices, SetCartProducts } from './cart';
import { CatalogSetAllCategories, HyperCategoriesSetAllCategories } from './catalog';
import { SetDineIn, SetOrderPickup } from './delivery';
import { reducers } from './root';
import { selectCartTotal, selectCurrentStore, selectAllCategories, selectStoreForProducts } from './selectors';

const harbour = { store_id: 'harbour' };
const state = [new SetStores([{ store_id: 'hill' }, harbour]), new SetCurrentStoreId('harbour')].reduce(
  combineReducers(reducers),
  undefined,
)!;

it('finds the current store in the list of stores by `currentStoreId`', () => {
  expect(selectCurrentStore(state)).toBe(harbour);
});

it.each([
  ['dine-in', true, false],
  ['take-away', false, true],
])('shows points beside the products only if the order earns points: %s', (_, isDineIn, isShown) => {
  const cafe = {
    store_id: 'cafe',
    design_settings: { showPointRulesOnProductItems: true },
    pointsSystemStoreSettings: { active: true, dinein: { web: { disablePointsEarn: true } } },
  };
  const actions = [
    new SetStores([cafe]),
    new SetCurrentStoreId('cafe'),
    new SetDineIn(isDineIn),
    new SetOrderPickup(!isDineIn),
  ];
  const store = selectStoreForProducts(actions.reduce(combineReducers(reducers), state));
  expect(store?.design_settings?.showPointRulesOnProductItems).toBe(isShown);
});

it.each<[total: string | number | undefined, lines: number, text: string]>([
  ['10.50', 1, '10.50€'],
  [12.5, 1, '12.50€'],
  ['0.00', 1, ''],
  [undefined, 1, ''],
  // The price was calculated before the cart was emptied.
  ['10.50', 0, ''],
])('formats the total %s of a cart with %i lines as "%s"', (grand_total, lines, text) => {
  const cart = Array.from({ length: lines }, () => ({ cart_id: '1', product_id: 'pie' }));
  const actions = [
    new SetCartProducts(cart),
    new SetCartPrices({ grand_total, deliveryCost: 0, amountToMinimumOrder: null }),
  ];
  expect(selectCartTotal(actions.reduce(combineReducers(reducers), state))).toBe(text);
});

it('returns the categories of the whole catalog even while only one hyper category is open', () => {
  const [soups, wines] = [{ category_id: 'soups' }, { category_id: 'wines' }];
  const reducer = combineReducers(reducers);
  const withSoups = reducer(state, new CatalogSetAllCategories([soups]));
  expect(selectAllCategories(withSoups)).toEqual([soups]);
  expect(selectAllCategories(reducer(withSoups, new HyperCategoriesSetAllCategories([soups, wines])))).toEqual([
    soups,
    wines,
  ]);
});
