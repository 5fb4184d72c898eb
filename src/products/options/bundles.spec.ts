import type { BundleOptions, OptionChoice, Product, ProductOption } from '../../core/records/product';
import { toCartLine } from '../cart-lines/to-cart-line';
import {
  asPart,
  partGroups,
  sameChoice,
  stepPart,
  withCountedParts,
  withMenuChoices,
  withPart,
  withoutExceptions,
} from './bundles';
import { composeProduct } from './option-rules';
import { choice, chosen, context, option, product } from './samples';
import { judgeProduct } from './verdicts';

const place = (id: string, rules: BundleOptions = {}, fields: Partial<OptionChoice> = {}) =>
  choice(id, { bundle: true, bundled_with_product_id: id, bundle_options: rules, ...fields });
const places = (id: string, choices: OptionChoice[], fields: Partial<ProductOption> = {}) =>
  option(id, choices, { bundle: true, type: 'radio', product_id_option_id: id, ...fields });
const orderable = { product_categories_availability_check: true };

const extras = option('extras', [chosen('egg', { price: 1, price_dinein: 2 }), chosen('ham', { price: 3 })], {
  product_id_option_id: 'extras',
});
const ids = (...names: string[]) => names.map(name => ({ option_id_choice_id: `o_${name}` }));

describe('what a bundle pays for', () => {
  const wrap = product([extras], { price: 8 });

  it.each<[string, BundleOptions, BundleOptions, string]>([
    ['nothing', {}, {}, '12.00'],
    ['the product', { ignore_only_bundled_products_prices: true }, {}, '4.00'],
    ['the product and its choices', { ignore_option_prices: true }, {}, '0.00'],
    [
      'the choices, for this part',
      { ignored_option_prices_array: [{ product_id_option_id: 'main', choices: ids('wrap') }] },
      {},
      '8.00',
    ],
    [
      'the choices, for another part',
      { ignored_option_prices_array: [{ product_id_option_id: 'main', choices: ids('other') }] },
      {},
      '12.00',
    ],
    ['the product, says its place', {}, { ignore_bundled_product_price: true }, '4.00'],
    [
      'one choice, says its place',
      {},
      { ignored_option_prices_array: [{ product_id_option_id: 'extras', choices: ids('ham') }] },
      '9.00',
    ],
    [
      'no choice, as its place leaves the prices alone',
      {},
      {
        ignore_option_prices: true,
        ignored_option_prices_array: [{ product_id_option_id: 'extras', ignore_all_choices_prices: true }],
      },
      '12.00',
    ],
    [
      'the product, which has a price of its own there',
      { ignore_only_bundled_products_prices: true },
      { override_product_prices: { price: 2.5 } },
      '6.50',
    ],
  ])('%s', (_, bundle_options, rules, total) => {
    const main = place('wrap', rules);
    const bundle = product([places('main', [main])], { bundle: true, bundle_options });
    const parent = { product: bundle, choice: main };
    expect(composeProduct(asPart(wrap, parent), { ...context, parent }).productTotal).toBe(total);
  });
});

it('chooses for a part, and sets how many there are', () => {
  const size = option('size', [chosen('small'), choice('big')], { type: 'radio', product_id_option_id: 'size' });
  const rules: BundleOptions = {
    enable_bundle_product_quantity: true,
    bundled_product_preselected_quantity: '2.7',
    preselected_option_choices_array: [
      { product_id_option_id: 'size', is_require: true, choices: ids('gone', 'big', 'small') },
      { product_id_option_id: 'none' },
    ],
  };
  const part = asPart(product([size]), { product: product(), choice: place('wrap', rules) });
  expect(part.quantity).toBe(2);
  expect(part.options![0]).toMatchObject({
    is_require: true,
    choices: [{ is_preselected: false }, { is_preselected: true }],
  });
});

