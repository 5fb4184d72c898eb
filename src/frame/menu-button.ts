import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../ui/icon';
import { SideMenu } from './side-menu';

/** Button that opens the side menu, unless the menu is beside the page. */
@Component({
  selector: 'app-menu-button',
  imports: [IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (menu.exists() && !menu.isBeside()) {
      <button
        type="button"
        class="icon-button"
        [attr.aria-label]="'ui.menu' | translate"
        [attr.aria-expanded]="menu.isOpenAbove()"
        (click)="menu.open()"
      >
        <app-icon src="assets/icons/menu.svg" />
      </button>
    }
  `,
})
export class MenuButtonComponent {
  protected readonly menu = inject(SideMenu);
}
