import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../core/store/state';
import { PageComponent } from '../frame/page';
import { LoginPopupsService } from '../realtime/login-popups';
import { Session } from '../realtime/session';

/** Stands where a page is still missing; some groups have no other home yet, so customers can sign in and out here. */
@Component({
  selector: 'app-placeholder',
  imports: [IonButton, PageComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-page [title]="state.group()?.app_name ?? ''">
      @if (state.user()) {
        <ion-button (click)="session.askSignOut()">{{ 'popups.logout-alert-popup.exit' | translate }}</ion-button>
      } @else {
        <ion-button (click)="logins.askLogin()">{{ 'homepage.magic-login' | translate }}</ion-button>
      }
    </app-page>
  `,
})
export class PlaceholderPage {
  protected readonly state = injectState();
  protected readonly session = inject(Session);
  protected readonly logins = inject(LoginPopupsService);
}
