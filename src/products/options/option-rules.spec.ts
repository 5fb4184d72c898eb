import type { OrderType } from '../../core/records/delivery';
import type { OptionChoice, Product, ProductOption } from '../../core/records/product';
import { changeOption, composeProduct, recomputeOption } from './option-rules';
import { choice, chosen, context, option, product } from './samples';

const total = (composed: Product) => composeProduct(composed, context).productTotal;

describe('option with some choices free of charge', () => {
  const [a, b, c] = [chosen('a', { price: 1 }), chosen('b', { price: '0,50' }), chosen('c', { price: 2 })];

  it.each<[string, Partial<ProductOption>, OptionChoice[], Record<string, string>]>([
    ['the cheapest choices', { freeChoices: '2' }, [a, b, c], { a: ' free', b: ' free', c: ' 2.00€' }],
    [
      'one choice with quantity 2 instead of two choices',
      { freeChoices: '2' },
      [a, { ...b, quantity: 2 }, c],
      { a: ' 1.00€', b: ' x2: free', c: ' 2.00€' },
    ],
    ['one of three units of a choice', { freeChoices: 1 }, [{ ...a, quantity: 3 }], { a: ' x3: 2.00€' }],
    [
      'half a unit, without a refund for the other half',
      { freeChoices: '1' },
      [{ ...a, quantity: 0.5 }],
      { a: ' x0.5: free' },
    ],
    [
      'the choices that were ticked first',
      { freeChoices: '1', freeChoicesBySelectionOrder: true },
      [a, { ...b, selected_timestamp: '20' }, { ...c, selected_timestamp: '10' }],
      { a: ' 1.00€', b: ' 0.50€', c: ' free' },
    ],
    [
      'the first choices by position, if the option sets both position and order of selection',
      { freeChoices: '1', freeChoicesByPosition: true, freeChoicesBySelectionOrder: true },
      [a, { ...b, selected_timestamp: '10' }],
      { a: ' free', b: ' 0.50€' },
    ],
    [
      'no choices that cost nothing anyway',
      { freeChoices: '1', freeChoicesbyPriceSkipZeros: true },
      [chosen('gift', { price: 0 }), a],
      { gift: '', a: ' free' },
    ],
    ['nothing if `freeChoices` is "0"', { freeChoices: '0' }, [a], { a: ' 1.00€' }],
    [
      'no choices that are sold out',
      { freeChoices: '1' },
      [{ ...b, availableTotal: false }, a],
      { a: ' free', b: ' 0.50€' },
    ],
  ])('shows which of the ticked choices are free: %s', (_, fields, choices, comments) => {
    const { choices: recomputed } = recomputeOption(option('extras', choices, fields), context);
    expect(Object.fromEntries(recomputed!.map(choice => [choice.choice_id, choice.choicePriceComment]))).toEqual(
      comments,
    );
  });

  it('gives away the choice that is cheapest for the order type', () => {
    const extras = option('extras', [a, { ...c, price_takeaway: '0.30' }], { freeChoices: '1' });
    const free = recomputeOption(extras, { ...context, orderType: 'takeaway' }).choices!.filter(
      choice => choice.isFree,
    );
    expect(free.map(choice => choice.choice_id)).toEqual(['c']);
  });
});

it('shows the price per unit for choices whose quantity increases in fixed steps', () => {
  const cheese = chosen('cheese', {
    price: '2.50',
    quantity: 1.5,
    quantityInChoicesStep: 0.5,
    quantityInChoicesKind: 'kg',
  });
  const [{ choicePriceComment }] = recomputeOption(option('cheese', [cheese]), context).choices!;
  expect(choicePriceComment).toBe(' (2.50€/kg)  x1.5: 3.75€');
});

