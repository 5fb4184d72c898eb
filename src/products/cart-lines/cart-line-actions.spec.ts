import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import type { Coupon } from '../../core/records/loyalty';
import { SetCartProducts, SetCustomerActiveCoupons } from '../../core/store/cart';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { CartLineActions } from './cart-line-actions';

it('when a cart line is removed, unticks the coupon that added it', () => {
  TestBed.configureTestingModule({
    providers: [provideIonicAngular(), provideStore(reducers), provideTranslateService()],
  });
  const state = TestBed.runInInjectionContext(injectState);
  const coupon = (timestamp: string, fields: Partial<Coupon> = {}): Coupon => ({
    timestamp,
    product_id: 'cola',
    couponCheckbox: true,
    ...fields,
  });
  state.dispatch(
    new SetCartProducts([
      { cart_id: '1', product_id: 'cola', gift_product_coupon_timestamp: '5' },
      { cart_id: '2', product_id: 'cola' },
    ]),
    new SetCustomerActiveCoupons([coupon('5'), coupon('5', { discountType: 'percent' }), coupon('6')]),
  );
  const ticks = () => state.now(all => all.cartActiveCoupons.activeCoupons?.map(coupon => coupon.couponCheckbox));

  TestBed.inject(CartLineActions).remove('2');
  expect(ticks()).toEqual([true, true, true]);
  TestBed.inject(CartLineActions).remove('1');
  expect(ticks()).toEqual([false, true, true]);
  expect(state.now(all => all.cart.products)).toEqual([]);
});
