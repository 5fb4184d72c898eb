import { baseLanguage } from '../../core/base-language';
import type { Category } from '../../core/records/catalog';
import type { OrderType } from '../../core/records/delivery';
import type { GroupApp } from '../../core/records/group';
import type { OptionChoice, Product, ProductOption, ProductTag, ProductTags } from '../../core/records/product';
import type { Store } from '../../core/records/store';
import { textFor } from '../../ui/texts/text-for';
import { isAvailable, isOrderable, wrongOrderTypeKey } from '../availability/availability';
import { extraPointsFactor } from '../prices/points';

export interface Badge {
  /** Translation key, or a text written by the store. */
  text: string;
  prefix?: string;
  suffix?: string;
  /** Icon shown instead of the text. */
  icon?: string;
  /** Name of a theme colour; "primary" by default. */
  color?: string;
}

export interface BadgeContext {
  /** Result of `selectStoreForProducts`, because guests at a table can't preorder. */
  store?: Store | null;
  group?: GroupApp | null;
  language?: string | null;
  orderType: OrderType | null;
  /** True if the preorder is for a later day than today. */
  isForLaterDay?: boolean;
}

const tags = [
  'new',
  'veg',
  'fasting',
  'gloutenfree',
  'spicy',
  'lactosefree',
  'frozen',
  'vegan',
  'deal',
  'popular',
] as const satisfies ProductTag[];
const customTags = Array.from({ length: 10 }, (_, i) => `custom_tag_${i + 1}` as ProductTag);

const unavailableBadge: Badge = { text: 'item-tags.unavailable', color: 'danger' };
const preorderBadge: Badge = { text: 'item-tags.availableForPreorder' };
const preorderOnlyBadge: Badge = { text: 'item-tags.onlyavailableForPreorder' };

type OptionalBadge = Badge | false | 0 | '' | null | undefined;
const withoutEmpty = (badges: OptionalBadge[]): Badge[] => badges.filter(badge => !!badge);

/**
 * Returns a badge for each tag that at least one of the records has. Leaves out the store's own tags if their text in
 * the base language is missing.
 */
function tagBadges(tagRecords: (ProductTags | undefined)[], { store, group, language }: BadgeContext): Badge[] {
  const hasTag = (tag: ProductTag) => tagRecords.some(record => record?.[tag]);
  const colorOf = (tag: ProductTag) => store?.design_settings?.tagsColors?.[tag] || undefined;
  const baseCode = baseLanguage(group?.languages);
  const customText = (tag: ProductTag) => {
    const customTag = store?.catalogCustomTags?.findLast(({ id }) => id === tag);
    return (
      customTag?.active &&
      textFor(customTag.translations, baseCode) &&
      textFor(customTag.translations, language, baseCode)
    );
  };
  return [
    ...tags.filter(hasTag).map(tag => ({ text: `item-tags.${tag}`, color: colorOf(tag) })),
    ...customTags.filter(hasTag).flatMap(tag => {
      const text = customText(tag);
      return text ? { text, color: colorOf(tag) } : [];
    }),
  ];
}

const isFrozen = ({ text }: Badge) => text === 'item-tags.frozen';
const frozenAsIcon = (badge: Badge): Badge =>
  isFrozen(badge) ? { ...badge, icon: 'assets/icons/snowflake.svg', color: badge.color ?? 'primary' } : badge;

const textBadge = (text?: string | null): OptionalBadge => text && { text };

/**
 * Returns a badge with the stock if the store counts it. Preorders for a later day can have a stock of their own.
 *
 * A product that becomes available on a later day gets the badge "preorder only" instead, unless the customer has
 * chosen a later day.
 */
function stockBadges(product: Product, { isForLaterDay }: BadgeContext, canBeOrdered = isOrderable(product)): Badge[] {
  const startsLater = product.tags?.initializationActivePreorder;
  if (startsLater && !isForLaterDay) return [preorderOnlyBadge];
  if (!canBeOrdered) return [];
  const stockBadge = (isCounted?: boolean, stock?: Product['availability_stock']): OptionalBadge =>
    isCounted && Number(stock) && { text: 'item-tags.available-stock', suffix: `: ${stock}` };
  return withoutEmpty([
    isForLaterDay && product.preorder_availability_stock_enabled
      ? stockBadge(true, product.preorder_availability_stock)
      : !startsLater && stockBadge(product.availability_stock_enabled, product.availability_stock),
  ]);
}

const showsPreorderTag = (
  record: Pick<Product, 'tags' | 'hideAvailableForPreorderTag'> | null | undefined,
  { store }: BadgeContext,
): boolean => !!store?.preorderActive && !!record?.tags?.availableForPreorder && !record.hideAvailableForPreorderTag;

/** Returns a badge for products that earn more points than usual. */
function pointsBadge(product: Product, { group, store }: BadgeContext): OptionalBadge {
  const isEnabled = group?.pointsSystem && store?.overridePromoItemsForPointsSystem;
  const factor = extraPointsFactor(product);
  return isEnabled && factor && { text: 'item-tags.points', prefix: `x${factor} ` };
}

