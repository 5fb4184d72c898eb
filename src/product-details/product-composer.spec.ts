import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { SetCurrentStoreId, SetStores } from '../core/store/app';
import { SetCustomerPricelist } from '../core/store/catalog';
import { reducers } from '../core/store/root';
import { injectState } from '../core/store/state';
import { pickChoice } from '../products/options/choices';
import { choice, option, product } from '../products/options/samples';
import { ProductLoader } from '../products/product-loader';
import { ProductComposer } from './product-composer';

const size = option('size', [choice('small'), choice('large', { price: 2 })], { type: 'radio', is_require: true });
const details = product([size], { price_takeaway: 6 });

describe('an open product', () => {
  let composer: ProductComposer;
  let state: ReturnType<typeof injectState>;

  beforeEach(async () => {
    const loader = { load: async () => ({ details, categories: [] }) };
    TestBed.configureTestingModule({
      providers: [
        provideStore(reducers),
        provideTranslateService(),
        ProductComposer,
        { provide: ProductLoader, useValue: loader },
      ],
    });
    state = TestBed.runInInjectionContext(injectState);
    const lists = { enable_customer_pricelists: true, enable_customer_pricelists_quenvo: true };
    state.dispatch(new SetStores([{ store_id: 'grill', ...lists }]), new SetCurrentStoreId('grill'));
    composer = TestBed.inject(ProductComposer);
    await composer.open('pizza');
  });

  const total = () => composer.product()?.productTotal;
  const chooseLarge = () => composer.change(pickChoice(composer.options()[0], 'large'));

  it('keeps what was chosen when a sign-in brings other prices', () => {
    chooseLarge();
    composer.setQuantity(2);
    expect(total()).toBe('20.00');
    state.dispatch(new SetCustomerPricelist([{ product_id: 'pizza', price: 5 }]));
    expect(total()).toBe('14.00');
  });

  it('says nothing of an option before the customer has been there', () => {
    const remark = () => composer.remark(composer.options()[0]);
    expect(remark()).toEqual({ wrong: false });
    expect(composer.missing()).toHaveLength(1);
    composer.check(composer.product()!);
    expect(remark()).toMatchObject({ wrong: true, reason: 'product-details.is-required' });
    chooseLarge();
    expect(remark()).toEqual({ wrong: false });
  });
});
