import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../../core/store/state';
import { SpinnerLabelDirective } from '../../ui/spinner-label';
import { LoginPopupsService } from './login-popups';

/** Login button; shows a spinner while the login state is unknown. */
@Component({
  selector: 'app-login-button',
  imports: [SpinnerLabelDirective, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <button type="button" [disabled]="visitor() === 'unknown'" (click)="loginPopups.openLogin()">
      @if (visitor() === 'unknown') {
        <i class="spinner"></i>
      } @else {
        {{ 'homepage.magic-login' | translate }}
      }
    </button>
  `,
  styles: `
    :host {
      display: grid;
      min-width: 200px;
      font-size: 1rem;
    }

    button {
      min-height: 48px;
      padding: 0 var(--space-5);
      border: 0;
      border-radius: var(--buttonsBorderRadius);
      background: var(--accent);
      color: var(--accent-contrast);
      font-weight: 600;
      cursor: pointer;
    }
  `,
})
export class LoginButtonComponent {
  protected readonly loginPopups = inject(LoginPopupsService);
  protected readonly visitor = injectState().visitor;
}