it('hides what a bundle leaves out, with the options that only this brought in', () => {
  const brings = (...names: string[]) => ({
    dependentOptions: names.map(name => ({ option_id: name, product_id_option_id: name })),
  });
  const named = (id: string, choices: OptionChoice[] = []) => option(id, choices, { product_id_option_id: id });
  const part = product([
    named('hidden', [choice('a', brings('only', 'both'))]),
    named('size', [choice('big', brings('sauce')), choice('small', brings('both'))]),
    named('only'),
    named('both'),
    named('sauce'),
  ]);
  const { options } = withoutExceptions(part, [
    { product_id_option_id: 'hidden', hide: true },
    { product_id_option_id: 'size', choices: [{ option_id_choice_id: 'o_big', hide: true }] },
  ]);
  expect(options!.map(one => [one.option_id, one.choices!.length])).toEqual([
    ['size', 1],
    ['both', 0],
  ]);
});

describe('parts out of the menu', () => {
  const drinks = ['cola', 'water', 'lemonade', 'gone'].map(id =>
    product([], { product_id: id, name: id, activeTotal: id !== 'gone' }),
  );
  const menu = [{ category_id: 'drinks', name: 'Drinks', products: drinks }];
  const drink = places('drink', [], {
    bundle_options: {
      load_category_choice_products: true,
      choiceCategoriesProducts: [{ category_id: 'drinks', productsExceptions: ['lemonade'] }, { category_id: 'none' }],
    },
  });
  const open = (exceptions?: { product_id: string; exception?: boolean }[]) =>
    withMenuChoices(
      product([drink]),
      menu,
      exceptions && [{ product_id_option_id: 'drink', override_load_categories_choice_product_exceptions: exceptions }],
    ).options![0];

  it('are those on offer, but for the exceptions', () => {
    expect(open().choices!.map(one => one.title)).toEqual(['cola', 'water']);
    const barred = [{ product_id: 'cola', exception: true }, { product_id: 'water' }];
    expect(open(barred).choices!.map(one => one.title)).toEqual(['water']);
  });

  it('are found again under their new ids', () => {
    const [before, after] = [open(), open()];
    expect(after.choices![1].choice_id).not.toBe(before.choices![1].choice_id);
    expect(after.choices!.find(sameChoice(after, before.choices![1]))).toBe(after.choices![1]);
  });

  it('are ordered once, though two categories offer them', () => {
    const twice = [{ category_id: 'drinks' }, { category_id: 'loved' }];
    const wish = { ...drink, bundle_options: { ...drink.bundle_options, choiceCategoriesProducts: twice } };
    const [option] = withMenuChoices(product([wish]), [...menu, { ...menu[0], category_id: 'loved' }]).options!;
    const filled = withPart(option, option.choices![0], product([], { price: 2 }));
    expect(composeProduct(product([filled], { price: 9 }), context).productTotal).toBe('11.00');
  });
});

