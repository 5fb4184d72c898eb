import {
  AddFavoriteProduct,
  DeleteFavoriteProduct,
  SetCatalog,
  SetCategoryProducts,
  SetFavoriteProducts,
  UpdateCategoriesPromotions,
  catalogReducer,
  favoriteProductsReducer,
} from './catalog';

describe('catalog', () => {
  const pies = { category_id: 'pies', promotions: [{ id: '1', description: 'Two for one' }], products: [] };
  const soups = { category_id: 'soups', products: null };
  const shown = catalogReducer(undefined, new SetCatalog([pies, soups]));
  const news = [{ id: '2', description: 'Soup of the day' }];

  it('takes over new promotions and never removes old ones', () => {
    const changed = [
      { category_id: 'pies' },
      { category_id: 'soups', promotions: news },
      { category_id: 'gone', promotions: news },
    ];
    const next = catalogReducer(shown, new UpdateCategoriesPromotions(changed));
    expect(next.catalog).toEqual([pies, { ...soups, promotions: news }]);
  });

  it('fills in one category', () => {
    const products = [{ product_id: 'bean' }];
    const next = catalogReducer(shown, new SetCategoryProducts({ category_id: 'soups', products }));
    expect(next.catalog).toEqual([pies, { ...soups, products }]);
  });

  it.each([
    new UpdateCategoriesPromotions([{ category_id: 'soups', promotions: news }]),
    new SetCategoryProducts({ category_id: 'soups', products: [] }),
  ])('stays empty when the page was left meanwhile: $type', late => {
    expect(catalogReducer(undefined, late).catalog).toBeNull();
  });
});

describe('favourites', () => {
  const own = { store_id: 'harbour', product_id: 'pie', customer_id: 'anna' };
  const business = { ...own, migration_customer_id: 'bakery' };

  it.each([
    ['a known one stays single', own, own, 1],
    ['each invoice identity has its own', business, { ...business, migration_customer_id: 'café' }, 2],
    ['an invoice identity shares them among its people', business, { ...business, customer_id: 'ben' }, 1],
    ['another store counts apart', own, { ...own, store_id: 'hill' }, 2],
  ])('%s', (_, known, favoriteProduct, count) => {
    const state = favoriteProductsReducer(undefined, new SetFavoriteProducts([known]));
    const next = favoriteProductsReducer(state, new AddFavoriteProduct({ favoriteProduct }));
    expect(next.favoriteProducts).toHaveLength(count);
  });

  it('deletes the one that matches', () => {
    const state = favoriteProductsReducer(undefined, new SetFavoriteProducts([own, { ...own, product_id: 'soup' }]));
    const next = favoriteProductsReducer(state, new DeleteFavoriteProduct({ favoriteProduct: own }));
    expect(next.favoriteProducts).toEqual([{ ...own, product_id: 'soup' }]);
  });
});
