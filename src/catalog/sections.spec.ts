import type { Category } from '../core/records/catalog';
import type { Product } from '../core/records/product';
import { type Section, type SectionContext, sectionOf } from './sections';

const soup = (product_id: string, fields: Partial<Product> = {}): Product => ({
  product_id,
  availableTotal: true,
  product_categories_availability_check: true,
  ...fields,
});
const soldOut = { availableTotal: false };
const lunch = { hideOtherDeliveryMethods: true, pickup: true };
const category = (products: Product[], fields: Partial<Category> = {}): Category => ({
  category_id: 'soups',
  activeTotal: true,
  availableTotal: true,
  products,
  ...fields,
});
const delivery: SectionContext = { orderType: 'delivery' };
const ids = (products: Product[]) => products.map(({ product_id }) => product_id).join(' ');
const shown = ({ productGroups }: Section) => productGroups.map(({ id, products }) => `${id}: ${ids(products)}`);

it.each<[Partial<Category>, Section['design']]>([
  [{}, 'rows'],
  [{ sliderDesignOnlyImage: true }, 'rows'],
  [{ cardsDesign: true }, 'card'],
  [{ marketCardsDesign: true }, 'market'],
  [{ sliderDesign: true }, 'popular'],
  [{ sliderDesign: true, sliderDesignOnlyImage: true }, 'picture'],
  [{ cardsDesign: true, marketCardsDesign: true }, undefined],
])('for a category with %j, uses the design %s', (flags, design) => {
  const section = sectionOf(category([soup('leek')], flags), delivery);
  expect([section.design, section.productGroups.length]).toEqual([design, design ? 1 : 0]);
});

describe('category with unavailable products', () => {
  const all = [soup('leek'), soup('fish', soldOut), soup('bean', { ...soldOut, ...lunch }), soup('corn', lunch)];

  it.each<[string, Partial<Category>, SectionContext, string[], string]>([
    ['behind a button', {}, delivery, ['all: leek'], 'fish'],
    ['behind a button, if the products are cards', { cardsDesign: true }, delivery, ['all: leek'], 'fish'],
    [
      'behind a button, including those only for take-away',
      {},
      { orderType: 'takeaway' },
      ['all: leek corn'],
      'fish bean',
    ],
    [
      'in the list, if the store has set `showAllUnavailableProducts`',
      {},
      { orderType: 'delivery', store: { store_id: 's', showAllUnavailableProducts: true } },
      ['all: leek fish'],
      '',
    ],
    ['in a strip, among the other products', { sliderDesign: true }, delivery, ['all: leek fish bean corn'], ''],
  ])('shows unavailable products %s', (_, flags, context, groups, unavailable) => {
    const section = sectionOf(category(all, flags), context);
    expect([shown(section), ids(section.unavailableProducts)]).toEqual([groups, unavailable]);
  });

  it('shows a notice if all products are for other order types, but not if they are sold out', () => {
    const section = sectionOf(category([soup('corn', lunch)], { sliderDesign: true }), delivery);
    expect(section).toMatchObject({ productGroups: [], notice: expect.stringContaining('for-delivery') });
    expect(sectionOf(category([soup('fish', soldOut)]), delivery)).toMatchObject({
      productGroups: [],
      notice: undefined,
    });
  });
});

const parts: Partial<Category> = {
  subCategoriesActive: true,
  subCategories: [{ subCategoryId: 'hot', name: 'Hot' }, { subCategoryId: 'cold' }],
};
const hot = { subCategoryId: 'hot' };

it.each<[string, Product[], string[]]>([
  [
    'products without a subcategory first, if the first product is one of them',
    [soup('a'), soup('b', hot), soup('c')],
    ['others: a c', 'hot: b'],
  ],
  [
    'products without a subcategory last, if the first product has one',
    [soup('b', hot), soup('a')],
    ['hot: b', 'others: a'],
  ],
  [
    'sorted by `position`',
    [soup('z'), soup('a', { position: 2 }), soup('b', { ...hot, position: 1 })],
    ['hot: b', 'others: a z'],
  ],
  ['without empty subcategories', [soup('a', soldOut), soup('b', { ...hot, ...soldOut }), soup('c')], ['others: c']],
])('groups products by subcategory: %s', (_, products, groups) => {
  expect(shown(sectionOf(category(products, parts), delivery))).toEqual(groups);
});

it.each<[string, Partial<Category>, Partial<Product>, boolean, string[]]>([
  ['all of them in rows', {}, {}, false, ['new', 'veg']],
  ['the first one on cards', { cardsDesign: true }, {}, false, ['new']],
  ['the first one in a strip', { sliderDesign: true, availableTotal: false }, {}, false, ['new']],
  [
    'none in a strip of a closed category, if the menu is beside the list',
    { sliderDesign: true, availableTotal: false },
    {},
    true,
    [],
  ],
  [
    'the first one in a strip, if only the other categories are closed',
    { sliderDesign: true },
    { product_categories_availability_check: false },
    true,
    ['new'],
  ],
])('keeps the tags of a product: %s', (_, flags, fields, wide, tags) => {
  const products = [soup('leek', { tags: { new: true, veg: true }, ...fields })];
  const [group] = sectionOf(category(products, flags), { ...delivery, hasMenuBeside: wide }).productGroups;
  expect(Object.keys(group.products[0].tags!)).toEqual(tags);
});

it('shows general promotions to everybody, but exclusive promotions only to selected customers', () => {
  const promotions = [
    { id: '1', description: 'Two for one' },
    { id: '2', description: 'Staff', exclusiveMobilesActive: true },
  ];
  const exclusive = (description: string, id: string) => ({
    description,
    exclusiveMobilesActive: true,
    appliesToCategoriesOrProducts: [{ id }],
  });
  const texts = (customerPromotions: SectionContext['customerPromotions']) =>
    sectionOf(category([soup('leek')], { promotions }), { ...delivery, customerPromotions }).category.promotions?.map(
      ({ description }) => description,
    );
  expect(texts(null)).toEqual(['Two for one']);
  expect(texts([exclusive('Staff', 'soups'), exclusive('Birthday', 'soups'), exclusive('Else', 'pizzas')])).toEqual([
    'Two for one',
    'Staff',
    'Birthday',
  ]);
  expect(sectionOf(category([soup('leek')], { promotions: null }), delivery).category.promotions).toEqual([]);
});
