import type { OptionChoice, Product, ProductOption } from '../../core/records/product';
import { chosen, option, product, translate } from './samples';
import { summaryOf } from './summary';

/** Returns the summary as it is displayed. */
const textOf = (summarized: Product, orderType: Parameters<typeof summaryOf>[1] = 'delivery', part?: boolean): string =>
  summaryOf(summarized, orderType, translate, part)
    .map(({ title, price, text, choices, products }) =>
      [
        title,
        price,
        text,
        choices.map(choice => [choice.label, choice.price].filter(Boolean).join(' ')).join(', '),
        ...products.map(
          ({ product: child, quantity }) => `${quantity}${child.name} [${textOf(child, orderType, true)}]`,
        ),
      ]
        .filter(Boolean)
        .join(' '),
    )
    .join(' | ');

const cheese = chosen('Cheese', { price: '0.50' });
const ham = chosen('Ham', { price: '0.70', price_takeaway: '0.80' });
const cola: Product = {
  ...product([option('Ice', [chosen('none')]), option('Note', [], { type: 'field', text: 'cold' })]),
  name: 'Cola',
  quantity: 2,
};
const inBundle = (fields: Partial<OptionChoice> = {}) =>
  option('Drink', [chosen('c', { bundle: true, bundled_with_product_id: 'cola', bundled_product: cola, ...fields })]);

it.each<[string, ProductOption, Partial<Product>, string]>([
  ['choices with prices', option('Extras', [cheese, ham]), {}, 'Extras: Cheese 0.50€, Ham 0.70€'],
  ['nothing for an unticked choice', option('Extras', [{ ...cheese, is_preselected: false }]), {}, ''],
  ['only the title if a required choice is missing', option('Size', [], { is_require: true }), {}, 'Size:'],
  ['free choice', option('Extras', [{ ...cheese, isFree: true }]), {}, 'Extras: Cheese free-choice'],
  [
    'price text of the composed choice',
    option('Extras', [{ ...cheese, choicePriceComment: ' x2: 1.00€' }]),
    {},
    'Extras: Cheese x2: 1.00€',
  ],
  ['short name of a choice', option('Extras', [{ ...cheese, printLabel: 'Chs' }]), {}, 'Extras: Chs 0.50€'],
  ['no choice with `doNotPrint`', option('Extras', [{ ...cheese, doNotPrint: true }, ham]), {}, 'Extras: Ham 0.70€'],
  ['no title for an option with `doNotPrint`', option('Extras', [cheese], { doNotPrint: true }), {}, 'Cheese 0.50€'],
  [
    'only the changes to default ingredients',
    option('Salad', [cheese], { reverseChoices: true, choicesComment: 'without: onion' }),
    {},
    'Salad: without: onion',
  ],
  [
    'choices of an option with default ingredients but no summary of changes',
    option('Salad', [cheese], { reverseChoices: true }),
    {},
    'Salad: Cheese 0.50€',
  ],
  [
    'free option',
    option('Drink', [], { is_require: true, parent_free: true, option_parent_total_price: 0 }),
    {},
    'Drink: (free)',
  ],
  [
    'option at a reduced price',
    option('Drink', [], { is_require: true, parent_free: true, option_parent_total_price: '3.50' }),
    { parent_discount: 20 },
    'Drink: 3.50€ (-20%)',
  ],
  ['nothing for an inactive option', option('Extras', [cheese], { dependenciesVariable: [{}] as never }), {}, ''],
  ['typed comment', option('Comments', [], { type: 'field', text: 'no onions' }), {}, 'Comments: no onions'],
  ['bundled product without its comments', inBundle(), {}, 'Drink: Cola [Ice: none]'],
  [
    'bundled product with its quantity',
    inBundle({ bundle_options: { enable_bundle_product_quantity: true } }),
    {},
    'Drink: 2 XCola [Ice: none]',
  ],
])('summarizes the choices of a product: %s', (_, summarized, fields, expected) => {
  expect(textOf(product([summarized], fields))).toBe(expected);
});

it('summarizes choices with their prices for the order type', () => {
  const dish = product([option('Extras', [cheese, ham])]);
  expect(textOf(dish, 'takeaway')).toBe('Extras: Cheese 0.50€, Ham 0.80€');
});