describe('a part that is counted', () => {
  const side = places('side', [place('fries', { enable_bundle_product_quantity: true })], {
    bundle_options: { preselectedQuantityZero: true },
  });
  const required = option('salt', [choice('much')], { is_require: true });
  const menuWith = (quantity: number) =>
    composeProduct(
      product([withPart(side, side.choices![0], product([required], { price: 2, quantity }))], { price: 9 }),
      context,
    );

  it('costs nothing, holds nothing up and is not ordered at quantity 0', () => {
    const menu = menuWith(0);
    expect(menu.productTotal).toBe('9.00');
    expect(judgeProduct({ ...menu, selectedProductId: '' }, context).valid).toBe(true);
    const line = toCartLine(menu, '1');
    expect(line.options![0].choices).toEqual([]);
    expect(withCountedParts(product([side])).options![0].choices![0].is_preselected).toBe(true);
  });

  it('counts as often as it was chosen, once it is complete', () => {
    const menu = menuWith(2);
    expect(menu.productTotal).toBe('13.00');
    expect(judgeProduct({ ...menu, selectedProductId: '' }, context)).toMatchObject({
      valid: false,
      invalid: { bundle_option_id: 'side', choice_id: 'fries' },
    });
  });

  const kilos = { enable_quantity_step: true, quantity_step: 2 };
  it.each<[string, Partial<Product>, 'increase' | 'decrease', number, number]>([
    ['pieces', {}, 'increase', 50, 51],
    ['pieces', {}, 'decrease', 1, 0],
    ['steps', kilos, 'increase', 4, 6],
    ['steps, which end before the most', { ...kilos, max_quantity: 10 }, 'increase', 8, 8],
    ['steps, down to the least', { ...kilos, min_quantity: 4 }, 'decrease', 4, 4],
    ['the only step', { ...kilos, min_quantity: 4 }, 'decrease', 2, 0],
    ['nothing', {}, 'decrease', 0, 0],
  ])('grows and shrinks by %s', (_, fields, direction, quantity, next) => {
    expect(stepPart(side, product([], { ...fields, quantity }), direction).quantity).toBe(next);
  });

  it('may come in packs', () => {
    const rules = { enable_bundle_product_quantity: true, bundleProductQuantityMultiplierFromChoices: true };
    const eggs = { ...side, choices: [place('eggs', rules)] };
    const packs = option('packs', [choice('one'), choice('six', { productQuantityMultiplier: '6' })], {
      rdc_migrated: true,
    });
    const none = product([packs], { quantity: 0, max_quantity: 6, ...orderable });
    const two = ['increase', 'increase'].reduce(part => stepPart(eggs, part, 'increase'), none);
    expect(two).toMatchObject({ quantity: 12, options: [{ choices: [{}, { is_preselected: true, quantity: 2 }] }] });
    const left = stepPart(eggs, stepPart(eggs, two, 'decrease'), 'decrease');
    expect(left).toMatchObject({ quantity: 0, options: [{ choices: [{}, { is_preselected: false, quantity: 1 }] }] });
    expect(stepPart(eggs, { ...two, availableTotal: false }, 'increase').quantity).toBe(0);
  });
});

it('prices its parts anew with another delivery method', () => {
  const main = places('main', [place('wrap')]);
  const menu = product([withPart(main, main.choices![0], product([extras], { price: 4, price_dinein: 5 }))], {
    price: 0,
  });
  const totals = (['delivery', 'dinein'] as const).map(kind => composeProduct(menu, { ...context, kind }).productTotal);
  expect(totals).toEqual(['8.00', '10.00']);
});

it('does not wait for an option of a bundle that nobody sees', () => {
  const menu = product([places('main', [place('wrap')], { type: 'checkbox', is_require: true })]);
  expect(judgeProduct({ ...menu, selectedProductId: '' }, context).valid).toBe(true);
});

describe('parts to choose from', () => {
  const parts = (count: number, category_id: string) =>
    Array.from({ length: count }, (_, i) =>
      place(`${category_id}${i}`, {}, { bundled_product: product([], { category_id }) }),
    );
  const menu = [
    { category_id: 'a', name: 'A' },
    { category_id: 'b', name: 'B' },
  ];

  it.each<[string, OptionChoice[], BundleOptions, [string | undefined, number][]]>([
    [
      'few',
      [...parts(4, 'a'), ...parts(5, 'b')],
      {},
      [
        [undefined, 4],
        [undefined, 5],
      ],
    ],
    [
      'many',
      [...parts(5, 'b'), ...parts(5, 'a')],
      {},
      [
        ['B', 5],
        ['A', 5],
      ],
    ],
    ['many of a kind', parts(10, 'a'), {}, [[undefined, 10]]],
    [
      'as they come',
      [...parts(5, 'a'), ...parts(5, 'b')],
      { displayBundledProductsByPosition: true },
      [[undefined, 10]],
    ],
    [
      'in the order of their categories',
      [...parts(5, 'a'), ...parts(4, 'b'), place('missing')],
      {
        load_category_choice_products: true,
        choiceCategoriesProducts: [{ category_id: 'b' }, { category_id: 'a' }],
      },
      [
        ['B', 4],
        ['A', 5],
      ],
    ],
  ])('%s', (_, choices, bundle_options, groups) => {
    const told = partGroups(places('main', choices, { bundle_options }), menu);
    expect(told.map(group => [group.name, group.choices.length])).toEqual(groups);
  });
});
