import { ChangeDetectionStrategy, Component } from '@angular/core';
import { SetFirebaseRecaptchaToken } from '../core/store/auth';
import { injectState } from '../core/store/state';
import { injectPopup } from '../ui/dialogs';
import { PopupShellComponent } from '../ui/popup-shell';
import { RecaptchaWidgetComponent } from './recaptcha-widget';

/** The check that a guest passes once a visit. */
@Component({
  selector: 'app-firebase-recaptcha',
  imports: [PopupShellComponent, RecaptchaWidgetComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="firebase-recaptcha-modal.security-check">
      <app-recaptcha-widget visible (solved)="saveToken($event)" (failed)="popup.close()" />
    </app-popup-shell>
  `,
})
export class FirebaseRecaptchaComponent {
  readonly popup = injectPopup();
  private readonly state = injectState();

  protected saveToken(token: string) {
    this.state.dispatch(new SetFirebaseRecaptchaToken(token));
    this.popup.close();
  }
}
