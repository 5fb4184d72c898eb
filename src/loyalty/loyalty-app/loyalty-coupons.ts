import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { injectState } from '../../core/store/state';
import { ListStatusComponent } from '../../customer/lists/list-status';
import { LoginButtonComponent } from '../../customer/sign-in/login-button';
import { PageComponent } from '../../frame/page';
import { EmptyComponent } from '../../ui/empty';
import { LoyaltyCouponItemComponent } from './loyalty-coupon';
import { LoyaltySystemComponent } from './loyalty-system';
import { sortCoupons } from './stamps';

/** All coupons of the customer, for the till and for online orders. */
@Component({
  selector: 'app-loyalty-coupons',
  imports: [EmptyComponent, ListStatusComponent, LoginButtonComponent, LoyaltyCouponItemComponent, PageComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-page title="loyaltySystem.all-coupons" [tabs]="false">
      @if (state.visitor() === 'guest') {
        <app-empty text="loyaltySystem.login-to-see-coupons" animation="discount-coupon" [width]="300">
          <app-login-button />
        </app-empty>
      } @else if (coupons(); as coupons) {
        <!-- Makes the list focusable, so that customers can scroll it with the keyboard. -->
        <div tabindex="0">
          @for (coupon of coupons; track coupon.timestamp) {
            <app-loyalty-coupon-item [coupon]="coupon" />
          } @empty {
            <app-empty text="loyaltySystem.no-coupons" icon="assets/icons/coupon.svg" />
          }
        </div>
      } @else {
        <app-list-status [list]="list" />
      }
    </app-page>
  `,
  styles: `
    app-page {
      --page-width: 800px;
    }

    app-loyalty-coupon-item {
      margin-bottom: var(--space-2);
    }
  `,
})
export class LoyaltyCouponsPage {
  protected readonly state = injectState();
  protected readonly list = inject(LoyaltySystemComponent).couponList;
  protected readonly coupons = this.state.select(
    ({ customerCoupons }) => customerCoupons.allCoupons && sortCoupons(customerCoupons.allCoupons),
  );
}