it.each<[string, string, string]>([
  ['all default ingredients', 'abcd', 'Salad'],
  ['one ingredient removed', 'abc', 'Salad without: d'],
  ['one ingredient removed, one added', 'bcdx', 'Salad without: a extras: x  1.00€'],
  ['most ingredients removed', 'bx', 'only-with: b, x 1.00'],
  ['all ingredients removed', '', ' without: a, b, c, d'],
])('summarizes the changes to default ingredients: %s', (_, kept, comment) => {
  const all = ['a', 'b', 'c', 'd', 'x'].map(id =>
    choice(id, { is_preselected: kept.includes(id), price: id === 'x' ? 1 : 0 }),
  );
  const usual = { reverseChoices: true, preselectedChoices: ['a', 'b', 'c', 'd'], allPreselectedLabel: 'Salad' };
  expect(recomputeOption(option('salad', all, usual), context).choicesComment).toBe(comment);
});

describe('total of a product', () => {
  const size = option('size', [chosen('big', { price: '7,00' })], { changesBasePrice: true });
  const extras = option('extras', [chosen('bacon', { price: 1, quantity: 3 }), choice('egg', { price: 5 })]);

  it.each<[string, Product, string]>([
    ['adds the ticked choices', product([extras]), '11.00'],
    ['leaves out free choices', product([{ ...extras, freeChoices: '1' }]), '10.00'],
    ['takes the base price from a choice', product([size, extras]), '10.00'],
    ['multiplies by the quantity', product([extras], { quantity: 2 }), '22.00'],
    ['rounds half a cent up', product([], { price: 0.125 }), '0.13'],
  ])('is calculated from the price, the choices and the quantity: %s', (_, composed, price) =>
    expect(total(composed)).toBe(price),
  );

  it.each<[OrderType | null, string]>([
    ['delivery', '3.00'],
    ['takeaway', '1.50'],
    ['dinein', '6.00'],
    ['altdinein', '7.00'],
    [null, '3.00'],
    [null, '3.00'],
  ])('uses the prices for the order type %s', (orderType, price) => {
    const milk = chosen('milk', { price: 1, price_takeaway: '0.50', price_dinein: 2 });
    const coffee = product([option('milk', [milk])], {
      price: 2,
      price_takeaway: 1,
      price_dinein: 4,
      price_alt_dinein: 5,
    });
    expect(composeProduct(coffee, { ...context, orderType }).productTotal).toBe(price);
  });

  it('includes the parts of a bundle with the prices that the bundle sets for them', () => {
    const menu = choice('menu', { bundle: true, bundle_options: { override_product_prices: { price: '5' } } });
    const pizza = composeProduct(product([extras]), { ...context, bundleSlot: { product: product(), choice: menu } });
    expect(pizza.productTotal).toBe('8.00');
    expect(total(product([option('main', [{ ...menu, is_preselected: true, bundled_product: pizza }])]))).toBe('16.00');
  });

  it.each<[string, Partial<Product>, string, Record<string, string | number>]>([
    ['includes the cheapest option for free', {}, '9.50', { a: '1.50', b: 0 }],
    ['reduces the price of the cheapest option', { parent_discount: 50 }, '9.90', { a: '1.50', b: '0.40' }],
    [
      'reduces the price of all options',
      { parent_discount: '50', allOptionsParentDiscount: true },
      '9.15',
      { a: '0.75', b: '0.40' },
    ],
  ])('applies the discount on options: %s', (_, fields, price, shares) => {
    const options = [option('a', [chosen('x', { price: 1.5 })]), option('b', [chosen('y', { price: 0.8 })])];
    const wishes = option('wishes', [], { type: 'field', template: 'comments' });
    const composed = composeProduct(product([...options, wishes], { free_parent_option: true, ...fields }), context);
    expect(composed.productTotal).toBe(price);
    expect(
      Object.fromEntries(
        composed.options!.slice(0, 2).map(option => [option.option_id, option.option_parent_total_price]),
      ),
    ).toEqual(shares);
  });

  it('counts an option once if choices in two other options activate it', () => {
    const activatesSauce = { dependentOptions: [{ option_id: 'sauce' }] };
    const sauce = option('sauce', [chosen('hot', { price: 1 })]);
    const options = [
      sauce,
      option('a', [chosen('x', { price: 2, ...activatesSauce })]),
      option('b', [chosen('y', { price: 2, ...activatesSauce })]),
      option('c', [choice('z')]),
    ];
    expect(total(product(options, { free_parent_option: true }))).toBe('13.00');
  });
});

