import type { CartCustomOption, CartCustomOptionChoice } from '../../core/records/cart';
import { validateExtras, availableExtras, nextQuantity, tipsOf, withToggledChoice } from './extras-rules';

const option = (type: CartCustomOption['type'], fields: Partial<CartCustomOption> = {}): CartCustomOption => ({
  timestamp: type,
  type,
  active: true,
  choices: [{ timestamp: 'a' }, { timestamp: 'b' }],
  ...fields,
});

it('sorts extras by position, then title, and puts those with plus and minus buttons last', () => {
  const titles = ['Sauce', 'Bread', 'second', 'first', 'tip', 'bag'];
  const fields: Partial<CartCustomOption>[] = [
    {},
    { position: 0 },
    { position: 2 },
    { position: 1 },
    { position: 1, qtyEnabled: true },
    { type: 'plasticTax' },
  ];
  const options = fields.map((one, i) => option('checkbox', { title: titles[i], ...one }));
  const listed = availableExtras(options, { pickup: true, dinein: false }).map(({ title }) => title);
  expect(listed).toEqual(['first', 'second', 'Bread', 'Sauce', 'tip']);
});

it.each<
  [string, Partial<CartCustomOption>, Partial<CartCustomOptionChoice>, 'increase' | 'decrease', number | undefined]
>([
  ['increases a quantity up to its maximum', {}, { qty: 1, max: 2 }, 'increase', 2],
  ['does not increase a quantity above its maximum', {}, { qty: 2, max: 2 }, 'increase', undefined],
  [
    'increases a tip above its maximum, because tips have no limit',
    { preNameId: 'delivery_tip' },
    { qty: 2, max: 2 },
    'increase',
    3,
  ],
  ['decreases a quantity to zero', {}, { qty: 1 }, 'decrease', 0],
  ['increases a quantity from zero to its minimum', {}, { min: 2 }, 'increase', 2],
  ['decreases a quantity from its minimum to zero', {}, { qty: 2, min: 2 }, 'decrease', 0],
  ['does not decrease the quantity of a radio button below one', { type: 'radio' }, { qty: 1 }, 'decrease', undefined],
])('returns the quantity of a choice after a tap on plus or minus: %s', (_, fields, choice, direction, qty) =>
  expect(nextQuantity(option('checkbox', fields), { timestamp: 'a', ...choice }, direction)).toBe(qty),
);

it('does not decrease a preselected quantity below its minimum after a tap on minus', () =>
  expect(nextQuantity(option('checkbox'), { timestamp: 'a', qty: 1, min: 1 }, 'decrease', 1)).toBeUndefined());

it('deselects all other radio buttons and resets their quantities when the customer selects one', () => {
  const choices = [
    { timestamp: 'a', selected: true, qty: 3 },
    { timestamp: 'b', min: 2 },
  ];
  const sauces = option('radio', { qtyEnabled: true, choices });
  expect(withToggledChoice(sauces, choices[1], true).choices).toMatchObject([
    { selected: false, qty: 0 },
    { selected: true, qty: 2 },
  ]);
  expect(withToggledChoice(sauces, choices[0], false).choices).toMatchObject([{ selected: false, qty: 0 }, { min: 2 }]);
});

describe('validateExtras()', () => {
  const translate = (key: string) => key.split('.')[1];
  const chosen = (fields: object) => ({ choices: [{ timestamp: 'a', selected: true, text: 'Hi', ...fields }] });
  const needed = { isRequired: true };

  it.each<[string, CartCustomOption[], string[]]>([
    ['a required choice is missing', [option('radio', needed)], ['cartCustomOptions.you-have-to-select-one-choice']],
    [
      'a required text is missing',
      [option('text', { ...needed, ...chosen({ text: ' ' }) })],
      ['cartCustomOptions.you-have-to-write-something'],
    ],
    [
      'none if choice and text are given',
      [option('radio', { ...needed, ...chosen({}) }), option('text', { ...needed, ...chosen({}) })],
      [],
    ],
    ['none if no choice is available now', [option('radio', { ...needed, ...chosen({ outOfPeriod: true }) })], []],
    [
      'the order is below the minimum of a choice',
      [option('checkbox', { minOrderCheckChoices: true, ...chosen({ minOrder: '20' }) })],
      ['option-has-min-order 20.00€'],
    ],
    ['none for a minimum that the store has not enabled', [option('checkbox', chosen({ minOrder: '20' }))], []],
    [
      'none for an extra with quantities, which is never required',
      [option('radio', { ...needed, qtyEnabled: true })],
      [],
    ],
  ])('returns the errors that stop an order: %s', (_, options, errorMessages) => {
    expect(validateExtras(options, '15.50', translate).errorMessages).toEqual(errorMessages);
  });

  it('returns the extra whose minimum order is not reached, so that the error message can name the extra', () => {
    const valid = option('checkbox', { minOrderCheckChoices: true, ...chosen({ minOrder: 10 }) });
    const invalid = option('radio', { minOrderCheckChoices: true, ...chosen({ minOrder: 20 }) });
    expect(validateExtras([valid, invalid], '15.50', translate).minOrderOptions).toEqual([invalid]);
  });
});

it.each([
  ['0.50', ['0.50€ 1', '1€ 2', '2€ 4', '5€ 10']],
  [0.1, ['0.50€ 5', '1€ 10', '2€ 20', '5€ 50']],
  [1, ['1€ 1', '2€ 2', '5€ 5']],
  [2, []],
  [0.3, []],
  [undefined, []],
])('offers tips that are multiples of the store’s smallest tip: %s', (price, expected) => {
  expect(tipsOf(price).map(({ text, qty }) => `${text} ${qty}`)).toEqual(expected);
});
