import type { Category } from '../../../src/core/records/catalog';
import type { OptionChoice, Product, ProductOption, ProductTags } from '../../../src/core/records/product';
import type { Words } from '../words';

export type { Words };

/** Format of the demo's menus. `catalog.ts` converts them into the files that the app loads. */

type Tag = keyof ProductTags;
type PartialWithout<Thing, Given extends keyof Thing> = Omit<Partial<Thing>, Given>;

/** Times at which a dish or section can be ordered. At other times it is visible, but unavailable. */
export interface Served {
  /** Weekdays, 0 is Sunday. */
  days?: number[];
  /** Start as an hour of the day, from 0 to 24; `to` is the end. */
  from?: number;
  to?: number;
  /** Text that tells customers when the dish or section is available. */
  note: Words;
}

/** Fields of the app's `Product`. The fields listed here have a simpler format than in the app. */
export interface DishRules extends PartialWithout<
  Product,
  'name' | 'description' | 'price' | 'tags' | 'options' | 'image' | 'avpc'
> {
  text?: Words;
  tags?: Tag[];
  options?: Option[];
  /** Name of the picture, by default the dish's id; null for no picture. */
  picture?: string | null;
  /** Text shown if the dish has no price of its own, because its options determine the price. */
  textWithoutPrice?: Words;
  /** Text shown instead of the price. */
  textInsteadOfPrice?: Words;
  served?: Served;
  /** True if the dish becomes available tomorrow. */
  fromTomorrow?: boolean;
}

export interface Dish extends DishRules {
  id: string;
  price: number;
  name: Words;
}

export const dish = (id: string, price: number, name: Words, rules: DishRules = {}): Dish => ({
  id,
  price,
  name,
  // Coupons don't reduce the price of deals.
  promo: rules.tags?.includes('deal'),
  ...rules,
});

interface OptionRules extends PartialWithout<
  ProductOption,
  'title' | 'description' | 'text' | 'tags' | 'type' | 'choices' | 'image'
> {
  text?: Words;
  tags?: Tag[];
  /** True if the catalog shows the choices with their prices. */
  preview?: boolean;
  /** For ingredients that customers remove instead of adding them: text shown if all are included. */
  reverse?: Words;
}

export interface Option extends OptionRules {
  key: string;
  type: ProductOption['type'];
  title: Words;
  choices: Choice[];
}

interface ChoiceRules extends PartialWithout<OptionChoice, 'title' | 'printLabel' | 'tags' | 'image' | 'price'> {
  tags?: Tag[];
  picture?: string;
  /**
   * Keys of options that are shown only while this choice is selected. `hides` contains the keys of options that are
   * hidden while this choice is selected.
   */
  shows?: string[];
  hides?: string[];
  /** Step in kilograms for a choice that is sold by weight; `price` is per kilogram. */
  stepKilo?: number;
}

export interface Choice extends ChoiceRules {
  key: string;
  title: Words;
  price: number;
}

export const choice = (key: string, title: Words, price = 0, rules: ChoiceRules = {}): Choice => ({
  key,
  title,
  price,
  ...rules,
});

export const radio = (key: string, title: Words, rules: OptionRules, choices: Choice[]): Option => ({
  key,
  type: 'radio',
  title,
  choices,
  ...rules,
});

export const checkbox = (key: string, title: Words, rules: OptionRules, choices: Choice[]): Option => ({
  ...radio(key, title, rules, choices),
  type: 'checkbox',
});

/** Returns a choice that adds another dish to a set menu. */
export const part = ({ id, name }: Dish, rules: ChoiceRules = {}): Choice =>
  choice(id, name, 0, { bundle: true, bundled_with_product_id: id, ...rules });

interface SectionRules extends PartialWithout<
  Category,
  'name' | 'description' | 'tags' | 'products' | 'subCategories' | 'promotions' | 'avpc'
> {
  text?: Words;
  icon?: string;
  tags?: Tag[];
  served?: Served;
  /** Subcategories by id. Dishes refer to them with `subCategoryId`. */
  groups?: Record<string, Words>;
  offers?: Words[];
  /** Offer for signed-in customers only. */
  membersOffer?: Words;
}

export interface Section extends SectionRules {
  id: string;
  name: Words;
  dishes: Dish[];
}

export const section = (id: string, name: Words, rules: SectionRules, dishes: Dish[]): Section => ({
  id,
  name,
  dishes,
  ...rules,
});

/** Menu of a store. If it has `groups`, each section belongs to one of them (`hyper_category_id`). */
export interface Menu {
  groups?: { id: string; name: Words; icon?: string }[];
  sections: Section[];
}
