import type { Category } from '../core/records/catalog';
import type { CartProduct, OptionChoice, Product, ProductOption } from '../core/records/product';
import { isOrderable } from './availability/availability';
import { toCartLine } from './cart-lines/to-cart-line';
import { validateProduct } from './options/option-validation';
import { choice, chosen, context as composing, option, product } from './options/samples';
import { type ProductContext, prepareProduct } from './prepare-product';
import { shapeCatalog } from './shape-catalog';

const store = { store_id: 's', enable_customer_pricelists: true, enable_customer_pricelists_quenvo: true };
const context: ProductContext = {
  ...composing,
  store,
  now: new Date('2025-06-02T12:00+03:00'),
  categories: [],
  menu: [],
  customerPricelist: null,
  customerPromotions: null,
  zeroPrices: false,
  selectedPreorderDate: null,
  selectedAddress: null,
  validDeliveryAreas: null,
};

const lunchTime = { active: true, time_periods: [{ start: 36000, stop: 50400, price: 6 }] };
const happyHour = { priceScheduleActive: true, priceSchedule: Array.from({ length: 7 }, () => lunchTime) };
const customerPricelist = [{ product_id: 'pizza', price: 5 }];

it.each<[string, Partial<Product>, Partial<ProductContext>, string]>([
  ['normal price', {}, {}, '9.00'],
  ['price of the current hour', happyHour, {}, '7.00'],
  ["price from the customer's own list", happyHour, { customerPricelist }, '6.00'],
  [
    "own list ignored by a store that doesn't use such lists",
    {},
    { customerPricelist, store: { store_id: 's' } },
    '9.00',
  ],
  ['hidden prices', {}, { customerPricelist, zeroPrices: true }, '0.00'],
])('sets the price of a product: %s', (_, fields, changes, price) => {
  const pizza = product([option('extras', [chosen('egg', { price: 1 })])], fields);
  expect(prepareProduct(pizza, { ...context, ...changes }).productTotal).toBe(price);
});

it.each<[string, Partial<Product>, number]>([
  ['1 piece', { quantity: undefined }, 1],
  ['1 step', { enable_quantity_step: true, quantity_step: '0.5' }, 0.5],
  ['minimum quantity', { enable_quantity_step: true, quantity_step: 0.5, min_quantity: '2' }, 2],
  ['fixed quantity', { enable_quantity_step: true, quantity_step: 0.5, disable_qty: true, quantity: 3 }, 3],
])('sets the initial quantity of a product: %s', (_, fields, quantity) => {
  expect(prepareProduct(product([], fields), context).quantity).toBe(quantity);
});

it('sets the minimum of a required option to 0.5 instead of 1 if its choice is sold in steps of 0.5', () => {
  const cheese = option('cheese', [chosen('feta', { quantityInChoicesStep: 0.5, quantity: undefined })]);
  const [prepared] = prepareProduct(product([{ ...cheese, is_require: true }]), context).options!;
  expect(prepared).toMatchObject({ minChoices: 0.5, choices: [{ quantity: 0.5 }] });
});

it('converts quantities of choices that arrive as text, to which plus would append a digit', () => {
  const cheese = option('cheese', [chosen('feta', { quantity: '2' as unknown as number })]);
  expect(prepareProduct(product([cheese]), context).options).toMatchObject([{ choices: [{ quantity: 2 }] }]);
});

it('unticks preselected choices that are sold out', () => {
  const cheese = option('cheese', [chosen('feta'), chosen('brie', { availableTotal: false })]);
  const [prepared] = prepareProduct(product([cheese]), context).options!;
  expect(prepared.choices).toMatchObject([{ is_preselected: true }, { is_preselected: false }]);
});

it.each<[string, ProductContext['customerPromotions'], string[]]>([
  ['customer without reserved promotions', null, ['Two for one']],
  [
    'customer with a reserved promotion',
    [{ description: '-20%', exclusiveMobilesActive: true, appliesToCategoriesOrProducts: [{ id: 'pizzas' }] }],
    ['Two for one', '-20%'],
  ],
])('lists the promotions of a product: %s', (_, customerPromotions, expected) => {
  const promotions = [
    { id: '1', description: 'Two for one' },
    { id: '2', description: 'Staff', exclusiveMobilesActive: true },
  ];
  const pizza = prepareProduct(product([], { category_id: 'pizzas', promotions }), { ...context, customerPromotions });
  expect(pizza.promotions?.map(promotion => promotion.description)).toEqual(expected);
});

