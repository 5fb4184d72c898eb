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
import type { Choice, Dish, Menu, Option, Section, Served } from './data/menu/format';
import { menus } from './data/menus';
import { say, type Words } from './data/words';

/** Content of the file with a product's details. */
export interface ProductFile extends ApiResult {
  productDetails?: Product;
}

/** Store, language and time for which the catalog is built. */
interface Reader {
  store: Store;
  menu: Menu;
  text: (words: Words) => string;
  /** Current time in the store's time zone. */
  clock: Date;
}

const priceFields = ['price', 'price_takeaway', 'price_dinein', 'price_alt_dinein'] as const;
const formerFields = [
  'initial_price',
  'initial_price_takeaway',
  'initial_price_dinein',
  'initial_price_alt_dinein',
] as const;

export function catalogFile(store_id: string, language: string, now = new Date()): CatalogFile {
  const reader = read(store_id, language, now);
  if (!reader) return { success: false };
  const { menu, text } = reader;
  return {
    success: true,
    catalog: menu.sections.map(section => category(section, reader)),
    hyper_categories: menu.groups?.map(({ id, name, icon }) => ({
      hyper_category_id: id,
      name: text(name),
      ...(icon && { quenvo_hyper_category_icon: icon }),
    })),
  };
}

export function productFile(store_id: string, product_id: string, language: string, now = new Date()): ProductFile {
  const reader = read(store_id, language, now);
  const dish = reader && findDish(reader.menu, product_id);
  if (!dish) return { success: false, comment_id: 'errorMessages.general_error' };
  return { success: true, productDetails: details(dish, reader) };
}

/** Returns the promotions for signed-in customers, each with the categories to which it applies. */
export function membersPromotions(store_id: string, language: string): CustomerPromotion[] {
  const offered = menus[store_id].sections.filter(section => section.membersOffer);
  const alike = groupBy(offered, section => say(section.membersOffer!, language));
  return Object.entries(alike).map(([description, sections]) => ({
    description,
    exclusiveMobilesActive: true,
    appliesToCategoriesOrProducts: sections.map(({ id }) => ({ id })),
  }));
}

const stores = Object.values(groups).flatMap(group => group.stores);

function read(store_id: string, language: string, now: Date): Reader | undefined {
  const store = stores.find(one => one.store_id === store_id);
  if (!store) return undefined;
  const clock = new TZDate(now, timeZoneOf(store));
  return { store, menu: menus[store_id], clock, text: words => say(words, language) };
}

const findDish = (menu: Menu, id: string | undefined) =>
  menu.sections.flatMap(section => section.dishes).find(dish => dish.id === id);

function category(section: Section, reader: Reader): Category {
  const { id, name, dishes, text, icon, tags, served, groups: parts, offers = [], membersOffer, ...rules } = section;
  return {
    activeTotal: true,
    availableTotal: isServed(served, reader.clock),
    ...rules,
    category_id: id,
    name: reader.text(name),
    ...(text && { description: reader.text(text) }),
    ...(icon && { quenvo_category_icon: icon }),
    ...(tags && { tags: flags(tags) }),
    ...(served && { avpc: reader.text(served.note) }),
    ...(parts && {
      subCategories: Object.entries(parts).map(([subCategoryId, words]) => ({
        subCategoryId,
        name: reader.text(words),
      })),
    }),
    promotions: [
      ...offers.map((offer, i) => ({ id: `${id}-${i}`, description: reader.text(offer) })),
      ...(membersOffer ? [{ id, description: reader.text(membersOffer), exclusiveMobilesActive: true }] : []),
    ],
    products: dishes.map(dish => catalogProduct(dish, reader)),
  };
}

/**
 * Returns a product as the catalog file contains it: prices are formatted texts, and only the option marked with
 * `preview` is included.
 */
function catalogProduct(dish: Dish, reader: Reader): Product {
  const record = product(dish, reader);
  const shown = [...priceFields, ...formerFields].filter(field => record[field]);
  return {
    ...record,
    ...Object.fromEntries(shown.map(field => [field, display(Number(record[field]), reader.store)])),
    ...preview(dish, reader),
  };
}

function preview(dish: Dish, { store, text }: Reader): Partial<Product> {
  const option = dish.options?.find(({ preview }) => preview);
  if (!option) return {};
  const list = (field: keyof Prices) => ({
    choices: option.choices.map(choice => {
      const extra = Number(choice[field] ?? choice.price);
      const total = option.changesBasePrice ? extra : Number(dish[field] ?? dish.price) + extra;
      return { title: text(choice.title), price: display(total, store) };
    }),
  });
  const differs = (field: keyof Prices) => [dish, ...option.choices].some(priced => priced[field]);
  return {
    showOptionInDescriptionObject: list('price'),
    ...(differs('price_takeaway') && { showOptionInDescriptionObject_takeaway: list('price_takeaway') }),
    ...(differs('price_dinein') && { showOptionInDescriptionObject_dinein: list('price_dinein') }),
    ...(differs('price_alt_dinein') && { showOptionInDescriptionObject_alt_dinein: list('price_alt_dinein') }),
  };
}

const display = (amount: number, { decimalPlacesPrices, currencySymbol }: Store) =>
  amount.toFixed(Number(decimalPlacesPrices) || 2) + (currencySymbol ?? '€');

