import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Coupon } from '../../core/records/loyalty';
import { AnimationComponent } from '../../ui/animation';
import { LoyaltyCouponItemComponent } from './loyalty-coupon';

/** Coupons to show at the till, or a note that there are none. */
@Component({
  selector: 'app-instore-coupons',
  imports: [AnimationComponent, LoyaltyCouponItemComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @for (coupon of coupons(); track coupon.timestamp) {
      <app-loyalty-coupon-item [coupon]="coupon" />
    } @empty {
      <p>{{ 'loyaltySystem.no-instore-active-coupons' | translate }}</p>
      <app-animation name="no-discount-coupon" [width]="150" />
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-2);
    }

    p {
      text-align: center;
    }
  `,
})
export class InstoreCouponsComponent {
  readonly coupons = input.required<Coupon[]>();
}
