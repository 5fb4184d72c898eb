import type { OptionChoice, Product } from '../../core/records/product';
import {
  type Badge,
  type BadgeContext,
  cardBadges,
  categoryBadges,
  choiceBadges,
  optionBadges,
  pictureBadges,
  productBadges,
  withFirstTag,
} from './badges';

const context: BadgeContext = {
  orderType: 'delivery',
  language: 'en',
  group: { group: 'corner', pointsSystem: true, languages: [{ code: 'el', qv_base: true }, { code: 'en' }] },
  store: {
    store_id: 'corner',
    preorderActive: true,
    overridePromoItemsForPointsSystem: true,
    design_settings: { tagsColors: { spicy: 'danger' } },
    catalogCustomTags: [
      { id: 'custom_tag_2', active: true, translations: { el: 'Της γιαγιάς' } },
      { id: 'custom_tag_1', active: true, translations: { el: 'Σπιτικό', en: 'Homemade' } },
      { id: 'custom_tag_3', active: true, translations: { en: 'Not in Greek' } },
      { id: 'custom_tag_4', active: false, translations: { el: 'Παλιό' } },
    ],
  },
};
const customTags = { custom_tag_1: true, custom_tag_2: true, custom_tag_3: true, custom_tag_4: true };

const soup: Product = {
  product_id: 'soup',
  activeTotal: true,
  availableTotal: true,
  product_categories_availability_check: true,
  product_categories_active_check: true,
};
const soldOut = { availableTotal: false };

const textsOf = (badges: Badge[]) =>
  badges.map(({ prefix = '', text, suffix = '' }) => prefix + text.replace('item-tags.', '') + suffix);

describe('productBadges', () => {
  const stocked = {
    availability_stock_enabled: true,
    availability_stock: 5,
    preorder_availability_stock_enabled: true,
    preorder_availability_stock: 2,
  };

  it.each<[string, Partial<Product>, string[], Partial<BadgeContext>?]>([
    [
      'returns tags, custom tags and notes in a fixed order',
      {
        tags: { spicy: true, new: true, veg: false, ...customTags },
        pointsSystemWeight: 2,
        avpc: 'Until 16:00',
        pickup: true,
      },
      ['x2 points', 'new', 'spicy', 'Homemade', 'Της γιαγιάς', 'Until 16:00', 'product-details.only-for-pick-up'],
    ],
    [
      'marks a sold-out product as unavailable',
      { ...soldOut, tags: { new: true }, ...stocked },
      ['unavailable', 'new'],
    ],
    [
      'marks a product as unavailable if its categories are closed',
      { product_categories_availability_check: false },
      ['unavailable'],
    ],
    ['marks a product that can also be preordered', { tags: { availableForPreorder: true } }, ['availableForPreorder']],
    [
      'marks a product available by preorder only',
      { ...soldOut, tags: { availableForPreorder: true } },
      ['unavailable', 'onlyavailableForPreorder'],
    ],
    [
      'hides the preorder badge if the store takes no preorders',
      { ...soldOut, tags: { availableForPreorder: true } },
      ['unavailable'],
      { store: { store_id: 'corner' } },
    ],
    [
      'hides the preorder badge if `hideAvailableForPreorderTag` is set',
      { tags: { availableForPreorder: true }, hideAvailableForPreorderTag: true },
      [],
    ],
    ['shows the stock', stocked, ['available-stock: 5']],
    [
      'shows the preorder stock for a preorder on a later day',
      stocked,
      ['available-stock: 2'],
      { isForLaterDay: true },
    ],
    [
      'shows "preorder only" for a product that becomes available on a later day',
      { ...stocked, tags: { initializationActivePreorder: true } },
      ['onlyavailableForPreorder'],
    ],
    [
      'hides "preorder only" if the preorder is for a later day',
      { tags: { initializationActivePreorder: true } },
      [],
      { isForLaterDay: true },
    ],
  ])('returns the badges of a product: %s', (_, fields, expected, changes) => {
    expect(textsOf(productBadges({ ...soup, ...fields }, { ...context, ...changes }))).toEqual(expected);
  });

  it.each<[Partial<Product>, string[]]>([
    [{ activeTotal: false, ...soldOut }, ['unavailable', 'out-of-catalog']],
    [{ not_available_for_this_vat: true, ...soldOut }, ['not-available-for-this-vat']],
    [{ not_available_for_this_vat: true, product_categories_active_check: false }, []],
    [{ tags: { availableForPreorder: true } }, []],
    [{ tags: { initializationActivePreorder: true }, ...soldOut }, ['unavailable', 'onlyavailableForPreorder']],
  ])('in a previous order, returns the badges of a product with %j: %j', (fields, expected) => {
    expect(textsOf(productBadges({ ...soup, ...fields }, context, { isPreviousOrder: true }))).toEqual(expected);
  });
});

