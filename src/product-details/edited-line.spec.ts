import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import type { Coupon } from '../core/records/loyalty';
import type { CartProduct } from '../core/records/product';
import { SetCartProducts, SetCustomerActiveCoupons } from '../core/store/cart';
import { SetPreviousOrderCart } from '../core/store/catalog';
import { reducers } from '../core/store/root';
import { injectState } from '../core/store/state';
import { EditedLine } from './edited-line';

const line = (cart_id: string, quantity = 1): CartProduct => ({ cart_id, product_id: 'cola', quantity });
const coupon = (timestamp: string): Coupon => ({ timestamp, product_id: 'cola', couponCheckbox: true });

describe('EditedLine', () => {
  let editedLine: EditedLine;
  let state: ReturnType<typeof injectState>;
  const lines = () => state.now(({ cart }) => cart.products);

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideIonicAngular(), provideStore(reducers), provideTranslateService(), EditedLine],
    });
    state = TestBed.runInInjectionContext(injectState);
    state.dispatch(new SetCartProducts([line('1'), line('2')]), new SetPreviousOrderCart([line('2', 3)]));
    editedLine = TestBed.inject(EditedLine);
  });

  it('changes and removes lines of a previous order without touching the cart', () => {
    editedLine.source = 'previousOrder';
    editedLine.put({ ...editedLine.find('2')!, quantity: 4 });
    expect(state.now(({ previousOrders }) => previousOrders.previousOrderCart)).toMatchObject([line('2', 4)]);
    editedLine.remove('2');
    expect(state.now(({ previousOrders }) => previousOrders.previousOrderCart)).toEqual([]);
    expect(lines()).toEqual([line('1'), line('2')]);
  });

  it('unticks the coupon that added a gift when the gift is removed', () => {
    const gift = { ...line('2'), product_coupon_timestamp: 6 };
    state.dispatch(new SetCartProducts([line('1'), gift]), new SetCustomerActiveCoupons([coupon('5'), coupon('6')]));
    editedLine.remove('2');
    expect(lines()).toEqual([line('1')]);
    const ticked = state.now(({ cartActiveCoupons }) => cartActiveCoupons.activeCoupons)?.map(c => c.couponCheckbox);
    expect(ticked).toEqual([true, false]);
  });
});
