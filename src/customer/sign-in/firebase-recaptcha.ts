import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { SetFirebaseRecaptchaToken } from '../../core/store/auth';
import { injectState } from '../../core/store/state';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';
import { Spinner } from '../../ui/spinner';
import { RecaptchaWidgetComponent } from './recaptcha-widget';

/** reCAPTCHA that guests solve once per visit. */
@Component({
  selector: 'app-firebase-recaptcha',
  imports: [PopupShellComponent, RecaptchaWidgetComponent, Spinner],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="firebase-recaptcha-modal.security-check">
      @if (!isReady()) {
        <ion-spinner />
      }
      <app-recaptcha-widget
        visible
        (ready)="isReady.set(true)"
        (solved)="saveToken($event)"
        (lapsed)="isReady.set(false)"
        (failed)="showFailure()"
      />
    </app-popup-shell>
  `,
  styles: `
    ion-spinner {
      display: block;
      margin: var(--space-5) auto;
    }
  `,
})
export class FirebaseRecaptchaComponent {
  readonly popup = injectPopup();
  protected readonly isReady = signal(false);
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();

  protected saveToken(token: string) {
    this.state.dispatch(new SetFirebaseRecaptchaToken(token));
    this.popup.close();
  }

  protected showFailure() {
    this.popup.close();
    void this.dialogs.alertUnreachable();
  }
}
