import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { SideMenu } from './side-menu';

/** Opens the side menu where it does not stand beside the page. */
@Component({
  selector: 'app-menu-button',
  imports: [IonIcon, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (menu.exists() && !menu.beside()) {
      <button
        type="button"
        class="icon-button"
        [attr.aria-label]="'ui.menu' | translate"
        [attr.aria-expanded]="menu.above()"
        (click)="menu.open()"
      >
        <ion-icon src="assets/icons/menu.svg" aria-hidden="true" />
      </button>
    }
  `,
})
export class MenuButtonComponent {
  protected readonly menu = inject(SideMenu);
}