const closed = { availableTotal: false };
const promotional = { promoCategory: true, check_promo_category_products_availability: true };

it.each<[string, string[], Record<string, Partial<Category>>, boolean]>([
  ['main category open', ['pizzas'], { pizzas: {} }, true],
  ['main category closed', ['pizzas'], { pizzas: closed }, false],
  ['main category missing', ['gone'], { pizzas: {} }, true],
  ['main category missing, other one closed', ['gone'], { pizzas: closed }, false],
  ['main category closed, promotional one open', ['pizzas', 'offer'], { pizzas: closed, offer: promotional }, false],
])(
  'checks whether a product can be ordered, with the same result in the catalog and in the details: %s',
  (_, categoryIds, flags, orderable) => {
    const open = { activeTotal: true, availableTotal: true };
    const categories = categoryIds.map(category_id => ({ category_id }));
    const pizza = product([], { ...open, category_id: categoryIds[0], categories });
    const catalog = Object.entries(flags).map(([category_id, flag]) => ({
      category_id,
      ...open,
      ...flag,
      products: [pizza],
    }));
    const shaped = shapeCatalog({ success: true, catalog }, { store }).categories;
    const cards = shaped.flatMap(({ products }) => products ?? []);
    const details = prepareProduct(pizza, { ...context, categories: shaped, menu: catalog });
    expect([...cards, details].map(isOrderable)).toEqual([...cards, details].map(() => orderable));
  },
);

describe('product opened from a cart line', () => {
  const sauces = option('sauces', [choice('hot', { price: 1 }), chosen('mild'), choice('sweet')]);
  const wishes = option('wishes', [], { type: 'field' });
  const sides = option('side', [choice('chips', { price: 2 })]);
  const line = (options: ProductOption[]): CartProduct => ({ ...product(options), cart_id: '7', quantity: 2 });
  const reopened = (current: ProductOption[], former: ProductOption[]) =>
    prepareProduct(product(current), context, line(former));
  const quantities = ({ options = [] }: Product) =>
    Object.fromEntries(
      options
        .flatMap(({ choices = [] }) => choices.filter(choice => choice.is_preselected))
        .map(choice => [choice.title, choice.quantity]),
    );

  it.each<[string, Partial<ProductOption>, OptionChoice[], Record<string, number>]>([
    ['ticks them instead of the preselected ones', {}, [chosen('hot', { quantity: 3 })], { hot: 3 }],
    ['ticks nothing if the line has no choices', {}, [], {}],
    ['skips choices that no longer exist', {}, [chosen('gone'), chosen('sweet')], { sweet: 1 }],
    [
      'limits them to the current maximum',
      { maxChoices: '3' },
      [chosen('hot', { quantity: 2 }), chosen('sweet', { quantity: 4 }), chosen('mild')],
      { hot: 2, sweet: 1 },
    ],
    ['skips choices that are sold out', { choices: [choice('hot', { availableTotal: false })] }, [chosen('hot')], {}],
    [
      'keeps the weight although its steps have changed',
      { choices: [choice('hot', { quantityInChoicesStep: 0.25 })] },
      [chosen('hot', { quantityInChoicesStep: 0.5, quantity: 1.5 })],
      { hot: 1.5 },
    ],
  ])('restores the choices of the cart line: %s', (_, currentFields, formerChoices, kept) => {
    expect(quantities(reopened([{ ...sauces, ...currentFields }], [{ ...sauces, choices: formerChoices }]))).toEqual(
      kept,
    );
  });

  it("keeps the line's id, quantity and comment, and the choices in dependent options", () => {
    const hot = { ...sauces.choices![0], dependentOptions: [{ option_id: 'side' }] };
    const now = [{ ...sauces, choices: [hot] }, sides, wishes];
    const former = [
      { ...sauces, choices: [{ ...hot, is_preselected: true }] },
      { ...sides, choices: [chosen('chips')] },
      { ...wishes, text: 'No salt' },
    ];
    const pizza = reopened(now, former);
    expect(pizza).toMatchObject({ cart_id: '7', quantity: 2, productTotal: '22.00' });
    expect(pizza.options![2].text).toBe('No salt');
    expect(quantities(pizza)).toEqual({ hot: 1, chips: 1 });
  });

  it('produces the same cart line again if nothing is changed', () => {
    const first = toCartLine(
      reopened([sauces, wishes], [{ ...sauces, choices: [chosen('hot', { quantity: 2 })] }]),
      '7',
    );
    expect(toCartLine(prepareProduct(product([sauces, wishes]), context, first), '7')).toEqual(first);
  });
});

