import { ChangeDetectionStrategy, Component, booleanAttribute, input } from '@angular/core';
import { RouterLink, RouterLinkActive, RouterOutlet } from '@angular/router';
import { IonBadge } from '@ionic/angular/ion-badge';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../ui/icon';

export interface Tab {
  /** Path of the tab's page, relative to the route of the shell. */
  path: string;
  label: string;
  /** Name of two icons: `NAME.svg`, and `NAME-filled.svg` for the current tab. */
  icon: string;
  /** Number on the tab's badge, which can be 0. If it is undefined, there is no badge. */
  badge?: number;
}

/** Shell with tabs below its pages. These pages use `app-page` with `[tabs]="false"`. */
@Component({
  selector: 'app-tab-shell',
  imports: [IconComponent, IonBadge, RouterLink, RouterLinkActive, RouterOutlet, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <div><router-outlet /></div>
    <nav [hidden]="hidesTabs()" [attr.id]="barId()" [attr.aria-label]="'ui.tabs' | translate">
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
  /** Hides the tabs, for pages that need the whole height. */
  readonly hidesTabs = input(false, { transform: booleanAttribute });
}
