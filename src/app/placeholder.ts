import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../core/store/state';
import { PageComponent } from '../frame/page';
import { FixedAddressesService } from '../ordering/fixed-points/fixed-addresses';
import { newAddress } from '../ordering/popups';
import { LoginPopupsService } from '../realtime/login-popups';
import { Session } from '../realtime/session';
import { injectDialogs } from '../ui/dialogs';

@Component({
  selector: 'app-placeholder',
  imports: [IonButton, PageComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-page [title]="state.group()?.app_name ?? ''">
      <p>{{ state.currentStore()?.store_name }}</p>
      <ion-button (click)="dialogs.open(newAddress)">{{ 'new-address-modal.add-address' | translate }}</ion-button>
      <ion-button (click)="meetingPoints.choose()">
        {{ 'select-fixed-points-address-modal.title' | translate }}
      </ion-button>
      @if (state.user(); as user) {
        <p>{{ user.mobile }}</p>
        <ion-button (click)="session.askSignOut()">{{ 'popups.logout-alert-popup.exit' | translate }}</ion-button>
      } @else {
        <ion-button (click)="logins.askLogin()">{{ 'homepage.magic-login' | translate }}</ion-button>
      }
    </app-page>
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
