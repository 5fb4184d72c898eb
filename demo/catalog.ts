import { TZDate } from '@date-fns/tz';
import { groupBy } from 'es-toolkit';
import type { ApiResult } from '../src/core/records/api-result';
import type { CustomerPromotion } from '../src/core/records/cart';
import type { CatalogFile, Category } from '../src/core/records/catalog';
import type {
  OptionChoice,
  Prices,
  Product,
  ProductImage,
  ProductOption,
  ProductTags,
} from '../src/core/records/product';
import type { Store } from '../src/core/records/store';
import { timeZoneOf } from '../src/core/time-zone';
import { groups } from './data/groups';
import type { Choice, Dish, Menu, Option, Section, ServingTimes } from './data/menu/format';
import { menus } from './data/menus';
import { translate, type Translations } from './data/words';

/** Content of the file with a product's details. */
export interface ProductFile extends ApiResult {
  productDetails?: Product;
}

/** Store, language and time for which the catalog is built. */
interface CatalogContext {
  store: Store;
  menu: Menu;
  translate: (translations: Translations) => string;
  /** Current time in the store's time zone. */
  localTime: Date;
}

const priceFields = ['price', 'price_takeaway', 'price_dinein', 'price_alt_dinein'] as const;
const formerPriceFields = [
  'initial_price',
  'initial_price_takeaway',
  'initial_price_dinein',
  'initial_price_alt_dinein',
] as const;

export function catalogFile(store_id: string, language: string, now = new Date()): CatalogFile {
  const context = createContext(store_id, language, now);
  if (!context) return { success: false };
  const { menu, translate } = context;
  return {
    success: true,
    catalog: menu.sections.map(section => toCategory(section, context)),
    hyper_categories: menu.hyperCategories?.map(({ id, name, icon }) => ({
      hyper_category_id: id,
      name: translate(name),
      ...(icon && { quenvo_hyper_category_icon: icon }),
    })),
  };
}

export function productFile(store_id: string, product_id: string, language: string, now = new Date()): ProductFile {
  const context = createContext(store_id, language, now);
  const dish = context && findDish(context.menu, product_id);
  if (!dish) return { success: false, comment_id: 'errorMessages.general_error' };
  return { success: true, productDetails: toProductDetails(dish, context) };
}

/** Returns the promotions for signed-in customers, each with the categories to which it applies. */
export function membersPromotions(store_id: string, language: string): CustomerPromotion[] {
  const sectionsWithOffer = menus[store_id].sections.filter(section => section.membersOffer);
  const sectionsByOffer = groupBy(sectionsWithOffer, section => translate(section.membersOffer!, language));
  return Object.entries(sectionsByOffer).map(([description, sections]) => ({
    description,
    exclusiveMobilesActive: true,
    appliesToCategoriesOrProducts: sections.map(({ id }) => ({ id })),
  }));
}

const stores = Object.values(groups).flatMap(group => group.stores);

function createContext(store_id: string, language: string, now: Date): CatalogContext | undefined {
  const store = stores.find(store => store.store_id === store_id);
  if (!store) return undefined;
  const localTime = new TZDate(now, timeZoneOf(store));
  return { store, menu: menus[store_id], localTime, translate: translations => translate(translations, language) };
}

const findDish = (menu: Menu, id: string | undefined) =>
  menu.sections.flatMap(section => section.dishes).find(dish => dish.id === id);

function toCategory(section: Section, context: CatalogContext): Category {
  const {
    id,
    name,
    dishes,
    description,
    icon,
    tags,
    servingTimes,
    subcategories,
    offers = [],
    membersOffer,
    ...otherFields
  } = section;
  return {
    activeTotal: true,
    availableTotal: isServed(servingTimes, context.localTime),
    ...otherFields,
    category_id: id,
    name: context.translate(name),
    ...(description && { description: context.translate(description) }),
    ...(icon && { quenvo_category_icon: icon }),
    ...(tags && { tags: toTagFlags(tags) }),
    ...(servingTimes && { avpc: context.translate(servingTimes.note) }),
    ...(subcategories && {
      subCategories: Object.entries(subcategories).map(([subCategoryId, translations]) => ({
        subCategoryId,
        name: context.translate(translations),
      })),
    }),
    promotions: [
      ...offers.map((offer, i) => ({ id: `${id}-${i}`, description: context.translate(offer) })),
      ...(membersOffer ? [{ id, description: context.translate(membersOffer), exclusiveMobilesActive: true }] : []),
    ],
    products: dishes.map(dish => toCatalogProduct(dish, context)),
  };
}

