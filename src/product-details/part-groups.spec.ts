import type { BundleOptions, OptionChoice } from '../core/records/product';
import { bundleChoice, bundleOption, product } from '../products/options/samples';
import { partGroups } from './part-groups';

describe('partGroups', () => {
  const parts = (count: number, category_id: string) =>
    Array.from({ length: count }, (_, i) =>
      bundleChoice(`${category_id}${i}`, {}, { bundled_product: product([], { category_id }) }),
    );
  const menu = [
    { category_id: 'a', name: 'A' },
    { category_id: 'b', name: 'B' },
    { category_id: 7 as never, name: 'C' },
  ];

  it.each<[string, OptionChoice[], BundleOptions, [string | undefined, number][]]>([
    [
      'groups fewer than 10 choices without showing category names',
      [...parts(4, 'a'), ...parts(5, 'b')],
      {},
      [
        [undefined, 4],
        [undefined, 5],
      ],
    ],
    [
      'shows category names from 10 choices on',
      [...parts(5, 'b'), ...parts(5, 'a')],
      {},
      [
        ['B', 5],
        ['A', 5],
      ],
    ],
    [
      'shows the name of a category whose id is a number',
      [...parts(5, 7 as never), ...parts(5, 'a')],
      {},
      [
        ['C', 5],
        ['A', 5],
      ],
    ],
    ['shows no category name if there is only one category', parts(10, 'a'), {}, [[undefined, 10]]],
    [
      'keeps all choices in one group if the option wants their original order',
      [...parts(5, 'a'), ...parts(5, 'b')],
      { displayBundledProductsByPosition: true },
      [[undefined, 10]],
    ],
    [
      "sorts the groups by the option's list of categories",
      [...parts(5, 'a'), ...parts(4, 'b'), bundleChoice('missing')],
      {
        load_category_choice_products: true,
        choiceCategoriesProducts: [{ category_id: 'b' }, { category_id: 'a' }],
      },
      [
        ['B', 4],
        ['A', 5],
      ],
    ],
  ])('groups the products for a bundle: %s', (_, choices, bundle_options, groups) => {
    const result = partGroups(bundleOption('main', choices, { bundle_options }), menu);
    expect(result.map(group => [group.name, group.choices.length])).toEqual(groups);
  });
});