describe('cart line of a product with an unavailable option', () => {
  const dish = (options: ProductOption[]) => product(options, { price: 5 });
  const line = (options: ProductOption[], before?: Product) =>
    toCartLine(prepareProduct(dish(options), context, before), '7');

  it.each<[string, Partial<ProductOption>]>([
    ['sold out', { availableTotal: false }],
    ['no longer on the menu', { activeTotal: false }],
    ['for take-away only', { pickup: true }],
  ])(
    'drops the choices of the option if it is %s, even if an earlier version of the line contained them',
    (_, obstacle) => {
      const options = [
        option('size', [chosen('big', { price: 18 })], { ...obstacle, changesBasePrice: true, is_require: true }),
        option('extras', [chosen('egg', { price: 2 }), chosen('ham')], { ...obstacle, maxChoices: '1' }),
      ];
      const first = line(options);
      expect(first.productTotal).toBe('5.00');
      expect(first.options!.flatMap(({ choices }) => choices)).toEqual([]);
      expect(validateProduct({ ...first, selectedProductId: '' }, context).valid).toBe(true);

      const before = { ...first, options: options.map(option => ({ ...option, availableTotal: true })) };
      for (const old of [first, before]) expect(line(options, old)).toMatchObject(first);
    },
  );

  it('contains the default ingredients of the option, although the customer can no longer change them', () => {
    const defaultIngredients = {
      reverseChoices: true,
      preselectedChoices: ['feta', 'onion'],
      allPreselectedLabel: 'As it comes',
    };
    const ingredients = option(
      'salad',
      [chosen('feta'), chosen('onion'), choice('egg', { price: 1 })],
      defaultIngredients,
    );
    const changed = line([ingredients], dish([{ ...ingredients, choices: [chosen('feta'), chosen('egg')] }]));
    expect(changed).toMatchObject({
      productTotal: '6.00',
      options: [{ choicesComment: expect.stringContaining('egg') }],
    });
    const soldOut = [{ ...ingredients, availableTotal: false }];
    for (const before of [undefined, changed]) {
      expect(line(soldOut, before)).toMatchObject({
        productTotal: '5.00',
        options: [{ choicesComment: 'As it comes' }],
      });
    }
  });
});

it('creates a cart line with ticked choices and all default ingredients, but no pictures and descriptions', () => {
  const picture = { true: { '16x9': { path: 'pizza' } } };
  const hidden = { dependenciesVariable: [{} as never], showDependent: false };
  const line = toCartLine(
    product(
      [
        option('size', [
          chosen('big', { image: picture }),
          choice('small'),
          chosen('sold-out', { availableTotal: false }),
        ]),
        option('hidden', [chosen('x')], hidden),
        option('salad', [chosen('onion'), choice('olive')], {
          preselectedChoices: ['onion', 'olive'],
          always_open: true,
        }),
      ],
      { image: picture, description: 'Round', productTotal: '9.00' },
    ),
    '7',
  );
  expect(line).toMatchObject({ cart_id: '7', noImageProduct: false, productTotal: '9.00' });
  expect(line.options!.map(({ choices }) => choices!.map(choice => choice.title))).toEqual([
    ['big'],
    ['onion', 'olive'],
  ]);
  expect(JSON.stringify(line)).not.toMatch(/"image"|description|always_open/);
});
