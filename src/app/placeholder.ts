import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../core/store/state';
import { LoginPopupsService } from '../realtime/login-popups';
import { Session } from '../realtime/session';

@Component({
  selector: 'app-placeholder',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <h1>{{ state.group()?.app_name }}</h1>
    <p>{{ state.currentStore()?.store_name }}</p>
    <p>{{ 'homepage.new-order' | translate }}</p>
    @if (state.user(); as customer) {
      <p>{{ customer.mobile }}</p>
      <button type="button" (click)="session.askSignOut()">
        {{ 'popups.logout-alert-popup.exit' | translate }}
      </button>
    } @else {
      <button type="button" (click)="logins.askLogin()">{{ 'homepage.magic-login' | translate }}</button>
    }
  `,
})
export class PlaceholderPage {
  protected readonly state = injectState();
  protected readonly session = inject(Session);
  protected readonly logins = inject(LoginPopupsService);
}
