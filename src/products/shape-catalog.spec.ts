import type { CatalogFile, Category } from '../core/records/catalog';
import type { GroupApp } from '../core/records/group';
import type { Product } from '../core/records/product';
import type { Store } from '../core/records/store';
import { type CatalogAudience, shapeCatalog } from './shape-catalog';

const product = (product_id: string, fields: Partial<Product> = {}): Product => ({
  product_id,
  activeTotal: true,
  available: true,
  availableTotal: true,
  ...fields,
});
const category = (category_id: string, products: Product[], fields: Partial<Category> = {}): Category => ({
  category_id,
  activeTotal: true,
  availableTotal: true,
  products,
  ...fields,
});
const store: Store = { store_id: 'corner' };

const shape = (catalog: Category[], audience: Partial<CatalogAudience> = {}, fields: Partial<CatalogFile> = {}) =>
  shapeCatalog({ success: true, catalog, ...fields }, { store, ...audience });
const ids = ({ categories }: { categories: Category[] }) =>
  categories.map(({ category_id, products }) => `${category_id}: ${products?.map(product => product.product_id)}`);
const first = (...args: Parameters<typeof shape>) => shape(...args).categories[0]?.products?.[0];

it('leaves out categories and products that are inactive or hidden from this customer', () => {
  const hidden = { hidden: true };
  const tested = { hidden: true, showInDevMode: true };
  const catalog = [
    category('soups', [
      product('leek'),
      product('off', { activeTotal: false }),
      product('code', { showOnlyInQRCatalog: true }),
      product('secret', hidden),
      product('tested', tested),
    ]),
    category('empty', [product('off', { activeTotal: false })]),
    category('off', [product('leek')], { activeTotal: false }),
    category('tested', [product('leek')], tested),
    category('not on iOS', [product('leek')], { ios_hide_category: true }),
  ];
  expect(ids(shape(catalog, { iosApp: true }))).toEqual(['soups: leek']);
  expect(ids(shape(catalog, { developer: true }))).toEqual(['soups: leek,tested', 'tested: leek', 'not on iOS: leek']);
});

it('reduces the catalog to the favourite products, each shown once per category', () => {
  const catalog = [
    category('soups', [product('leek'), product('leek'), product('fish')]),
    category('cakes', [product('plum')]),
  ];
  expect(ids(shape(catalog, { onlyFavorites: [{ product_id: 'leek' }] }))).toEqual(['soups: leek']);
  expect(shape(catalog, { onlyFavorites: [] }).categories).toEqual([]);
});

describe('prices in the catalog', () => {
  const allDay = Array.from({ length: 7 }, () => ({ active: true, all_day: true, price: 8 }));
  const soup = product('leek', {
    price: '10.00€',
    price_takeaway: '9.00€',
    priceScheduleActive: true,
    priceSchedule: allDay,
    showOptionInDescriptionObject: { choices: [{ title: 'Large', price: '5.00€' }] },
  });
  const group: GroupApp = {
    group: 'corner',
    pointsSystem: true,
    points: { rules: [{ type: 'order', points_ratio: 1, amount_ratio: 2 }] },
  };
  const storeWithPoints = { ...store, design_settings: { showPointRulesOnProductItems: true } };
  const customerPricelist = [{ product_id: 'leek', price: 7.5 }];

  it("calculates a product's points from its scheduled price, or from the customer's price list", () => {
    const catalog = [category('soups', [soup])];
    expect(first(catalog, { store: storeWithPoints, group })).toMatchObject({ price: '8.00€', points_to_earn: 4 });
    expect(first(catalog, { store: storeWithPoints, group, customerPricelist })).toMatchObject({
      price: '7.50€',
      price_takeaway: '9.00€',
      points_to_earn: 4,
      points_to_earn_takeaway: 5,
      showOptionInDescriptionObject: { choices: [{ title: 'Large', price: '5.00€', points: 3 }] },
    });
    expect(first(catalog, { store, group })?.points_to_earn).toBeNull();
  });

  it('adds no points to promotional products, to those of a promotional category, nor to the choices of gifts', () => {
    const deals = category('deals', [], { promo: true });
    const earned = (fields: Partial<Product>) => {
      const shaped = first([category('soups', [{ ...soup, ...fields }]), deals], { store: storeWithPoints, group });
      return [shaped?.points_to_earn, shaped?.showOptionInDescriptionObject?.choices?.[0].points];
    };
    expect(earned({ promo: true })).toEqual([null, null]);
    expect(earned({ category_id: 'deals' })).toEqual([null, null]);
    expect(earned({ gift: true })).toEqual([4, null]);
  });

  it('removes all prices if the customer may not see them', () => {
    const reduced = { ...soup, initial_price: '12.00€', initial_price_takeaway: '11.00€' };
    const shaped = first([category('soups', [reduced])], { zeroPrices: true, customerPricelist });
    expect(shaped).toMatchObject({
      price: null,
      price_takeaway: null,
      showOptionInDescriptionObject: { choices: [{ title: 'Large' }] },
    });
    expect(JSON.stringify(shaped)).not.toContain('€');
  });
});

