import { groupBy } from 'es-toolkit';
import type { Category } from '../core/records/catalog';
import type { OptionChoice, ProductOption } from '../core/records/product';
import { isFilledFromMenu } from '../products/options/bundles';

/** Section in the list of products for a bundle. `name` is the category, if it is displayed. */
export interface PartGroup {
  name?: string;
  choices: OptionChoice[];
}

/** Groups an option's products by category, unless `displayBundledProductsByPosition` keeps their order. */
export function partGroups(option: ProductOption, menu: readonly Category[] | null): PartGroup[] {
  const { choices = [], bundle_options: rules = {} } = option;
  // Leaves out choices with a picture of their own, even if they have a product.
  const parts = choices.filter(choice => choice.bundled_product && !choice.image?.true?.['4x3']?.path);
  if (!parts.length) return [];
  // Some stores use numbers as ids. `groupBy` converts them to text, so the ids below are compared as text.
  const categoryIds = isFilledFromMenu(option)
    ? rules.choiceCategoriesProducts!.map(category => `${category.category_id}`)
    : [];
  if (rules.displayBundledProductsByPosition && !categoryIds.length) return [{ choices: parts }];

  const groups = Object.entries(groupBy(parts, choice => choice.bundled_product!.category_id ?? ''));
  const positionOf = (id: string) => (categoryIds.includes(id) ? categoryIds.indexOf(id) : Infinity);
  const showsNames = groups.length > 1 && choices.length >= 10 && !rules.do_not_show_bundle_products_category_names;
  return groups
    .toSorted(([a], [b]) => (positionOf(a) === positionOf(b) ? 0 : positionOf(a) - positionOf(b)))
    .map(([id, choices]) => ({
      choices,
      name: showsNames
        ? (menu?.find(category => `${category.category_id}` === id) ?? choices[0].bundled_product_category)?.name
        : undefined,
    }));
}
