import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import type { PreorderDate } from '../core/records/delivery';
import { SetCurrentStoreId, SetStores } from '../core/store/app';
import { SetCustomerPricelist } from '../core/store/catalog';
import { SetSelectedPreorderDate } from '../core/store/delivery';
import { reducers } from '../core/store/root';
import { injectState } from '../core/store/state';
import { pickChoice, selectedChoices } from '../products/options/choices';
import { bundleChoice, bundleOption, choice, option, product } from '../products/options/samples';
import { type LoadedProduct, ProductLoader } from '../products/product-loader';
import { BundleParts } from './bundle-parts';
import { ProductComposer } from './product-composer';

const size = option('size', [choice('small'), choice('large', { price: 2 })], { type: 'radio', is_require: true });
const details = product([size], { price_takeaway: 6 });

describe('ProductComposer', () => {
  let composer: ProductComposer;
  let state: ReturnType<typeof injectState>;
  const load = vi.fn<(product_id: string) => Promise<LoadedProduct>>();

  beforeEach(async () => {
    load.mockResolvedValue({ details, categories: [] });
    TestBed.configureTestingModule({
      providers: [
        provideStore(reducers),
        provideTranslateService(),
        ProductComposer,
        BundleParts,
        { provide: ProductLoader, useValue: { load } },
      ],
    });
    state = TestBed.runInInjectionContext(injectState);
    const lists = { enable_customer_pricelists: true, enable_customer_pricelists_quenvo: true, preorderActive: true };
    state.dispatch(new SetStores([{ store_id: 'grill', ...lists }]), new SetCurrentStoreId('grill'));
    composer = TestBed.inject(ProductComposer);
    await composer.open('pizza');
  });

  const total = () => composer.product()?.productTotal;
  const chooseLarge = () => composer.editOption(pickChoice(composer.options()[0], 'large'));

  it('keeps choices and quantity when the prices for this customer have loaded', () => {
    chooseLarge();
    composer.setQuantity(2);
    expect(total()).toBe('20.00');
    state.dispatch(new SetCustomerPricelist([{ product_id: 'pizza', price: 5 }]));
    expect(total()).toBe('14.00');
  });

  it('makes a preorder product available only while a preorder time is chosen', async () => {
    const tags = { availableForPreorder: true };
    const cake = product([], { availableTotal: false, tags });
    const ahead = { category_id: 'later', promoCategory: true, tags, activeTotal: true, availableTotal: true };
    load.mockResolvedValue({ details: cake, categories: [{ ...ahead, products: [cake] }] });
    await composer.open('cake');

    const slot = { date: '02-06-2025', hour: '19:00' } as PreorderDate;
    const availability = () => [composer.product()?.availableTotal, !composer.product()?.hideAvailableForPreorderTag];
    expect(availability()).toEqual([false, true]);
    state.dispatch(new SetSelectedPreorderDate(slot));
    expect(availability()).toEqual([true, true]);
    composer.setQuantity(2);
    expect(availability()).toEqual([true, true]);
    state.dispatch(new SetSelectedPreorderDate(null));
    expect(availability()).toEqual([false, true]);
    expect(composer.product()?.quantity).toBe(2);
  });

  it('keeps the preselected drink of a set menu that needs a preorder time, until the time is chosen', async () => {
    const byPreorder = { availableTotal: false, tags: { availableForPreorder: true } };
    const wine = product([], { ...byPreorder, product_id: 'wine' });
    const drink = bundleOption('drink', [bundleChoice('wine', {}, { is_preselected: true })]);
    const feast = product([drink], { ...byPreorder, product_id: 'feast' });
    const open = { activeTotal: true, availableTotal: true };
    const ahead = {
      category_id: 'ahead',
      promoCategory: true,
      tags: byPreorder.tags,
      ...open,
      products: [wine, feast],
    };
    load.mockImplementation(async id => ({ details: id === 'wine' ? wine : feast, categories: [ahead] }));
    await composer.open('feast');
    TestBed.inject(BundleParts);

    const chosenDrink = () => selectedChoices(composer.options()[0])[0]?.bundled_product;
    await expect.poll(chosenDrink).toMatchObject({ product_id: 'wine', availableTotal: false });
    state.dispatch(new SetSelectedPreorderDate({ date: '02-06-2025', hour: '19:00' } as PreorderDate));
    expect(chosenDrink()).toMatchObject({ availableTotal: true, needsEdit: false });
  });

  it('shows no error for an option before the customer has changed it or tried to add the product', () => {
    const feedback = () => composer.feedback(composer.options()[0]);
    expect(feedback()).toEqual({ isWrong: false });
    expect(composer.incompleteOptions()).toHaveLength(1);
    composer.check(composer.product()!);
    expect(feedback()).toMatchObject({ isWrong: true, shortMessage: 'product-details.is-required' });
    chooseLarge();
    expect(feedback()).toEqual({ isWrong: false });
  });
});
