import type { Category } from '../../../src/core/records/catalog';
import type { OptionChoice, Product, ProductOption, ProductTags } from '../../../src/core/records/product';
import type { Words } from '../words';

export type { Words };

/** How the menu is written down; `catalog.ts` turns it into the files that the app reads. */

type Tag = keyof ProductTags;
type Written<Thing, Given extends keyof Thing> = Omit<Partial<Thing>, Given>;

/** When something is served; outside it can be seen, not ordered. */
export interface Served {
  /** Weekdays, 0 is Sunday. */
  days?: number[];
  /** Hours after midnight. */
  from?: number;
  to?: number;
  /** What the customer reads meanwhile. */
  note: Words;
}

/** Fields of the app's product stand as they are, what is written differently follows. */
export interface DishRules extends Written<
  Product,
  'name' | 'description' | 'price' | 'tags' | 'options' | 'image' | 'avpc'
> {
  text?: Words;
  tags?: Tag[];
  options?: Option[];
  /** Name of the picture, the dish's own id without it; null for none. */
  picture?: string | null;
  /** Stands where a price is missing, for what is sold by its parts. */
  from?: Words;
  /** Stands instead of the price. */
  instead?: Words;
  served?: Served;
  /** Made fresh: can be had from tomorrow on. */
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
  // No coupon makes a deal any cheaper.
  promo: rules.tags?.includes('deal'),
  ...rules,
});

interface OptionRules extends Written<
  ProductOption,
  'title' | 'description' | 'text' | 'tags' | 'type' | 'choices' | 'image'
> {
  text?: Words;
  tags?: Tag[];
  /** Its choices show with their prices in the catalog. */
  preview?: boolean;
  /** Ingredients that are in unless left out, with the words for all of them. */
  reverse?: Words;
}

export interface Option extends OptionRules {
  key: string;
  type: ProductOption['type'];
  title: Words;
  choices: Choice[];
}

interface ChoiceRules extends Written<OptionChoice, 'title' | 'printLabel' | 'tags' | 'image' | 'price'> {
  tags?: Tag[];
  picture?: string;
  /** Keys of the options that show while it is chosen, or while it is not. */
  shows?: string[];
  hides?: string[];
  /** Measured in steps of so many kilos; the price is for one. */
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

/** A part of a set menu: a dish of its own. */
export const part = ({ id, name }: Dish, rules: ChoiceRules = {}): Choice =>
  choice(id, name, 0, { bundle: true, bundled_with_product_id: id, ...rules });

interface SectionRules extends Written<
  Category,
  'name' | 'description' | 'tags' | 'products' | 'subCategories' | 'promotions' | 'avpc'
> {
  text?: Words;
  icon?: string;
  tags?: Tag[];
  served?: Served;
  /** By id; a dish names its own as `subCategoryId`. */
  groups?: Record<string, Words>;
  offers?: Words[];
  /** What signed-in customers are promised. */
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

/** A store's menu, its sections in groups where it has many. */
export interface Menu {
  groups?: { id: string; name: Words; icon?: string }[];
  sections: Section[];
}
