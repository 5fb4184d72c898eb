import type { Category } from '../../../src/core/records/catalog';
import type { OptionChoice, Product, ProductOption, ProductTags } from '../../../src/core/records/product';
import type { Translations } from '../words';

export type { Translations };

// Format of the demo's menus. `catalog.ts` converts the menus into the files that the app loads.

type Tag = keyof ProductTags;
type PartialWithout<Thing, Given extends keyof Thing> = Omit<Partial<Thing>, Given>;

/** Times at which a dish or section can be ordered. At other times it is visible, but unavailable. */
export interface ServingTimes {
  /** Weekdays, 0 is Sunday. */
  days?: number[];
  /** Start as an hour of the day, from 0 to 24. */
  from?: number;
  /** End as an hour of the day, from 0 to 24. */
  to?: number;
  /** Text that tells customers when the dish or section is available. */
  note: Translations;
}

/** Fields of the app's type `Product`, some of them in a simpler format. */
export interface DishFields extends PartialWithout<
  Product,
  'name' | 'description' | 'price' | 'tags' | 'options' | 'image' | 'avpc'
> {
  description?: Translations;
  tags?: Tag[];
  options?: Option[];
  /** Name of the picture, by default the dish's id; null for no picture. */
  picture?: string | null;
  /** Text shown if the dish has no price of its own, because its options determine the price. */
  textWithoutPrice?: Translations;
  /** Text shown instead of the price. */
  textInsteadOfPrice?: Translations;
  servingTimes?: ServingTimes;
  /** True if the dish becomes available tomorrow. */
  fromTomorrow?: boolean;
}

export interface Dish extends DishFields {
  id: string;
  price: number;
  name: Translations;
}

export const dish = (id: string, price: number, name: Translations, fields: DishFields = {}): Dish => ({
  id,
  price,
  name,
  // Coupons don't reduce the price of deals.
  promo: fields.tags?.includes('deal'),
  ...fields,
});

interface OptionFields extends PartialWithout<
  ProductOption,
  'title' | 'description' | 'text' | 'tags' | 'type' | 'choices' | 'image'
> {
  description?: Translations;
  tags?: Tag[];
  /** True if the catalog shows the choices with their prices. */
  preview?: boolean;
  /** For options whose ingredients are preselected: text shown until the customer removes an ingredient. */
  allIncludedLabel?: Translations;
}

export interface Option extends OptionFields {
  key: string;
  type: ProductOption['type'];
  title: Translations;
  choices: Choice[];
}

interface ChoiceFields extends PartialWithout<OptionChoice, 'title' | 'printLabel' | 'tags' | 'image' | 'price'> {
  tags?: Tag[];
  picture?: string;
  /** Keys of options that are shown only while this choice is selected. */
  showsOptions?: string[];
  /** Keys of options that are hidden while this choice is selected. */
  hidesOptions?: string[];
  /** Step in kilograms for a choice that is sold by weight; `price` is per kilogram. */
  stepInKilos?: number;
}

export interface Choice extends ChoiceFields {
  key: string;
  title: Translations;
  price: number;
}

export const choice = (key: string, title: Translations, price = 0, fields: ChoiceFields = {}): Choice => ({
  key,
  title,
  price,
  ...fields,
});

export const radio = (key: string, title: Translations, fields: OptionFields, choices: Choice[]): Option => ({
  key,
  type: 'radio',
  title,
  choices,
  ...fields,
});

export const checkbox = (key: string, title: Translations, fields: OptionFields, choices: Choice[]): Option => ({
  ...radio(key, title, fields, choices),
  type: 'checkbox',
});

/** Returns a choice that adds a dish to a set menu. */
export const bundlePart = ({ id, name }: Dish, fields: ChoiceFields = {}): Choice =>
  choice(id, name, 0, { bundle: true, bundled_with_product_id: id, ...fields });

interface SectionFields extends PartialWithout<
  Category,
  'name' | 'description' | 'tags' | 'products' | 'subCategories' | 'promotions' | 'avpc'
> {
  description?: Translations;
  icon?: string;
  tags?: Tag[];
  servingTimes?: ServingTimes;
  /** Subcategories by id. Dishes refer to them with `subCategoryId`. */
  subcategories?: Record<string, Translations>;
  offers?: Translations[];
  /** Offer for signed-in customers only. */
  membersOffer?: Translations;
}

export interface Section extends SectionFields {
  id: string;
  name: Translations;
  dishes: Dish[];
}

export const section = (id: string, name: Translations, fields: SectionFields, dishes: Dish[]): Section => ({
  id,
  name,
  dishes,
  ...fields,
});

/** Menu of a store. If the menu has `hyperCategories`, the `hyper_category_id` of each section names one of them. */
export interface Menu {
  hyperCategories?: { id: string; name: Translations; icon?: string }[];
  sections: Section[];
}