/**
 * Returns a product for the catalog file. The file contains prices as formatted texts, and only options that are marked
 * with `preview`.
 */
function toCatalogProduct(dish: Dish, context: CatalogContext): Product {
  const productRecord = toProduct(dish, context);
  const usedPriceFields = [...priceFields, ...formerPriceFields].filter(field => productRecord[field]);
  return {
    ...productRecord,
    ...Object.fromEntries(
      usedPriceFields.map(field => [field, formatPrice(Number(productRecord[field]), context.store)]),
    ),
    ...optionPreview(dish, context),
  };
}

function optionPreview(dish: Dish, { store, translate }: CatalogContext): Partial<Product> {
  const option = dish.options?.find(({ preview }) => preview);
  if (!option) return {};
  const previewFor = (field: keyof Prices) => ({
    choices: option.choices.map(choice => {
      const choicePrice = Number(choice[field] ?? choice.price);
      const total = option.changesBasePrice ? choicePrice : Number(dish[field] ?? dish.price) + choicePrice;
      return { title: translate(choice.title), price: formatPrice(total, store) };
    }),
  });
  const hasPricesFor = (field: keyof Prices) => [dish, ...option.choices].some(item => item[field]);
  return {
    showOptionInDescriptionObject: previewFor('price'),
    ...(hasPricesFor('price_takeaway') && { showOptionInDescriptionObject_takeaway: previewFor('price_takeaway') }),
    ...(hasPricesFor('price_dinein') && { showOptionInDescriptionObject_dinein: previewFor('price_dinein') }),
    ...(hasPricesFor('price_alt_dinein') && {
      showOptionInDescriptionObject_alt_dinein: previewFor('price_alt_dinein'),
    }),
  };
}

const formatPrice = (amount: number, { decimalPlacesPrices, currencySymbol }: Store) =>
  amount.toFixed(Number(decimalPlacesPrices) || 2) + (currencySymbol ?? '€');

function toProductDetails(dish: Dish, context: CatalogContext): Product {
  const section = ownSection(dish, context.menu);
  return {
    ...toProduct(dish, context),
    category: { category_id: section.id, name: context.translate(section.name), promo: section.promo },
    options: [...(dish.options ?? []), commentsOption].map(option => toProductOption(option, dish, context)),
  };
}

function toProduct(dish: Dish, { menu, translate, localTime }: CatalogContext): Product {
  const {
    id,
    name,
    description,
    tags,
    options,
    picture,
    textWithoutPrice,
    textInsteadOfPrice,
    servingTimes,
    fromTomorrow,
    ...otherFields
  } = dish;
  const isAvailable = dish.available ?? !fromTomorrow;
  const containingSections = menu.sections.filter(section => section.dishes.includes(dish));
  return {
    quantity: 1,
    delivery: true,
    pickup: true,
    dinein: true,
    active: true,
    activeTotal: true,
    ...otherFields,
    product_id: id,
    name: translate(name),
    ...(description && { description: translate(description) }),
    category_id: ownSection(dish, menu).id,
    categories: containingSections.map(section => ({ category_id: section.id })),
    tags: toTagFlags(tags ?? []),
    ...(picture !== null && { image: toProductImage(picture ?? id, '4x3', '16x9') }),
    ...(textWithoutPrice && { virtual_price: translate(textWithoutPrice) }),
    ...(textInsteadOfPrice &&
      Object.fromEntries(priceFields.map(field => [`virtual_override_${field}`, translate(textInsteadOfPrice)]))),
    available: isAvailable,
    availableTotal: isAvailable && isServed(servingTimes, localTime),
    ...(servingTimes && { availablePeriod: true, avpc: translate(servingTimes.note) }),
    ...(fromTomorrow && { availableInitializationActive: true, availableInitializationTime: midnightAfter(localTime) }),
    num_of_options: (options?.length ?? 0) + 1,
  };
}

