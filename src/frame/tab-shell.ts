import { ChangeDetectionStrategy, Component, booleanAttribute, input } from '@angular/core';
import { RouterLink, RouterLinkActive, RouterOutlet } from '@angular/router';
import { IonBadge } from '@ionic/angular/ion-badge';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../ui/icon';

export interface Tab {
  /** Below the address of the shell. */
  path: string;
  label: string;
  /** Two drawings, `NAME.svg` and `NAME-filled.svg`: the filled one marks where the customer is. */
  icon: string;
  /** A number to know of, 0 included; without one there is no badge. */
  badge?: number;
}

/** Pages with tabs below them. Those pages stand in an `app-page` with `[tabs]="false"`. */
@Component({
  selector: 'app-tab-shell',
  imports: [IconComponent, IonBadge, RouterLink, RouterLinkActive, RouterOutlet, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <div><router-outlet /></div>
    <nav [hidden]="away()" [attr.id]="barId()" [attr.aria-label]="'ui.tabs' | translate">
      @for (tab of tabs(); track tab.path) {
        <a [routerLink]="tab.path" replaceUrl routerLinkActive #link="routerLinkActive" ariaCurrentWhenActive="page">
          <app-icon src="assets/icons/{{ tab.icon }}{{ link.isActive ? '-filled' : '' }}.svg" />
          {{ tab.label | translate }}
          @if (tab.badge !== undefined) {
            <ion-badge>{{ tab.badge }}</ion-badge>
          }
        </a>
      }
    </nav>
  `,
  styleUrl: './tab-shell.scss',
})
export class TabShellComponent {
  readonly tabs = input.required<readonly Tab[]>();
  readonly barId = input<string>();
  /** Some pages need the whole height. */
  readonly away = input(false, { transform: booleanAttribute });
}
