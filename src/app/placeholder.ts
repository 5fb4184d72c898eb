import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../core/store/state';
import { FixedAddressesService } from '../ordering/fixed-points/fixed-addresses';
import { newAddress } from '../ordering/popups';
import { LoginPopupsService } from '../realtime/login-popups';
import { Session } from '../realtime/session';
import { injectDialogs } from '../ui/dialogs';

@Component({
  selector: 'app-placeholder',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <h1>{{ state.group()?.app_name }}</h1>
    <p>{{ state.currentStore()?.store_name }}</p>
    <p>{{ 'homepage.new-order' | translate }}</p>
    <button type="button" (click)="dialogs.open(newAddress)">{{ 'new-address-modal.add-address' | translate }}</button>
    <button type="button" (click)="meetingPoints.choose()">
      {{ 'select-fixed-points-address-modal.title' | translate }}
    </button>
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
  protected readonly dialogs = injectDialogs();
  protected readonly newAddress = newAddress;
  protected readonly meetingPoints = inject(FixedAddressesService);
  protected readonly session = inject(Session);
  protected readonly logins = inject(LoginPopupsService);
}
