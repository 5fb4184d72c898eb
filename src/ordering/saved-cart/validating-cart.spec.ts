import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import type { Coupon } from '../../core/records/loyalty';
import type { CartProduct } from '../../core/records/product';
import { SetCurrentStoreId, SetStores } from '../../core/store/app';
import { SetLoginState } from '../../core/store/auth';
import { SetCartProducts, SetCustomerActiveCoupons } from '../../core/store/cart';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { ValidatingCartService } from './validating-cart';

const line = (store_id: string, product_coupon_timestamp?: string) =>
  ({ cart_id: store_id + product_coupon_timestamp, store_id, product_coupon_timestamp }) as CartProduct;
const [ours, theirs, gift] = [line('station'), line('harbour'), line('station', '5')];
const coupon = { timestamp: '5' } as Coupon;

describe('the check of the cart after a change of store', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it.each([
    ['empties a cart of the former store', [theirs], [], null],
    ['leaves a mixed cart whole', [ours, theirs], [], [ours, theirs]],
    ['takes out what a coupon added that is gone', [ours, gift], [], [ours]],
    ['leaves it while nobody knows the coupons yet', [ours, gift], null, [ours, gift]],
    ['leaves it while there are coupons', [ours, gift], [coupon], [ours, gift]],
    ['ends without a cart, too', null, [], null],
  ])('%s', async (_, before, coupons, after) => {
    TestBed.configureTestingModule({ providers: [provideStore(reducers)] });
    const state = TestBed.runInInjectionContext(injectState);
    const loadingValues: boolean[] = [];
    TestBed.inject(ValidatingCartService).startListening();
    await vi.advanceTimersByTimeAsync(300);
    state.watch(({ cart }) => cart.validatingCartLoading).subscribe(loading => loadingValues.push(loading));

    state.dispatch(
      new SetLoginState('login_completed'),
      new SetCartProducts(before),
      new SetCustomerActiveCoupons(coupons),
    );
    state.dispatch(new SetStores([{ store_id: 'harbour' }, { store_id: 'station' }]), new SetCurrentStoreId('station'));
    await vi.advanceTimersByTimeAsync(300);
    expect(state.now(({ cart }) => cart.products)).toEqual(after);
    expect(loadingValues).toEqual([false, true, false]);
  });
});
