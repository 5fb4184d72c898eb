import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../core/store/state';
import { PageComponent } from '../frame/page';
import { LoginButtonComponent } from '../realtime/login-button';
import { Session } from '../realtime/session';

/** Stands where a page is still missing; some groups have no other home yet, so customers can sign in and out here. */
@Component({
  selector: 'app-placeholder',
  imports: [IonButton, LoginButtonComponent, PageComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-page [title]="state.group()?.app_name ?? ''">
      @if (state.user()) {
        <ion-button (click)="session.askSignOut()">{{ 'popups.logout-alert-popup.exit' | translate }}</ion-button>
      } @else {
        <app-login-button />
      }
    </app-page>
  `,
})
export class PlaceholderPage {
  protected readonly state = injectState();
  protected readonly session = inject(Session);
}