it('returns coloured badges for the tags of product rows and categories, with an icon for "frozen"', () => {
  const product = { ...soup, tags: { spicy: true, frozen: true } };
  const icon = expect.stringContaining('.svg');
  expect(productBadges(product, context)).toEqual([
    { text: 'item-tags.spicy', color: 'danger' },
    { text: 'item-tags.frozen', color: 'primary', icon },
  ]);
  expect(categoryBadges({ category_id: 'soups', tags: product.tags, avpc: 'From 12:00' }, context)).toEqual([
    { text: 'item-tags.unavailable', color: 'danger' },
    { text: 'item-tags.spicy', color: 'danger' },
    { text: 'item-tags.frozen', color: 'primary', icon },
    { text: 'From 12:00' },
  ]);
});

it('returns the badge "frozen" without its icon for product cards, which have less space than rows', () => {
  const [frozenBadge] = cardBadges({ ...soup, tags: { frozen: true } }, context);
  expect(frozenBadge).toEqual({ text: 'item-tags.frozen' });
});

it.each<[Partial<Product>, string[]]>([
  [{ tags: { new: true } }, []],
  [soldOut, ['unavailable']],
  [{ ...soldOut, tags: { availableForPreorder: true } }, ['onlyavailableForPreorder']],
])('marks a picture only if the product is unavailable or can only be preordered: %j', (fields, expected) => {
  expect(textsOf(pictureBadges({ ...soup, ...fields }, context))).toEqual(expected);
});

it.each<[string, Partial<OptionChoice>, string[]]>([
  [
    'choice that is no product',
    { ...soldOut, tags: { spicy: true, new: true, frozen: true } },
    ['unavailable', 'new', 'spicy'],
  ],
  ['bundle choice whose product is not loaded', { ...soldOut, bundle: true }, []],
  [
    'bundle choice with its product',
    {
      activeTotal: true,
      availableTotal: true,
      bundle: true,
      tags: { veg: true },
      bundled_product: { ...soup, tags: { veg: true, frozen: true } },
    },
    ['veg', 'frozen'],
  ],
  [
    'bundle choice with a sold-out product',
    { activeTotal: true, availableTotal: true, bundle: true, bundled_product: { ...soup, ...soldOut } },
    ['unavailable'],
  ],
])('returns the badges of a choice: %s', (_, fields, expected) => {
  const choice = { choice_id: 'a', option_id_choice_id: 'a', ...fields };
  expect(textsOf(choiceBadges(choice, context))).toEqual(expected);
});

it('returns a badge for an option that is available for take-away only', () => {
  const option = { option_id: 'a', ...soldOut, pickup: true, tags: { frozen: true } };
  expect(textsOf(optionBadges(option, context))).toEqual(['unavailable', 'pickup', 'frozen']);
});

it('keeps only the first tag of available products, besides the tags for preorders', () => {
  expect(withFirstTag({ ...soup, tags: { gloutenfree: false, new: true, veg: true } }).tags).toEqual({ new: true });
  // The app sets this tag itself, for products available from a later day.
  const later = { initializationActivePreorder: true };
  expect(withFirstTag({ ...soup, tags: { veg: true, new: true, ...later } }).tags).toEqual({ veg: true, ...later });
  const forPreorder = { availableForPreorder: true };
  expect(withFirstTag({ ...soup, ...soldOut, tags: { new: true, ...forPreorder } }).tags).toEqual(forPreorder);
});
