import type { Product, ProductOption } from '../../core/records/product';
import { toCartLine } from '../cart-lines/to-cart-line';
import { withPart } from './bundles';
import { stepPart, withEmptyParts } from './counted-parts';
import { composeProduct } from './option-rules';
import { validateProduct } from './option-validation';
import { choice, context, option, bundleChoice, bundleOption, product } from './samples';

describe('bundle part that starts with the quantity 0', () => {
  const side = bundleOption('side', [bundleChoice('fries', { enable_bundle_product_quantity: true })], {
    bundle_options: { preselectedQuantityZero: true },
  });
  const required = option('salt', [choice('much')], { is_require: true });
  const menuWith = (quantity: number, fields: Partial<ProductOption> = {}) => {
    const fries = product([required], { price: 2, quantity });
    const sideWithFries = { ...withPart(side, side.choices![0], fries), ...fields };
    return composeProduct(product([sideWithFries], { price: 9 }), context);
  };

  it('is treated as not ordered while its quantity is 0', () => {
    const menu = menuWith(0);
    expect(menu.productTotal).toBe('9.00');
    expect(validateProduct({ ...menu, selectedProductId: '' }, context).valid).toBe(true);
    const line = toCartLine(menu, '1');
    expect(line.options![0].choices).toEqual([]);
    expect(withEmptyParts(product([side])).options![0].choices![0].is_preselected).toBe(true);
  });

  it.each<[string, Product, boolean]>([
    ['does not satisfy a required option', menuWith(0, { is_require: true }), false],
    ['does not count as a choice in a menu that needs one', { ...menuWith(0), must_select_something: true }, false],
    ['does not have to be opened (`autoOpenOption`)', menuWith(0, { autoOpenOption: true }), true],
  ])('%s while its quantity is 0', (_, menu, valid) => {
    expect(validateProduct({ ...menu, selectedProductId: '' }, context).valid).toBe(valid);
  });

  it('is charged per piece', () => expect(menuWith(2).productTotal).toBe('13.00'));

  it('needs its required choices if its quantity is above 0', () => {
    expect(validateProduct({ ...menuWith(2), selectedProductId: '' }, context)).toMatchObject({
      valid: false,
      invalidOption: { bundle_option_id: 'side', choice_id: 'fries' },
    });
  });

  const kilos = { enable_quantity_step: true, quantity_step: 2 };
  it.each<[string, Partial<Product>, 'increase' | 'decrease', number, number]>([
    ['one piece more', {}, 'increase', 50, 51],
    ['one piece less', {}, 'decrease', 1, 0],
    ['one step more', kilos, 'increase', 4, 6],
    ['no step beyond the maximum', { ...kilos, max_quantity: 10 }, 'increase', 8, 8],
    ['no step below the minimum', { ...kilos, min_quantity: 4 }, 'decrease', 4, 4],
    ['to 0 from a quantity of one step', { ...kilos, min_quantity: 4 }, 'decrease', 2, 0],
    ['no piece less than 0', {}, 'decrease', 0, 0],
    ['one piece less, even if sold out', { availableTotal: false }, 'decrease', 2, 1],
  ])('gets a new quantity after a press on plus or minus: %s', (_, fields, direction, quantity, next) => {
    expect(stepPart(side, product([], { ...fields, quantity }), direction).quantity).toBe(next);
  });

  it('increases or decreases by one pack per press if it is sold in packs', () => {
    const rules = { enable_bundle_product_quantity: true, bundleProductQuantityMultiplierFromChoices: true };
    const eggs = { ...side, choices: [bundleChoice('eggs', rules)] };
    const packs = option('packs', [choice('one'), choice('six', { productQuantityMultiplier: '6' })], {
      rdc_migrated: true,
      productQuantityChangeChoices: true,
      quantityInChoices: true,
    });
    const fields = { quantityOnlyFromChoices: true, product_categories_availability_check: true, max_quantity: 6 };
    const menuWithEggs = (part: Product) =>
      composeProduct(product([withPart(eggs, eggs.choices[0], part)], { price: 9 }), context);
    const eggsIn = (menu: Product) => menu.options![0].choices![0].bundled_product!;

    const none = menuWithEggs(product([packs], { ...fields, price: 0.5, quantity: 0 }));
    const steps = ['increase', 'increase', 'decrease', 'decrease', 'decrease'] as const;
    const menus = steps.reduce(
      (before, step) => [...before, menuWithEggs(stepPart(eggs, eggsIn(before.at(-1)!), step))],
      [none],
    );
    expect(menus.map(menu => menu.productTotal)).toEqual(['9.00', '12.00', '15.00', '12.00', '9.00', '9.00']);
    const two = eggsIn(menus[2]);
    expect(two).toMatchObject({ quantity: 12, options: [{ choices: [{}, { is_preselected: true, quantity: 2 }] }] });
    expect(stepPart(eggs, { ...two, availableTotal: false }, 'increase').quantity).toBe(0);
  });
});
