import type { CartProduct } from '../core/records/product';
import type { PreorderContext } from '../products/availability/preorder';
import { bundleChoice, bundleOption } from '../products/options/samples';
import { canBeRepeated, mergeFetchedLines, needsPreorder, withCurrentAvailability } from './previous-order-lines';

const line = (cart_id: string, more: Partial<CartProduct> = {}): CartProduct => ({
  cart_id,
  product_id: `p${cart_id}`,
  category: { category_id: 'c' },
  activeTotal: true,
  availableTotal: true,
  product_categories_active_check: true,
  product_categories_availability_check: true,
  ...more,
});

describe('a line of a previous order', () => {
  const onlyByPreorder = { availableTotal: false, tags: { availableForPreorder: true } };
  const store = { store_id: 's', preorderActive: true };
  it.each([
    ['on the menu', {}, 'repeat'],
    ['a gift', { gift: true }, 'nothing'],
    ['sold out', { availableTotal: false }, 'nothing'],
    ['in an unavailable category', { product_categories_availability_check: false }, 'nothing'],
    ['no longer on the menu', { category: undefined }, 'nothing'],
    ['available by preorder only', onlyByPreorder, 'preorder'],
    [
      'available by preorder only, but not in its category',
      { ...onlyByPreorder, hideAvailableForPreorderTag: true },
      'nothing',
    ],
    ['a gift and available by preorder only', { ...onlyByPreorder, gift: true }, 'nothing'],
  ])('for a product that is %s (%j), offers the action "%s"', (_, fields, expected) => {
    const orderLine = line('1', fields);
    expect(canBeRepeated(orderLine) ? 'repeat' : needsPreorder(orderLine, { store }) ? 'preorder' : 'nothing').toBe(
      expected,
    );
  });

  it('offers no preorder if the store takes none', () => {
    expect(needsPreorder(line('1', onlyByPreorder), { store: { ...store, preorderActive: false } })).toBe(false);
  });
});

describe('withCurrentAvailability', () => {
  const open = { activeTotal: true, availableTotal: true };
  const noon = { date: '02-06-2025', hour: '12:00' };
  const byPreorder = { availableTotal: false, tags: { availableForPreorder: true } };
  const wine = line('2', { ...byPreorder, needsEdit: true });
  const drink = bundleOption('drink', [bundleChoice('wine', {}, { is_preselected: true, bundled_product: wine })]);
  const feast = line('1', { ...byPreorder, options: [drink] });
  const context: PreorderContext = {
    now: new Date('2025-06-02T08:00+03:00'),
    store: { store_id: 's', preorderActive: true },
    selectedPreorderDate: null,
    categories: [
      { category_id: 'c', ...open },
      { category_id: 'ahead', promoCategory: true, tags: byPreorder.tags, ...open, products: [feast, wine] },
    ],
  };

  it('lets the customer repeat a set menu that needs a preorder, once the time is chosen', () => {
    expect(needsPreorder(withCurrentAvailability(feast, context), context)).toBe(true);
    const preorderedFeast = withCurrentAvailability(feast, { ...context, selectedPreorderDate: noon });
    expect(canBeRepeated(preorderedFeast)).toBe(true);
    expect(preorderedFeast.needsEdit).toBe(false);
  });

  it('removes the preorder tags of the former order', () => {
    const pie = line('3', { tags: { initializationActivePreorder: true, veg: true } });
    expect(withCurrentAvailability(pie, context).tags).toEqual({ veg: true });
  });
});

it('does not restore former quantities or removed lines when a previous order is fetched again', () => {
  const before = [line('1'), line('2'), line('3')];
  const shown = [line('1'), line('2', { quantity: 4, productTotal: '8.00' })];
  const update = { productTotal: '3.00', availableTotal: false, needsEdit: true };
  const fetched = ['1', '2', '3', '4'].map(id => line(id, update));
  expect(mergeFetchedLines(fetched, shown, before)).toEqual([
    fetched[0],
    line('2', { quantity: 4, productTotal: '8.00', availableTotal: false }),
    fetched[3],
  ]);
  // Without an earlier response, the fetched lines replace all lines on screen.
  expect(mergeFetchedLines(fetched, shown, [])).toEqual(fetched);
});