describe('availability by category', () => {
  const categoryFields = { category_id: 'home', categories: [{ category_id: 'home' }, { category_id: 'other' }] };
  const closed = { availableTotal: false };
  const isAvailableIn = (current: string, flags: Record<string, Partial<Category>>) => {
    const catalog = ['home', 'other', 'offers'].map(id => category(id, [product('leek', categoryFields)], flags[id]));
    const shaped = shape(catalog).categories.find(category => category.category_id === current);
    return shaped?.products?.[0].product_categories_availability_check;
  };

  it.each<[string, string, Record<string, Partial<Category>>, boolean]>([
    ['main category open', 'other', { other: closed }, true],
    ['main category closed, another one open', 'home', { home: closed }, true],
    ['both categories closed', 'home', { home: closed, other: closed }, false],
    [
      'both categories closed, promotional one open',
      'offers',
      { home: closed, other: closed, offers: { promoCategory: true } },
      false,
    ],
  ])('sets whether a product in several categories can be ordered: %s', (_, current, flags, orderable) =>
    expect(isAvailableIn(current, flags)).toBe(orderable),
  );

  it('lets customers order a product from an open category even if its main category no longer exists', () => {
    const lost = product('leek', { category_id: 'gone', categories: [{ category_id: 'gone' }] });
    expect(first([category('home', [lost])])?.product_categories_availability_check).toBe(true);
  });

  it('marks the products in a bundle as unavailable while the category of the bundle is closed', () => {
    const bundled_product = product('bread');
    const menu = product('menu', {
      options: [
        { option_id: 'a', choices: [{ choice_id: 'b', option_id_choice_id: 'c', bundle: true, bundled_product }] },
      ],
    });
    const shaped = first([category('home', [menu], closed)]);
    expect(shaped?.options?.[0].choices?.[0].bundled_product?.product_categories_availability_check).toBe(false);
  });
});

describe('preorders in the catalog', () => {
  const open: Store = { ...store, preorderActive: true, preorderDaysAhead: 3 };
  const lamb = product('lamb', {
    available: false,
    availableTotal: false,
    avpc: 'Call us',
    tags: { availableForPreorder: true },
  });
  const ordinaryCategory = category('feasts', [lamb]);
  const preorderCategory = category('ahead', [lamb], { promoCategory: true, tags: { availableForPreorder: true } });

  it('lets customers preorder a product that is sold out today, but only in the preorder category', () => {
    const [home, inPreorderCategory] = shape([ordinaryCategory, preorderCategory], { store: open }).categories.map(
      ({ products }) => products?.[0],
    );
    expect(inPreorderCategory).toMatchObject({ availableTotal: true, avpc: null, hideAvailableForPreorderTag: false });
    expect(home).toMatchObject({ availableTotal: false, avpc: 'Call us' });
    expect(home?.hideAvailableForPreorderTag).toBeUndefined();
  });

  it('hides the preorder tag of products if there is no preorder category', () => {
    expect(first([ordinaryCategory], { store: open })?.hideAvailableForPreorderTag).toBe(true);
  });

  it.each<[string, Partial<Store>, Partial<Product>, boolean]>([
    ['preorders up to 3 days ahead', {}, {}, true],
    ['preorders for today only', { preorderDaysAhead: 1 }, {}, false],
    ['preorders from the second day on', { preorderDaysAhead: 1, preorderDaysStart: 2 }, {}, true],
    [
      'no preorder stock left',
      {},
      { preorder_availability_stock_enabled: true, preorder_availability_stock: 0 },
      false,
    ],
    ['preorders disabled', { preorderActive: false }, {}, false],
  ])(
    'checks whether a product that becomes available on a later day can be preordered: %s',
    (_, settings, fields, orderable) => {
      const bread = product('bread', {
        availableTotal: false,
        availableInitializationActive: true,
        availableInitializationTime: 1,
        ...fields,
      });
      const shaped = first([category('bread', [bread])], { store: { ...open, ...settings } });
      expect([shaped?.availableTotal, !!shaped?.tags?.initializationActivePreorder]).toEqual([orderable, orderable]);
    },
  );
});

it('shows the availability note of a category, such as "From 12:00", only if it applies to all its products', () => {
  const unavailable = product('leek', { availableTotal: false, avpc: 'From 12:00' });
  const note = (...products: Product[]) =>
    shape([category('soups', products, { avpc: 'From 12:00' })]).categories[0].avpc;
  expect(note(unavailable, unavailable)).toBe('From 12:00');
  expect(note(unavailable, product('fish'))).toBeNull();
});

it('removes the subcategory of a product if the category does not use subcategories', () => {
  const soup = product('leek', { subCategoryId: 'hot' });
  const subCategories = [{ subCategoryId: 'hot' }];
  expect(first([category('soups', [soup], { subCategoriesActive: true, subCategories })])?.subCategoryId).toBe('hot');
  expect(first([category('soups', [soup], { subCategories })])?.subCategoryId).toBeNull();
});

it('groups the visible categories by hyper category, or under "others" if they have none', () => {
  const leek = [product('leek')];
  const { categories, hyperCategories } = shape(
    [
      category('soups', leek, { hyper_category_id: 'food' }),
      category('off', leek, { hyper_category_id: 'food', activeTotal: false }),
      category('secret', leek, { hyper_category_id: 'secrets', hidden: true }),
      category('lost', leek, { hyper_category_id: 'gone' }),
      category('loose', leek),
    ],
    {},
    { hyper_categories: [{ hyper_category_id: 'secrets' }, { hyper_category_id: 'food', name: 'Food' }] },
  );
  expect(hyperCategories).toEqual([
    { hyper_category_id: 'food', name: 'Food', num_of_categories: 2 },
    { hyper_category_id: 'others', name: 'others', num_of_categories: 2 },
  ]);
  expect(categories.map(category => category.hyper_category_id)).toEqual(['food', 'others', 'others']);
});
