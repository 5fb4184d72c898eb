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

describe('favoriteProducts', () => {
  const favorite = { store_id: 'harbour', product_id: 'pie', customer_id: 'anna' };
  const companyFavorite = { ...favorite, migration_customer_id: 'bakery' };

  it.each([
    ['does not add a favourite twice', favorite, favorite, 1],
    [
      'keeps the favourites of two companies apart',
      companyFavorite,
      { ...companyFavorite, migration_customer_id: 'café' },
      2,
    ],
    [
      'shares favourites among the customers of a company',
      companyFavorite,
      { ...companyFavorite, customer_id: 'ben' },
      1,
    ],
    ['keeps the favourites of two stores apart', favorite, { ...favorite, store_id: 'hill' }, 2],
  ])('%s', (_, existing, favoriteProduct, count) => {
    const state = favoriteProductsReducer(undefined, new SetFavoriteProducts([existing]));
    const next = favoriteProductsReducer(state, new AddFavoriteProduct({ favoriteProduct }));
    expect(next.favoriteProducts).toHaveLength(count);
  });

  it('deletes a favourite, and keeps the other favourites', () => {
    const state = favoriteProductsReducer(
      undefined,
      new SetFavoriteProducts([favorite, { ...favorite, product_id: 'soup' }]),
    );
    const next = favoriteProductsReducer(state, new DeleteFavoriteProduct({ favoriteProduct: favorite }));
    expect(next.favoriteProducts).toEqual([{ ...favorite, product_id: 'soup' }]);
  });
});
