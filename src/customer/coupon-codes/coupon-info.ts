import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { AnimationComponent } from '../../ui/animation';
import { injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';

/** Opens after a link with a coupon code: announces the coupon, or asks a guest to sign in for it. */
@Component({
  selector: 'app-coupon-info-popup',
  imports: [AnimationComponent, IonButton, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="information">
      @if (submessage(); as text) {
        <p>
          <strong>{{ text | translate }}</strong>
        </p>
      }
      <app-animation [name]="guest() ? 'login-get-coupon' : 'get-coupon'" [width]="130" />
      <p>
        <strong>{{ message() }}</strong>
      </p>
      <ion-button slot="footer" (click)="popup.close('ok')">
        {{ (guest() ? 'homepage.magic-login' : 'cart.cart-components.cart-active-coupons.my-coupons') | translate }}
      </ion-button>
    </app-popup-shell>
  `,
  styles: `
    p {
      text-align: center;
    }
  `,
})
export class CouponInfoComponent {
  readonly message = input.required<string>();
  readonly submessage = input<string>();
  readonly guest = input(false);

  readonly popup = injectPopup<'ok'>();
}