/**
 * Returns the section to which the dish belongs. Sections with `promoCategory` only repeat dishes of other sections.
 */
function ownSection(dish: Dish, { sections }: Menu): Section {
  const containingSections = sections.filter(section => section.dishes.includes(dish));
  return containingSections.find(section => !section.promoCategory) ?? containingSections[0];
}

/** Text field for the customer's comments, added to every product. */
const commentsOption: Option = {
  key: 'comments',
  type: 'field',
  template: 'comments',
  default: true,
  title: ['Σχόλια', 'Comments', 'Bemerkungen'],
  choices: [],
};

const availableFlags = { active: true, available: true, activeTotal: true, availableTotal: true } as const;

function toProductOption(option: Option, dish: Dish, context: CatalogContext): ProductOption {
  const { key, title, description, tags, choices, preview: _, allIncludedLabel, ...otherFields } = option;
  const { option_id, product_id_option_id } = optionIds(dish, key);
  return {
    ...availableFlags,
    ...otherFields,
    option_id,
    product_id_option_id,
    title: context.translate(title),
    ...(description && { description: context.translate(description) }),
    ...(tags && { tags: toTagFlags(tags) }),
    ...(allIncludedLabel && {
      reverseChoices: true,
      allPreselectedLabel: context.translate(allIncludedLabel),
      preselectedChoices: choices.filter(choice => choice.is_preselected).map(choice => choice.key),
    }),
    num_of_choices: choices.length,
    choices: choices.map(choice => toOptionChoice(choice, option_id, dish, context)),
  };
}

function toOptionChoice(choice: Choice, option_id: string, dish: Dish, context: CatalogContext): OptionChoice {
  const { key, title, tags, picture, showsOptions, hidesOptions, stepInKilos, ...otherFields } = choice;
  const bundledDish = findDish(context.menu, choice.bundled_with_product_id);
  const bundledSection = bundledDish && ownSection(bundledDish, context.menu);
  return {
    ...availableFlags,
    ...(bundledDish && { availableTotal: toProduct(bundledDish, context).availableTotal }),
    is_preselected: false,
    quantity: 1,
    quantityInChoicesStep: stepInKilos ?? 1,
    ...(stepInKilos && { quantityInChoicesKind: 'kg' }),
    ...otherFields,
    choice_id: key,
    option_id_choice_id: `${option_id}_${key}`,
    title: context.translate(title),
    ...(tags && { tags: toTagFlags(tags) }),
    ...(picture && { image: toProductImage(picture, '4x3') }),
    ...(showsOptions && { dependentOptions: showsOptions.map(option => optionIds(dish, option)) }),
    ...(hidesOptions && { dependenciesWhenNotPreselected: hidesOptions.map(option => optionIds(dish, option)) }),
    ...(bundledSection && {
      bundled_product_category: { category_id: bundledSection.id, name: context.translate(bundledSection.name) },
    }),
  };
}

/**
 * Returns the ids of an option. They contain the dish's id, because the options of a set menu and of its products are
 * validated together and need different ids.
 */
const optionIds = (dish: Dish, key: string) => ({
  option_id: `${dish.id}-${key}`,
  product_id_option_id: `${dish.id}_${dish.id}-${key}`,
});

const toTagFlags = (tags: (keyof ProductTags)[]): ProductTags => Object.fromEntries(tags.map(tag => [tag, true]));

/** Returns the paths of a product's pictures. `data/icons.ts` lists the icons that each picture shows. */
function toProductImage(name: string, ...ratios: ('4x3' | '16x9')[]): ProductImage {
  const pictures = Object.fromEntries(
    ratios.map(ratio => [ratio, { path: `products/${name}-${ratio}`, type: '.jpg' }]),
  );
  return { true: pictures, false: pictures };
}

function isServed(servingTimes: ServingTimes | undefined, localTime: Date): boolean {
  if (!servingTimes) return true;
  const { days, from = 0, to = 24 } = servingTimes;
  return (!days || days.includes(localTime.getDay())) && localTime.getHours() >= from && localTime.getHours() < to;
}

function midnightAfter(localTime: Date): number {
  const midnight = new TZDate(localTime.getTime(), (localTime as TZDate).timeZone);
  midnight.setHours(24, 0, 0, 0);
  return midnight.getTime();
}