const orderTypeBadge = (product: Product, { orderType }: BadgeContext): OptionalBadge => {
  const text = wrongOrderTypeKey(product, orderType);
  return text && { text, color: 'danger' };
};

/** Returns the badges for product rows, details and lines of a previous order (`isPreviousOrder`). */
export function productBadges(
  product: Product,
  context: BadgeContext,
  { parentChoice, isPreviousOrder = false }: { parentChoice?: OptionChoice | null; isPreviousOrder?: boolean } = {},
): Badge[] {
  const { activeTotal, availableTotal, not_available_for_this_vat: isBarred } = product;
  const isInCatalog = activeTotal && product.product_categories_active_check;
  const isForPreorder = showsPreorderTag(product, context) || showsPreorderTag(parentChoice, context);
  return withoutEmpty([
    !isBarred && !isOrderable(product) && unavailableBadge,
    isPreviousOrder && !isBarred && !isInCatalog && { text: 'item-tags.out-of-catalog', color: 'tertiary' },
    isPreviousOrder &&
      isBarred &&
      product.product_categories_active_check && { text: 'item-tags.not-available-for-this-vat', color: 'tertiary' },
    pointsBadge(product, context),
    ...tagBadges([product.tags, parentChoice?.tags], context).map(frozenAsIcon),
    isForPreorder && !availableTotal && preorderOnlyBadge,
    isForPreorder && availableTotal && !isPreviousOrder && preorderBadge,
    textBadge(product.avpc),
    ...stockBadges(product, context),
    orderTypeBadge(product, context),
  ]);
}

/** Returns the badges for cards. Cards have less space than rows, so some badges are left out. */
export function cardBadges(product: Product, context: BadgeContext): Badge[] {
  return withoutEmpty([
    !isOrderable(product) && unavailableBadge,
    ...tagBadges([product.tags], context),
    !product.availableTotal && showsPreorderTag(product, context) && preorderOnlyBadge,
    textBadge(product.avpc),
    ...stockBadges(product, context),
    orderTypeBadge(product, context),
  ]);
}

/** Returns the badges for the cards of a category that scrolls sideways. They show fewer badges than other cards. */
export function sliderBadges(product: Product, context: BadgeContext): Badge[] {
  return withoutEmpty([
    !isOrderable(product) && unavailableBadge,
    ...tagBadges([product.tags], context),
    orderTypeBadge(product, context),
  ]);
}

/** Returns the badge for products of which a strip shows only the picture. Orderable products have none. */
export function pictureBadges(product: Product, context: BadgeContext): Badge[] {
  if (isOrderable(product)) return [];
  return [showsPreorderTag(product, context) ? preorderOnlyBadge : unavailableBadge];
}

export function categoryBadges(category: Category, context: BadgeContext): Badge[] {
  return withoutEmpty([
    !category.availableTotal && unavailableBadge,
    ...tagBadges([category.tags], context).map(frozenAsIcon),
    textBadge(category.avpc),
  ]);
}

export function optionBadges(option: ProductOption, context: BadgeContext): Badge[] {
  return withoutEmpty([
    !isAvailable(option) && unavailableBadge,
    option.pickup && { text: 'item-tags.pickup' },
    ...tagBadges([option.tags], context),
  ]);
}

/**
 * Returns the badges of a choice. Choices in a bundle also get the badges of their product. Other choices get no badge
 * "frozen", because their row already shows an icon for it.
 */
export function choiceBadges(choice: OptionChoice, context: BadgeContext): Badge[] {
  const { bundle, bundled_product: product, tags } = choice;
  if (!bundle) {
    return withoutEmpty([
      !isAvailable(choice) && unavailableBadge,
      ...tagBadges([tags], context).filter(badge => !isFrozen(badge)),
    ]);
  }
  if (!product) return [];
  return withoutEmpty([
    !(isAvailable(choice) && isOrderable(product)) && unavailableBadge,
    ...tagBadges([tags, product.tags], context).map(frozenAsIcon),
    (showsPreorderTag({ tags }, context) || showsPreorderTag(product, context)) && preorderBadge,
    ...stockBadges(product, context, !!product.availableTotal),
  ]);
}

/**
 * Keeps only the first tag of an available product, for categories that show one tag per card. Also keeps the tags for
 * preorders, because the badges of unavailable products depend on them.
 */
export function withFirstTag(product: Product, isAvailable = isOrderable(product)): Product {
  const activeTags = Object.entries(product.tags ?? {}).filter(([, isActive]) => isActive);
  const isForPreorder = ([tag]: [string, unknown]) =>
    tag === 'availableForPreorder' || tag === 'initializationActivePreorder';
  const firstTag = isAvailable && activeTags.find(tag => !isForPreorder(tag));
  return { ...product, tags: Object.fromEntries(activeTags.filter(tag => tag === firstTag || isForPreorder(tag))) };
}
