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
const [currentStoreLine, formerStoreLine, couponLine] = [line('station'), line('harbour'), line('station', '5')];
const coupon = { timestamp: '5' } as Coupon;

describe('ValidatingCartService', () => {
  beforeEach(() => vi.useFakeTimers());

  it.each([
    ['empties a cart that has only products of the former store', [formerStoreLine], [], null],
    [
      'keeps a cart with products of both stores',
      [currentStoreLine, formerStoreLine],
      [],
      [currentStoreLine, formerStoreLine],
    ],
    ['removes the product of a coupon that no longer exists', [currentStoreLine, couponLine], [], [currentStoreLine]],
    [
      'keeps the product of a coupon until the coupons have loaded',
      [currentStoreLine, couponLine],
      null,
      [currentStoreLine, couponLine],
    ],
    [
      'keeps the product of a coupon while the customer has coupons',
      [currentStoreLine, couponLine],
      [coupon],
      [currentStoreLine, couponLine],
    ],
    ['resets the loading flag if there is no cart', null, [], null],
  ])('checks the cart after a change of store: %s', async (_, linesBefore, coupons, linesAfter) => {
    TestBed.configureTestingModule({ providers: [provideStore(reducers)] });
    const state = TestBed.runInInjectionContext(injectState);
    const loadingValues: boolean[] = [];
    TestBed.inject(ValidatingCartService).startListening();
    await vi.advanceTimersByTimeAsync(300);
    state.watch(({ cart }) => cart.validatingCartLoading).subscribe(loading => loadingValues.push(loading));

    state.dispatch(
      new SetLoginState('login_completed'),
      new SetCartProducts(linesBefore),
      new SetCustomerActiveCoupons(coupons),
    );
    state.dispatch(new SetStores([{ store_id: 'harbour' }, { store_id: 'station' }]), new SetCurrentStoreId('station'));
    await vi.advanceTimersByTimeAsync(300);
    expect(state.now(({ cart }) => cart.products)).toEqual(linesAfter);
    expect(loadingValues).toEqual([false, true, false]);
  });
});
