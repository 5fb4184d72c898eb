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
  const initial = catalogReducer(undefined, new SetCatalog([pies, soups]));
  const newPromotions = [{ id: '2', description: 'Soup of the day' }];

  it('replaces the promotions of a category only if the update contains promotions for it', () => {
    const update = [
      { category_id: 'pies' },
      { category_id: 'soups', promotions: newPromotions },
      { category_id: 'gone', promotions: newPromotions },
    ];
    const state = catalogReducer(initial, new UpdateCategoriesPromotions(update));
    expect(state.catalog).toEqual([pies, { ...soups, promotions: newPromotions }]);
  });

  it('sets the products of one category', () => {
    const products = [{ product_id: 'bean' }];
    const state = catalogReducer(initial, new SetCategoryProducts({ category_id: 'soups', products }));
    expect(state.catalog).toEqual([pies, { ...soups, products }]);
  });

  it.each([
    new UpdateCategoriesPromotions([{ category_id: 'soups', promotions: newPromotions }]),
    new SetCategoryProducts({ category_id: 'soups', products: [] }),
  ])('does not create a missing catalog when $type is dispatched', action => {
    expect(catalogReducer(undefined, action).catalog).toBeNull();
  });
});

describe('the list of favourite products', () => {
  const favorite = { store_id: 'harbour', product_id: 'pie', customer_id: 'anna' };
  const companyFavorite = { ...favorite, migration_customer_id: 'bakery' };

  it.each([
    ['added twice', favorite, favorite, 1],
    ['added for two companies', companyFavorite, { ...companyFavorite, migration_customer_id: 'café' }, 2],
    ['added by two customers of a company', companyFavorite, { ...companyFavorite, customer_id: 'ben' }, 1],
    ['added at two stores', favorite, { ...favorite, store_id: 'hill' }, 2],
  ])('contains a product only once for each store and company: %s', (_, existing, favoriteProduct, count) => {
    const state = favoriteProductsReducer(undefined, new SetFavoriteProducts([existing]));
    const next = favoriteProductsReducer(state, new AddFavoriteProduct({ favoriteProduct }));
    expect(next.favoriteProducts).toHaveLength(count);
  });

  it('loses only the product that the customer deletes', () => {
    const state = favoriteProductsReducer(
      undefined,
      new SetFavoriteProducts([favorite, { ...favorite, product_id: 'soup' }]),
    );
    const next = favoriteProductsReducer(state, new DeleteFavoriteProduct({ favoriteProduct: favorite }));
    expect(next.favoriteProducts).toEqual([{ ...favorite, product_id: 'soup' }]);
  });
});
