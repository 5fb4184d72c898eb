import { groupBy } from 'es-toolkit';
import type { Category } from '../core/records/catalog';
import type { OptionChoice, ProductOption } from '../core/records/product';
import { isFilledFromMenu } from '../products/options/bundles';

/** Parts to choose from, under the name of their category. */
export interface PartGroup {
  name?: string;
  choices: OptionChoice[];
}

/** The parts that an option offers, by category unless it wants them as they come. */
export function partGroups(option: ProductOption, menu: readonly Category[] | null): PartGroup[] {
  const { choices = [], bundle_options: rules = {} } = option;
  // A choice with a picture of its own is no product to pick here.
  const listed = choices.filter(choice => choice.bundled_product && !choice.image?.true?.['4x3']?.path);
  if (!listed.length) return [];
  const wanted = isFilledFromMenu(option) ? rules.choiceCategoriesProducts!.map(one => one.category_id) : [];
  if (rules.displayBundledProductsByPosition && !wanted.length) return [{ choices: listed }];

  const groups = Object.entries(groupBy(listed, choice => choice.bundled_product!.category_id ?? ''));
  const place = (id: string) => (wanted.includes(id) ? wanted.indexOf(id) : Infinity);
  const named = groups.length > 1 && choices.length >= 10 && !rules.do_not_show_bundle_products_category_names;
  return groups
    .toSorted(([a], [b]) => (place(a) === place(b) ? 0 : place(a) - place(b)))
    .map(([id, choices]) => ({
      choices,
      name: named
        ? (menu?.find(one => one.category_id === id) ?? choices[0].bundled_product_category)?.name
        : undefined,
    }));
}
