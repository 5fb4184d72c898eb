import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { Address } from '../../core/records/address';
import { AnimationComponent } from '../../ui/animation';
import { injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';

/** Customer of an order whose QR code was scanned. */
export interface ScannedUser extends Address {
  firstName?: string;
  lastName?: string;
  mobile?: string;
  isCustomer: boolean;
}

/** Asks for confirmation before a scanned order or a link signs the customer in without a code. */
@Component({
  selector: 'app-scan-login-modal',
  imports: [AnimationComponent, IonButton, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell
      [title]="
        isCustomer()
          ? 'popups.scan-login-modal.connect-with-one-click'
          : 'popups.scan-login-modal.register-with-one-click'
      "
    >
      <p>
        <strong>{{ 'popups.scan-login-modal.verified-mobile' | translate }}:</strong> {{ scan_user().mobile }}
      </p>
      <app-animation name="login-get-coupon" [width]="160" />
      <p>
        <strong>{{ scan_title() }}</strong>
      </p>
      <ion-button slot="footer" (click)="popup.close(scan_user())">
        {{ (isCustomer() ? 'popups.scan-login-modal.login' : 'popups.scan-login-modal.register') | translate }}
      </ion-button>
    </app-popup-shell>
  `,
  styles: `
    p {
      text-align: center;
    }
  `,
})
export class ScanLoginComponent {
  readonly scan_user = input.required<ScannedUser>();
  readonly scan_title = input('');
  readonly isCustomer = input(false);

  readonly popup = injectPopup<ScannedUser>();
}
