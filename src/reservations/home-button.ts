import { ChangeDetectionStrategy, Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../ui/icon';

/** Link to the home page, for the slot "start" of `app-page`. */
@Component({
  selector: 'app-home-button',
  imports: [IconComponent, RouterLink, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <a
      class="icon-button"
      routerLink="/reservationSystem/reservation-home"
      replaceUrl
      [attr.aria-label]="'reservation-app.home' | translate"
    >
      <app-icon src="assets/icons/home.svg" />
    </a>
  `,
  styles: `
    a {
      color: inherit;
    }
  `,
})
export class HomeButtonComponent {}
