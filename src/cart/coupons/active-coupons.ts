import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { selectOwnCoupons } from '../../checkout/coupons/coupon-problem';
import { injectState } from '../../core/store/state';
import { isForOnlineOrders } from '../../loyalty/coupons/coupon-facts';
import { CouponChoiceComponent, registerCouponValidator } from './coupon-choice';

/** List of the customer's coupons for online orders. An order takes only one coupon. */
@Component({
  selector: 'app-cart-active-coupons',
  imports: [CouponChoiceComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[hidden]': '!coupons().length' },
  template: ` <app-coupon-choice title="cart.cart-components.cart-active-coupons.my-coupons" [coupons]="coupons()" /> `,
})
export class CartActiveCouponsComponent {
  private readonly allCoupons = injectState().select(selectOwnCoupons);
  protected readonly coupons = computed(() => this.allCoupons().filter(isForOnlineOrders));

  constructor() {
    registerCouponValidator();
  }
}
