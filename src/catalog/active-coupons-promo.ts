import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { Coupon } from '../core/records/loyalty';
import { CouponCardComponent } from '../loyalty/coupons/coupon-card';
import { injectPopup } from '../ui/dialogs';
import { PopupShellComponent } from '../ui/popup-shell';

/** Shows the coupons that the customer can use at the current store. */
@Component({
  selector: 'app-active-coupons-promo-modal',
  imports: [CouponCardComponent, IonButton, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="popups.active-coupons-promo-modal.title">
      <p>{{ 'popups.active-coupons-promo-modal.you-have-the-above-coupons-in-you-account' | translate }}</p>
      @for (coupon of activeCoupons(); track coupon.timestamp) {
        <app-coupon-card [coupon]="coupon" />
      }
      <ion-button slot="footer" (click)="showCart()">
        {{ 'popups.active-coupons-promo-modal.show-cart' | translate }}
      </ion-button>
    </app-popup-shell>
  `,
  styles: `
    app-coupon-card {
      margin-top: var(--space-3);
    }
  `,
})
export class ActiveCouponsPromoModalComponent {
  readonly popup = injectPopup();
  readonly activeCoupons = input.required<Coupon[]>();
  private readonly router = inject(Router);

  protected showCart() {
    this.popup.close();
    void this.router.navigateByUrl('/cart', { replaceUrl: true });
  }
}
