import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { AnimationComponent } from '../ui/animation';
import { injectPopup } from '../ui/dialogs';
import { PopupShellComponent } from '../ui/popup-shell';

interface Button {
  text: string;
}

/** Tells of a coupon that is on its way, or of one that waits for a sign-in. Texts may be keys. */
@Component({
  selector: 'app-coupon-info-popup',
  imports: [AnimationComponent, IonButton, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell [title]="title()" [closable]="closeModalButton()">
      @if (submessage(); as text) {
        <p>
          <strong>{{ text | translate }}</strong>
        </p>
      }
      @if (animation(); as name) {
        <app-animation [name]="name" [width]="130" />
      }
      @if (message(); as text) {
        <p>
          <strong>{{ text | translate }}</strong>
        </p>
      }
      @if (cancel_button(); as button) {
        <ion-button slot="footer" fill="outline" (click)="popup.close('cancel')">
          {{ button.text | translate }}
        </ion-button>
      }
      @if (ok_button(); as button) {
        <ion-button slot="footer" (click)="popup.close('ok')">{{ button.text | translate }}</ion-button>
      }
    </app-popup-shell>
  `,
  styles: `
    :host {
      display: contents;
    }

    p {
      text-align: center;
    }
  `,
})
export class CouponInfoComponent {
  readonly title = input('');
  readonly submessage = input('');
  readonly message = input('');
  readonly login_lottie = input(false);
  readonly coupon_lottie = input(false);
  readonly ok_button = input<Button>();
  readonly cancel_button = input<Button>();
  readonly closeModalButton = input(false);

  readonly popup = injectPopup<'ok' | 'cancel'>();
  protected readonly animation = computed(() => {
    if (this.login_lottie() === this.coupon_lottie()) return null;
    return this.login_lottie() ? 'login-get-coupon' : 'get-coupon';
  });
}