describe('options that depend on others', () => {
  const base = option('base', [
    choice('thin', { dependentOptions: [{ option_id: 'edge' }] }),
    choice('thick', { dependenciesWhenNotPreselected: [{ option_id: 'sauce' }] }),
  ]);
  const edge = option('edge', [chosen('cheese', { price: 2 })]);
  const sauce = option('sauce', [chosen('hot', { price: 1 })]);
  const pizza = composeProduct(product([base, edge, sauce]), context);
  const pick = (id: string, fields: Partial<OptionChoice> = {}): ProductOption => ({
    ...base,
    choices: base.choices!.map(choice =>
      choice.choice_id === id ? { ...choice, is_preselected: true, ...fields } : choice,
    ),
  });

  it.each<[string, ProductOption, string[], string]>([
    ['no choice ticked', base, ['sauce'], '9.00'],
    ['ticked choice activates an option', pick('thin'), ['edge', 'sauce'], '11.00'],
    ['ticked choice deactivates an option', pick('thick'), [], '8.00'],
    [
      'sold-out choice neither activates nor deactivates an option',
      pick('thick', { availableTotal: false }),
      [],
      '8.00',
    ],
  ])('updates the active options and the total of the product: %s', (_, changed, shown, price) => {
    const composed = changeOption(pizza, changed, context);
    expect(composed.options!.filter(option => option.showDependent).map(option => option.option_id)).toEqual(shown);
    expect(composed.productTotal).toBe(price);
    // An option that is activated again counts its ticked choices immediately.
    const counts = composed.options!.slice(1).map(option => option.optionData?.maxChoices);
    expect(counts).toEqual([Number(shown.includes('edge')), Number(shown.includes('sauce'))]);
  });

  it('activates options that depend on later ones, but none that only depend on each other', () => {
    const activates = (id: string) => ({ dependentOptions: [{ option_id: id }] });
    const options = [
      option('c', [choice('x')]),
      option('b', [chosen('x', activates('c'))]),
      option('a', [chosen('x', activates('b'))]),
      option('chicken', [chosen('x', activates('egg'))], { showDependent: true }),
      option('egg', [chosen('x', activates('chicken'))]),
    ];
    const composed = composeProduct(product(options), context);
    expect(composed.options!.map(option => option.showDependent)).toEqual([true, true, undefined, false, false]);
  });
});

it.each<[string, OptionChoice, number]>([
  ['no choice ticked', choice('dozen'), 1],
  ['quantity of the ticked choice', chosen('piece', { quantity: 3 }), 3],
  ['two packs of six', chosen('pack', { quantity: 2, productQuantityMultiplier: '6' }), 12],
  ['choice with a price is ignored', chosen('bag', { quantity: 3, price: 1 }), 1],
])(
  'calculates the quantity of a product if the customer selects it by choices such as "pack of six": %s',
  (_, pieces, quantity) => {
    const counting = { quantityInChoices: true, productQuantityChangeChoices: true };
    const eggs = product([option('pieces', [pieces], counting)], { quantityOnlyFromChoices: true, quantity: 9 });
    expect(composeProduct(eggs, context).quantity).toBe(quantity);
  },
);

it('sets the points that a product earns, except for promotional products and their parts', () => {
  const pointsRule = { points_ratio: 1, amount_ratio: 2 };
  const pizza = product([], { category: { category_id: 'pizzas' }, price: 7.5 });
  expect(composeProduct(pizza, { ...context, pointsRule }).points_to_earn).toBe(4);
  const deal = { ...pizza, promo: true };
  expect(composeProduct(deal, { ...context, pointsRule }).points_to_earn).toBeUndefined();
  const bundleSlot = { product: deal, choice: choice('pizza') };
  expect(composeProduct(pizza, { ...context, pointsRule, bundleSlot }).points_to_earn).toBeUndefined();
});
