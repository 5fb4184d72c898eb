import type { CartCustomOption, CartCustomOptionChoice } from '../../core/records/cart';
import { judgeExtras, offeredExtras, nextQuantity, tipsOf, withToggledChoice } from './extras-rules';

const option = (type: CartCustomOption['type'], fields: Partial<CartCustomOption> = {}): CartCustomOption => ({
  timestamp: type,
  type,
  active: true,
  choices: [{ timestamp: 'a' }, { timestamp: 'b' }],
  ...fields,
});

it('lists options by their place, those without one by their title, quantities last', () => {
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
  const listed = offeredExtras(options, { pickup: true, dinein: false }).map(({ title }) => title);
  expect(listed).toEqual(['first', 'second', 'Bread', 'Sauce', 'tip']);
});

it.each<
  [string, Partial<CartCustomOption>, Partial<CartCustomOptionChoice>, 'increase' | 'decrease', number | undefined]
>([
  ['up to its limit', {}, { qty: 1, max: 2 }, 'increase', 2],
  ['no further', {}, { qty: 2, max: 2 }, 'increase', undefined],
  ['further for a tip', { preNameId: 'delivery_tip' }, { qty: 2, max: 2 }, 'increase', 3],
  ['down to none', {}, { qty: 1 }, 'decrease', 0],
  ['up to its least at once', {}, { min: 2 }, 'increase', 2],
  ['down to none from its least', {}, { qty: 2, min: 2 }, 'decrease', 0],
  ['down to one where it replaces others', { type: 'radio' }, { qty: 1 }, 'decrease', undefined],
])('a quantity steps %s', (_, fields, choice, direction, qty) =>
  expect(nextQuantity(option('checkbox', fields), { timestamp: 'a', ...choice }, direction)).toBe(qty),
);

it('what the store has put in itself stays', () =>
  expect(nextQuantity(option('checkbox'), { timestamp: 'a', qty: 1, min: 1 }, 'decrease', 1)).toBeUndefined());

it('a radio button takes the place of the others, quantity and all', () => {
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

describe('an order goes out', () => {
  const translate = (key: string) => key.split('.')[1];
  const chosen = (fields: object) => ({ choices: [{ timestamp: 'a', selected: true, text: 'Hi', ...fields }] });
  const needed = { isRequired: true };

  it.each<[string, CartCustomOption[], string[]]>([
    ['not without a required choice', [option('radio', needed)], ['cartCustomOptions.you-have-to-select-one-choice']],
    [
      'not without required words',
      [option('text', { ...needed, ...chosen({ text: ' ' }) })],
      ['cartCustomOptions.you-have-to-write-something'],
    ],
    [
      'once both are there',
      [option('radio', { ...needed, ...chosen({}) }), option('text', { ...needed, ...chosen({}) })],
      [],
    ],
    ['when nothing can be chosen now', [option('radio', { ...needed, ...chosen({ outOfPeriod: true }) })], []],
    [
      'not below the minimum of a choice',
      [option('checkbox', { minOrderCheckChoices: true, ...chosen({ minOrder: '20' }) })],
      ['option-has-min-order 20.00€'],
    ],
    ['below a minimum that nobody checks', [option('checkbox', chosen({ minOrder: '20' }))], []],
    ['whatever is missing in a quantity', [option('radio', { ...needed, qtyEnabled: true })], []],
  ])('%s', (_, options, errorMessages) => {
    expect(judgeExtras(options, '15.50', translate).errorMessages).toEqual(errorMessages);
  });

  it('with the option at fault named', () => {
    const fine = option('checkbox', { minOrderCheckChoices: true, ...chosen({ minOrder: 10 }) });
    const small = option('radio', { minOrderCheckChoices: true, ...chosen({ minOrder: 20 }) });
    expect(judgeExtras([fine, small], '15.50', translate).minOrderOptions).toEqual([small]);
  });
});

it.each([
  ['0.50', ['0.50€ 1', '1€ 2', '2€ 4', '5€ 10']],
  [0.1, ['0.50€ 5', '1€ 10', '2€ 20', '5€ 50']],
  [1, ['1€ 1', '2€ 2', '5€ 5']],
  [2, []],
  [0.3, []],
  [undefined, []],
])('a tip in pieces of %s is what its button says, or counted by hand', (price, expected) => {
  expect(tipsOf(price).map(({ text, qty }) => `${text} ${qty}`)).toEqual(expected);
});
