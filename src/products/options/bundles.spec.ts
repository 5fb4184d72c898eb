import type { BundleOptions, OptionChoice } from '../../core/records/product';
import { applyBundleRules, sameChoice, withMenuChoices, withPart, withoutHiddenOptions } from './bundles';
import { composeProduct } from './option-rules';
import { validateProduct } from './option-validation';
import { choice, chosen, context, option, bundleChoice, bundleOption, product } from './samples';

const extras = option('extras', [chosen('egg', { price: 1, price_dinein: 2 }), chosen('ham', { price: 3 })], {
  product_id_option_id: 'extras',
});
const ids = (...names: string[]) => names.map(name => ({ option_id_choice_id: `o_${name}` }));

describe('price of a bundle', () => {
  const wrap = product([extras], { price: 8 });

  it.each<[string, BundleOptions, BundleOptions, string]>([
    ['changes nothing without a rule', {}, {}, '12.00'],
    ['makes the part free, but not its choices', { ignore_only_bundled_products_prices: true }, {}, '4.00'],
    ['makes the part and its choices free', { ignore_option_prices: true }, {}, '0.00'],
    [
      'makes the choices free if the rule is for this part',
      { ignored_option_prices_array: [{ product_id_option_id: 'main', choices: ids('wrap') }] },
      {},
      '8.00',
    ],
    [
      'charges the choices if the rule is for another part',
      { ignored_option_prices_array: [{ product_id_option_id: 'main', choices: ids('other') }] },
      {},
      '12.00',
    ],
    ['makes the part free if its own rule says so', {}, { ignore_bundled_product_price: true }, '4.00'],
    [
      'makes a single choice of the part free',
      {},
      { ignored_option_prices_array: [{ product_id_option_id: 'extras', choices: ids('ham') }] },
      '9.00',
    ],
    [
      'charges all choices if `ignore_option_prices` of the part overrides its list of free choices',
      {},
      {
        ignore_option_prices: true,
        ignored_option_prices_array: [{ product_id_option_id: 'extras', ignore_all_choices_prices: true }],
      },
      '12.00',
    ],
    [
      'charges the price that the bundle sets for the part, even if parts are free',
      { ignore_only_bundled_products_prices: true },
      { override_product_prices: { price: 2.5 } },
      '6.50',
    ],
  ])(
    'includes the prices of a part and its choices, unless the bundle has rules for them: %s',
    (_, bundle_options, rules, total) => {
      const main = bundleChoice('wrap', rules);
      const bundle = product([bundleOption('main', [main])], { bundle: true, bundle_options });
      const bundleSlot = { product: bundle, choice: main };
      expect(composeProduct(applyBundleRules(wrap, bundleSlot), { ...context, bundleSlot }).productTotal).toBe(total);
    },
  );
});

it('applies the choice and quantity that a bundle preselects for its part', () => {
  const size = option('size', [chosen('small'), choice('big')], { type: 'radio', product_id_option_id: 'size' });
  const rules: BundleOptions = {
    enable_bundle_product_quantity: true,
    bundled_product_preselected_quantity: '2.7',
    preselected_option_choices_array: [
      { product_id_option_id: 'size', is_require: true, choices: ids('gone', 'big', 'small') },
      { product_id_option_id: 'none' },
    ],
  };
  const part = applyBundleRules(product([size]), { product: product(), choice: bundleChoice('wrap', rules) });
  expect(part.quantity).toBe(2);
  expect(part.options![0]).toMatchObject({
    is_require: true,
    choices: [{ is_preselected: false }, { is_preselected: true }],
  });
});

it('removes options and choices that a bundle hides, and the options that depend only on them', () => {
  const activates = (...names: string[]) => ({
    dependentOptions: names.map(name => ({ option_id: name, product_id_option_id: name })),
  });
  const named = (id: string, choices: OptionChoice[] = []) => option(id, choices, { product_id_option_id: id });
  const part = product([
    named('hidden', [choice('a', activates('only', 'both'))]),
    named('size', [choice('big', activates('sauce')), choice('small', activates('both'))]),
    named('only'),
    named('both'),
    named('sauce'),
  ]);
  const { options } = withoutHiddenOptions(part, [
    { product_id_option_id: 'hidden', hide: true },
    { product_id_option_id: 'size', choices: [{ option_id_choice_id: 'o_big', hide: true }] },
  ]);
  expect(options!.map(option => [option.option_id, option.choices!.length])).toEqual([
    ['size', 1],
    ['both', 0],
  ]);
});

describe('bundle choices created from the products of menu categories', () => {
  const drinks = ['cola', 'water', 'lemonade', 'gone'].map(id =>
    product([], { product_id: id, name: id, activeTotal: id !== 'gone' }),
  );
  const menu = [{ category_id: 'drinks', name: 'Drinks', products: drinks }];
  const drink = bundleOption('drink', [], {
    bundle_options: {
      load_category_choice_products: true,
      choiceCategoriesProducts: [{ category_id: 'drinks', productsExceptions: ['lemonade'] }, { category_id: 'none' }],
    },
  });
  const createOption = (exceptions?: { product_id: string; exception?: boolean }[]) =>
    withMenuChoices(
      product([drink]),
      menu,
      exceptions && [{ product_id_option_id: 'drink', override_load_categories_choice_product_exceptions: exceptions }],
    ).options![0];

  it('include the available products, except those that the bundle excludes', () => {
    expect(createOption().choices!.map(choice => choice.title)).toEqual(['cola', 'water']);
    const exceptions = [{ product_id: 'cola', exception: true }, { product_id: 'water' }];
    expect(createOption(exceptions).choices!.map(choice => choice.title)).toEqual(['water']);
  });

  it('are recognised by their product, since they get new ids whenever they are created', () => {
    const [before, after] = [createOption(), createOption()];
    expect(after.choices![1].choice_id).not.toBe(before.choices![1].choice_id);
    expect(after.choices!.find(sameChoice(after, before.choices![1]))).toBe(after.choices![1]);
  });

  it('are charged only once if two categories contain the chosen product', () => {
    const categoriesWithSameProducts = [{ category_id: 'drinks' }, { category_id: 'loved' }];
    const drinkOption = {
      ...drink,
      bundle_options: { ...drink.bundle_options, choiceCategoriesProducts: categoriesWithSameProducts },
    };
    const [option] = withMenuChoices(product([drinkOption]), [...menu, { ...menu[0], category_id: 'loved' }]).options!;
    const filled = withPart(option, option.choices![0], product([], { price: 2 }));
    expect(composeProduct(product([filled], { price: 9 }), context).productTotal).toBe('11.00');
  });
});

it('recalculates the prices of parts when the order type changes', () => {
  const main = bundleOption('main', [bundleChoice('wrap')]);
  const menu = product([withPart(main, main.choices![0], product([extras], { price: 4, price_dinein: 5 }))], {
    price: 0,
  });
  const totals = (['delivery', 'dinein'] as const).map(
    orderType => composeProduct(menu, { ...context, orderType }).productTotal,
  );
  expect(totals).toEqual(['8.00', '10.00']);
});

it('requires no choice in checkbox options of a bundle, because bundles show only options with radio buttons', () => {
  const menu = product([bundleOption('main', [bundleChoice('wrap')], { type: 'checkbox', is_require: true })]);
  expect(validateProduct({ ...menu, selectedProductId: '' }, context).valid).toBe(true);
});