function details(dish: Dish, reader: Reader): Product {
  const home = homeSection(dish, reader.menu);
  return {
    ...product(dish, reader),
    category: { category_id: home.id, name: reader.text(home.name), promo: home.promo },
    options: [...(dish.options ?? []), comments].map(option => productOption(option, dish, reader)),
  };
}

function product(dish: Dish, { store, menu, text, clock }: Reader): Product {
  const { id, name, text: description, tags, options, picture, from, instead, served, fromTomorrow, ...rules } = dish;
  const available = dish.available ?? !fromTomorrow;
  const standsIn = menu.sections.filter(section => section.dishes.includes(dish));
  return {
    quantity: 1,
    delivery: true,
    pickup: true,
    dinein: true,
    active: true,
    activeTotal: true,
    ...rules,
    product_id: id,
    store_id: store.store_id,
    name: text(name),
    ...(description && { description: text(description) }),
    category_id: homeSection(dish, menu).id,
    categories: standsIn.map(section => ({ category_id: section.id })),
    tags: flags(tags ?? []),
    ...(picture !== null && { image: image(picture ?? id, '4x3', '16x9') }),
    ...(from && { virtual_price: text(from) }),
    ...(instead && Object.fromEntries(priceFields.map(field => [`virtual_override_${field}`, text(instead)]))),
    available,
    availableTotal: available && isServed(served, clock),
    ...(served && { availablePeriod: true, avpc: text(served.note) }),
    ...(fromTomorrow && { availableInitializationActive: true, availableInitializationTime: midnightAfter(clock) }),
    num_of_options: (options?.length ?? 0) + 1,
  };
}

/**
 * Returns the section to which the dish belongs. Sections with `promoCategory` only repeat dishes of other sections.
 */
function homeSection(dish: Dish, { sections }: Menu): Section {
  const holding = sections.filter(section => section.dishes.includes(dish));
  return holding.find(section => !section.promoCategory) ?? holding[0];
}

/** Text field for the customer's comments, added to every product. */
const comments: Option = {
  key: 'comments',
  type: 'field',
  template: 'comments',
  default: true,
  title: ['Σχόλια', 'Comments', 'Bemerkungen'],
  choices: [],
};

const offered = { active: true, available: true, activeTotal: true, availableTotal: true } as const;

function productOption(option: Option, dish: Dish, reader: Reader): ProductOption {
  const { key, title, text, tags, choices, preview: _, reverse, ...rules } = option;
  const { option_id, product_id_option_id } = optionIds(dish, key);
  return {
    ...offered,
    ...rules,
    option_id,
    product_id_option_id,
    title: reader.text(title),
    ...(text && { description: reader.text(text) }),
    ...(tags && { tags: flags(tags) }),
    ...(reverse && {
      reverseChoices: true,
      allPreselectedLabel: reader.text(reverse),
      preselectedChoices: choices.filter(choice => choice.is_preselected).map(choice => choice.key),
    }),
    num_of_choices: choices.length,
    choices: choices.map(choice => optionChoice(choice, option_id, dish, reader)),
  };
}

function optionChoice(choice: Choice, option_id: string, dish: Dish, reader: Reader): OptionChoice {
  const { key, title, tags, picture, shows, hides, stepKilo, ...rules } = choice;
  const child = findDish(reader.menu, choice.bundled_with_product_id);
  const home = child && homeSection(child, reader.menu);
  return {
    ...offered,
    ...(child && { availableTotal: product(child, reader).availableTotal }),
    is_preselected: false,
    quantity: 1,
    quantityInChoicesStep: stepKilo ?? 1,
    ...(stepKilo && { quantityInChoicesKind: 'kg' }),
    ...rules,
    choice_id: key,
    option_id_choice_id: `${option_id}_${key}`,
    title: reader.text(title),
    ...(tags && { tags: flags(tags) }),
    ...(picture && { image: image(picture, '4x3') }),
    ...(shows && { dependentOptions: shows.map(option => optionIds(dish, option)) }),
    ...(hides && { dependenciesWhenNotPreselected: hides.map(option => optionIds(dish, option)) }),
    ...(home && { bundled_product_category: { category_id: home.id, name: reader.text(home.name) } }),
  };
}

/**
 * Returns ids that contain the dish's id, because the options of a set menu and of its products are validated together.
 */
const optionIds = (dish: Dish, key: string) => ({
  option_id: `${dish.id}-${key}`,
  product_id_option_id: `${dish.id}_${dish.id}-${key}`,
});

const flags = (tags: (keyof ProductTags)[]): ProductTags => Object.fromEntries(tags.map(tag => [tag, true]));

/** Returns the paths of a product's pictures; `data/icons.ts` contains the drawing for each `name`. */
function image(name: string, ...ratios: ('4x3' | '16x9')[]): ProductImage {
  const pictures = Object.fromEntries(
    ratios.map(ratio => [ratio, { path: `products/${name}-${ratio}`, type: '.jpg' }]),
  );
  return { true: pictures, false: pictures };
}

function isServed(served: Served | undefined, clock: Date): boolean {
  if (!served) return true;
  const { days, from = 0, to = 24 } = served;
  return (!days || days.includes(clock.getDay())) && clock.getHours() >= from && clock.getHours() < to;
}

function midnightAfter(clock: Date): number {
  const midnight = new TZDate(clock.getTime(), (clock as TZDate).timeZone);
  midnight.setHours(24, 0, 0, 0);
  return midnight.getTime();
}
